// Fights in the leagues: the opponent for each stage, and the end of such a fight.
#include "app/DataGame.h"
#include "app/Items.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

PropertyStorage* Battle::GetMonsterStorage(int index) const {
  return opponents_[static_cast<std::size_t>(index)].get();
}

void Battle::makeAIUser() {
  for (auto& opponent : opponents_) {
    opponent = std::make_shared<PropertyStorage>(true);
    opponent->AddActionSkillDeck(std::make_shared<ActionSkillDeckProperty>());
    opponent->AddHero(CreatureType::KNIGHT,
                      std::make_shared<HeroProperty>(HeroProperty{.Type = uint8(CreatureType::KNIGHT),
                                                                  .DataId = 1,
                                                                  .Level = 1,
                                                                  .TranscendenceLevel = 1,
                                                                  .HelmetVisible = 1,
                                                                  .EquipState = 1}));
  }
}

int32 Battle::chooseLeagueStage() const {
  const ::UserProperty& user = Player::Instance->UserProperty();
  if (RankerChallenge())
    return std::min(user.MaxStageNo + 1, std::max(tables_->MaxStageNo(), user.MaxStageNo));
  int32 low = Player::Instance->GetMinStageNo(user.CurrentLeagueNo);
  int32 high = Player::Instance->GetMaxStageNo(user.CurrentLeagueNo);
  if (const ::LeagueData* best = tables_->GetLeague(user.MaxStageNo)) {
    if (user.CurrentLeagueNo < best->DataId)
      low = high - tables_->ruleInt("SMURFING_LOW_RANK");
    else
      high = user.MaxStageNo - 1;
  }
  low = std::max(low, 1);
  if (high < low) high = low + 1;
  return chance().range(low, high + 1);
}

namespace {

// The rows with the name and the looks of a stage's opponent.
struct DummyRows {
  int32 name, info;
};
DummyRows dummyRows(int32 stage) {
  if (stage >= 16000) return {stage - 10400, stage - 10000};
  if (stage >= 10000) return {stage - 8400, stage - 8000};
  if (stage >= 8500) return {stage - 8400, stage - 2000};
  return {stage - 1, stage - 1};
}

void dress(PropertyStorage& opponent, const DummyInfoData& look) {
  opponent.ClearEquipment();
  auto wear = [&](EquipmentType type, int32 piece) {
    opponent.AddEquipment(std::make_shared<EquipmentProperty>(EquipmentProperty{
        .Type = type, .CreatureType = CreatureType::KNIGHT, .DataId = piece, .EquipState = 1}));
  };
  wear(EquipmentType::MAIN_WEAPON, look.WeaponId);
  wear(EquipmentType::HELMET, look.HelmetId);
  wear(EquipmentType::ARMOR, look.ArmorId);
  if (look.ShieldId > 0) wear(EquipmentType::SHIELD, look.ShieldId);

  if (int32 worn = opponent.GetEquippedCostumeId(CostumeType::COSTUME); worn > 0)
    opponent.UpdateCostume(CostumeType::COSTUME, worn, 0);
  if (!opponent.GetCostume(CostumeType::COSTUME, look.CostumeId))
    opponent.AddCostume(std::make_shared<CostumeProperty>(
        CostumeProperty{.Type = uint8(CostumeType::COSTUME), .DataId = static_cast<int16>(look.CostumeId)}));
  opponent.UpdateCostume(CostumeType::COSTUME, look.CostumeId, 1);
}

// Gives the opponent the skills that `look` names, and puts them into the deck. Their levels depend on the
// league.
void teach(PropertyStorage& opponent, const DummyInfoData& look, const LeagueData& league,
           const CommonData& tables) {
  opponent.ClearSkill();
  for (std::size_t slot = 0; slot < std::min<std::size_t>(look.SkillList.size(), 5); ++slot) {
    int32 group = look.SkillList[slot];
    if (group == 0) continue;
    const SkillData* skill = tables.GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, group);
    int32 level =
        skill ? league.SkillTranscendenceLevelList.at(static_cast<std::size_t>(GetItemClass(skill->Grade)))
              : 1;
    const SkillTranscendenceData* mastered =
        tables.GetSkillTranscendenceData(SkillType::ACTIVE, group, level);
    if (!mastered) continue;
    opponent.AddSkill(std::make_shared<SkillProperty>(
        SkillProperty{.SkillType = uint8(SkillType::ACTIVE),
                      .CreatureType = uint8(CreatureType::KNIGHT),
                      .DataId = group,
                      .Count = 1,
                      .Level = static_cast<int16>(mastered->MaxEnhancementLevel),
                      .TranscendenceLevel = static_cast<uint8>(level)}));
    opponent.UpdateActionSkillDeckSlot(SkillType::ACTIVE, opponent.UserProp->ActionSkillDeckIndex,
                                       static_cast<int32>(slot), static_cast<int16>(group));
  }
}

}  // namespace

void Battle::updateAIUserInfo() {
  for (int32 i = 0; i < LEAGUE_ENEMY_COUNT; ++i) {
    PropertyStorage& opponent = *opponents_[static_cast<std::size_t>(i)];
    int32 stage = StageNo < tables_->MaxStageNo() ? StageNo + i : StageNo;
    opponent.UpdateMaxStage(stage);
    DummyRows rows = dummyRows(stage);
    const DummyNameData* name = tables_->GetDummyNameByIndex(rows.name);
    const DummyInfoData* look = tables_->GetDummyInfoByIndex(rows.info);
    if (!name || !look) return;
    opponent.UpdateUserName(name->DummyName);
    opponent.UpdateCountryCode(name->CountryCode);
    enemyPetId_ = look->PetId;
    dress(opponent, *look);
    teach(opponent, *look, *league_, *tables_);
  }
}

// The end of a fight

void Battle::leagueWon() {
  ++NumberOfConsecutiveWins;
  Player::Instance->UpdateLeagueBattleResult(*contents_, *league_, BattleResult::WIN,
                                             GetMonsterStorage(0)->UserProp->MaxStageNo);
  if (!hero_->IsDied()) hero_->ChangeState(CreatureState::HAPPY);
  bool wanted = DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::AutoLeagueBattle];
  if (wanted && NumberOfConsecutiveWins > 2 && !continuous_) {
    continuous_ = true;
    OnContinuousBattleStarted(true, true);
  }
  EndBattle();
}

void Battle::leagueLost() {
  bool dead = hero_->IsDied();
  BattleUnit* opponent = GetEnemyBattleUnit();
  BattleResult result = BattleResult::DRAW;
  if (opponent && !opponent->IsDied()) {
    opponent->ChangeState(dead ? CreatureState::HAPPY : CreatureState::IDLE);
    if (dead) result = BattleResult::LOSE;
  }
  NumberOfConsecutiveWins = 0;
  if (continuous_) ResetContinuousBattle(true);
  Player::Instance->UpdateLeagueBattleResult(*contents_, *league_, result, 0);
  OnBattleEnd();
  EndBattle();
}

void Battle::ResetContinuousBattle(bool notification) {
  continuous_ = false;
  NumberOfConsecutiveWins = 0;
  OnContinuousBattleStarted(false, notification);
}
