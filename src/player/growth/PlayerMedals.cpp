#include "player/growth/PlayerMedals.h"

#include "player/growth/Levels.h"
#include "tables/CommonData.h"

using enum TutorialQuestType;

namespace {

Price priceOf(MedalType type, const MedalInfoData& row, int32 level) {
  const int64 cost = levelUpCost(row, level);
  return type == MedalType::ADVANCED ? groceries("ITEM_SOUL_STONE", cost) : diamonds(cost);
}
Price priceOf(ElixirType type, const ElixirInfoData& row, int32 level) {
  const int64 cost = levelUpCost(row, level);
  return type == ElixirType::ADVANCED ? groceries("ITEM_FLAME_ORB", cost) : diamonds(cost);
}

TutorialQuestType questOf(MedalType type, AbilityType ability) {
  if (type == MedalType::ADVANCED) return AWAKENING_MEDAL_2;
  switch (ability) {
    case AbilityType::DAMAGE:
      return MEDAL_DAMAGE;
    case AbilityType::HP:
      return MEDAL_HP;
    case AbilityType::CRITICAL_DAMAGE:
      return MEDAL_CRITICAL_DAMAGE;
    case AbilityType::CRITICAL_RESIST:
      return MEDAL_CRITICAL_RESIST;
    case AbilityType::DEFENSE:
      return MEDAL_DEFENSE;
    case AbilityType::SKILL_DAMAGE:
      return MEDAL_SKILL_DAMAGE;
    case AbilityType::ATTACK_SPEED:
      return MEDAL_ATTACK_SPEED;
    default:
      return TutorialQuestType::NONE;
  }
}

}  // namespace

Price PlayerMedals::GetMedalPrice(MedalType type, AbilityType ability) const {
  return priceOf(type, tables().GetMedalInfoData(type, ability), levelOf(store().GetMedal(type, ability)));
}

void PlayerMedals::LevelUpMedal(MedalType type, AbilityType ability, int32 count) {
  const MedalInfoData& row = tables().GetMedalInfoData(type, ability);
  const bool advanced = type == MedalType::ADVANCED;
  auto medal = store().GetMedal(type, ability);
  const int32 level = levelOf(medal);
  const Price before = priceOf(type, row, level);
  const double owned = before.owned();
  Change change;
  auto bought =
      buyLevels(change, level, row.MaxLevel, count, [&](int32 from) { return priceOf(type, row, from); });
  if (bought) {
    const auto reached = static_cast<int16>(level + bought.count);
    if (medal)
      store().UpdateMedal(type, ability, reached);
    else
      store().AddMedal(std::make_shared<MedalProperty>(
          MedalProperty{player().UserNo(), static_cast<uint8>(type), static_cast<uint8>(ability), reached}));
    if (reached == row.MaxLevel && reached > 1)
      announceMaximum(advanced ? SystemMsgType::LEVEL_UP_MEDAL_ADVANCED : SystemMsgType::LEVEL_UP_MEDAL,
                      static_cast<int32>(ability));
    if (advanced)
      audit("CG, LMD, id:{0}, val:{1}, cur:{2}, type:{3}, bef:{4}", before.itemId, -bought.spent,
            before.owned(), static_cast<int32>(ability), owned);
    else
      auditSpent(bought.spent, formatText("CD, LMD, val:{0}, cur:{1}, type:{2}", -bought.spent,
                                          account().Diamond, static_cast<int32>(ability)));
    change.quest(AchievementDataId::PERMANENT_MEDAL_LEVEL_UP, bought.count).recount();
    if (auto quest = questOf(type, ability); quest != TutorialQuestType::NONE)
      change.tutorial(quest, bought.count);
    if (!advanced) player().checkAchievementRepeatCount(AchievementDataId::EVENT_MASTERY_MEDAL);
  }
  change.title(advanced ? TitleGroup::MEDAL_2 : TitleGroup::MEDAL).raise(Player::OnMedalChanged);
}

Price PlayerMedals::GetElixirPrice(ElixirType type, CreatureType creature, AbilityType ability) const {
  const ElixirInfoData* row = tables().GetElixirInfoData(type, creature, ability);
  return row ? priceOf(type, *row, levelOf(store().GetElixir(type, creature, ability))) : Price();
}

void PlayerMedals::LevelUpElixir(ElixirType type, CreatureType creature, AbilityType ability, int32 count) {
  const ElixirInfoData* row = tables().GetElixirInfoData(type, creature, ability);
  if (!row) return;
  const bool advanced = type == ElixirType::ADVANCED;
  auto elixir = store().GetElixir(type, creature, ability);
  const int32 level = levelOf(elixir);
  Change change;
  auto bought =
      buyLevels(change, level, row->MaxLevel, count, [&](int32 from) { return priceOf(type, *row, from); });
  if (bought) {
    const auto reached = static_cast<int16>(level + bought.count);
    if (elixir)
      store().UpdateElixir(type, creature, ability, reached);
    else
      store().AddElixir(std::make_shared<ElixirProperty>(
          ElixirProperty{player().UserNo(), static_cast<uint8>(creature), static_cast<uint8>(type),
                         static_cast<uint8>(ability), reached}));
    if (reached == row->MaxLevel && reached > 1)
      announceMaximum(advanced ? SystemMsgType::LEVEL_UP_ELIXIR_ADVANCED : SystemMsgType::LEVEL_UP_ELIXIR,
                      static_cast<int32>(ability));
    if (!advanced)
      auditSpent(bought.spent, formatText("CD, LEL, val:{0}, cur:{1}, type:{2}", -bought.spent,
                                          account().Diamond, static_cast<int32>(ability)));
    change.quest(AchievementDataId::PERMANENT_ELIXIR_LEVEL_UP, bought.count)
        .tutorial(advanced ? AWAKENING_ELIXIR_2 : ELIXIR, bought.count);
  }
  if (advanced) change.title(TitleGroup::ELIXIR_2);
  change.title(TitleGroup::ELIXIR).raise(Player::OnElixirChanged);
}
