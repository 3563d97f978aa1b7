// Sends letters to the player's mailbox on the server, and claims the content of mails. A letter is a mail
// that the game itself writes, for example with bought goods. This device remembers letters and claims until
// the server has answered, and sends them again after a broken connection or a restart. Letters that didn't
// fit into a full mailbox are sent again when the player has opened mails. The server makes sure that nothing
// arrives twice. Letters and claims are saved together with the player's state, so that after a crash no
// goods are paid for but missing.
//
//   PostOffice::Instance->post(letter);
//   PostOffice::Instance->claim(store().GetAllMail());
#pragma once

#include "app/SingletonObject.h"
#include "codec/Protocol.h"
#include "records/AccountProperties.h"

class PostOffice : public SingletonObject<PostOffice> {
 public:
  using Mails = List<Ref<MailProperty>>;

  // Sends a letter to the player's own mailbox. The server recognises a letter by its ReceiveTime, which is
  // made unique here.
  void post(MailProperty letter);
  // Requests the content of these mails.
  void claim(const Mails& mails);
  // Claims the mails with a reward that the server has sent for a request. The mail's text is `content`: the
  // request's name, or the text of a PrizeNote. Returns false if there is no such mail: then the game itself
  // gives the reward.
  bool claimFor(std::string_view content);
  bool claimFor(PROTOCOL question) { return claimFor(nameOf(question)); }
  bool isClaimed(const MailProperty& mail) const;  // the content was requested and hasn't arrived yet

  void PreInit() override;
  void lateFrame() override;

 private:
  void arrived(const MailProperty& mail);
  void open(const Mails& mails);
  void released(const Mails& mails);
  void askAgain();
  void read();
  void write() const;

  Mails letters_, claims_;  // for all accounts that have played on this device
  Mails lettersToSend_, claimsToSend_;
  DateTime lastStamp_;
};
