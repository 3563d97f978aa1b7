#include "battle/Battle.h"
#include "engine/widgets/TextInput.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "records/GuildRules.h"
#include "support/OtherPlayer.h"

namespace {

constexpr auto onApproval = static_cast<uint8>(GuildJoinType::JOIN_PERMISSION);

bool isHunting() { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; }
bool isDotUp(NotificationType dot) { return ContentsNotification::Instance->IsContentsAvailable(dot); }

}  // namespace

TEST(GuildScreens, aFounderTakesSomebodyInAndSendsHimAway) {
  RunningGame game("--account new");
  game->play(
      "arrive; stage GUILD_ADMISSION; arrive; tap btnGuild; tap btnCreate; type guildNameInputField <b>Owls");
  game->play("tap selectMarkBtn; tap GuildMarkSelectionPopup/mark#3; tap btnSelect; tap joinType/Tab#1");
  game->play("tap GuildCreationPopup/confirmBtn; wait 1");
  EXPECT_EQ(account().GuildNo, 0) << "too poor";
  game->give("DIAMOND", Guild::Instance->GetCreationPrice().amount);
  const int64 left = account().Diamond - whole(Guild::Instance->GetCreationPrice().amount);
  game->tap("GuildCreationPopup/confirmBtn");
  ASSERT_TRUE(shows(game, "memberPage/guildName", "<b>Owls"));
  EXPECT_EQ(account().Diamond, left);

  EXPECT_TRUE(happens(game, [] { return isDotUp(NotificationType::GUILD_ATTENDANCE_REWARD); }));
  game->tap("btnAttendance");
  EXPECT_TRUE(shows(game, "memberPoints", "100"));
  EXPECT_FALSE(isDotUp(NotificationType::GUILD_ATTENDANCE_REWARD));
  game->play("tap GuildPopup/btnShop; tap GuildShopPopup/Button_Purchase");
  EXPECT_TRUE(happens(game, [] { return store().GetMailCount() == 1; }));
  game->play("back; tap btnAccountBook");
  EXPECT_TRUE(shows(game, "GuildAccountBookPopup", "Shop:"));
  game->play("back");

  OtherPlayer kim("Kim");
  const auto found = kim.ask<SearchGuildResPacket>(SearchGuildReqPacket{"<b>Owls"}).GuildInfo->Prop;
  EXPECT_EQ(found->EmblemId, 4);
  EXPECT_EQ(kim.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{found->GuildNo, 0}).State, GuildRules::Waits);
  ASSERT_TRUE(happens(game, [&] { return game->find("GuildPopup/applicantDot"); }));
  game->play("tap btnManagement; tap tabApplicants");
  ASSERT_TRUE(shows(game, "AcceptGuildAdmission", "Kim"));
  game->play(
      "tap Button_Accept; tap tabNotice; type ModifyGuildNotice/inputField Hoot; enter; tap "
      "ModifyGuildNotice/confirmBtn; back");
  ASSERT_TRUE(shows(game, "memberPage/notice", "Hoot"));
  EXPECT_EQ(kim.hear<GuildMemberListNotifyPacket>().MemberList.size(), 2);

  game->play("tap btnManage");
  OtherPlayer lee("Lee");
  send(InviteGuildReqPacket{"Lee"});
  game->wait(1);
  lee.hear<GuildInvitationListNotifyPacket>();
  ASSERT_EQ(lee.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{found->GuildNo, true}).State, GuildRules::Joins);
  EXPECT_TRUE(shows(game, "GuildMemberManagementPopup", "(2/")) << "seats follow whoever comes";
  lee.ask(LeaveGuildReqPacket{});
  EXPECT_TRUE(shows(game, "GuildMemberManagementPopup", "(1/")) << "and leaves";
  game->play("tap elite; tap GuildMemberManagementPopup/confirmBtn");
  ASSERT_TRUE(shows(game, "memberScroll", "Elite"));
  game->play("tap btnManage; tap member; tap GuildMemberManagementPopup/confirmBtn");
  ASSERT_TRUE(shows(game, "memberScroll", "Member"));
  game->play("tap btnManage; tap banish; tap GuildMemberManagementPopup/confirmBtn");
  ASSERT_TRUE(shows(game, "memberCount", "1/"));
  game->play("tap btnManagement; tap tabInfo; tap disbandBtn; tap OK");
  game->await("nonMemberPage");
}

