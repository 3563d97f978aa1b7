// Starts the game in a hunting fight, and adds dummies: fighters that don't act by themselves.
//
//   Dummy& hero = add(BattleTag::Character);
//   cast(row, hero, monster);
//   skills(0.5);                        // runs only the skills, for half a second
//   EXPECT_EQ(monster.taken(), 70);
//
// It is the real game with the shipped tables, but without screens. The player has reached stage 3 and owns
// every active skill. The test sends the server's messages.
#pragma once

#include <set>

#include "app/ResourceManager.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "battle/SkillManager.h"
#include "battle/Soldier.h"
#include "engine/motion/Effect.h"
#include "engine/motion/Rig.h"
#include "records/StateRules.h"
#include "records/messages/Duel.h"
#include "support/PlayerFixture.h"

class Dummy : public BattleUnit {
 public:
  BattleParameter &full = battleParam_, &now = playBattleParam_, &ofMode = playContentsBattleParam_;
  std::vector<Hit> hits;
  double healed = 0;
  std::set<PassiveSkillId> passives;
  double resistance = 0;  // chance to resist debuffs
  float integration = 0;  // the share by which cool-downs are shorter
  bool immuneToSkills = false;

  void begin(BattleTag tag, Vec2 at, CreatureType type) {
    beginLife();
    SetTag(tag);
    type_ = type;
    creatureId_ = 1;
    node().position = at;
    node().resize({1, 2});
    measure(node());
    state_ = CreatureState::IDLE;
    full.Hp = now.Hp = 1000;
    full.AttackSpeed = now.AttackSpeed = 1;
    skillUpdate_ = true;
  }
  void learn(const SkillData& row) { addSkill({.skillData = &row, .passedTime = row.Cooltime}); }
  void act() { behavior(); }
  void clocks() { stepSkillClocks(); }
  double taken() const {
    double sum = 0;
    for (const Hit& hit : hits) sum += hit.damage;
    return sum;
  }

  void SetDamage(const Hit& hit) override { hits.push_back(hit); }
  void Heal(double heal) override { healed += heal; }
  void ChangeState(CreatureState state, bool) override { state_ = state; }
  void PlayAttackAnim(int32, int32) override {}
  void updateDirection() override {}
  bool isEquippedSkill(SkillType type, int32 group) const override {
    return type == SkillType::ACTIVE || passives.contains(static_cast<PassiveSkillId>(group));
  }
  bool CheckSkillInvalidation() const override { return immuneToSkills; }
  float GetSkillIntegrationLevelAbility() const override { return integration; }
  double GetJewelAbility(AbilityType type) const override {
    return type == AbilityType::DEBUFF_SKILL_RESIST ? resistance : 0;
  }
};

// A base class of its own, so that it is destroyed after the engine, which uses these until its end.
struct BattleLooks {
  Rigs rigs{"assets/rigs", nullptr};
  Effects effects{"assets/effects", nullptr};
};

class BattleFixture : BattleLooks, public PlayerFixture {
 protected:
  BattleFixture() {
    templates = Templates();
    templates.load("assets/templates");
    engine.rigs = &rigs, engine.effects = &effects;
    beginWith({.assets = "assets", .data = folder, .language = "en"});
    PlayerFixture::add<ResourceManager>();
    PlayerFixture::add<SoundManager>();
    account().MaxStageNo = account().CurrentStageNo = 3;
    player().initContentQuota();
    have(ActionSkillDeckProperty());
    for (const SkillData& skill : tables().GetSkillGroups(SkillType::ACTIVE, CreatureType::KNIGHT))
      if (skill.GroupId != 0)
        have(SkillProperty{.UserNo = 1,
                           .CreatureType = 1,
                           .DataId = skill.GroupId,
                           .Count = 1,
                           .Level = 5,
                           .TranscendenceLevel = 1});
    DataPlay::Instance->CreateObjectPool();
    while (!DataPlay::Instance->IsCreatePool()) frames();
    templates.make("Battle", engine.scene());
    fights(BattleContentsType::HUNTING);
  }

  template <class Record>
  static void have(const Record& record) {
    EXPECT_TRUE(store().Add(std::make_shared<Record>(record))) << Record::recordName;
  }

