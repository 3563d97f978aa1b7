// The mailbox: the player's mails, and below them the rewards for hero levels. A mail's content is paid when
// the server has answered, and the reward for a level at once.
#pragma once

#include <set>

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/messages/Account.h"

struct AchievementData;

class MailPopup : public StackPopup {
 public:
  void created() override;

 protected:
  void redraw() override;

 private:
  ROW(MailListItem, (Image, icon, "reward/ItemIcon"), (Label, count, "reward/Count"), (Label, content),
      (Label, bottom), (Node, ready), (Button, btnGet))
  PARTS((Button, btnGetAll), (Node, empty))
  ROWS((MailListItem, itemList))

  void drawMail(MailListItem& row, const Ref<MailProperty>& mail);
  void drawLevelReward(MailListItem& row, const AchievementData& level);
  void getLevelReward(const AchievementData& level);
  void getItemAll();
  void claim(const List<Ref<MailProperty>>& mails);
  void celebrate(const ReceiveMailItemSuccessRes& answer);

  Vec2 claimedAt_;  // the last claimed mail or tapped button: rewards fly from there
  // Mails that were claimed in this window. It shows their rewards when the server has answered. Mails that
  // give nothing aren't included.
  std::set<int64> toCelebrate_;
};
