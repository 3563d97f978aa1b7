#include "player/account/PostOffice.h"

#include <algorithm>

#include "base/Log.h"
#include "net/BinaryLog.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"

namespace {

constexpr const char* fileName = "post";

PostOffice::Mails ownOf(const PostOffice::Mails& mails) {
  PostOffice::Mails own;
  for (const auto& mail : mails)
    if (mail->UserNo == player().UserNo()) own.push_back(mail);
  return own;
}

// Returns the letter to send. The time that it has waited on this device is added to its expiry.
Ref<MailProperty> asOfNow(const MailProperty& letter) {
  auto sent = std::make_shared<MailProperty>(letter);
  const double waited = std::floor(serverTime().secondsSince(letter.ReceiveTime));
  if (waited > 0) sent->ExpiredTime = letter.ExpiredTime.addSeconds(waited);
  return sent;
}

}  // namespace

void PostOffice::PreInit() {
  read();
  listen(received<ConnectSuccessResPacket>(), &PostOffice::askAgain);
  listen(received<ReconnectSuccessResPacket>(), &PostOffice::askAgain);
  listen(received<InsertMailSuccessRes>(), [this](const InsertMailSuccessRes& answer) {
    if (answer.MailProp) arrived(*answer.MailProp);
  });
  listen(received<ReceiveMailItemSuccessRes>(),
         [this](const ReceiveMailItemSuccessRes& answer) { open(answer.MailPropList); });
  listen(received<DeleteMailNotifyPacket>(),
         [this](const DeleteMailNotifyPacket& news) { released({news.MailProp}); });
  listen(received<ReceiveMailItemFailRes>(), [this] { released(ownOf(claims_)); });
}

void PostOffice::post(MailProperty letter) {
  letter.ReceiveTime = lastStamp_ = std::max(letter.ReceiveTime, lastStamp_.addTicks(1));
  letters_.push_back(std::make_shared<MailProperty>(std::move(letter)));
  lettersToSend_.push_back(letters_.back());
  write();
  BinaryLog::Instance->MarkUrgent();
}

bool PostOffice::isClaimed(const MailProperty& mail) const {
  return std::ranges::any_of(claims_,
                             [&](const auto& claim) { return claim->InstanceId == mail.InstanceId; });
}

void PostOffice::claim(const Mails& mails) {
  for (const auto& mail : mails) {
    if (isClaimed(*mail)) continue;
    claims_.push_back(mail);
    claimsToSend_.push_back(mail);
  }
  write();
  BinaryLog::Instance->MarkUrgent();
}

bool PostOffice::claimFor(std::string_view content) {
  Mails letters;
  for (const auto& mail : store().GetAllMail())
    if (mail->Content.str() == content) letters.push_back(mail);
  if (!letters.empty()) claim(letters);
  return !letters.empty();
}

// Called when the mailbox contains the letter: it needn't be sent again. If the game is killed before the
// next save, the letter is sent again, and the server recognises it.
void PostOffice::arrived(const MailProperty& mail) {
  auto isThatOne = [&](const auto& letter) {
    return letter->UserNo == mail.UserNo && letter->ReceiveTime == mail.ReceiveTime;
  };
  if (std::erase_if(letters_, isThatOne)) write();
}

// Gives the player the content of the mails and uploads the state. The upload is the receipt: after it, the
// server doesn't give these mails to another device.
void PostOffice::open(const Mails& mails) {
  released(mails);
  Change change;
  player().GetMailItem(mails);
  change.upload();
  lettersToSend_ = ownOf(letters_);  // tries again: the mailbox may have been full, and has space now
}

void PostOffice::released(const Mails& mails) {
  const std::size_t before = claims_.size();
  for (const auto& mail : mails)
    if (mail) std::erase_if(claims_, [&](auto& claim) { return claim->InstanceId == mail->InstanceId; });
  if (claims_.size() == before) return;
  write();
  BinaryLog::Instance->MarkUrgent();
}

void PostOffice::askAgain() {
  lettersToSend_ = ownOf(letters_);
  claimsToSend_ = ownOf(claims_);
  // Keep the mails in the mailbox until the server has answered. If they are missing in an upload, the server
  // believes that the player has received their content. If they are missing at the login, Deposits believes
  // that they were never sent, and gives back what the player has paid for them.
  for (const auto& mail : claimsToSend_)
    if (!store().MailList.find(mail->InstanceId)) store().AddMail(mail);
}

// Saves urgent changes first, so that only saved letters and claims are sent.
void PostOffice::lateFrame() {
  BinaryLog::Instance->SaveIfUrgent();
  for (const auto& letter : std::exchange(lettersToSend_, {})) send(InsertMailReq{asOfNow(*letter)});
  // Claims wait for the login, because a mail's content can only be added when the state is complete.
  if (claimsToSend_.empty() || !player().ConnectSuccessReceived()) return;
  send(ReceiveMailItemReq{std::exchange(claimsToSend_, {})});
}

// The file contains three lists of mails: the letters, the claims, and a list with one empty mail. Its
// ReceiveTime is that of the newest letter, so that the next letter gets a later one.
void PostOffice::write() const {
  const Mails stamp = {std::make_shared<MailProperty>(MailProperty{.ReceiveTime = lastStamp_})};
  std::string bytes;
  for (const Mails* mails : {&letters_, &claims_, &stamp}) bytes += writePayload(ReceiveMailItemReq{*mails});
  BinaryLog::Instance->snapshots().Enclose(fileName, std::move(bytes));
}

void PostOffice::read() {
  const std::optional<std::string> content = BinaryLog::Instance->snapshots().LoadEnclosed(fileName);
  if (!content) return;
  std::string_view bytes = *content;
  Mails stamp;
  for (Mails* mails : {&letters_, &claims_, &stamp}) {
    ReceiveMailItemReq list;
    if (!readPayload(bytes, list)) return logWarning("post: the file is damaged");
    *mails = list.MailPropList;
    std::erase(*mails, nullptr);
  }
  if (!stamp.empty()) lastStamp_ = stamp.front()->ReceiveTime;
}
