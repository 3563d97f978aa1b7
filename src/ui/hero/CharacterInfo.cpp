// The player's profile: name, league, battle power and the hero as he looks, with tabs below.
#include <cmath>

#include "app/Amounts.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "player/PlayerAccess.h"
#include "ui/hero/HeroDetailPopup.h"
#include "ui/main/Navigation.h"
#include "ui/settings/RatingPopup.h"
#include "ui/shared/HeroName.h"
#include "ui/shared/OpenCondition.h"

namespace {

class CharacterInfo : public StackPopup {
  PARTS((Button, btnLeagueInfo), (Button, btnUserNameModification), (Button, btnAppearance),
        (Button, btnDetail), (Image, badgeOfRank), (Label, leagueText), (Label, battlePowerText),
        (Label, userNameText), (Node, imgFrameNotification))

  void created() override {
    btnLeagueInfo->clicked = [] { openOnTop("LeagueInfoPopup"); };
    btnUserNameModification->clicked = [] { openOnTop("ChangeUserName"); };
    btnAppearance->clicked = [] { openPopup("CharacterAppearanceMenu"); };
    btnDetail->clicked = [] { HeroDetailPopup::Show(player().GetMainHero()->DataId); };
  }

  void Hide() override {
    if (!node().active()) return;
    StackPopup::Hide();
    askForRating("CharacterInfo");
  }

  void frame() override {
    imgFrameNotification->setActive(player().FrameUnlockNotification);
    const double power = Battle::Instance->TotalBattlePower;
    if (!std::isnan(power) && std::exchange(shownPower_, power) != power)
      battlePowerText->setText(ToDamageString(power));
  }

  void redraw() override {
    userNameText->setText(heroName(store()));
    const int32 stage = account().MaxStageNo;
    const LeagueData* league = tables().GetLeague(stage);
    if (!league) return;
    badgeOfRank->setSprite("UI_LeagueIcon", league->IconImg);
    leagueText->setText(leagueRankText(stage));
  }

  double shownPower_ = -1;
};

}  // namespace

COMPONENT(CharacterInfo)
