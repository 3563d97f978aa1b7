#include "player/shop/PlayerDraws.h"

#include <algorithm>
#include <span>

#include "player/PlayerAccess.h"
#include "player/equipment/SkillGrowth.h"
#include "player/shop/DrawKinds.h"
#include "player/shop/Summons.h"
#include "tables/CommonData.h"

using enum AchievementDataId;

namespace {

// Whether this shop sells draws. Draws from any other shop cost nothing, and no quest counts them.
constexpr bool isDrawShop(ShopType type) {
  return type == ShopType::SHOP_SKILL_DRAW || type == ShopType::SHOP_EQUIPMENT_DRAW ||
         type == ShopType::SHOP_ACCESSORY_DRAW;
}

void countQuests(Change& change, const DrawKind& kind, int64 draws) {
  if (kind.daily != NONE) change.quest(kind.daily, draws);
  change.quest(kind.repeat, draws).tutorial(kind.tutorial, draws);
  auto count = [&](int32 quest) { change.quest(quest, draws); };
  kind.eachPass(count);
  if (isSwitchedOn("ENABLE_EVENT_ITEM_SHOP")) kind.eachEvent(count);
}

void raiseDrawLevel(const DrawKind& kind, int64 draws) {
  auto id = static_cast<int32>(kind.level);
  if (auto progress = store().GetAchievement(id)) {
    store().UpdateAchievementRepeatCount(id, progress->RepeatCount + draws);
    store().SetAchievementDataChanged();
  } else {
    store().AddAchievement(std::make_shared<AchievementProperty>(
        AchievementProperty{player().UserNo(), id, 1, draws, 0, serverTime()}));
  }
  player().CheckEquipmentDrawAchievement();
}

// The things that a random box can contain. The box has a weight for each grade, which the things of that
// grade share equally.
template <class Row>
class DrawPool {
 public:
  DrawPool(const RandomBoxData& box, TableRows<Row> rows, auto&& isDrawn) {
    for (std::size_t grade = 0; grade < box.GradeProbs.size(); ++grade) {
      if (box.GradeProbs[grade] < 1) continue;
      const std::size_t first = lots_.size();
      for (const Row& row : rows)
        if (static_cast<std::size_t>(row.Grade) == grade && isDrawn(row)) lots_.push_back({&row, 0});
      const auto ofGrade = std::span(lots_).subspan(first);
      if (ofGrade.empty()) logError("random box {}: there is nothing of grade {}", box.Id, grade + 1);
      for (Lot& lot : ofGrade) lot.weight = box.GradeProbs[grade] / static_cast<double>(ofGrade.size());
    }
  }

  bool empty() const { return lots_.empty(); }
  // Removes rows. The chances of the others keep their proportions.
  void takeOut(auto&& isUnwanted) {
    std::erase_if(lots_, [&](const Lot& lot) { return isUnwanted(*lot.row); });
  }
  const Row& draw() const {
    double total = 0;
    for (const Lot& lot : lots_) total += lot.weight;
    double roll = chance().range(0., total);
    for (const Lot& lot : lots_)
      if ((roll -= lot.weight) < 0) return *lot.row;
    return *lots_.back().row;
  }

 private:
  struct Lot {
    const Row* row;
    double weight;
  };
  std::vector<Lot> lots_;
};

// Adds a drawn thing to the result. Equal things become one entry.
template <class Entry, class Row>
void addDrawn(std::vector<Entry>& drawn, const Row& row) {
  for (auto& [known, count] : drawn)
    if (known == &row) {
      ++count;
      return;
    }
  drawn.push_back({&row, 1});
}

bool isAvailable(DrawType type) {
  if (!givesNothing(type)) return true;
  constexpr std::string_view prefix = "DRAW_";
  toast("TEXT_ALL_" + nameOf(type).substr(prefix.size()) + "_MAX_ENHANCEMENT");
  return false;
}

}  // namespace

bool PlayerDraws::IsAvailableEquipemntDraw(DrawType type) {
  return type > DrawType::DRAW_ARMOR || isAvailable(type);
}
bool PlayerDraws::IsAvailableAccessoryDraw(DrawType type) {
  return type < DrawType::DRAW_RING || isAvailable(type);
}

Price PlayerDraws::GetDrawPrice(const ShopData& shop) const {
  if (!isDrawShop(shop.ShopType)) return {};
  if (shop.PriceType != ItemType::DIAMOND)
    return {shop.PriceType, shop.PriceDataId, static_cast<double>(shop.PriceValue)};
  bool skill = shop.ShopType == ShopType::SHOP_SKILL_DRAW;
  double discount =
      player().GetVipBenefits(skill ? AbilityType::SKILL_DRAW_COST_DOWN : AbilityType::WEAPON_DRAW_COST_DOWN);
  return diamonds(whole((1 - discount) * shop.PriceValue));
}

