// Decides whose request is handled next. Each client's requests keep their order. A client that has used much
// server time lately waits for the others, however many requests it has sent.
//
//   queue.add(session, request);
//   queue.serve([&](Session& session, const FairQueue::Request& request) { ... });
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "base/Types.h"

class Session;

class FairQueue {
 public:
  struct Request {
    int32 protocol;
    std::string payload;
  };

  void add(Session& session, Request request);
  // Handles requests for some milliseconds. Skips clients that don't read their answers. Returns true if it
  // has stopped although there are more requests.
  bool serve(const std::function<void(Session&, const Request&)>& handle);
  bool waits(const Session& session) const { return lines_.contains(const_cast<Session*>(&session)); }

 private:
  Session* next() const;

  std::map<Session*, std::deque<Request>> lines_;  // clients with requests that wait
  double round_ = 0;                               // used server time of the client that was served last
};
