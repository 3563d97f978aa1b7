// The prizes of the day, which are the same for all players. Each entry gets a random number from the server.
// The first player who gets a prize's number wins that prize.
#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "records/messages/Lottery.h"
#include "widgets/ItemSlot.h"
#include "widgets/MaterialCounter.h"
#include "widgets/PriceButton.h"
#include "widgets/StandOut.h"
#include "widgets/UICharacterWidget.h"

namespace {

// Shows the reward's name. Equipment and skills have the colour of their class, all other rewards that of the
// best class.
void drawName(Label& label, const RewardData& reward) {
  const bool graded = reward.ItemType == ItemType::SKILL || reward.ItemType == ItemType::EQUIPMENT;
  const ItemGrade grade = graded ? GetItemGrade(reward.ItemType, reward.DataId) : ItemGrade::GRADE_24;
  const std::string name = GetItemName(reward.ItemType, reward.DataId);
  label.setText(graded ? formatText("[{0}] {1}", GetItemClassText(grade), name) : name);
  standOut(label, GetGradeColor(grade));
}

class EventPopupPrize : public View {
  ROW(ItemWiget, (Label, name), (Image, itemIcon), (UICharacterWidget, uiChar), (Node, soldOut),
      (Label, count), (Label, winningNumber), (Label, winner))
  PARTS((PriceButton, btnDraw), (Label, drawNumber), (Label, defaultRewardDesc), (Label, leftQuota),
        (Label, quotaDesc), (MaterialCounter, tickets))
  ROWS((ItemWiget, itemList))

  void created() override {
    listen(reply<PrizeEntryResPacket>(), &EventPopupPrize::showNumber);
    listen(reply<PrizeEntryResultsNotifyPacket>(), &EventPopupPrize::showWinner);
    btnDraw->button->clicked = [] { player().PrizeEntry(); };
  }

  void showNumber(const PrizeEntryResPacket& answer) {
    drawNumber->setText(std::to_string(answer.DrawNumber));
    if (isShown()) CreateEffectFromObjectPool(drawNumber->node(), "UIEffect/MagicEnchantYellow", 1.5);
  }

  void showWinner(const PrizeEntryResultsNotifyPacket& news) {
    const EventPrizeData* prize = tables().GetEventPrizeData(news.PrizeDay, news.RewardNo);
    if (prize && news.Winner.str() == player().UserName())
      toast("TEXT_NOTIFICATION_EVENT_PRIZE_WINNING",
            GetItemName(prize->Reward.ItemType, prize->Reward.DataId));
  }

  void redraw() override {
    const EventPrizeInfo& today = player().EventPrizeInfo;
    std::vector<const EventPrizeData*> prizes;
    for (int32 no = 1; no <= std::ssize(today.PrizeWinningNumberList); ++no)
      if (const EventPrizeData* prize = tables().GetEventPrizeData(today.PrizeDay, no))
        prizes.push_back(prize);
    itemList.fill(prizes, [&](ItemWiget& row, const EventPrizeData* prize) { draw(row, *prize, today); });
    if (const ShopData* entry = tables().GetShopData(ShopType::SHOP_EVENT_PRIZE_ENTRY, 1)) drawEntry(*entry);
  }

  static void draw(ItemWiget& row, const EventPrizeData& prize, const EventPrizeInfo& today) {
    const RewardData& reward = prize.Reward;
    const bool costume = reward.ItemType == ItemType::COSTUME;
    drawName(*row.name, reward);
    row.count->setText("x" + ToMoneyString(reward.Value));
    row.itemIcon->setSprite(costume ? nullptr : GetItemIconSprite(reward.ItemType, reward.DataId));
    row.uiChar->node().setActive(costume);
    if (costume) row.uiChar->ChangeSkin(reward.DataId, UICharacterWidget::Facing::Left, true);

    const auto place = static_cast<std::size_t>(prize.RewardNo - 1);
    const std::string& winner = today.PrizeWinnerList[place];
    row.winningNumber->setText(GetText("TEXT_EVENT_PRIZE_WINNING_NO", today.PrizeWinningNumberList[place]));
    row.winner->setText(winner.empty() ? "" : GetText("TEXT_EVENT_PRIZE_WINNER_USER", literal(winner)));
    row.soldOut->setActive(!winner.empty());
  }

  void drawEntry(const ShopData& entry) {
    const Quota entries{entry.ContentQuotaType, entry.ContentQuotaSubType};
    const Price price = player().GetShopPrice(entry);
    defaultRewardDesc->setText(GetText("TEXT_EVENT_PRIZE_ENTRY_DESC", ToMoneyString(entry.Reward.Value)));
    leftQuota->setText(entries.text("TEXT_ROULETTE_LEFT_QUOTA"));
    quotaDesc->setText(entries.refillText());
    tickets->show(price.currency, price.itemId);
    tickets->have = [price] { return price.owned(); };
    btnDraw->setPrice(price);
  }
};

}  // namespace

COMPONENT(EventPopupPrize)
