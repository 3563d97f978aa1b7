// Mail with things in it. The server keeps the mailbox: it numbers new mail and releases what is in it.
#pragma once

#include <string>

#include "base/Containers.h"
#include "base/DateTime.h"
#include "records/GameEnums.h"

struct MailProperty;

class PlayerMail {
 public:
  void InsertMail(std::string title, ItemType type, int32 itemId, double value);  // for seven days
  void InsertMail(std::string title, ItemType type, int32 itemId, double value, DateTime expires);
  // Takes what the server has released.
  void GetMailItem(const List<Ref<MailProperty>>& mails);
};
