// Sells things for the member's own points. The things arrive by mail.
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "ui/guild/PointsButton.h"
#include "widgets/Counter.h"
#include "widgets/LockCover.h"

namespace {

int64 ownPoints() { return ownMembership() ? ownMembership()->GuildFunds : 0; }

class GuildShopPopup : public StackPopup {
 public:
  void created() override {
    listen(reply<PROTOCOL::BUY_GUILD_SHOP_ITEM_RES>(), [] { toast("TEXT_PRODUCT_DELIVERED_TO_MAILBOX"); });
    memberPoints->value = [] { return static_cast<double>(ownPoints()); };
  }

 protected:
  void redraw() override { itemList.fill(tables().GetGuildShopDatas(), drawGoods); }

 private:
  PARTS((Counter, memberPoints))
  ROW(ItemWiget, (Image, icon, "IconFrame/ItemIcon"), (Label, desc, "Desc"), (Label, quota, "Quota"),
      (PointsButton, purchase, "Button_Purchase"), (LockCover, locked))
  ROWS((ItemWiget, itemList))

  static void drawGoods(ItemWiget& row, const GuildShopData& goods) {
    const RewardData& reward = goods.Reward;
    const Quota quota{goods.ContentQuotaType, goods.ContentQuotaSubType};
    row.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    row.desc->setText(formatText("{0} {1:N0}", GetItemName(reward.ItemType, reward.DataId), reward.Value));
    row.quota->setText(formatText("{0} ({1})", quota.text("TEXT_ROULETTE_LEFT_QUOTA"), quota.refillText()));
    row.purchase->setPrice(goods.Contribution, ownPoints());
    row.purchase->button->setInteractable(quota.left() > 0);
    row.purchase->button->clicked = [id = goods.Id] { Guild::Instance->BuyGuildShopItem(id); };
    if (Guild::Instance->GuildProp.GuildLevel >= goods.GuildLevel) return row.locked->open();
    row.locked->lock(GetText("TEXT_ASSIST_OPTION_UNLOCK_CONDITION", GetText("TEXT_GUILD_LEVEL"),
                             formatText("Lv.{0}", goods.GuildLevel)));
  }
};

}  // namespace

COMPONENT(GuildShopPopup)
