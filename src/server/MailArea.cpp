#include <algorithm>
#include <cmath>

#include "base/Format.h"
#include "records/messages/Account.h"
#include "server/Areas.h"
#include "server/Mail.h"

using enum PACKET_RESULT;

Ref<MailProperty> putMail(World& world, Account& account, const MailProperty& letter) {
  auto mail = std::make_shared<MailProperty>(letter);
  mail->InstanceId = world.database.next("mail");
  mail->UserNo = account.no();
  mail->ReceiveTime = world.now();
  account.state.AddMail(mail);
  world.save(account, {"MailList"});
  return mail;
}

void sendMail(World& world, Account& account, const MailProperty& letter) {
  auto mail = putMail(world, account, letter);
  if (account.session) account.session->send(InsertMailSuccessRes{mail});
}

class MailArea : public Area {
 public:
  explicit MailArea(World& world) : world_(world) {
    world.requests.add(this, &MailArea::insert);
    world.requests.add(this, &MailArea::receive);
    newDay_ = world.dayBegan.subscribe([this] {
      for (auto& [no, account] : world_.accounts) dropExpired(*account);
    });
  }

 private:
  static constexpr int32 mostMails = 1000;

  void dropExpired(Account& account) {
    const int32 before = account.state.GetMailCount();
    for (const auto& mail : account.state.GetAllMail()) {
      if (mail->ExpiredTime >= world_.now()) continue;
      account.state.RemoveMail(*mail);
      if (account.session) account.session->send(DeleteMailNotifyPacket{mail});
    }
    if (account.state.GetMailCount() != before) world_.save(account, {"MailList"});
  }

  bool isSomebodyElses(const Account& player, int64 mail) const {
    return !player.state.MailList.find(mail) && std::ranges::any_of(world_.accounts, [=](auto& entry) {
      return entry.second->state.MailList.find(mail) != nullptr;
    });
  }

  // Games put rewards into their player's own mailbox.
  InsertMailSuccessRes insert(Account& player, const InsertMailReq& request) {
    constexpr int64 longestText = 300;
    const MailProperty* mail = request.MailProp.get();
    bool sound = mail && std::isfinite(mail->Value) && mail->Value >= 0 &&
                 utf16Length(mail->Title) <= longestText && utf16Length(mail->Content) <= longestText;
    if (!sound || player.state.GetMailCount() >= mostMails) throw Refusal{INVALID_PARAMETER};
    return {putMail(world_, player, *mail)};
  }

  // Gives out what lies in the mailbox, whatever the player says that his mails hold. Each mail goes once:
  // one that is gone or too old is taken away from the player, too.
  ReceiveMailItemSuccessRes receive(Account& player, const ReceiveMailItemReq& request) {
    if (std::ssize(request.MailPropList) > mostMails) throw Refusal{INVALID_PARAMETER};
    for (const auto& wanted : request.MailPropList)
      if (!wanted || isSomebodyElses(player, wanted->InstanceId)) throw Refusal{INVALID_PARAMETER};

    ReceiveMailItemSuccessRes reply;
    reply.MailPropList.makePresent();
    for (const auto& wanted : request.MailPropList) {
      const Ref<MailProperty>* found = player.state.MailList.find(wanted->InstanceId);
      Ref<MailProperty> mail = found ? *found : nullptr;
      if (mail) player.state.RemoveMail(*mail);
      if (mail && mail->ExpiredTime >= world_.now())
        reply.MailPropList.push_back(mail);
      else
        player.session->send(DeleteMailNotifyPacket{wanted});
    }
    world_.save(player, {"MailList"});
    return reply;
  }

  World& world_;
  Subscription newDay_;
};

NewArea makeMailArea(World& world) { return std::make_unique<MailArea>(world); }
