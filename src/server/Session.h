// A client that is connected, logged in or not. What is said to it goes out after the next commit.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <set>

#include "codec/Network.h"
#include "codec/PacketQueue.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/PropertyStorage.h"

struct Account;

class Session {
 public:
  explicit Session(std::shared_ptr<Link> link) : link_(std::move(link)) {}

  Account* account = nullptr;  // null before the login
  bool created = false;        // a connection can create one account
  int faults = 0;              // messages that our client never sends
  std::set<int64> releasedMails;
  Ref<PropertyStorage> begunUpload;  // parts of an upload whose account row hasn't arrived yet

  // A handler sets this for messages that must follow its reply.
  std::function<void()> afterReply;

  template <class Record>
  void send(const Record& record, PROTOCOL id = protocolOf<Record>()) {
    send(id, writePayload(record));
  }
  void send(PROTOCOL id, std::string_view payload = {});
  // All that has been said since `count` messages had been waits until it is stored. The rest goes out even
  // if the disk is full.
  std::size_t said() const { return waits_.size(); }
  void waitForDisk(std::size_t count);
  void flush(bool isStored);
  void close() { link_->close(); }
  bool isBehind() const;  // the client doesn't read its answers fast enough

  double heardAt = 0;  // seconds of the server's steady clock
  double share = 0;    // used server time: see FairQueue
  bool ended = false;  // requests that arrived before the end are still handled

  // Bytes that have arrived and aren't handled yet. The network's thread adds to them.
  std::atomic<std::size_t> waiting = 0;
  std::atomic<bool> loggedIn = false;  // for the network's thread

 private:
  std::shared_ptr<Link> link_;
  PacketQueue said_, unstored_;
  std::vector<bool> waits_;  // for each packet of said_
};
