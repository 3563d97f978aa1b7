#include "workshop/Ledger.h"

#include <algorithm>
#include <cmath>

#include "player/PlayerAccess.h"
#include "records/StateTable.h"
#include "tables/BattleParameter.h"

double blowOf(const BattleParameter& hero) {
  const double critical = std::clamp(hero.CriticalProb / 10000, 0.0, 1.0);
  double extra = 0;
  for (std::size_t step = 0; step < hero.UpperCriticalDamageList.size(); ++step)
    extra += std::min(hero.UpperCriticalDamageList[step] / 10000, 1.0) *
             tables().GetUpperCriticalDamageMultiple(
                 static_cast<AbilityType>(static_cast<std::size_t>(AbilityType::CRITICAL_DAMAGE_2) + step));
  return hero.Damage * (1 + critical * std::max(hero.CriticalDamage - 1, 0.0)) + critical * extra;
}

double bestCast(const BattleParameter& hero) {
  double best = 0;
  eachRecord(store().SkillList, [&](const auto& skill) {
    const SkillData* row = tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, skill->DataId);
    if (skill->SkillType == uint8(SkillType::ACTIVE) && row &&
        row->EffectList.front() == SkillEffectType::DAMAGE)
      best = std::max(best, skillValue(*row, 0, skill->Level) * (1 + hero.SkillDamage));
  });
  return best;
}

Balance Balance::now() {
  Balance balance;
  auto& goods = balance.goods;
  goods["GOLD"] = account().Gold;
  goods["DIAMOND"] = static_cast<double>(account().Diamond);
  goods["MASTERY_POINT"] = player().GetCurrentMasteryPoint();
  if (auto status = store().GetHeroStatus(CreatureType::KNIGHT)) goods["STAT_POINT"] = status->StatPoint;
  eachRecord(store().ItemList, [&](const auto& item) {
    const GroceryData* row =
        item->ItemType == ItemType::GROCERY ? tables().GetGroceryData(item->ItemId) : nullptr;
    if (row) goods[row->IdAlias] = static_cast<double>(item->Count);
  });

  // Penetration, defence and resistance are factors, as in the battle power. Normal attacks and skills each
  // make up half of the damage.
  auto sizeOf = [](double value) { return std::log(std::max(value, 1.0)); };
  if (const BattleParameter* hero = player().Fight.hero)
    balance.strength =
        sizeOf(blowOf(*hero) * hero->AttackSpeed * (1 + hero->Penetration)) / 2 +
        sizeOf(bestCast(*hero) * (1 + hero->SkillPenetration)) / 2 +
        sizeOf(hero->Hp * (1 + hero->Defense + hero->SkillDefense) * (1 + hero->CriticalResist / 10000));
  balance.income = sizeOf(player().AbilityOpt().GoldRewardUp) + sizeOf(player().AbilityOpt().ExpRewardUp);
  return balance;
}

bool Ledger::payFor(System& system, const Goods& before, const Goods& after) {
  bool paid = false;
  for (const auto& [good, count] : before) {
    const auto left = after.find(good);
    const double price = count - (left == after.end() ? 0 : left->second);
    if (price <= 0) continue;
    system.paid[good] += price;
    used_[good] += price;
    paid = true;
  }
  return paid;
}

void Ledger::enter(std::string_view name, const Balance& before) {
  const Balance after = Balance::now();
  System& system = systems_.try_emplace(std::string(name)).first->second;
  payFor(system, last_, before.goods);  // paid between the taps, when the server answered
  system.steps += payFor(system, before.goods, after.goods);
  last_ = after.goods;
  if (before.strength > 0 && after.strength > 0) system.strength += after.strength - before.strength;
  system.income += after.income - before.income;
}

nlohmann::ordered_json Ledger::close() {
  const int64 seconds = player().getAchievementRepeatCount(AchievementDataId::PERMANENT_PLAY_TIME);
  const double minutes = static_cast<double>(seconds - std::exchange(secondsAtFirst_, seconds)) / 60;
  auto rounded = [](double value) { return std::round(value * 1000) / 1000; };

  nlohmann::ordered_json page;
  std::map<std::string, double> came;
  Balance balance = Balance::now();
  for (const auto& [good, count] : used_) balance.goods.try_emplace(good, 0);  // 0 if nothing is left
  for (const auto& [good, left] : balance.goods) {
    came[good] = left + used_[good] - atFirst_[good];
    if (came[good] > 0 || left > 0 || used_[good] > 0) page["goods"][good] = {came[good], used_[good], left};
  }
  for (const auto& [name, system] : systems_) {
    double price = 0;  // the minutes that it took to earn what was paid
    for (const auto& [good, paid] : system.paid) price += minutes * paid / std::max(came[good], paid);
    const double steps = std::max(system.steps, 1);
    if (system.steps > 0 || system.strength > 0 || system.income > 0)
      page["systems"][name] = {{"steps", system.steps},
                               {"minutes", rounded(price / steps)},
                               {"stronger", rounded(100 * system.strength / steps)},
                               {"richer", rounded(100 * system.income / steps)}};
  }
  atFirst_ = last_ = balance.goods;
  used_.clear();
  systems_.clear();
  return page;
}
