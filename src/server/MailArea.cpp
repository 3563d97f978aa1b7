#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "base/Format.h"
#include "records/messages/Account.h"
#include "records/messages/LoginData.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/RateLimit.h"

using enum PACKET_RESULT;

Ref<MailProperty> putMail(World& world, Account& account, const MailProperty& letter) {
  auto mail = std::make_shared<MailProperty>(letter);
  mail->InstanceId = world.database.next("mail", account.state.MailList);
  mail->UserNo = account.no();
  if (mail->ReceiveTime == DateTime()) mail->ReceiveTime = world.now();
  account.state.AddMail(mail);
  world.save(account, &PropertyStorage::MailList);
  world.database.copySoon();  // mails contain bought goods, which are nowhere else
  return mail;
}

void sendMail(World& world, Account& account, const MailProperty& letter) {
  auto mail = putMail(world, account, letter);
  if (account.session) account.session->send(InsertMailSuccessRes{mail});
}

void mailReward(World& world, Account& account, const std::string& title, const RewardData& reward,
                const std::string& content) {
  sendMail(world, account,
           {.Title = title,
            .Content = content,
            .AttachItemType = reward.ItemType,
            .AttachItemId = reward.DataId,
            .Value = reward.Value,
            .ExpiredTime = world.now().addMonths(1)});
}

void mailAnswer(World& world, Account& player, PROTOCOL question, std::string_view title,
                const RewardData& reward) {
  mailReward(world, player, world.textsFor(player).GetText(title), reward, nameOf(question));
}

class MailArea : public Area {
 public:
  explicit MailArea(World& world) : world_(world) {
    // Clients repeat a request if its answer was lost. mail_posted and mail_released show whether the server
    // has already carried it out. mail_expired keeps expired mails for some time, with the time that the
    // device's clock showed when they expired.
    world.database.run(
        "CREATE TABLE IF NOT EXISTS mail_posted"
        " (account INTEGER, stamp INTEGER, mail INTEGER, PRIMARY KEY (account, stamp)) WITHOUT ROWID");
    world.database.run(
        "CREATE TABLE IF NOT EXISTS mail_released"
        " (mail INTEGER PRIMARY KEY, account INTEGER, time INTEGER, content BLOB)");
    world.database.run(
        "CREATE TABLE IF NOT EXISTS mail_expired"
        " (mail INTEGER PRIMARY KEY, account INTEGER, expired INTEGER, content BLOB)");
    bringBackExpired();
    world.requests.add(this, &MailArea::insert);
    world.requests.add(this, &MailArea::receive);
    // Sends all mails again, because some may have arrived while the connection was broken.
    returning_ = world.returning.subscribe(
        [](Account& player) { player.session->send(ConnectMailNotifyPacket{player.state.GetAllMail()}); });
    entering_ = world.entering.subscribe([this](Account& player) { onTheirWay_.erase(player.no()); });
    leaving_ = world.leaving.subscribe([this](Account& player) { takeBack(player); });
    uploaded_ = world.uploaded.subscribe(
        [this](Account& player, const PropertyStorage& upload) { takeReceipt(player, upload); });
    newDay_ = world.dayBegan.subscribe([this] {
      bringBackExpired();  // the clock may have been set since the start
      for (auto& [no, account] : world_.accounts) dropExpired(*account);
      const int64 longAgo = world_.now().addDays(-daysKept).ticks();
      world_.database.run("DELETE FROM mail_released WHERE time < ?", longAgo);
      world_.database.run("DELETE FROM mail_expired WHERE expired < ?", longAgo);
    });
  }

 private:
  static constexpr int32 mostMails = 1000;
  static constexpr double daysKept = 30;  // after a mail has left the mailbox

  void dropExpired(Account& account) {
    const int32 before = account.state.GetMailCount();
    for (const auto& mail : account.state.GetAllMail()) {
      if (mail->ExpiredTime >= world_.now()) continue;
      account.state.RemoveMail(*mail);
      world_.database.run("REPLACE INTO mail_expired VALUES (?, ?, ?, ?)", mail->InstanceId, account.no(),
                          mail->ExpiredTime.ticks() - world_.ahead(),
                          Bytes{writePayload(InsertMailSuccessRes{mail})});
      if (account.session) account.session->send(DeleteMailNotifyPacket{mail});
    }
    if (account.state.GetMailCount() != before) world_.save(account, &PropertyStorage::MailList);
  }

