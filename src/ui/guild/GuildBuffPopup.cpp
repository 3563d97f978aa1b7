// Buffs for the whole guild. They cost points of the guild or the buyer's diamonds.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "ui/guild/GuildTexts.h"
#include "ui/guild/PointsButton.h"
#include "ui/shared/ShowUsable.h"
#include "widgets/Counter.h"
#include "widgets/PriceButton.h"

namespace {

class GuildBuffPopup : public StackPopup {
 public:
  void created() override {
    listen(reply<PROTOCOL::PURCHASE_GUILD_BUFF_RES>(), [] { toast("TEXT_GUILD_BUFF_PURCHASE_COMPLETED"); });
    guildPoints->value = [] { return static_cast<double>(Guild::Instance->GuildProp.GuildFunds); };
    ownDiamonds->value = [] { return static_cast<double>(account().Diamond); };
  }
  void frame() override { dirty(); }  // shows the minutes left

 protected:
  void redraw() override { itemList.fill(tables().GetGuildBuffDatas(), drawBuff); }

 private:
  PARTS((Counter, guildPoints), (Counter, ownDiamonds))
  ROW(ItemWiget, (Node, running), (Image, icon, "Icon"), (Label, name, "words/Name"),
      (Label, leftTime, "words/Text_LeftTime"), (PointsButton, byPoints, "Button_Purchase1"),
      (PriceButton, byDiamonds, "Button_Purchase2"))
  ROWS((ItemWiget, itemList))

  static void drawBuff(ItemWiget& row, const GuildBuffData& buff) {
    constexpr int64 minutesOfHour = 60;
    const Guild& guild = *Guild::Instance;
    const double secondsLeft = guild.GetBuffSecondsLeft(buff.Id);
    const int64 minutes = whole(secondsLeft / 60);
    row.running->setActive(secondsLeft > 0);
    row.icon->setSprite("UI_Guild", "buff_" + nameOf(buff.BuffAbility));
    row.name->setText(formatText("{0}\n<color=#7dffa0>{1:N1}%</color>", buffName(buff.Id),
                                 guild.GetGuildBuffValue(buff.Id)));
    row.leftTime->node().setActive(secondsLeft > 0);
    row.leftTime->setText(
        GetText("TEXT_GUILD_BUFF_LEFT_TIME", minutes / minutesOfHour, minutes % minutesOfHour));

    const std::string lasts =
        GetText("TEXT_GUILD_BUFF_LASTS", buff.BuffTime / static_cast<double>(minutesOfHour));
    row.byPoints->name->setText(lasts);
    row.byPoints->setPrice(buff.GuildPointCost, guild.GuildProp.GuildFunds);
    showUsable(*row.byPoints, guild.MaySpendFunds(player().UserNo()));
    row.byPoints->button->clicked = [id = buff.Id] { Guild::Instance->PurchaseGuildBuffByGuildPoint(id); };
    row.byDiamonds->name->setText(lasts);
    row.byDiamonds->setPrice(diamonds(buff.DiamondCost));
    row.byDiamonds->button->clicked = [id = buff.Id] { Guild::Instance->PurchaseGuildBuffByDiamond(id); };
  }
};

}  // namespace

COMPONENT(GuildBuffPopup)
