#include "ui/shared/OpenCondition.h"

#include "engine/Engine.h"
#include "engine/art/Art.h"
#include "player/PlayerAccess.h"
#include "widgets/LockCover.h"

bool isStageReached(int32 stage) { return account().MaxStageNo >= stage; }

std::string openConditionText(int32 stage, std::string_view wording) {
  const LeagueData* league = tables().GetLeague(stage);
  if (!league) return {};
  return GetText(wording, GetText(league->NameAlias), GetText("TEXT_RANK", player().GetLeagueRank(stage)));
}

std::string leagueRankText(int32 stage) { return openConditionText(stage, "TEXT_NAME_AND_RANK"); }

void showOpenCondition(LockCover& cover, int32 stage) {
  if (isStageReached(stage)) return cover.open();
  const LeagueData* league = tables().GetLeague(stage);
  Art* art = cover.engine().art;
  cover.lock(openConditionText(stage), league && art ? art->find("UI_LeagueIcon", league->IconImg) : nullptr);
}
void showOpenCondition(LockCover& cover, std::string_view stageRule) {
  showOpenCondition(cover, tables().ruleInt(stageRule));
}

void toastOpenCondition(int32 stage) {
  if (std::string text = openConditionText(stage); !text.empty()) notice(std::move(text));
}
void toastOpenCondition(std::string_view stageRule) { toastOpenCondition(tables().ruleInt(stageRule)); }

bool stageAdmitsOrToast(int32 stage) {
  if (!isStageReached(stage)) toastOpenCondition(stage);
  return isStageReached(stage);
}
bool stageAdmitsOrToast(std::string_view stageRule) {
  return stageAdmitsOrToast(tables().ruleInt(stageRule));
}