  // If the device's clock was ahead, gives the mails back the days that they have lost, and puts those back
  // that have only expired because of it. If the clock is more than a month behind, it is wrong now, and
  // hasn't been ahead.
  void bringBackExpired() {
    const int64 ahead = world_.ahead(), device = world_.now().ticks() - ahead;
    if (device < world_.now().addDays(-daysKept).ticks()) return;
    const int64 lost = ahead - world_.database.number("ahead of mails");  // since the last call
    if (lost != 0) world_.database.setNumber("ahead of mails", ahead);
    if (lost > 0)
      for (auto& [no, account] : world_.accounts) lengthen(*account, lost);
    world_.database.each(
        "SELECT account, expired, content FROM mail_expired WHERE expired >= ?",
        [&](int64 no, int64 expired, std::string_view content) {
          InsertMailSuccessRes kept;
          Account* account = world_.find(no);
          if (!account || !readPayload(content, kept)) return;
          kept.MailProp->ExpiredTime = DateTime(expired + ahead, DateTimeKind::Local);
          account->state.AddMail(kept.MailProp);
          world_.save(*account, &PropertyStorage::MailList);
        },
        device);
    world_.database.run("DELETE FROM mail_expired WHERE expired >= ?", device);
  }

  void lengthen(Account& account, int64 ticks) {
    const auto mails = account.state.GetAllMail();
    if (mails.empty()) return;
    for (const auto& mail : mails) mail->ExpiredTime = mail->ExpiredTime.addTicks(ticks);
    world_.save(account, &PropertyStorage::MailList);
  }

  bool isSomebodyElses(const Account& player, int64 mail) const {
    return !player.state.MailList.find(mail) && std::ranges::any_of(world_.accounts, [=](auto& entry) {
      return entry.second->state.MailList.find(mail) != nullptr;
    });
  }

  // Handles a letter: a mail with a reward that the client sends to its own player's mailbox. If the letter
  // has a ReceiveTime, the server recognises it by that and puts it in only once.
  InsertMailSuccessRes insert(Account& player, const InsertMailReq& request) {
    constexpr int64 longestText = 300;
    const MailProperty* mail = request.MailProp.get();
    bool sound = mail && std::isfinite(mail->Value) && mail->Value >= 0 &&
                 utf16Length(mail->Title) <= longestText && utf16Length(mail->Content) <= longestText;
    if (!sound) throw Refusal{INVALID_PARAMETER};
    if (Ref<MailProperty> known = postedBefore(player, *mail)) return {known};
    constexpr double hour = 3600;
    RateLimit& letters = letters_.try_emplace(player.no(), mostMails, hour).first->second;
    if (player.state.GetMailCount() >= mostMails || !letters.admits(world_.now()))
      throw Refusal{ERROR};  // the client tries again later

    Ref<MailProperty> put = putMail(world_, player, *mail);
    if (mail->ReceiveTime != DateTime())
      world_.database.run("INSERT INTO mail_posted VALUES (?, ?, ?)", player.no(), mail->ReceiveTime.ticks(),
                          put->InstanceId);
    return {put};
  }

  // Returns the mail that was made from this letter earlier, or null if the letter is new. If that mail has
  // left the mailbox, the client is notified to delete it, too.
  Ref<MailProperty> postedBefore(Account& player, const MailProperty& letter) {
    int64 number = 0;
    world_.database.each(
        "SELECT mail FROM mail_posted WHERE account = ? AND stamp = ?", [&](int64 mail) { number = mail; },
        player.no(), letter.ReceiveTime.ticks());
    if (number == 0) return nullptr;
    world_.save(player, &PropertyStorage::MailList);  // holds the answer back until the mail is on the disk
    if (const Ref<MailProperty>* waiting = player.state.MailList.find(number)) return *waiting;

    auto gone = std::make_shared<MailProperty>(letter);
    gone->InstanceId = number;
    gone->UserNo = player.no();
    player.session->afterReply = [session = player.session, gone] {
      session->send(DeleteMailNotifyPacket{gone});
    };
    return gone;
  }

