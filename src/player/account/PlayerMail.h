// Mails with rewards. The server owns the mailbox: it numbers new mails and releases their content.
#pragma once

#include <string>

#include "base/Containers.h"
#include "base/DateTime.h"
#include "records/GameEnums.h"

struct MailProperty;

class PlayerMail {
 public:
  void InsertMail(std::string title, ItemType type, int32 itemId, double value);  // expires after seven days
  void InsertMail(std::string title, ItemType type, int32 itemId, double value, DateTime expires);
  // Gives the player the content of mails that the server has released.
  void GetMailItem(const List<Ref<MailProperty>>& mails);
};
