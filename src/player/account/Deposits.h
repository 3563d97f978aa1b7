// What the player has paid and got nothing for yet: a question to the server, or a fight or game that is on.
// It is saved at one stroke with the state, so he has it back at the next login, however the game has ended.
//
//   if (isAsked<BuyGuildShopItemReqPacket>()) return;          // a login tells only that something has come
//   send(BuyGuildShopItemReqPacket{id}, change.receipt());     // every receipt that is sent along is kept
//   Deposits::Instance->beginFight(change.receipt());          // the entry, until the fight counts
//
// A refusal gives it back at once. When the connection breaks before the answer, the next login shows whether
// the server has done it all the same: then it stays paid. If another device has played on with a state that
// hadn't paid yet, nothing is given back.
#pragma once

#include <vector>

#include "app/SingletonObject.h"
#include "net/NetworkManager.h"
#include "player/Change.h"

// For what the server has done already: the price, or all that is left of the money. It is saved before the
// player sees it. Gives what was taken.
Price payForDeed(Price price);

class Deposits : public SingletonObject<Deposits> {
 public:
  void beginFight(const Receipt& entry) { fight_ = begin(entry); }
  void countFight() { close(fight_); }  // it has brought what it brings
  GiveBack entryBack() const;           // for a result that the server may refuse

  // The same for what isn't the fight: see Stake.h.
  int64 begin(const Receipt& entry);
  void close(int64 number);

  // A name and a guild are paid when the answer comes. Was it lost, so that the login tells in its place?
  bool isUnanswered(PROTOCOL question) const;

  // For send(request, receipt).
  bool sendPaid(PROTOCOL question, std::string payload, const Receipt& paid);

  void PreInit() override;
  void lateFrame() override;

 private:
  struct Deposit {
    int64 userNo;
    PROTOCOL question;  // BEGIN: a fight or game
    int32 subject;      // the number of what is asked for
    int64 shown;        // what a login would have shown of it
    Receipt paid;
    int64 number = 0;
    bool waitsForLogin = false;
  };

  void keepUnpaid(NetworkManager::Request& request);  // a name, a guild and a gold rush
  // Returns what to call if the server refuses, or the connection breaks.
  GiveBack keep(PROTOCOL question, std::string_view payload, const Receipt& paid);
  int64 open(Deposit deposit);
  void giveBack(int64 number);
  void notAnswered(int64 number);
  void answered(PROTOCOL question);
  void resolve();
  void read();
  void write() const;

  std::vector<Deposit> open_;  // of every account that has played on this device
  int64 lastNumber_ = 0, fight_ = 0;
  bool hasLoggedIn_ = false;
};

// Sends a request that the player has paid for. Returns false if that isn't possible now: then the price is
// given back at once.
template <class Request>
bool send(const Request& request, const Receipt& paid) {
  return Deposits::Instance->sendPaid(protocolOf<Request>(), isConnected() ? writePayload(request) : "",
                                      paid);
}
