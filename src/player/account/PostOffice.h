// Mail on its way to the server's mailbox or out of it. This device remembers it until the server has
// answered, and asks again after a cut connection, a restart or a refusal: nothing is lost on the way, and
// the server sees to it that nothing comes twice. It is saved at one stroke with the state, so what was paid
// for a letter, or has come out of a mail, is never on the disk without it.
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

  // Into the player's own mailbox. The server knows a letter by its ReceiveTime, which is made unique here.
  void post(MailProperty letter);
  // Asks for what is in them.
  void claim(const Mails& mails);
  // The same for the letters that the server has written to go with an answer: their Content says which.
  // False when there is none, and the giving is left to the game.
  bool claimFor(std::string_view content);
  bool claimFor(PROTOCOL question) { return claimFor(nameOf(question)); }
  bool isClaimed(const MailProperty& mail) const;  // and not yet here

  void PreInit() override;
  void lateFrame() override;

 private:
  void arrived(const MailProperty& mail);
  void open(const Mails& mails);
  void released(const Mails& mails);
  void askAgain();
  void read();
  void write() const;

  Mails letters_, claims_;  // of every account that has played on this device
  Mails lettersToSend_, claimsToSend_;
  DateTime lastStamp_;
};
