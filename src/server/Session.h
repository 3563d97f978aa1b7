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
  bool created = false;        // one: a connection makes one account
  int faults = 0;              // messages that no client of ours sends
  std::set<int64> releasedMails;
  Ref<PropertyStorage> begunUpload;  // parts that have come ahead of their account row

  // Set by a handler: what it has to say behind its reply.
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
  bool isBehind() const;  // with reading what he has been sent

  double heardAt = 0;  // seconds of the server's steady clock
  double share = 0;    // of the server's time: see Turns
  bool ended = false;  // what he has sent before is still handled

  // Bytes that have come and still wait to be handled; the network's thread counts them up.
  std::atomic<std::size_t> waiting = 0;
  std::atomic<bool> loggedIn = false;  // for that thread to know

 private:
  std::shared_ptr<Link> link_;
  PacketQueue said_, unstored_;
  std::vector<bool> waits_;  // for each packet of said_
};
