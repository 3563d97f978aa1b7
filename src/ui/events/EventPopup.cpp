// The window of the current event. The rules decide which tabs it has.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/shop/PlayerEventGames.h"
#include "player/shop/Products.h"
#include "ui/settings/RatingPopup.h"
#include "ui/shared/Hub.h"
#include "widgets/ItemInfoWidget.h"

namespace {

// Shows how much the player has of the event's currency.
class EventCurrency : public ItemInfoWidget {
  void created() override { SetGrocery(eventCurrency()); }
};

class EventPopup : public Hub {
  PARTS((Label, eventDate), (Label, eventItemName), (Node, eventExchangeOnePlus), (Node, eventPackageOnePlus),
        (Node, eventDrawOnePlus))

  bool offers(std::string_view tab) const override {
    const int32 game = tables().ruleInt("ENABLE_EVENT_JACKPOT_OR_PLAYTIME");
    if (tab == "JACKPOT") return game == 1;
    if (tab == "PLAYTIME") return game >= 2;
    if (tab == "MASTERY") return isSwitchedOn("ENABLE_EVENT_MASTERY");
    if (tab == "COSTUME") return isSwitchedOn("EVENT_COSTUME_SHOP_ID");
    return true;
  }

  void redraw() override {
    const std::optional<DateTime> end = tables().GetRuleServerDate("DAY_EVENT_END");
    eventDate->setText(end ? GetText("EVENT_EXPIRED_DATE", end->month(), end->day()) : "");
    eventItemName->setText(GetItemName(ItemType::GROCERY, eventCurrency()));

    const IapData* package = productsOf(IapType::IAP_EVENT_PACKAGE).row(0);
    eventPackageOnePlus->setActive(package && package->IsOnePlus);
    eventExchangeOnePlus->setActive(isSwitchedOn("ENABLE_EVENT_EXCHANGE_ONE_PLUS"));
    eventDrawOnePlus->setActive(isSwitchedOn("ENABLE_EVENT_DRAW_ONE_PLUS"));
  }

  void Hide() override {
    if (!node().active()) return;
    Hub::Hide();
    askForRating("EventPopup");
  }
};

}  // namespace

COMPONENT(EventCurrency)
COMPONENT(EventPopup)
