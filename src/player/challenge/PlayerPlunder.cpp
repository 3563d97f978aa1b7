#include "player/challenge/PlayerPlunder.h"

#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "tables/CommonData.h"

namespace {

constexpr auto quota = ContentQuotaType::DIMENSION_PLUNDER;

// Returns a random amount for one plunder.
int32 plunder(const DimensionPlunderData& region, int32 level) {
  const auto [least, most] = plunderRange(region, level);
  return chance().range(least, most + 1);
}

const GroceryData* stone() { return tables().GetGroceryData("ITEM_DIMENSION_STONE"); }
void giveStones(int64 count) {
  player().GiveReward(ItemType::GROCERY, stone()->Id, static_cast<double>(count), true);
}

}  // namespace

void PlayerPlunder::DimensionUnlocked(int32 dataId) {
  if (store().AddDimensionPlunder(
          std::make_shared<DimensionPlunderProperty>(DimensionPlunderProperty{player().UserNo(), dataId, 0})))
    Change().raise(Player::OnDimensionPlunderChanged);
}

void PlayerPlunder::PlunderDimensionResources(int32 dataId) {
  const DimensionPlunderData* region = tables().GetDimensionPlunderData(dataId);
  auto own = store().GetDimensionPlunder(dataId);
  if (!region || !own || !stone()) return;
  Change change;
  if (!change.use(quota, dataId)) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA");
  giveStones(plunder(*region, own->Level));
  change.raise(Player::OnDimensionPlunderChanged);
}

void PlayerPlunder::PlunderDimensionResourcesAll() {
  if (!stone()) return;
  Change change;
  int64 sum = 0;
  for (const DimensionPlunderData& region : tables().GetDimensionPlunderDatas())
    if (auto own = store().GetDimensionPlunder(region.Id))
      while (change.use(quota, region.Id)) sum += plunder(region, own->Level);
  if (sum > 0) giveStones(sum);
  change.raise(Player::OnDimensionPlunderChanged);
}

bool PlayerPlunder::DevelopDimension(int32 dataId, int32 count) {
  const DimensionPlunderData* region = tables().GetDimensionPlunderData(dataId);
  if (!region) return false;
  Change change;
  auto own = store().GetDimensionPlunder(dataId);
  for (; own && count > 0 && own->Level < region->MaxLevel; --count) {
    if (!change.pay(developStep(*region, own->Level).price)) break;
    store().UpdateDimensionPlunder(dataId, static_cast<int16>(own->Level + 1));
  }
  change.raise(Player::OnDimensionPlunderChanged);
  return true;
}
