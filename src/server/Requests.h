// Calls the handler of each request. A handler takes the player and the request's record. A handler for
// clients before their login takes the session instead of the player:
//
//   StageRankingSuccessResPacket stages(Account& player, const StageRankingReqPacket&);
//   requests.add(this, &Rankings::stages);
//
// What it returns is the reply; a void one is for replies without a record and for requests without a reply.
// A Refusal goes back as the request's failure. The sender is always the session's player, never what a
// record says.
//
// If a handler writes to the database, its answer waits until the disk has that, so that nobody pays or
// claims what a dying server forgets. On a full disk that takes long. Where the player can't go on without
// the answer, as at a login or at the end of a fight, it goes out all the same:
//
//   requests.addUrgent(this, &DuelArea::finish);
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/messages/PacketResult.h"
#include "server/Session.h"

// Throw this in a handler: it ends the request, and `result` is the reason in the answer.
struct Refusal {
  PACKET_RESULT result;
};

class Requests {
 public:
  template <class Area, class Reply, class Who, class Request>
  void add(Area* area, Reply (Area::*handler)(Who&, const Request&), PROTOCOL id = protocolOf<Request>()) {
    handlers_[id] = {std::is_same_v<Who, Session>, [=](Session& session, std::string_view stream) {
                       Request request;
                       if (!readStream(stream, wireTypeOf<Request>(), &request))
                         throw Refusal{PACKET_RESULT::INVALID_PARAMETER};
                       return answer<Reply>([&]() -> Reply {
                         if constexpr (std::is_same_v<Who, Session>)
                           return (area->*handler)(session, request);
                         else
                           return (area->*handler)(*session.account, request);
                       });
                     }};
  }

  template <class Area, class Reply, class Who, class Request>
  void addUrgent(Area* area, Reply (Area::*handler)(Who&, const Request&)) {
    add(area, handler);
    handlers_[protocolOf<Request>()].isUrgent = true;
  }
  bool isUrgent(int32 protocol) const;

  // Answers every request that has answers.
  void handle(Session& session, int32 protocol, std::string_view payload) const;

  // Requests that are always refused with this result, to test what players see then.
  std::unordered_map<PROTOCOL, PACKET_RESULT> refused;

 private:
  struct Handler {
    bool guests;                                                  // also serves people before their login
    std::function<std::string(Session&, std::string_view)> call;  // gives the payload of the reply
    bool isUrgent = false;
  };

  template <class Reply>
  static std::string answer(auto handle) {
    if constexpr (std::is_void_v<Reply>)
      return handle(), std::string();
    else
      return writePayload(handle());
  }
  std::string answer(Session& session, PROTOCOL id, std::string_view payload) const;

  std::unordered_map<PROTOCOL, Handler> handlers_;
};
