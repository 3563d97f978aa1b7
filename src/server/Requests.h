// Calls the handler of each request. A handler takes the player and the request's record:
//
//   StageRankingSuccessResPacket stages(Account& player, const StageRankingReqPacket&);
//   requests.add(this, &RankingArea::stages);
//
// The returned record is the reply. Handlers return void if the reply has no record, or if the request has no
// reply. Handlers that also serve clients before their login take the session instead of the player. If a
// handler throws a Refusal, the client gets the request's failure message. The sender is always the session's
// player, whatever the request's record says.
//
// If a handler writes to the database, its answer waits until the change is on the disk. So players never pay
// for something that a crashed server has forgotten. If the disk is full, that can take long. With
// addUrgent(), the answer doesn't wait. Use it if the player can't continue without the answer, as at a login
// or at the end of a fight:
//
//   requests.addUrgent(this, &DuelArea::finish);
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/messages/PacketResult.h"
#include "server/Session.h"

// Throw this in a handler: it ends the request, and `result` is the reason in the answer.
struct Refusal : std::runtime_error {
  explicit Refusal(PACKET_RESULT result) : runtime_error(nameOf(result)), result(result) {}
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

  // Handles a request, and sends its answer if it has one.
  void handle(Session& session, int32 protocol, std::string_view payload) const;

  // Requests that are always refused with this result, to test what players see then.
  std::unordered_map<PROTOCOL, PACKET_RESULT> refused;

 private:
  struct Handler {
    bool guests;                                                  // also serves clients before their login
    std::function<std::string(Session&, std::string_view)> call;  // returns the payload of the reply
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
