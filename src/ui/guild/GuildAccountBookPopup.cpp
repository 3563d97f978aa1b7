// How the points of the guild and its members were spent, with the latest first.
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "ui/guild/GuildTexts.h"

namespace {

class GuildAccountBookPopup : public StackPopup {
  void redraw() override {
    empty->setActive(Guild::Instance->AccountBookList.empty());
    itemList.fill(Guild::Instance->AccountBookList, drawEntry);
  }

  PARTS((Node, empty))
  ROW(ItemWidget, (Image, icon, "Icon"), (Label, date, "Date"), (Label, info, "Info"))
  ROWS((ItemWidget, itemList))

  static void drawEntry(ItemWidget& row, const Ref<GuildAccountBookProperty>& entry) {
    row.date->setText(entry->TransactionDate.text());
    if (const GuildShopData* goods = tables().GetGuildShopData(entry->BuffId - GuildRules::firstShopEntry)) {
      const RewardData& reward = goods->Reward;
      row.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
      row.info->setText(GetText("TEXT_GUILD_POINTS_USAGE_INFO_2", GetItemName(reward.ItemType, reward.DataId),
                                entry->Expense));
    } else if (const GuildBuffData* buff = tables().GetGuildBuffData(entry->BuffId)) {
      row.icon->setSprite("UI_Guild", "buff_" + nameOf(buff->BuffAbility));
      row.info->setText(GetText("TEXT_GUILD_POINTS_USAGE_INFO", buffName(buff->Id), entry->Expense));
    } else {
      row.icon->setSprite(nullptr);
      row.info->setText("");
    }
  }
};

}  // namespace

COMPONENT(GuildAccountBookPopup)
