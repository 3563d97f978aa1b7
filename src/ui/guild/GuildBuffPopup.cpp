// Buffs for the whole guild, paid from its points or with the buyer's diamonds.
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/Rules.h"
#include "player/social/Guild.h"
#include "ui/guild/GuildTexts.h"
#include "ui/guild/PointsButton.h"
#include "widgets/Counter.h"
#include "widgets/PriceButton.h"

namespace {

class GuildBuffPopup : public StackPopup {
 public:
  void created() override {
    redrawOn(reply<GuildInfoNotifyPacket>());
    redrawOn(Guild::GuildBuffChangedEvent);
    listen(reply<PROTOCOL::PURCHASE_GUILD_BUFF_RES>(), [] { toast("TEXT_GUILD_BUFF_PURCHASE_COMPLETED"); });
    guildPoints->value = [] { return static_cast<double>(Guild::Instance->GuildProp.GuildFunds); };
    ownDiamonds->value = [] { return static_cast<double>(account().Diamond); };
  }

  void frame() override {
    if (engine().time.realNow >= nextRedraw_) dirty();
  }

 protected:
  void redraw() override {
    nextRedraw_ = engine().time.realNow + 1;
    itemList.fill(tables().GetGuildBuffDatas(), drawBuff);
  }

 private:
  PARTS((Counter, guildPoints), (Counter, ownDiamonds))
  ROW(ItemWiget, (Node, running), (Image, icon, "Icon"), (Label, name, "Name"),
      (Label, leftTime, "Text_LeftTime"), (PointsButton, byPoints, "Button_Purchase1"),
      (PriceButton, byDiamonds, "Button_Purchase2"))
  ROWS((ItemWiget, itemList))

  static void drawBuff(ItemWiget& row, const GuildBuffData& buff) {
    constexpr int64 minutesOfHour = 60;
    const Guild& guild = *Guild::Instance;
    const double left = guild.GetBuffSecondsLeft(buff.Id);
    const int64 minutes = whole(left / 60);
    row.running->setActive(left > 0);
    row.icon->setSprite("UI_Guild", "buff_" + nameOf(buff.BuffAbility));
    row.name->setText(formatText("{0} {1:N1}%", buffName(buff.Id), guild.GetGuildBuffValue(buff.Id)));
    row.leftTime->setText(
        left > 0 ? GetText("TEXT_GUILD_BUFF_LEFT_TIME", minutes / minutesOfHour, minutes % minutesOfHour)
                 : "");

    const std::string lasts =
        GetText("TEXT_GUILD_BUFF_LASTS", buff.BuffTime / static_cast<double>(minutesOfHour));
    row.byPoints->name->setText(lasts);
    row.byPoints->setPrice(buff.GuildPointCost, guild.GuildProp.GuildFunds);
    row.byPoints->button->clicked = [id = buff.Id] { Guild::Instance->PurchaseGuildBuffByGuildPoint(id); };
    row.byDiamonds->name->setText(lasts);
    row.byDiamonds->setPrice(diamonds(buff.DiamondCost));
    row.byDiamonds->button->clicked = [id = buff.Id] { Guild::Instance->PurchaseGuildBuffByDiamond(id); };
  }

  double nextRedraw_ = 0;  // the times run down
};

}  // namespace

COMPONENT(GuildBuffPopup)
