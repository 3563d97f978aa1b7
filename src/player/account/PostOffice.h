// Letters on their way to the server's mailbox, and claims for the content of mails. This device remembers
// them until the server has answered, and sends them again after a broken connection or a restart. Letters
// that didn't fit into a full mailbox are sent again when the player has opened mails. So nothing is lost,
// and the server makes sure that nothing arrives twice. All this is saved together with the state, so a
// payment for a letter, or the content of a mail, is never saved without it.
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
  // Claims the mails that the server has written for an answer; their Content names the request. Returns
  // false if there is none: then the game itself gives the reward.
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