  // Gives the player the mails as the server has stored them, not as the client lists them. If a mail is gone
  // or has expired, the client is notified to delete it.
  ReceiveMailItemSuccessRes receive(Account& player, const ReceiveMailItemReq& request) {
    if (std::ssize(request.MailPropList) > mostMails) throw Refusal{INVALID_PARAMETER};
    for (const auto& wanted : request.MailPropList)
      if (!wanted || isSomebodyElses(player, wanted->InstanceId)) throw Refusal{INVALID_PARAMETER};

    ReceiveMailItemSuccessRes reply;
    reply.MailPropList.makePresent();
    for (const auto& wanted : request.MailPropList) {
      if (Ref<MailProperty> mail = release(player, wanted->InstanceId))
        reply.MailPropList.push_back(mail);
      else
        player.session->send(DeleteMailNotifyPacket{wanted});
    }
    // Saves the mails also if there are none, because clients use this to wait for the disk.
    world_.save(player, &PropertyStorage::MailList);
    return reply;
  }

  // Takes a mail out of the mailbox. The same connection gets it only once. If the player asks again over a
  // new connection, the answer was lost, and the mail is sent again, unless an upload has shown that its
  // contents arrived.
  Ref<MailProperty> release(Account& player, int64 number) {
    Ref<MailProperty> mail;
    if (const Ref<MailProperty>* waiting = player.state.MailList.find(number)) {
      if ((*waiting)->ExpiredTime < world_.now()) return nullptr;  // dropExpired() deletes it at midnight
      mail = *waiting;
      player.state.RemoveMail(*mail);
      world_.database.run("REPLACE INTO mail_released VALUES (?, ?, ?, ?)", number, player.no(),
                          world_.now().ticks(), Bytes{writePayload(InsertMailSuccessRes{mail})});
      world_.database.copySoon();  // if the copy still had the mail, the player could claim it twice
    } else {
      mail = releasedBefore(player, number);
    }
    if (!mail || !player.session->releasedMails.emplace(number, world_.database.commits()).second)
      return nullptr;
    onTheirWay_[player.no()].insert(number);
    return mail;
  }

  Ref<MailProperty> releasedBefore(const Account& player, int64 number) {
    InsertMailSuccessRes kept;
    world_.database.each(
        "SELECT content FROM mail_released WHERE mail = ? AND account = ?",
        [&](std::string_view content) {
          if (!readPayload(content, kept)) kept = {};
        },
        number, player.no());
    return kept.MailProp;
  }

  // Puts claimed mails back into the mailbox if their contents were never sent, because the server's disk was
  // full until the connection ended. If the client's disk was full, too, the client has forgotten after a
  // restart that it has claimed them.
  void takeBack(Account& player) {
    const int32 before = player.state.GetMailCount();
    for (const auto& [number, commits] : player.session->releasedMails) {
      const Ref<MailProperty> mail =
          commits == world_.database.commits() ? releasedBefore(player, number) : nullptr;
      if (!mail) continue;
      player.state.AddMail(mail);
      world_.database.run("DELETE FROM mail_released WHERE mail = ?", number);
    }
    if (player.state.GetMailCount() != before) world_.save(player, &PropertyStorage::MailList);
  }

  // A client lists a claimed mail in its uploads until it has the contents. After that the contents are part
  // of the uploaded state, and another device must not get them again.
  void takeReceipt(const Account& player, const PropertyStorage& upload) {
    const auto mails = onTheirWay_.find(player.no());
    if (mails == onTheirWay_.end() || upload.MailList.absent()) return;
    std::erase_if(mails->second, [&](int64 number) {
      if (upload.MailList.find(number)) return false;
      world_.database.run("DELETE FROM mail_released WHERE mail = ?", number);
      return true;
    });
  }

  World& world_;
  std::map<int64, RateLimit> letters_;           // by account: how many letters the client may write
  std::map<int64, std::set<int64>> onTheirWay_;  // by account: mails that were sent, but may not have arrived
  Subscription entering_, returning_, leaving_, uploaded_, newDay_;
};

NewArea makeMailArea(World& world) { return std::make_unique<MailArea>(world); }
