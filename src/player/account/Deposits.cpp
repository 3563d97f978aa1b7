#include "player/account/Deposits.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "engine/Engine.h"
#include "net/BinaryLog.h"
#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "player/shop/IAPManager.h"
#include "player/social/GuildRequests.h"
#include "player/territory/Lottery.h"
#include "records/GameLogic.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "tables/CommonData.h"

namespace {

constexpr const char* fileName = "deposits";

int32 numberOf(const std::string& name) { return static_cast<int32>(std::hash<std::string>()(name)); }

int32 subjectOf(PROTOCOL question, std::string_view payload) {
  ChangeNickNameReqPacket name;
  if (question == PROTOCOL::CHANGE_NICKNAME_REQ && readPayload(payload, name))
    return numberOf(GameLogic::RemoveWhiteSpace(name.NewName));
  PurchaseGuildBuffReqPacket buff;
  if (question == PROTOCOL::PURCHASE_GUILD_BUFF_REQ && readPayload(payload, buff)) return buff.DataId;
  VerifyGoogleReceiptReqPacket purchase;
  if (question != PROTOCOL::VERIFY_GOOGLE_RECEIPT_REQ || !readPayload(payload, purchase)) return 0;
  const IapData* product = tables().GetIapData(purchase.ProductId.str());
  return product ? product->DataId : 0;
}

// Returns a number that has grown at the next login if the server has carried out the request: a ticket, a
// buff's end, or the newest mail that belongs to it.
int64 proofOfDelivery(PROTOCOL question, int32 subject) {
  if (question == PROTOCOL::CHANGE_NICKNAME_REQ) return numberOf(store().UserName().str()) == subject ? 1 : 0;
  if (question == PROTOCOL::CREATE_GUILD_REQ) return account().GuildNo;
  if (question == PROTOCOL::BUY_LOTTERY_TICKETS_REQ) return lotteryTicket();
  if (question == PROTOCOL::PURCHASE_GUILD_BUFF_REQ) {
    const GuildBuffProperty* buff = Guild::Instance->GetGuildBuff(subject);
    return buff ? buff->BuffExpiredTime.ticks() : 0;
  }
  int64 latestLetter = 0;
  for (const auto& mail : store().GetAllMail())
    if (mail->Content.str() == nameOf(question)) latestLetter = std::max(latestLetter, mail->InstanceId);
  return latestLetter;
}

// Returns an item that is saved with the player's state while the deposit is open. If it is missing at the
// next login, another device has uploaded a state in which nothing was paid. So nothing is given back.
ItemProperty markOf(int64 deposit) {
  return {.UserNo = player().UserNo(), .ItemId = static_cast<int32>(deposit), .Count = 1};
}
// Earlier versions didn't mark their deposits. These have negative numbers, and count as paid.
bool removeMark(int64 deposit) {
  return deposit < 0 || store().RemoveItem(ItemType::NONE, markOf(deposit).ItemId);
}

// The form in which a deposit is saved.
using Prices = std::vector<std::tuple<ItemType, int32, double>>;
using Uses = std::vector<std::tuple<ContentQuotaType, int32, int64>>;
using Line = std::tuple<int64, PROTOCOL, int32, int64, Prices, Uses, int64>;

}  // namespace

Price payForCompletedRequest(PROTOCOL question, Price price) {
  price.amount = std::min(price.amount, price.owned());
  BinaryLog::Instance->MarkUrgent();
  if (price.isFree()) return {};
  const Price paid = player().Take(price);
  Deposits::Instance->add(question, paid);
  return paid;
}

void Deposits::PreInit() {
  read();
  listen(NetworkManager::SendingEvent, &Deposits::keepUnpaid);
  listen(NetworkManager::AnsweredEvent, &Deposits::answered);
  listen(received<ConnectSuccessResPacket>(), [this] { hasLoggedIn_ = true; });
  listen(received<ReconnectSuccessResPacket>(), [this] { hasLoggedIn_ = true; });
}

void Deposits::lateFrame() {
  if (!player().ConnectSuccessReceived() || !std::exchange(hasLoggedIn_, false)) return;
  resolve(false);
  repeatLostAttendance();
}

bool Deposits::sendPaid(PROTOCOL question, std::string payload, const Receipt& paid) {
  if (!isConnected()) {
    paid.giveBack();
    return false;
  }
  GiveBack refused = keep(question, payload, paid);
  return sendPayload(question, std::move(payload), std::move(refused));
}

void Deposits::keepUnpaid(NetworkManager::Request& request) {
  using enum PROTOCOL;
  if (request.id == UPDATE_GUILD_ATTENDANCE_REQ)
    BinaryLog::Instance->MarkUrgent();  // repeatLostAttendance() needs the used quota on the disk
  if (request.id != CHANGE_NICKNAME_REQ && request.id != CREATE_GUILD_REQ &&
      request.id != VERIFY_GOOGLE_RECEIPT_REQ)
    return;
  request.giveBack = [refused = keep(request.id, request.payload, {}), asker = request.giveBack] {
    refused();
    if (asker) asker();
  };
}

GiveBack Deposits::keep(PROTOCOL question, std::string_view payload, const Receipt& paid) {
  const int32 subject = subjectOf(question, payload);
  const int64 number = open({player().UserNo(), question, subject, proofOfDelivery(question, subject), paid});
  return [number] {
    if (Instance) Instance->notAnswered(number);
  };
}

Deposits::Deposit* Deposits::unpaid(PROTOCOL question) {
  const auto found = std::ranges::find_if(open_, [=](const Deposit& deposit) {
    return deposit.question == question && deposit.waitsForLogin && deposit.userNo == player().UserNo() &&
           deposit.paid.prices.empty() && proofOfDelivery(question, deposit.subject) > deposit.shown;
  });
  return found == open_.end() ? nullptr : &*found;
}

