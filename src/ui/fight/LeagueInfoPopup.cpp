// All leagues, with their ranks. The player's own league is marked.
#include "app/GameRules.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"

namespace {

class LeagueInfoPopup : public StackPopup {
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, name, "Name"), (Label, rating, "Rating"), (Node, own))
  ROWS((ItemWiget, itemList))

  void created() override {
    itemList.fill(tables().GetLeagueDatas(), [](ItemWiget& row, const LeagueData& league) {
      row.icon->setSprite("UI_LeagueIcon", league.IconImg);
      row.name->setText(GetLeagueName(league.DataId));
      row.rating->setText(GetText("TEXT_LEAGUE_RANKS", league.StartingRank, league.LastRank));
    });
  }

  void OnActivated() override {
    std::size_t place = 0;
    for (const LeagueData& league : tables().GetLeagueDatas()) {
      ItemWiget& row = itemList[place++];
      const bool own = league.DataId == player().GetCurrentLeagueId();
      row.own->setActive(own);
      if (own) itemList.node().above<ScrollView>()->show(row.node());
    }
    Change().quest(AchievementDataId::TUTORIAL_CHECK_LEAGUE_SCORE);
  }
};

COMPONENT(LeagueInfoPopup)

}  // namespace
