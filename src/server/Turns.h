// Whose request is handled next. Each session's come in their order, and the server's time is shared: who has
// had much of it lately waits for those who have had little, however many requests he has piled up.
//
//   turns.add(session, request);
//   turns.serve([&](Session& session, const Turns::Request& request) { ... });
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "base/Types.h"

class Session;

class Turns {
 public:
  struct Request {
    int32 protocol;
    std::string payload;
  };

  void add(Session& session, Request request);
  // Handles requests for some milliseconds. Who doesn't read his answers gets no more until he does. True
  // when more could be handled at once.
  bool serve(const std::function<void(Session&, const Request&)>& handle);
  bool waits(const Session& session) const { return lines_.contains(const_cast<Session*>(&session)); }

 private:
  Session* next() const;

  std::map<Session*, std::deque<Request>> lines_;  // none is empty
  double round_ = 0;                               // the share of him who was served last
};
