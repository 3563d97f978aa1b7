// Mail on its way to the server's mailbox or out of it. This device remembers it until the server has
// answered, and asks again after a cut connection, a restart or a refusal: nothing is lost on the way, and
// the server sees to it that nothing comes twice.
//
//   PostOffice::Instance->post(letter);
//   PostOffice::Instance->claim(store().GetAllMail());
#pragma once

#include <filesystem>

#include "app/SingletonObject.h"
#include "records/AccountProperties.h"

class PostOffice : public SingletonObject<PostOffice> {
 public:
  using Mails = List<Ref<MailProperty>>;

  // Into the player's own mailbox. The server knows a letter by its ReceiveTime, which is made unique here.
  void post(MailProperty letter);
  // Asks for what is in them.
  void claim(const Mails& mails);

  void PreInit() override;
  void lateFrame() override;

 private:
  void arrived(const MailProperty& mail);
  void released(const Mails& mails);
  void askAgain();
  void keep();
  void read();
  void write() const;

  std::filesystem::path file_;
  Mails letters_, claims_;  // of every account that has played on this device
  Mails lettersToSend_, claimsToSend_;
  DateTime lastStamp_;

  // What the disk hasn't got yet.
  bool added_ = false, removed_ = false;
  bool stateChanged_ = false;  // along with them: something was paid, or taken out of a mail
};
