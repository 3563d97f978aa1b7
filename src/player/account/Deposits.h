// Deposits: payments for which the player hasn't received anything yet, because a request isn't answered or
// a fight or game is running. They are saved together with the state, so that the next login can give them
// back, however the game has ended.
//
//   if (isAsked<BuyGuildShopItemReqPacket>()) return;          // one at a time: a login can't tell two apart
//   send(BuyGuildShopItemReqPacket{id}, change.receipt());     // keeps the receipt as a deposit
//   Deposits::Instance->beginFight(change.receipt());          // keeps the entry until keepEntryPaid()
//
// If the server refuses, the price is given back at once. If the connection breaks before the answer, the
// next login shows whether the server has carried out the request. If so, the deposit is kept until that is
// on the server's disk, because the server may still forget it while its disk is full. If another device has
// played on with a state that hadn't paid yet, nothing is given back.
#pragma once

#include <vector>

#include "app/SingletonObject.h"
#include "net/NetworkManager.h"
#include "player/Change.h"
#include "records/RewardData.h"

// Pays for a request that the server has already carried out: takes the price, or all the money that is left.
// The payment is saved before the player sees the result. Returns what was taken.
Price payForCompletedRequest(PROTOCOL question, Price price);

class Deposits : public SingletonObject<Deposits> {
 public:
  void beginFight(const Receipt& entry) { fight_ = begin(entry); }
  void keepEntryPaid() { close(fight_); }  // the entry isn't given back any more
  GiveBack entryBack() const;              // returns what to call to give the entry back
  // From now on, if the game ends during the fight, the next login gives this reward and not the entry. It
  // may only contain money and materials.
  void replaceEntry(const std::vector<RewardData>& reward);

  // begin() keeps the payment for anything other than a fight, and returns the deposit's number. After
  // close(), the payment isn't given back any more. See Stake.h.
  int64 begin(const Receipt& entry);
  void close(int64 number);

  // Whether the login shows that the server has carried out this request, although its answer was lost. The
  // player pays for a new name or guild only after the answer, so the login has to take the payment.
  bool isUnpaid(PROTOCOL question) { return unpaid(question) != nullptr; }
  // Adds the payment to the deposit of such a request. If the server forgets the request after all, the next
  // login gives the payment back.
  void add(PROTOCOL question, const Price& paid);

  // Sends a request and keeps its payment as a deposit. Call send(request, receipt) instead.
  bool sendPaid(PROTOCOL question, std::string payload, const Receipt& paid);

  void PreInit() override;
  void lateFrame() override;

 private:
  struct Deposit {
    int64 userNo;
    PROTOCOL question;  // BEGIN: a fight or a game
    int32 subject;      // the id of the requested buff or product, or 0
    int64 shown;        // proofOfDelivery() before the request, to see later if it has grown
    Receipt paid;
    int64 number = 0;
    bool waitsForLogin = false;
  };

  void keepUnpaid(NetworkManager::Request& request);  // for requests that are paid after the answer
  // Returns what to call if the server refuses, or the connection breaks.
  GiveBack keep(PROTOCOL question, std::string_view payload, const Receipt& paid);
  int64 open(Deposit deposit);
  void giveBack(int64 number);
  void notAnswered(int64 number);
  void answered(PROTOCOL question);
  Deposit* unpaid(PROTOCOL question);
  void resolve(bool isStored);
  void read();
  void write() const;

  std::vector<Deposit> open_;  // for all accounts that have played on this device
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
