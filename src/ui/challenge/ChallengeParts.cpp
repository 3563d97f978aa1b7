#include "ui/challenge/ChallengeParts.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/Duel.h"
#include "ui/main/Navigation.h"

bool mayBeginChallengeOrToast() {
  const BattleContentsType next = Battle::Instance->ReservedBattleContentsType();
  const bool busy = (next != BattleContentsType::NONE && !allowsMenus(next)) || worldBoss().IsEntering() ||
                    isAsked<RequestDuelReqPacket>();
  if (!busy) return mayOpenMenuOrToast();
  toast("TEXT_BATTLE_ABOUT_TO_BEGIN");
  return false;
}

void enterChallenge(BattleContentsType mode, int32 battleId, int32 id) {
  onceBack([=] {
    if (mayBeginChallengeOrToast() && enterFight(mode, id)) Battle::Instance->ChallengeBoss(mode, battleId);
  });
}

std::string quotaLine(const Quota& quota) {
  return formatText("{0} <color=#bfbfbf>({1})</color>", quota.text(), quota.refillText());
}

std::string guildTag(std::string_view guild) {
  return guild.empty() ? "" : formatText("<color=#FFD800>[{0}]</color> ", literal(guild));
}

std::string nameWithGuild(std::string_view guild, std::string_view name) {
  return guildTag(guild) + literal(name);
}

std::string leagueText(int32 stage) {
  const LeagueData* league = tables().GetLeague(stage);
  if (!league) return {};
  return formatText("[{0}] {1}", GetText(league->NameAlias),
                    GetText("TEXT_RANK", player().GetLeagueRank(stage)));
}

void RewardLine::show(const RewardData& reward) {
  showKind(reward);
  count->setText("x" +
                 (reward.Value >= 1'000'000 ? ToDamageString(reward.Value) : ToMoneyString(reward.Value)));
}

void RewardLine::showKind(const RewardData& reward) {
  icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
  name->setText(GetItemName(reward.ItemType, reward.DataId));
}

void BossFrame::show(const std::string& figure) {
  if (std::exchange(figure_, figure) == figure) return;
  node().clear();
  if (engine().templates->has(figure)) engine().templates->make(figure, node());
}

COMPONENT(RewardLine)
COMPONENT(BossFrame)
