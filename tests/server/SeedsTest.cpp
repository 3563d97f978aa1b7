#include "Client.h"
#include "records/messages/Duel.h"
#include "tables/TableStore.h"

using SeedsTest = ServerTest;

// Everything that seeded players own must exist in the tables, and must not be above the limits there,
// because other players fight against them.
TEST_F(SeedsTest, fitTheTables) {
  TableStore store(builtFolder("tables"));
  const CommonData& tables = *store.load();
  GameServer::Settings own{folder / "own", builtFolder("tables"), {0, 0, 0}};
  server.reset();
  server.emplace(own, clock);

  for (const char* name : {"new", "mid", "max"}) {
    SCOPED_TRACE(name);
    Player player(port(), keyOf(name));
    const PropertyStorage& state = player.state;
    const UserProperty& user = *state.UserProp;
    EXPECT_LE(user.MaxStageNo, std::max(0, tables.MaxStageNo()));
    EXPECT_TRUE(std::isfinite(user.BattlePower));

    auto hero = state.GetEquippedHero(CreatureType::KNIGHT);
    EXPECT_GE(hero->Exp, hero->Level > 1 ? tables.GetLevelTotalEXP(hero->Level) : 0);

    eachRecord(state.HeroAbilityList, [&](auto& ability) {
      if (ability->AbilityValue > 0)
        EXPECT_LE(tables.GetUpperCriticalDamageMultiple(static_cast<AbilityType>(ability->AbilityType)),
                  tables.GetBattleContentsData(std::max(1, user.MaxStageNo)).BattleParam.Hp);
    });

    std::map<EquipmentType, int> worn;
    eachRecord(state.EquipmentList, [&](auto& piece) {
      EXPECT_TRUE(tables.GetEquipmentData(piece->Type, piece->CreatureType, piece->DataId)) << piece->DataId;
      EXPECT_LE(piece->EnhancementStep, 100);
      worn[piece->Type] += piece->EquipState;
    });
    for (auto& [type, count] : worn) EXPECT_EQ(count, 1) << nameOf(type);

    eachRecord(state.SkillList, [&](auto& skill) {
      auto type = static_cast<SkillType>(skill->SkillType);
      auto* limit = tables.GetSkillTranscendenceData(type, skill->DataId, skill->TranscendenceLevel);
      EXPECT_TRUE(tables.GetSkillData(type, CreatureType::KNIGHT, skill->DataId)) << skill->DataId;
      EXPECT_TRUE(limit && skill->Level <= limit->MaxEnhancementLevel) << skill->DataId;
    });
    eachRecord(state.ActionSkillDeckList, [&](auto& deck) {
      for (int16 id : deck->SkillIdList)
        EXPECT_TRUE(!id || state.GetSkill(static_cast<SkillType>(deck->SkillType), CreatureType::KNIGHT, id));
    });
    eachRecord(state.JewelDeckList, [&](auto& deck) {
      for (int32 id : deck->JewelInstanceIdList)
        EXPECT_TRUE(!id || state.GetJewel(id)->Type == deck->JewelType);
    });

    eachRecord(state.AchievementList, [&](auto& quest) {
      const AchievementData* step = tables.GetAchievementData(quest->Id, quest->SubId);
      ASSERT_TRUE(step) << quest->Id;
      EXPECT_EQ(quest->Finished != 0, quest->RepeatCount >= step->RepeatCount) << quest->Id;
    });

    auto within = [&](int32 level, int32 most) {
      EXPECT_TRUE(player.state.UserName() == "Maxine" ? level == most : level <= most) << level;
    };
    eachRecord(state.ArtifactList, [&](auto& artifact) {
      within(artifact->Level,
             tables.GetArtifactInfoData(static_cast<AbilityType>(artifact->AbilityType)).MaxLevel);
    });
    eachRecord(state.TrainingList,
               [&](auto& line) { within(line->Level, tables.GetTrainingInfoData(line->DataId).MaxLevel); });
    eachRecord(state.PetList,
               [&](auto& pet) { within(pet->Level, tables.GetPetData(pet->DataId).MaxLevel); });

    const bool grown = state.UserName() != "Newton";
    EXPECT_EQ(state.GetHeroEquippedCount(CreatureType::SOLDIER) > 0, grown);
    EXPECT_EQ(state.GetFollower(0) != nullptr, grown);
    for (const TerritorySoldierData& row : tables.GetTerritorySoldierDatas())
      if (auto soldier = state.GetHero(CreatureType::SOLDIER, row.CreatureId))
        within(soldier->Level, row.MaxLevel);
  }

  // Every table must fit into a message, because the server sends it to clients when it has changed.
  constexpr std::size_t wrapping = 1000;
  for (int32 table = 1; table <= static_cast<int32>(CommonDataType::COUNT); ++table)
    EXPECT_LT(store.packed(CommonDataType{table}).size() + wrapping, frame::largestPayload) << table;

  // A player can fight against a seeded one.
  Player second(port(), newKey());
  auto ladder = second.ask<DuelRankingSuccessResPacket>(DuelRankingReqPacket());
  Player challenger(port(), keyOf(ladder.Ranking.at(1)->UserName));
  auto duel = challenger.ask<RequestDuelSuccessResPacket>(RequestDuelReqPacket{ContentsType::DUEL, 1});
  EXPECT_EQ(duel.TargetPropertyStorage->UserName(), "Maxine");
}
