#include "ui/hero/TitleTexts.h"

#include "base/NumberText.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"

std::string titleTypeText(CharacterTitleType type) {
  constexpr const char* aliases[] = {
      "TEXT_LEAGUE",        "TEXT_MENU_GROWTH", "TEXT_SUB_MENU_SHOP_SUMMON", "TEXT_SUB_MENU_SHOP_SKILL",
      "TEXT_ABILITY",       "TEXT_CHALLENGE",   "TEXT_MENU_CONTENTS",        "TEXT_MENU_AWAKENING",
      "TEXT_MENU_TERRITORY"};
  const auto place = static_cast<std::size_t>(type);
  return GetText(place < std::size(aliases) ? aliases[place] : "TEXT_UNKNOWN");
}

std::string titleGoalText(const CharacterTitleData& title) {
  const AchievementData* goal = tables().GetAchievementData(title.AchievementId, 0);
  int64 target = goal ? goal->TargetCount : 0;
  if (title.TitleType == CharacterTitleType::LEAGUE)
    target = player().GetLeagueRank(static_cast<int32>(target));
  return GetText(title.DescAlias, ToMoneyString(static_cast<double>(target)));
}

std::string titleValueText(AbilityFormulaType formula, AbilityType ability, double value) {
  return abilityText({ability, formula, value}, {.line = "{1}", .sign = "", .number = "N0"});
}
