// The titles, with an overview and a tab for each type. Titles that were reached are unlocked here.
#include <algorithm>
#include <ranges>

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/quests/QuestState.h"
#include "player/quests/TitleShare.h"
#include "ui/hero/TitleTexts.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/ItemSlot.h"
#include "widgets/LockCover.h"
#include "widgets/TabStrip.h"

namespace {

constexpr int progressTab = 0;

// Returns the type of the titles in a tab. Each tab except the overview has the name of its type.
CharacterTitleType typeOf(const Row& tab) { return valueOf<CharacterTitleType>(tab.node().name).value(); }
bool canUnlock(const CharacterTitleData& title) { return isReached(title.AchievementId); }

// Returns the league that has to be won for a title, or null if the title is for something else.
const LeagueData* leagueOf(const CharacterTitleData& title) {
  const AchievementData* goal = tables().GetAchievementData(title.AchievementId, 0);
  if (title.TitleType != CharacterTitleType::LEAGUE || !goal) return nullptr;
  return tables().GetLeague(static_cast<int32>(goal->TargetCount));
}

std::string conditionText(const CharacterTitleData& title) {
  const bool counts =
      title.TitleType == CharacterTitleType::SUMMON || title.TitleType == CharacterTitleType::SKILL;
  if (!counts || isRewarded(title.AchievementId)) return titleGoalText(title);
  return formatText("{0} ({1})", titleGoalText(title),
                    GetText("TEXT_CURRENT_COUNT", ToMoneyString(titleProgress(title.AchievementId))));
}

class CharacterTitlePopup : public StackPopup {
  ROW(ItemWidget, (Image, frame, "Frame"), (Image, medal, "Frame/Medal"), (Image, sign, "Frame/Sign"),
      (Label, title, "Title"), (Label, condition, "Content"), (Label, ability, "Ability"),
      (Node, lockIcon, "Locked"), (Node, done, "Done"), (LockCover, stageLock, "Mask2"),
      (Button, unlockBtn, "Button_Unlock"))
  ROWS((ItemWidget, itemList))
  PARTS((TabStrip, menuList), (ScrollView, titleFrame), (Node, progressFrame))

  auto kinds() { return std::ranges::subrange(menuList->tabs.begin() + 1, menuList->tabs.end()); }

  void created() override {
    menuList->chosen = [this](int) {
      titleFrame->setPosition(1);
      seeks_ = true;
      dirty();
    };
    for (TabStrip::Tab& tab : kinds()) tab.text->setText(titleTypeText(typeOf(tab)));
  }

  void redraw() override {
    for (TabStrip::Tab& tab : kinds())
      tab.node().find("Notify")->setActive(
          std::ranges::any_of(tables().GetCharacterTitleData(typeOf(tab)), canUnlock));
    const int tab = menuList->current();
    progressFrame->setActive(tab == progressTab);
    titleFrame->node().setActive(tab != progressTab);
    if (tab == progressTab) return;
    itemList.fill(tables().GetCharacterTitleData(typeOf(menuList->tabs[static_cast<std::size_t>(tab)])),
                  show);
    if (std::exchange(seeks_, false)) start(showFirstReached());
  }

  Routine showFirstReached() {
    co_await nextFrame();  // the rows have no positions before that
    auto reached = std::ranges::find_if(itemList, [](ItemWidget& row) { return row.unlockBtn->isShown(); });
    if (reached != itemList.end()) titleFrame->show(reached->node());
  }

  // Titles for leagues show the league's badge. All others show an icon on a medal, which becomes better with
  // every second grade.
  static void showMedal(ItemWidget& row, const CharacterTitleData& title) {
    const LeagueData* league = leagueOf(title);
    row.medal->node().setActive(!league);
    row.sign->node().scale = league ? Vec2{1.8f, 1.8f} : Vec2{1, 1};
    if (league) return row.sign->setSprite("UI_LeagueIcon", league->IconImg);
    row.medal->setSprite("UI_Hero", formatText("medal_{0}", static_cast<int>(title.Grade) / 2 + 1));
    row.sign->setSprite("UI_Hero", title.DescAlias);
  }

  static void show(ItemWidget& row, const CharacterTitleData& title) {
    const int32 id = title.AchievementId;
    row.frame->setSprite("UI_Common", GetItemFrameName(title.Grade));
    showMedal(row, title);
    row.frame->node().opacity = isRunning(id) ? 0.45f : 1;
    row.title->setText(formatText("<color={0}>[{1}]</color> {2}",
                                  GetGradeColorCode(GetItemClass(title.Grade)), GetItemClassText(title.Grade),
                                  GetText(title.NameAlias)));
    row.condition->setText(conditionText(title));
    row.ability->setText(abilityText(bonusOf(title), {.sign = "+", .number = "N0"}));
    row.lockIcon->setActive(isRunning(id));
    row.done->setActive(isRewarded(id));
    showOpenCondition(*row.stageLock, isRunning(id) ? title.OpenStageNo : 0);
    row.unlockBtn->node().setActive(canUnlock(title));
    row.unlockBtn->clicked = [&row, id] {
      player().ActivateTitleAchievement(id);
      CreateEffectFromObjectPool(row.frame->node(), "UIEffect/MagicEnchantYellow", 1).endWhenHidden();
    };
  }

  bool seeks_ = false;  // a tab was chosen: scroll to the first title that can be unlocked
};

}  // namespace

COMPONENT(CharacterTitlePopup)
