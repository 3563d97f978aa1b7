#include "server/Requests.h"

#include <stdexcept>

#include "base/Log.h"
#include "codec/Frame.h"
#include "codec/Stream.h"
#include "server/World.h"

namespace {

constexpr int mostFaults = 50;
// The largest decompressed size of a request, several times the state of a player who has everything. The
// limit is needed because all players wait while a request is read.
constexpr std::size_t largestRequest = 2 << 20;

// Returns the payload of a failure message, which is a record with only the result.
std::string failure(const Message& message, PACKET_RESULT result) {
  return message.record.empty() ? "" : packStream(writeStream(*findWireType(message.record), &result));
}

}  // namespace

std::string Requests::answer(Session& session, PROTOCOL id, std::string_view payload) const {
  if (auto always = refused.find(id); always != refused.end()) throw Refusal{always->second};
  auto handler = handlers_.find(id);
  if (!session.account && (handler == handlers_.end() || !handler->second.guests))
    throw Refusal{PACKET_RESULT::INVALID_USER};
  if (handler == handlers_.end()) throw Refusal{PACKET_RESULT::ERROR};
  const auto stream = unpackStream(payload);
  if (!stream || stream->size() > largestRequest) throw Refusal{PACKET_RESULT::INVALID_PARAMETER};
  return handler->second.call(session, *stream);
}

bool Requests::isUrgent(int32 protocol) const {
  const auto handler = handlers_.find(static_cast<PROTOCOL>(protocol));
  return handler != handlers_.end() && handler->second.isUrgent;
}

void Requests::handle(Session& session, int32 protocol, std::string_view payload) const {
  const Message* request = findMessage(protocol);
  PACKET_RESULT result = PACKET_RESULT::INVALID_PARAMETER;
  if (request && request->role() == Message::Asks) {
    try {
      session.afterReply = nullptr;
      std::string reply = answer(session, request->id, payload);
      if (reply.size() > frame::largestPayload) throw std::length_error("the reply is too large");
      if (const Message* message = replyTo(request->id)) session.send(message->id, reply);
      if (session.afterReply) session.afterReply();
      return;
    } catch (const Refusal& refusal) {
      result = refusal.result;
    } catch (const std::exception& error) {
      logError("{}: {}", request->name, error.what());
      result = PACKET_RESULT::DB_ERROR;
    }
    if (const Message* refusal = replyTo(request->id, Message::Refuses))
      session.send(refusal->id, failure(*refusal, result));
  }

  int64 who = session.account ? session.account->no() : 0;
  std::string what = request ? std::string(request->name) : "message " + std::to_string(protocol);
  // Our client never causes these two results. Log them as warnings, and close the connection after too many.
  bool fault = result == PACKET_RESULT::INVALID_PARAMETER || result == PACKET_RESULT::INVALID_USER;
  if (!fault) return logInfo("{} of account {}: {}", what, who, nameOf(result));
  logWarning("{} of account {}: {}", what, who, nameOf(result));
  if (++session.faults >= mostFaults) session.close();
}