TEST(GuildScreens, aMemberSeesWhatHisLeaderDoes) {
  RunningGame game("--account new");
  game->play("arrive; stage GUILD_ADMISSION; arrive; give DIAMOND 2000");
  OtherPlayer leader("Lea"), rival("Rival");
  ASSERT_EQ(leader.ask(CreateGuildReqPacket{"Owls", 1, 0, onApproval, "<size=999>Hi"}), SUCCESS);
  ASSERT_EQ(rival.ask(CreateGuildReqPacket{"Crows", 2, 0, onApproval, ""}), SUCCESS);
  ASSERT_EQ(rival.ask(InviteGuildReqPacket{"Newton"}), SUCCESS);

  game->play("tap btnGuild; tap btnInvitations");
  ASSERT_TRUE(shows(game, "GuildInvitationPopup", "Crows"));
  game->play("tap Button_Refuse; back; tap btnJoin; answered GET_GUILD_RECOMMENDATION_REQ");
  const auto& guilds = Guild::Instance->RecommendedGuildList;
  const int64 last = guilds.back()->Prop->GuildNo;
  game->play("tap refreshBtn; answered GET_GUILD_RECOMMENDATION_REQ");
  EXPECT_GT(guilds[0]->Prop->GuildNo, last) << "the next page";
  game->play("type guildNameInputField Owls; tap searchBtn");
  ASSERT_TRUE(shows(game, "GuildListPopup", "<size=999>Hi"));
  EXPECT_TRUE(Guild::Instance->InvitationList.empty());
  game->play("tap Button_Apply; wait 1");
  EXPECT_EQ(leader.hear<GuildAdmissionWaitingListNotifyPacket>().MemberList.at(0)->UserName, "Newton");
  ASSERT_EQ(leader.ask(AcceptGuildAdmissionReqPacket{player().UserNo()}), SUCCESS);
  ASSERT_TRUE(shows(game, "memberScroll", "Lea\n"));
  EXPECT_FALSE(game->find("btnManage"));

  // A guild buff counts at once, depends on the player's rank in the guild, and ends when the player leaves
  // the guild.
  auto gold = [] { return player().AbilityOpt().GoldRewardUp; };
  const double alone = gold();
  game->play("tap btnBuff; tap Button_Purchase2");
  ASSERT_TRUE(happens(game, [&] { return gold() > alone; }));
  const double asMember = gold();
  ASSERT_EQ(leader.ask(ChangeGuildMemberGradeReqPacket{player().UserNo(), 2}), SUCCESS);
  EXPECT_TRUE(happens(game, [&] { return gold() > asMember; }));
  game->play(
      "back; tap btnManagement; tap tabNotice; type ModifyGuildNotice/inputField Hoot; tap "
      "ModifyGuildNotice/confirmBtn; back");
  ASSERT_TRUE(shows(game, "memberPage/notice", "Hoot")) << "a co-leader may write it";

  leader.ask(ChatReqPacket{.Type = ChatType::GUILD_CHAT, .Message = "psst"});
  ASSERT_TRUE(shows(game, "lastChat", "psst"));
  game->play("back; tap btnChatting; tap tabGuild; type inputField secret");
  ASSERT_EQ(leader.ask(BanishGuildMemberReqPacket{player().UserNo()}), SUCCESS);
  ASSERT_TRUE(happens(game, [&] { return gold() == alone; }));
  EXPECT_EQ(game->await("inputField").get<TextInput>()->text(), "") << "or the whole realm could read it";
  EXPECT_TRUE(shows(game, "lastChat", GetText("TEXT_MAIN_CHAT_HINT")));
  game->play("back; tap btnGuild; await nonMemberPage");
}

