// A connected client, logged in or not. Messages to it are collected, and sent at the end of each turn of the
// server. Requests.h explains which of them wait longer.
#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>

#include "codec/Network.h"
#include "codec/PacketQueue.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/PropertyStorage.h"

struct Account;

class Session {
 public:
  explicit Session(std::shared_ptr<Link> link) : link_(std::move(link)) {}

  Account* account = nullptr;            // null while nobody is logged in
  bool created = false;                  // a connection can create one account
  int faults = 0;                        // invalid messages so far: too many close the connection
  std::map<int64, int64> releasedMails;  // by mail: Database::commits() when it was claimed
  Ref<PropertyStorage> begunUpload;      // parts of a large upload whose last message hasn't arrived yet

  // Called after the handler's reply. A handler sets this for messages that must follow its reply.
  std::function<void()> afterReply;

  template <class Record>
  void send(const Record& record, PROTOCOL id = protocolOf<Record>()) {
    send(id, writePayload(record));
  }
  void send(PROTOCOL id, std::string_view payload = {});
  // said() returns the number of messages that wait for the next flush(). waitForDisk() holds back all of
  // them except the first `count` until the changes are stored.
  std::size_t said() const { return waits_.size(); }
  void waitForDisk(std::size_t count);
  void flush(bool isStored);
  void close() { link_->close(); }
  bool isBehind() const;  // too much waits to be sent to the client

  double heardAt = 0;  // time of the last received message, in seconds
  double share = 0;    // used server time: see FairQueue
  bool ended = false;  // the connection has ended; a player's earlier requests are still handled

  // Bytes that have arrived and aren't handled yet. The network's thread adds to them.
  std::atomic<std::size_t> waiting = 0;
  std::atomic<bool> loggedIn = false;  // like `account`, but safe to read on the network's thread

 private:
  std::shared_ptr<Link> link_;
  PacketQueue said_, unstored_;
  std::vector<bool> waits_;  // whether each packet of said_ waits for the disk
};
