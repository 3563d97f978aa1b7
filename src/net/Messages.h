// What the client says to the server, and what it hears. A message is named by its record.
//
//   send(GetRankerInfoReqPacket{.UserNo = user});
//   listen(reply<GetRankerInfoResPacket>(), &RankingPopup::showProfile);  // takes the record
//   listen(failed(), [this] { okBtn->setInteractable(true); });
//
// The models hear a message before the screens do: they listen to received<...>(). A message without a
// record is named by its number, reply<PROTOCOL::CHAT_RES>(), and so is the second one that a record serves:
// reply<WorldBossRankingResPacket, PROTOCOL::WORLD_BOSS_LIVE_TOP5_RES>().
//
// Why a request failed is shown to the player before anybody hears of it.
#pragma once

#include <functional>

#include "base/Event.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/messages/PacketResult.h"

// Puts back what a request has cost. It is called when the server refuses the request, or the connection is
// lost before an answer has come.
using GiveBack = std::function<void()>;

// Whether requests can be sent now. Ask before taking anything for one.
bool isConnected();

// False when there is no connection, or the record is too large for a message: then nothing is sent, and what
// it has cost is given back.
bool sendPayload(PROTOCOL id, std::string payload, GiveBack giveBack = {});
template <class Request>
bool send(const Request& request, GiveBack giveBack = {}, PROTOCOL id = protocolOf<Request>()) {
  return sendPayload(id, isConnected() ? writePayload(request) : "", std::move(giveBack));
}

// Whether the server has been asked and hasn't answered yet: isAsked<RequestDuelReqPacket>().
bool isAsked(PROTOCOL id);
template <class Request>
bool isAsked() {
  return isAsked(protocolOf<Request>());
}

// The refusals that Messages.inc marks as Heard.
Event<PACKET_RESULT>& failed();

// Where a kind of message arrives.
class Channel {
 public:
  explicit Channel(PROTOCOL id);
  virtual ~Channel() = default;
  // False when the payload holds no such record. The models hear nothing of it then, and the screens get an
  // empty one.
  virtual bool receive(std::string_view payload) = 0;
  static Channel* find(PROTOCOL id);  // null when nobody has asked for it
};

template <class Record>
class RecordChannel : public Channel {
 public:
  using Channel::Channel;
  bool receive(std::string_view payload) override {
    Record record;
    bool read = readPayload(payload, record);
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
