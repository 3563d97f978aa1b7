// The three cards of the day. A card that the player picks gives a temporary bonus or diamonds.
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/Countdown.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr Quota picks{ContentQuotaType::PICK_RANDOM_CARD};
constexpr std::size_t cardsDealt = 3, buffsShown = 2;
// turnSeconds is half of a card's turn: the time to narrow, and again the time to widen.
constexpr double turnSeconds = 0.14, effectSeconds = 1.5;

// Returns up to `most` cards: for the type RANDOMCARD those of the day, for RANDOMCARD_BUFF those with a
// running bonus.
std::vector<const RandomCardData*> cardsHeldAs(ItemType type, std::size_t most) {
  // Cards come in table order, and those the player doesn't hold are skipped. Once the limit is
  // reached, the loop runs on without adding more. Every card returned had an item in the store at
  // that moment, which is why callers use GetItem() on it without a null check.
  std::vector<const RandomCardData*> held;
  for (const RandomCardData& card : tables().GetRandomCardDatas())
    if (held.size() < most && store().GetItem(type, card.Id)) held.push_back(&card);
  return held;
}

class UIContentsRandomCard : public View {
  ROW(ItemWiget, (Node, frame), (Image, iconImg), (Node, back), (Label, title, "Name"), (Label, desc, "Desc"),
      (Label, duration), (Button, btnCard, "Button_Card"), (Button, btnChoise, "Button_Select"))
  ROW(Buff, (Image, icon), (Label, desc))
  ROWS((ItemWiget, objList), (Buff, buffDescList))
  PARTS((Label, leftQuota), (Label, quotaDesc), (Node, noBuff))

  void shown() override { start(turnCardsUp()); }

  // Turns the cards over one after another. All backs are put up first, so that no face shows
  // before its turn.
  Routine turnCardsUp() {
    for (ItemWiget& card : objList) card.back->setActive(true);
    for (ItemWiget& card : objList) {
      engine()
          .tweens.play(scaleTo(*card.frame, {0.02f, 1}, turnSeconds, Ease::QuadIn))
          .append(scaleTo(*card.frame, {1, 1}, turnSeconds));
      // The wait equals the narrowing half of the tween, so the back disappears while the card is
      // almost edge-on at a width of 0.02. The next card starts at that moment: the faces appear
      // after about 0.14, 0.28 and 0.42 seconds.
      co_await seconds(turnSeconds);
      card.back->setActive(false);
    }
  }

  void redraw() override {
    leftQuota->setText(picks.text("TEXT_PICK_RANDOMCARD_LEFT_QUOTA"));
    quotaDesc->setText(picks.refillText());
    objList.fill(cardsHeldAs(ItemType::RANDOMCARD, cardsDealt),
                 [this](ItemWiget& row, const RandomCardData* card) { drawCard(row, *card); });
  }

  void drawCard(ItemWiget& row, const RandomCardData& card) {
    // A card without an ability pays diamonds, and the amount is the Count of the held item, not
    // the Value in the table.
    const bool paysDiamonds = card.AbilityType == AbilityType::NONE;
    const RewardData diamonds{ItemType::DIAMOND, 0,
                              static_cast<double>(store().GetItem(ItemType::RANDOMCARD, card.Id)->Count)};
    row.iconImg->setSprite("UI_Randomcard", card.IconImg);
    row.title->setText(GetText(card.NameAlias));
    row.desc->setText(
        GetText(card.DescAlias, numberText(paysDiamonds ? diamonds.Value : card.Value, "#,##0.##")));
    // timeText() is given seconds elsewhere in this view, so Duration is in minutes: 30 becomes
    // 1800. Diamond cards have no running time to show.
    row.duration->setText(paysDiamonds ? "" : timeText(card.Duration * 60));
    row.btnChoise->setInteractable(picks.left() > 0);
    // Both buttons share one handler. The diamond reward is captured by value, so the flight shows
    // the amount read before PickRandomCard() ran.
    row.btnCard->clicked = row.btnChoise->clicked = [&row, id = card.Id, paysDiamonds, diamonds] {
      // Only btnChoise is dimmed when no picks are left. The card itself can still be tapped, so
      // the quota is checked again here.
      if (!picks.admitsOrToast()) return;
      player().PickRandomCard(id);
      CreateEffectFromObjectPool(row.iconImg->node(), "UIEffect/MagicEnchantYellow", effectSeconds);
      if (paysDiamonds) showRewardFlight(diamonds, row.iconImg->node().canvasPosition());
    };
  }

  void frame() override {  // shows the seconds left
    // The list is built anew on every call, so a bonus whose item is gone from the store drops out
    // and noBuff appears without a redraw.
    const std::vector<const RandomCardData*> running = cardsHeldAs(ItemType::RANDOMCARD_BUFF, buffsShown);
    noBuff->setActive(running.empty());
    buffDescList.fill(running, [](Buff& row, const RandomCardData* card) {
      // Counted against the server's time, so a wrong clock on the device doesn't change the
      // seconds shown.
      const double left =
          store().GetItem(ItemType::RANDOMCARD_BUFF, card->Id)->Expired.secondsSince(serverTime());
      row.icon->setSprite("UI_Randomcard", card->IconImg);
      row.desc->setText(
          GetText("TEXT_RANDOMCARD_BUFF_APPLY", GetText(card->DescAlias, card->Value), timeText(left)));
    });
  }
};

COMPONENT(UIContentsRandomCard)

}  // namespace
