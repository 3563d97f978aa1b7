#include "ui/shared/OpenCondition.h"

#include "engine/Engine.h"
#include "engine/art/Art.h"
#include "player/Rules.h"
#include "widgets/LockCover.h"

namespace {
const LeagueData* leagueOf(std::string_view stageRule) {
  return tables().GetLeague(tables().ruleInt(stageRule));
}

std::string conditionText(std::string_view stageRule, const LeagueData& league) {
  int32 rank = player().GetLeagueRank(tables().ruleInt(stageRule));
  return GetText("TEXT_SPECIAL_OPEN_CONDITION", GetText(league.NameAlias), GetText("TEXT_RANK", rank));
}
}  // namespace

void showOpenCondition(LockCover& cover, std::string_view stageRule) {
  if (isOpen(stageRule)) return cover.open();
  const LeagueData* league = leagueOf(stageRule);
  Art* art = cover.engine().art;
  cover.lock(league ? conditionText(stageRule, *league) : "",
             league && art ? art->find("UI_LeagueIcon", league->IconImg) : nullptr);
}

void toastOpenCondition(std::string_view stageRule) {
  if (const LeagueData* league = leagueOf(stageRule)) notice(conditionText(stageRule, *league));
}
