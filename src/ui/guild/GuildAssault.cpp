#include "ui/guild/GuildAssault.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "records/messages/Duel.h"
#include "tables/GuildLookups.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/guild/GuildTexts.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/StandOut.h"

namespace {

// The plus sign shows that the player wins these points. Without it they look like a price.
std::string pointsText(int64 points) { return formatText("+{0}", points); }

// The base class of the windows that start a duel with a guild's member. They close when the server has
// accepted the duel.
class GuildDuelPopup : public StackPopup {
 public:
  void created() override { listen(reply<RequestDuelSuccessResPacket>(), &GuildDuelPopup::Hide); }

 protected:
  GuildDuelPopup(Quota quota, const char* quotaAlias) : quota_(quota), quotaAlias_(quotaAlias) {}

  void showQuota() {
    leftQuota->setText(quota_.text(quotaAlias_));
    quotaDesc->setText(quota_.refillText());
  }

  void challenge(int64 guildNo, const RequestDuelReqPacket& request) {
    if (isAsked<RequestDuelReqPacket>()) return;
    if (account().GuildNo < 1) return toast("TEXT_GUILD_ASSAULT_CONDITION_NOT_GUILD_MEMBER");
    if (!mayBeginChallengeOrToast() || !quota_.admitsOrToast()) return;
    player().SetGuildAssaultTargetInfo(guildNo, request.TargetUserNo);
    send(request);
  }

 private:
  PARTS((Label, leftQuota), (Label, quotaDesc))

  Quota quota_;
  const char* quotaAlias_;
};

class GuildAssaultMemberPopup : public GuildDuelPopup {
 public:
  GuildAssaultMemberPopup() : GuildDuelPopup(guildAssaults, "TEXT_GUILD_ASSAULT_LEFT_QUOTA") {}

  void SetData(const GetGuildMemberResPacket& guild) {
    guild_ = guild;
    std::erase_if(guild_.MemberList, [](const auto& member) { return !member || !member->MemberProp; });
    dirty();
  }

 protected:
  void redraw() override {
    showQuota();
    itemList.fill(guild_.MemberList,
                  [this](ItemWidget& row, const auto& member) { drawTarget(row, *member); });
  }

 private:
  ROW(ItemWidget, (Image, leagueIcon), (Label, grade), (Label, userName), (Label, league),
      (Button, attackBtn, "Button_Attack"), (Label, contribution, "Button_Attack/Text_Value"))
  ROWS((ItemWidget, itemList))

  void drawTarget(ItemWidget& row, const GetGuildMemberResPacket::GuildMemberInfo& member) {
    const Ref<GuildMemberProperty> record = member.MemberProp;
    const bool fellow = record->GuildNo == account().GuildNo;
    row.grade->setText(formatText("[ {0} ]", gradeText(record->Grade)));
    standOut(*row.grade, gradeColor(record->Grade));
    row.userName->setText(foreignText(member.UserName));
    row.league->setText(leagueRankText(member.StageNo));
    if (const LeagueData* league = tables().GetLeague(member.StageNo))
      row.leagueIcon->setSprite("UI_LeagueIcon", league->IconImg);
    row.contribution->setText(
        pointsText(fellow ? 0 : assaultPointsFor(tables(), guild_.GuildLevel, member.StageNo)));
    row.attackBtn->setInteractable(!fellow);
    row.attackBtn->clicked = [this, record] {
      challenge(record->GuildNo, {ContentsType::GUILD_ASSAULT, record->UserNo, 0});
    };
  }

  GetGuildMemberResPacket guild_;
};

class GuildAssaultRevengePopup : public GuildDuelPopup {
 public:
  GuildAssaultRevengePopup() : GuildDuelPopup(guildRevenges, "TEXT_GUILD_REVENGE_LEFT_QUOTA") {}

  void created() override {
    GuildDuelPopup::created();
    btnTargets->clicked = [] { askForRanking("RankingPopup", ofGuilds); };
  }

 protected:
  void redraw() override {
    showQuota();
    empty->setActive(Guild::Instance->AssaultList.empty());
    itemList.fill(Guild::Instance->AssaultList,
                  [this](ItemWidget& row, const auto& assault) { drawAssault(row, assault); });
  }

 private:
  PARTS((Node, empty), (Button, btnTargets))
  ROW(ItemWidget, (Label, attackerInfo, "UserInfo"), (Node, attackerWin, "UserWin"),
      (Node, attackerLose, "UserLose"), (Label, targetInfo, "TargetInfo"), (Node, targetWin, "TargetWin"),
      (Node, targetLose, "TargetLose"), (Label, revengeState, "RevengeState"),
      (Button, attackBtn, "Button_Attack"), (Label, contribution, "Button_Attack/Text_Value"))
  ROWS((ItemWidget, itemList))

  static std::string sideText(const Text& guild, const Text& name, int32 stage) {
    return GetText("TEXT_GUILD_ASSAULT_SIDE", foreignText(guild),
                   "<b><color=white>" + foreignText(name) + "</color></b>", leagueRankText(stage));
  }

  void drawAssault(ItemWidget& row, const Ref<GuildAssaultProperty>& assault) {
    using namespace GuildRules;
    const bool lost = isLost(*assault), avenged = lost && assault->Revenge != NotTaken;
    row.attackerInfo->setText(
        sideText(assault->AttackerGuildName, assault->AttackerUserName, assault->AttackerStageNo));
    row.targetInfo->setText(
        sideText(assault->TargetGuildName, assault->TargetUserName, assault->TargetStageNo));
    row.attackerWin->setActive(lost);
    row.targetLose->setActive(lost);
    row.attackerLose->setActive(!lost);
    row.targetWin->setActive(!lost);

    row.revengeState->node().setActive(avenged);
    row.revengeState->setAlias(assault->Revenge == RevengeWon ? "TEXT_REVENGE_SUCCESS"
                                                              : "TEXT_REVENGE_FAILURE");
    row.contribution->setText(pointsText(revengePoints(*assault)));
    row.attackBtn->node().setActive(!avenged);
    row.attackBtn->setInteractable(callsForRevenge(*assault) && guildRevenges.left() > 0);
    row.attackBtn->clicked = [this, assault] {
      challenge(assault->AttackerGuildNo,
                {ContentsType::GUILD_REVENGE, assault->AttackerUserNo, assault->InstanceId});
    };
  }
};

}  // namespace

void showAssaultTargets(const GetGuildMemberResPacket& guild) {
  if (auto* popup = PopupManager::Instance->ShowPopup<GuildAssaultMemberPopup>("GuildAssaultMemberPopup"))
    popup->SetData(guild);
}

COMPONENT(GuildAssaultMemberPopup)
COMPONENT(GuildAssaultRevengePopup)
