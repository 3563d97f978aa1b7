#include "player/account/PostOffice.h"

#include <algorithm>

#include "app/Application.h"
#include "base/Files.h"
#include "net/BinaryLog.h"
#include "net/Messages.h"
#include "player/Rules.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"

namespace {

PostOffice::Mails ownOf(const PostOffice::Mails& mails) {
  PostOffice::Mails own;
  for (const auto& mail : mails)
    if (mail->UserNo == player().UserNo()) own.push_back(mail);
  return own;
}

// The days that it lasts in the mailbox begin when it gets there.
Ref<MailProperty> asOfNow(const MailProperty& letter) {
  auto sent = std::make_shared<MailProperty>(letter);
  const double waited = std::floor(serverTime().secondsSince(letter.ReceiveTime));
  if (waited > 0) sent->ExpiredTime = letter.ExpiredTime.addSeconds(waited);
  return sent;
}

}  // namespace

void PostOffice::PreInit() {
  file_ = Application::settings().data / "post";
  read();
  listen(received<ConnectSuccessResPacket>(), &PostOffice::askAgain);
  listen(received<ReconnectSuccessResPacket>(), &PostOffice::askAgain);
  listen(received<InsertMailSuccessRes>(), [this](const InsertMailSuccessRes& answer) {
    if (answer.MailProp) arrived(*answer.MailProp);
  });
  listen(received<ReceiveMailItemSuccessRes>(), [this](const ReceiveMailItemSuccessRes& answer) {
    released(answer.MailPropList);
    lettersToSend_ = ownOf(letters_);  // a full mailbox has room again
  });
  listen(received<DeleteMailNotifyPacket>(),
         [this](const DeleteMailNotifyPacket& news) { released({news.MailProp}); });
  listen(received<ReceiveMailItemFailRes>(), [this] { released(ownOf(claims_)); });
  listen(BinaryLog::OnLeaving, &PostOffice::keep);
}

void PostOffice::post(MailProperty letter) {
  letter.ReceiveTime = lastStamp_ = std::max(letter.ReceiveTime, lastStamp_.addTicks(1));
  letters_.push_back(std::make_shared<MailProperty>(std::move(letter)));
  lettersToSend_.push_back(letters_.back());
  added_ = stateChanged_ = true;
}

void PostOffice::claim(const Mails& mails) {
  for (const auto& mail : mails) {
    if (std::ranges::count(claims_, mail->InstanceId, &MailProperty::InstanceId)) continue;
    claims_.push_back(mail);
    claimsToSend_.push_back(mail);
    added_ = true;
  }
}

void PostOffice::arrived(const MailProperty& mail) {
  removed_ |= std::erase_if(letters_, [&](const auto& letter) {
                return letter->UserNo == mail.UserNo && letter->ReceiveTime == mail.ReceiveTime;
              }) > 0;
}

void PostOffice::released(const Mails& mails) {
  for (const auto& mail : mails)
    if (mail && std::erase_if(claims_, [&](auto& claim) { return claim->InstanceId == mail->InstanceId; }))
      removed_ = stateChanged_ = true;
}

void PostOffice::askAgain() {
  lettersToSend_ = ownOf(letters_);
  claimsToSend_ = ownOf(claims_);
}

// Nothing goes out before the disk has it.
void PostOffice::lateFrame() {
  keep();
  for (const auto& letter : std::exchange(lettersToSend_, {})) send(InsertMailReq{asOfNow(*letter)});
  // What comes out of a mail needs a state to go into.
  if (!claimsToSend_.empty() && player().ConnectSuccessReceived())
    send(ReceiveMailItemReq{std::exchange(claimsToSend_, {})});
}

// In this order a crash in between is never to the player's loss.
void PostOffice::keep() {
  if (std::exchange(added_, false)) write();
  BinaryLog* state = BinaryLog::Instance;
  if (std::exchange(stateChanged_, false) && state && state->connectSuccessReceived) state->SaveNow();
  if (std::exchange(removed_, false)) write();
}

// The file is three lists of mails: the letters, the claims, and an empty mail with the last stamp.
void PostOffice::write() const {
  const Mails stamp = {std::make_shared<MailProperty>(MailProperty{.ReceiveTime = lastStamp_})};
  std::string bytes;
  for (const Mails* mails : {&letters_, &claims_, &stamp}) bytes += writePayload(ReceiveMailItemReq{*mails});
  if (!writeFile(file_, bytes)) logWarning("{} can't be written", file_.string());
}

void PostOffice::read() {
  const std::optional<std::string> content = readFile(file_);
  if (!content) return;
  std::string_view bytes = *content;
  Mails stamp;
  for (Mails* mails : {&letters_, &claims_, &stamp}) {
    ReceiveMailItemReq list;
    if (!readPayload(bytes, list)) return logWarning("{} is damaged", file_.string());
    *mails = list.MailPropList;
    std::erase(*mails, nullptr);
  }
  if (!stamp.empty()) lastStamp_ = stamp.front()->ReceiveTime;
}