void Deposits::add(PROTOCOL question, const Price& paid) {
  Deposit* deposit = unpaid(question);
  if (!deposit) return;
  deposit->paid.prices.push_back(paid);
  write();
}

int64 Deposits::begin(const Receipt& entry) {
  return open({player().UserNo(), PROTOCOL::BEGIN, 0, 0, entry});
}
GiveBack Deposits::entryBack() const {
  return [fight = fight_] {
    if (Instance) Instance->giveBack(fight);
  };
}

void Deposits::replaceEntry(const std::vector<RewardData>& reward) {
  const auto fight = std::ranges::find(open_, fight_, &Deposit::number);
  if (fight == open_.end()) return;
  Receipt earned;
  for (const auto& [type, id, value] : reward) earned.prices.push_back({type, id, value});
  if (fight->paid.uses.empty() && fight->paid.prices == earned.prices) return;
  // The server counts the entry from now on. So another device must not continue with a state that still
  // has it.
  if (!fight->paid.uses.empty()) store().SendAll();
  fight->paid = std::move(earned);
  write();
}

int64 Deposits::open(Deposit deposit) {
  // The number is taken from the time, so that no other device uses the same number.
  deposit.number = lastNumber_ = std::max(lastNumber_ + 1, serverTime().ticks() / DateTime::ticksPerSecond);
  store().AddItem(std::make_shared<ItemProperty>(markOf(deposit.number)));
  open_.push_back(std::move(deposit));
  write();
  return lastNumber_;
}

void Deposits::close(int64 number) {
  removeMark(number);
  if (std::erase_if(open_, [=](const Deposit& deposit) { return deposit.number == number; })) write();
}

void Deposits::giveBack(int64 number) {
  const auto found = std::ranges::find(open_, number, &Deposit::number);
  if (found == open_.end()) return;
  const Receipt paid = found->paid;
  const bool isPaid = removeMark(number);
  close(number);
  if (isPaid) paid.giveBack();
}

// Called if the request was refused or the connection has broken.
void Deposits::notAnswered(int64 number) {
  if (isConnected()) return giveBack(number);
  for (Deposit& deposit : open_)
    if (deposit.number == number) deposit.waitsForLogin = true;
}

// Closes the oldest open deposit for this kind of request, because the server answers requests of one kind in
// order.
void Deposits::answered(PROTOCOL question) {
  const auto first = std::ranges::find_if(
      open_, [=](const Deposit& deposit) { return deposit.question == question && !deposit.waitsForLogin; });
  if (first != open_.end()) close(first->number);
  if (question == PROTOCOL::RECEIVE_MAIL_ITEM_REQ) resolve(true);
}

// Gives back the payments for requests that the server hasn't carried out. Closes the other deposits only if
// `isStored`: the server has written to its disk what it has sent at the login.
void Deposits::resolve(bool isStored) {
  bool mustWait = false;
  for (const Deposit& deposit : std::vector(open_)) {
    if (!deposit.waitsForLogin || deposit.userNo != player().UserNo()) continue;
    if (proofOfDelivery(deposit.question, deposit.subject) <= deposit.shown) {
      giveBack(deposit.number);
    } else if (isStored) {
      close(deposit.number);
      if (deposit.question == PROTOCOL::VERIFY_GOOGLE_RECEIPT_REQ)
        IAPManager::Instance->FinishGoldRush(deposit.subject);
    } else {
      mustWait = true;
    }
  }
  // The server answers this request after writing to its disk. It is sent in the next frame, after the claims
  // that PostOffice repeats: their answer shows whether the server still has these mails.
  if (mustWait) engine().post(this, [] { send(ReceiveMailItemReq{}); });
}

void Deposits::write() const {
  std::vector<Line> lines;
  for (const Deposit& deposit : open_) {
    Prices prices;
    for (const Price& price : deposit.paid.prices)
      prices.emplace_back(price.currency, price.itemId, price.amount);
    Uses uses;
    for (const Receipt::Use& use : deposit.paid.uses)
      uses.emplace_back(use.type, use.subType, use.chargingTime.ticks());
    lines.emplace_back(deposit.userNo, deposit.question, deposit.subject, deposit.shown, prices, uses,
                       deposit.number);
  }
  BinaryLog::Instance->snapshots().Enclose(fileName, nlohmann::json(lines).dump());
  // The deposits are saved before the next upload. Otherwise a login after a crash could combine them with a
  // newer state from the server, in which the requests are already paid for or answered.
  BinaryLog::Instance->MarkUrgent();
}

void Deposits::read() {
  const auto content = BinaryLog::Instance->snapshots().LoadEnclosed(fileName);
  if (!content) return;
  try {
    nlohmann::json lines = nlohmann::json::parse(*content);
    int64 unmarked = 0;
    for (nlohmann::json& line : lines)
      if (line.size() < std::tuple_size_v<Line>) line.push_back(--unmarked);
    for (const auto& [userNo, question, subject, shown, prices, uses, number] :
         lines.get<std::vector<Line>>()) {
      Deposit deposit{userNo, question, subject, shown, {}, number, true};
      for (const auto& [currency, itemId, amount] : prices)
        deposit.paid.prices.push_back({currency, itemId, amount});
      for (const auto& [type, subType, refilled] : uses)
        deposit.paid.uses.push_back({type, subType, DateTime(refilled)});
      open_.push_back(std::move(deposit));
      lastNumber_ = std::max(lastNumber_, number);
    }
  } catch (const nlohmann::json::exception&) {
    logWarning("deposits: the file is damaged");
  }
}