  // pass() and happens() measure seconds in game time.
  void pass(double seconds) { frames(static_cast<int>(std::lround(seconds / Time::fixedStep))); }
  template <class Condition>
  bool happens(Condition condition, double within = 10) {
    for (double passed = 0; passed < within && !condition(); passed += Time::fixedStep) frames();
    return condition();
  }

  static Battle& battle() { return *Battle::Instance; }
  static Soldier& ownHero() { return *battle().GetCharacter(); }
  static BattleUnit& enemy() { return *battle().GetEnemyBattleUnit(); }
  static bool& setting(Reserved::Bool which) {
    return DataGame::Instance->clientStoredData.ReservedBoolValues[which];
  }

  // Runs the game until a fight of this mode begins. Returns false if none begins within 10 seconds.
  bool fights(BattleContentsType mode) {
    return happens([&] { return battle().InBattle() && battle().BattleContentsType() == mode; });
  }
  // Starts a fight of this mode. The opponent of a duel is a copy of the player.
  void enter(BattleContentsType mode, ContentsType duel = ContentsType::DUEL) {
    if (mode == BattleContentsType::DUEL) {
      auto opponent = std::make_shared<PropertyStorage>(store());
      opponent->UserProp = std::make_shared<UserProperty>(account());
      opponent->UserProp->UserNo = opponentNo;
      for (auto entrance : {ContentQuotaType::DUEL_FREE_ENTRANCE, ContentQuotaType::GUILD_ASSAULT,
                            ContentQuotaType::GUILD_ASSAULT_REVENGE})
        store().UpdateContentQuota(entrance, 1, serverTime(), 1);
      reply<RequestDuelSuccessResPacket>()({duel, assaultNo, opponent});
    } else if (mode == BattleContentsType::WORLD_BOSS) {
      battle().ChallengeBoss(mode, tables().GetFirstIdForBattleContents(ContentsType::WORLD_BOSS));
    } else {
      battle().Try(mode);
    }
    ASSERT_TRUE(fights(mode)) << nameOf(mode);
  }
  static constexpr int64 opponentNo = 2, assaultNo = 77;

  static void strike(BattleUnit& unit, double damage = 1e100) {
    unit.SetDamage({&ownHero(), damage, DamageType::DAMAGE, CreatureType::KNIGHT});
  }

  Dummy& add(BattleTag tag, Vec2 at = {50, 50}, CreatureType type = CreatureType::NONE) {
    Dummy& dummy = battle().Earth().addChild("Dummy").add<Dummy>();
    if (type == CreatureType::NONE)
      type = tag == BattleTag::Character ? CreatureType::KNIGHT : CreatureType::MONSTER;
    dummy.begin(tag, at, type);
    battle().AddBattleUnit(tag, dummy);
    return dummy;
  }
  // Removes dummies and their skills, so that the test can go on with its next case.
  void removeDummies() {
    SkillManager::Instance->RemoveAll();
    for (Node* node : std::vector(battle().Earth().children()))
      if (node->get<Dummy>()) node->destroy();
    skills(1);
    chance().script({});
  }
  // Casts a skill at `target`. The skill's row decides which side is affected.
  int64 cast(const SkillData& row, Dummy& caster, Dummy& target, int level = 0, bool cancelled = false) {
    return SkillManager::Instance->CreateSkill(
        {&row, level, 0, &caster, &target, caster.GetTargetTagForSkill(row), cancelled});
  }
  void skills(double seconds) {
    for (int i = 0; i < seconds / Time::fixedStep - 0.5; ++i) SkillManager::Instance->frame();
  }

  // Returns a row of the skill table: an attack that hits one unit without delay.
  static SkillData blow(SkillEffectType effect, double value = 0) {
    return {.CreatureType = CreatureType::KNIGHT,
            .GroupId = effect == SkillEffectType::NORMAL_ATTACK ? 0 : 999,
            .TemplateName = "Skill/fx2_splatter_red",
            .Target = SkillTarget::ENEMY,
            .TargetRange = 2,
            .SkillRange = 1,
            .SpawnCount = 1,
            .TargetCount = 1,
            .Cooltime = 1,
            .Prob = 101,
            .EffectList = {effect},
            .BaseValues = {value},
            .LevelUpValues = {0}};
  }

 private:
  // Fails the test if a fight has logged an error.
  void TearDown() override { EXPECT_EQ(loggedErrors(), errorsBefore_); }
  int errorsBefore_ = loggedErrors();
};
