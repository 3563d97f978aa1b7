// A running hunt, and units that do nothing but take what comes.
//
//   Dummy& hero = add(BattleTag::Character);
//   cast(row, hero, monster);
//   skills(0.5);                        // half a second in which only skills go on
//   EXPECT_EQ(monster.taken(), 70);
//
// The game is the real one, with the tables as they were built.
#pragma once

#include <gtest/gtest.h>

#include <set>

#include "battle/Battle.h"
#include "battle/SkillManager.h"
#include "battle/TrialGame.h"
#include "engine/Effect.h"
#include "engine/Rig.h"
#include "engine/Templates.h"
#include "player/Player.h"

class Dummy : public BattleUnit {
 public:
  BattleParameter &full = battleParam_, &now = playBattleParam_, &ofMode = playContentsBattleParam_;
  std::vector<Hit> hits;
  double healed = 0;
  std::set<PassiveSkillId> passives;
  double resistance = 0;  // to debuffs
  bool isBoss = false;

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
  double GetJewelAbility(AbilityType type) const override {
    return type == AbilityType::DEBUFF_SKILL_RESIST ? resistance : 0;
  }
};

class BattleFixture : public testing::Test {
 protected:
  explicit BattleFixture(int32 stage = 3) {
    engine.templates = &templates, engine.rigs = &rigs, engine.effects = &effects;
    templates.load("assets/templates");
    auto folder = std::filesystem::temp_directory_path() / ("battle-test-" + std::to_string(getpid()));
    beginTrial(engine, {.assets = "assets", .data = folder, .language = "en"}, clock, stage,
               [this] { frame(); });
    std::filesystem::remove_all(folder);
  }

  void frame() {
    clock.step(Time::fixedStep);
    engine.update(Time::fixedStep);
    engine.finish(nullptr);
  }
  void frames(double seconds) {
    for (int i = 0; i < seconds / Time::fixedStep - 0.5; ++i) frame();
  }
  template <class Condition>
  bool comes(Condition condition, double within = 60) {
    for (double passed = 0; passed < within && !condition(); passed += Time::fixedStep) frame();
    return condition();
  }

  Battle& battle() { return *Battle::Instance; }
  Random& chance() { return Player::Instance->chance; }

  Dummy& add(BattleTag tag, Vec2 at = {50, 50}, CreatureType type = CreatureType::NONE) {
    Dummy& dummy = battle().Earth().addChild("Dummy").add<Dummy>();
    if (type == CreatureType::NONE)
      type = tag == BattleTag::Character ? CreatureType::KNIGHT : CreatureType::MONSTER;
    dummy.begin(tag, at, type);
    battle().AddBattleUnit(tag, dummy);
    return dummy;
  }
  // On the caster's opponent, or on whom the row is for.
  int64 cast(const SkillData& row, Dummy& caster, Dummy& target, int level = 0, bool cancelled = false) {
    return SkillManager::Instance->CreateSkill(
        {&row, level, 0, &caster, &target, caster.GetTargetTagForSkill(row), cancelled});
  }
  void skills(double seconds) {
    for (int i = 0; i < seconds / Time::fixedStep - 0.5; ++i) SkillManager::Instance->frame();
  }

  // A blow that lands at once on one unit.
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

  SteppedClock clock;
  Templates templates;
  Rigs rigs{"assets/rigs", nullptr};
  Effects effects{"assets/effects", nullptr};
  Engine engine;  // last: what hangs on its nodes uses the rest
};
