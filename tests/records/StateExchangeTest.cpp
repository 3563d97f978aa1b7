#include <gtest/gtest.h>

#include "records/Difference.h"
#include "records/StateExchange.h"
#include "support/FullState.h"

using enum PropertySyncType;

TEST(StateExchange, anUploadBringsWhatChanged) {
  auto client = makeFullState(1), server = makeFullState(2), before = makeFullState(2);
  client->JewelList.clear();
  auto upload =
      makeUpload(*client, [](auto kind) { return kind == PET || kind == JEWEL || kind == WORLD_BOSS; });
  EXPECT_TRUE(upload->HeroList.absent() && !upload->RankingProp && upload->RaidRankingList.empty());
  EXPECT_EQ(upload->GetMailCount(), client->GetMailCount());

  takeUpload(*server, *upload);
  EXPECT_EQ(difference(server->PetList, client->PetList), "");
  EXPECT_TRUE(server->JewelList.empty());
  EXPECT_EQ(server->UserProp->Gold, client->UserProp->Gold);
  EXPECT_EQ(server->UserProp->LastUpdated, client->UserProp->LastUpdated);
  // What the server decides doesn't change, and neither do parts that aren't in the upload.
  EXPECT_EQ(server->UserProp->GuildNo, before->UserProp->GuildNo);
  EXPECT_NE(client->UserProp->GuildNo, before->UserProp->GuildNo);
  EXPECT_EQ(difference(server->MailList, before->MailList), "");
  EXPECT_EQ(difference(server->RaidRankingList, before->RaidRankingList), "");
  EXPECT_EQ(difference(server->LotteryTicketProp, before->LotteryTicketProp), "");
  EXPECT_EQ(difference(server->WorldBossDamageProp, before->WorldBossDamageProp), "");
  EXPECT_EQ(difference(server->HeroList, before->HeroList), "");
}

TEST(StateExchange, aNewerLocalCopyGetsTheServersParts) {
  auto local = makeFullState(1), before = makeFullState(1), server = makeFullState(2);
  takeServerParts(*local, *server);
  EXPECT_EQ(difference(local->MailList, server->MailList), "");
  EXPECT_EQ(difference(local->WorldBossDamageProp, server->WorldBossDamageProp), "");
  EXPECT_EQ(local->UserProp->BlockTime, server->UserProp->BlockTime);
  EXPECT_EQ(local->UserProp->UserName, server->UserProp->UserName);
  EXPECT_EQ(local->RankingProp->Rank, server->RankingProp->Rank);
  EXPECT_EQ(local->RankingProp->Win, before->RankingProp->Win);
  EXPECT_EQ(local->UserProp->Diamond, before->UserProp->Diamond);
  EXPECT_EQ(difference(local->HeroList, before->HeroList), "");
  EXPECT_EQ(difference(local->RelicWarList, before->RelicWarList), "");
}

TEST(StateExchange, decksForgetWhatALostPartHeld) {
  PropertyStorage local(true), server(true);
  server.AddJewel(std::make_shared<JewelProperty>(JewelProperty{.InstanceId = 1, .Type = JewelType::RUBY}));
  server.AddJewel(std::make_shared<JewelProperty>(JewelProperty{.InstanceId = 2, .Type = JewelType::TOPAZ}));
  server.AddSkill(std::make_shared<SkillProperty>(
      SkillProperty{.CreatureType = static_cast<uint8>(CreatureType::KNIGHT), .DataId = 4}));
  local.AddJewelDeck(
      std::make_shared<JewelDeckProperty>(JewelDeckProperty{.JewelInstanceIdList = {1, 2, 3}}));
  local.AddActionSkillDeck(
      std::make_shared<ActionSkillDeckProperty>(ActionSkillDeckProperty{.SkillIdList = {3, 4, 0, 0, 0}}));

  takeLostParts(local, server, [](auto kind) { return kind == JEWEL || kind == SKILL; });
  EXPECT_EQ(difference(local.GetJewelDeck(JewelType::RUBY, 0)->JewelInstanceIdList, {1, 0, 0}), "");
  EXPECT_EQ(difference(local.GetActionSkillDeck(SkillType::ACTIVE, 0)->SkillIdList, {0, 4, 0, 0, 0}), "");
}