std::optional<std::vector<EquipmentDrawInfo>> PlayerDraws::DrawEquipment(ShopType shopType, int32 shopId) {
  std::vector<EquipmentDrawInfo> drawn;
  const ShopData* shop = tables().GetShopData(shopType, shopId);
  if (!shop) return drawn;
  const RandomBoxData& box = tables().GetRandomBoxData(shop->Reward.DataId);
  const DrawKind* kind = drawKindOf(box.DrawType);
  if (!kind || kind->slot == DrawKind::noSlot) return drawn;
  if (player().IsAllEquipmentMaxEnhancement(kind->slot)) return std::nullopt;
  DrawPool<EquipmentData> pool(box, tables().GetEquipmentData(kind->slot), [](auto&) { return true; });
  Change change;
  if (pool.empty() || !change.pay(GetDrawPrice(*shop))) return drawn;

  const int32 times = isSwitchedOn("EVENT_EQUIPMENT_DRAW") ? 2 : 1;
  const int64 draws = whole(shop->Reward.Value) * times;
  for (int32 i = 0; i < shop->Reward.Value; ++i) addDrawn(drawn, pool.draw());

  bool announced = false;
  for (auto& [piece, count] : drawn) {
    count *= times;
    player().UpdateEquipmentCount(piece->EquipmentType, piece->CreatureType, piece->Id, count, false);
    announced |= player().Announce(SystemMsgType::ACQUIRE_UPPER_EQUIPMENT, piece->Grade, piece->Id);
  }
  if (announced) change.upload();
  if (isDrawShop(shop->ShopType)) {
    countQuests(change, *kind, draws);
    raiseDrawLevel(*kind, draws);
  }
  if (shop->ShopType == ShopType::SHOP_ACCESSORY_DRAW) change.recount();
  change.raise(Player::OnEquipmentChanged, kind->slot);
  return drawn;
}

std::vector<SkillDrawInfo> PlayerDraws::DrawSkill(ShopType shopType, int32 shopId) {
  std::vector<SkillDrawInfo> drawn;
  const ShopData* shop = tables().GetShopData(shopType, shopId);
  if (!shop || player().IsAllSkillMaxLevel()) return drawn;
  const RandomBoxData& box = tables().GetRandomBoxData(shop->Reward.DataId);
  if (box.DrawType != DrawType::DRAW_SKILL) return drawn;
  DrawPool<SkillData> pool(box, tables().GetSkillGroups(SkillType::ACTIVE, CreatureType::KNIGHT),
                           [](const SkillData& skill) { return skill.GroupId > 0; });
  pool.takeOut([](const SkillData& skill) { return copiesMissing(skill.GroupId) < 0; });
  Change change;
  if (pool.empty() || !change.pay(GetDrawPrice(*shop))) return drawn;
  for (int32 i = 0; i < shop->Reward.Value; ++i) addDrawn(drawn, pool.draw());

  bool announced = false;
  for (const auto& [skill, count] : drawn) {
    player().UpdateSkillCount(SkillType::ACTIVE, CreatureType::KNIGHT, skill->GroupId, count);
    announced |= player().Announce(SystemMsgType::ACQUIRE_UPPER_SKILL, skill->Grade, skill->GroupId);
  }
  if (announced) change.upload();
  if (isDrawShop(shop->ShopType)) {
    const DrawKind& kind = *drawKindOf(DrawType::DRAW_SKILL);
    countQuests(change, kind, whole(shop->Reward.Value));
    raiseDrawLevel(kind, whole(shop->Reward.Value));
  }
  change.raise(Player::OnSkillCountChanged, 0);
  return drawn;
}

int32 PlayerDraws::GetEquipmentDrawLevel(DrawType, int32 achievementId) const {
  auto progress = store().GetAchievement(achievementId);
  if (!progress) return 0;
  int32 level = 0;
  for (const AchievementData& step :
       tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_DRAW_REWARD)) {
    if (step.Id != achievementId) continue;
    if (step.RepeatCount > progress->RepeatCount) break;
    ++level;
  }
  return level;
}

int32 PlayerDraws::GetAchievementDataIdByDrawType(DrawType type) const {
  const DrawKind* kind = drawKindOf(type);
  return static_cast<int32>(kind ? kind->level : DRAW_REWARD_WEAPON);
}

void PlayerDraws::ChangeGoddessNo(int32 goddessNo) { store().UpdateGoddessNo(static_cast<uint8>(goddessNo)); }
