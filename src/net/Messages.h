// Sends and receives messages. Each message is identified by its record.
//
//   send(GetRankerInfoReqPacket{.UserNo = user});
//   listen(reply<GetGuildMemberResPacket>(), [](const GetGuildMemberResPacket& guild) { ... });
//   listen(failed(), [this](PACKET_RESULT result) { inputField->setText(""); });
//
// Code that keeps the player's state subscribes to received<...>(). Screens subscribe to reply<...>(), which
// is raised later, so that they see the new state. A message without a record is identified by its number:
// reply<PROTOCOL::CHAT_RES>(). If two messages share a record, the second one needs both:
// reply<WorldBossRankingResPacket, PROTOCOL::WORLD_BOSS_LIVE_TOP5_RES>().
//
// If a request fails, the player sees the reason before failed() is raised.
#pragma once

#include <functional>

#include "base/Event.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/messages/PacketResult.h"

// Returns to the player what a request has cost. Called if the request can't be sent or is refused, or if the
// connection breaks before the answer arrives.
using GiveBack = std::function<void()>;

// Whether requests can be sent now. Check this before you take anything for a request.
bool isConnected();

// Returns false if there is no connection or the record is too large for a message. Then nothing is sent, and
// the cost is given back.
bool sendPayload(PROTOCOL id, std::string payload, GiveBack giveBack = {});
template <class Request>
bool send(const Request& request, GiveBack giveBack = {}, PROTOCOL id = protocolOf<Request>()) {
  return sendPayload(id, isConnected() ? writePayload(request) : "", std::move(giveBack));
}

// Whether this request was sent and has no answer yet: isAsked<RequestDuelReqPacket>().
bool isAsked(PROTOCOL id);
template <class Request>
bool isAsked() {
  return isAsked(protocolOf<Request>());
}

// Raised with the reason when a request is refused, if Messages.inc marks the refusal as Heard, or if the
// server hasn't created an account.
Event<PACKET_RESULT>& failed();

// Receives the messages of one type.
class Channel {
 public:
  explicit Channel(PROTOCOL id);
  virtual ~Channel() = default;
  // Returns false if the payload can't be read. Then received() isn't raised, and reply() gets an empty
  // record.
  virtual bool receive(std::string_view payload) = 0;
  static Channel* find(PROTOCOL id);  // null if nothing has subscribed to the message
};

template <class Record>
class RecordChannel : public Channel {
 public:
  using Channel::Channel;
  bool receive(std::string_view payload) override {
    Record record;
    bool read = readPayload(payload, record);
    // Removes null entries from the lists. Another server may send some, but they have no meaning.
    Record::eachField(record, [](std::string_view, auto& field) {
      if constexpr (requires { field.front().use_count(); }) std::erase(field, nullptr);
    });
    if (read) models(record);
    screens(record);
    return read;
  }
  Event<const Record&> models, screens;
};
template <>
class RecordChannel<void> : public Channel {
 public:
  using Channel::Channel;
  bool receive(std::string_view) override {
    models();
    screens();
    return true;
  }
  Event<> models, screens;
};

template <class Record, PROTOCOL id>
RecordChannel<Record>& channel() {
  static RecordChannel<Record> channel(id);
  return channel;
}

template <class Record, PROTOCOL id = protocolOf<Record>()>
Event<const Record&>& reply() {
  return channel<Record, id>().screens;
}
template <class Record, PROTOCOL id = protocolOf<Record>()>
Event<const Record&>& received() {
  return channel<Record, id>().models;
}
template <PROTOCOL id>
Event<>& reply() {
  return channel<void, id>().screens;
}
template <PROTOCOL id>
Event<>& received() {
  return channel<void, id>().models;
}