TEST(GuildScreens, revengeAnAssaultAndARelic) {
  RunningGame game("--account max");
  game.arrive();
  ASSERT_TRUE(happens(game, [] { return Guild::Instance->AssaultList.size() == 3; }));
  game->play("tap btnGuild; tap btnAssault; tap GuildAssaultRevengePopup/row#1/Button_Attack");
  const int64 points = ownMembership()->GuildFunds;
  game->reachResult();
  game->tap("btnOk");
  EXPECT_GT(ownMembership()->GuildFunds, points);
  EXPECT_EQ(Guild::Instance->AssaultList[1]->Revenge, GuildRules::RevengeWon);
  EXPECT_EQ(guildRevenges.left(), guildRevenges.full() - 1);

  ASSERT_TRUE(happens(game, isHunting));
  const int64 experience = Guild::Instance->GuildProp.GuildContribution;
  game->play("tap btnGuild; tap btnAssault; tap btnTargets; tap RankingPopup/line#2");
  game->tap("GuildAssaultMemberPopup/row#4/Button_Attack");
  // Tries a second attack before the first fight has begun. The game must not allow it: otherwise the server
  // would refuse the result of the first fight.
  game->play(
      "answered REQUEST_DUEL_REQ; tap btnGuild; tap btnAssault; tap "
      "GuildAssaultRevengePopup/row/Button_Attack");
  game->play("back; back");
  game->reachResult();
  game->tap("btnOk");
  EXPECT_GT(Guild::Instance->GuildProp.GuildContribution, experience);

  ASSERT_TRUE(happens(game, isHunting));
  const double before = player().AbilityOpt().TowerRewardUp;
  game->play("tap btnGuild; tap btnRelicWar");
  for (int fight = 1; fight <= 2; ++fight) {
    game->play("tap relic2; tap attackBtn");
    game->reachResult();
    game->tap("btnOk");
    EXPECT_TRUE(shows(game, "WorldMapPopup/relic2", "Iron Wolves")) << "the map opens for the next fight";
    ASSERT_TRUE(happens(game, isHunting));
  }
  EXPECT_GT(player().AbilityOpt().TowerRewardUp, before);
  game->tap("relic2");
  EXPECT_TRUE(shows(game, "buffInfo/row", GetText("TEXT_APPLYING")));
  EXPECT_FALSE(game->find("buffInfo/row#1/Mine")) << "only the bonus of the guild's own place applies";
  game->play("tap relic1; tap attackBtn; wait 2");
  EXPECT_TRUE(shows(game, "openCondition", "another relic"));
  EXPECT_EQ(relicEntries.left(), relicEntries.full() - 2);

  game->play("back; back; away 168");
  EXPECT_TRUE(happens(game, [] { return relicObstacle(*tables().GetRelicWarData(1)).empty(); }))
      << "a new week";
}

TEST(GuildScreens, afterABrokenConnectionTheListsAreRight) {
  RunningGame game("--account new");
  game->play("arrive; stage GUILD_ADMISSION; arrive; give DIAMOND 5000");
  OtherPlayer kim("Kim"), lee("Lee");
  ASSERT_EQ(lee.ask(CreateGuildReqPacket{"Crows", 2, 0, onApproval, ""}), SUCCESS);
  ASSERT_EQ(lee.ask(InviteGuildReqPacket{"Newton"}), SUCCESS);
  const auto& invitations = Guild::Instance->InvitationList;
  ASSERT_TRUE(happens(game, [&] { return !invitations.empty(); }));
  NetworkManager::Instance->Disconnect();
  ASSERT_EQ(lee.ask(DisbandGuildReqPacket{}), SUCCESS);
  ASSERT_TRUE(happens(game, [&] { return invitations.empty() && isConnected(); }));

  foundGuild({"Owls", 1, 0, onApproval, ""});
  ASSERT_TRUE(happens(game, ownMembership));
  ASSERT_EQ(kim.ask(ApplyGuildReqPacket{account().GuildNo, 0}), SUCCESS);
  const auto& applicants = Guild::Instance->AdmissionWaitingList;
  auto timesListed = [&](const char* name) {
    return std::ranges::count(applicants, name, [](auto& applicant) { return applicant->UserName.str(); });
  };
  ASSERT_TRUE(happens(game, [&] { return applicants.size() == 1; }));

  game->play("away 1");
  ASSERT_TRUE(happens(game, [&] { return applicants.size() >= 2; })) << "a seeded player has come";
  game->wait(5);
  EXPECT_EQ(timesListed("Kim"), 1);
  NetworkManager::Instance->Disconnect();
  ASSERT_EQ(kim.ask(CreateGuildReqPacket{"Hens", 3, 0, onApproval, ""}), SUCCESS);
  EXPECT_TRUE(happens(game, [&] { return !applicants.empty() && timesListed("Kim") == 0; }));
}

TEST(GuildScreens, aDoubleTapAnswersOnlyOneApplicant) {
  RunningGame game("--account new");
  game->play("arrive; stage GUILD_ADMISSION; arrive; give DIAMOND 5000");
  foundGuild({"Owls", 1, 0, onApproval, ""});
  ASSERT_TRUE(happens(game, ownMembership));
  OtherPlayer kim("Kim"), lee("Lee");
  for (OtherPlayer* each : {&kim, &lee})
    ASSERT_EQ(each->ask(ApplyGuildReqPacket{account().GuildNo, 0}), SUCCESS);
  const auto& applicants = Guild::Instance->AdmissionWaitingList;
  ASSERT_TRUE(happens(game, [&] { return applicants.size() == 2; }));

  game->play("tap btnGuild; tap btnManagement; tap tabApplicants");
  game->play("tap Button_Refuse; wait 0.1; tap Button_Refuse; wait 1");
  EXPECT_EQ(applicants.size(), 1);
  game->tap("Button_Refuse");
  EXPECT_TRUE(happens(game, [&] { return applicants.empty(); }));
}
