#include "tables/RandomBoxTables.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <numeric>

#include "base/Log.h"
#include "tables/CommonData.h"
#include "tables/TableReader.h"

using enum CommonDataType;

namespace {

constexpr int mostBoxes = 100'000;  // limit for one call, in case a box contains itself

// Returns the entry that the random number `roll` selects by weight, or null if `roll` isn't below the sum of
// all weights.
template <class Entry>
const Entry* pick(TableRows<Entry> entries, int64 roll, auto&& weight) {
  return entries.first([&](const Entry& entry) { return (roll -= weight(entry)) < 0; });
}

constexpr std::pair<DrawType, EquipmentType> slots[] = {
    {DrawType::DRAW_WEAPON, EquipmentType::MAIN_WEAPON}, {DrawType::DRAW_SECONDARY, EquipmentType::SHIELD},
    {DrawType::DRAW_HELMET, EquipmentType::HELMET},      {DrawType::DRAW_ARMOR, EquipmentType::ARMOR},
    {DrawType::DRAW_RING, EquipmentType::RING},          {DrawType::DRAW_NECKLACE, EquipmentType::NECKLACE},
    {DrawType::DRAW_EARRING, EquipmentType::EARRING}};

const EquipmentData* drawEquipment(const CommonData& tables, const RandomBoxData& box, Random& random) {
  TableRows<int32> weights(box.GradeProbs.data(), box.GradeProbs.size());
  const int32* grade = pick(weights, random.range(0, box.TotalGradeProb), std::identity());
  auto* slot = std::ranges::find(slots, box.DrawType, &std::pair<DrawType, EquipmentType>::first);
  if (!grade || slot == std::end(slots)) return nullptr;
  std::vector<const EquipmentData*> candidates;
  for (const EquipmentData& equipment : tables.GetEquipmentData(slot->second))
    if (static_cast<int64>(equipment.Grade) == grade - weights.begin()) candidates.push_back(&equipment);
  if (candidates.empty()) {
    logError("random box {}: there is no equipment of grade {} for its slot", box.Id,
             grade - weights.begin() + 1);
    return nullptr;
  }
  return random.oneOf(candidates);
}

}  // namespace

void RandomBoxTables::read(TableReader& read) {
  read(RANDOM_BOX, boxes_, lastWins, [](RandomBoxData& box, const TableCells&) {
    int64 total = std::accumulate(box.GradeProbs.begin(), box.GradeProbs.end(), int64{0});
    box.TotalGradeProb = static_cast<int32>(std::clamp<int64>(total, 0, std::numeric_limits<int32>::max()));
  });
  read(RANDOM_REWARD, rewards_, grouped, [](RandomRewardData&, const TableCells& cells) {
    if (!*cells.text("group_id")) cells.fail("group_id", "isn't a group");
  });
}

std::vector<RandomRewardData> CalcRandombox(const CommonData& tables, int32 id, Random& random) {
  std::vector<RandomRewardData> rewards;
  std::vector<int32> closed = {id};
  for (int room = mostBoxes; !closed.empty();) {
    const RandomBoxData* found = tables.findRandomBox(closed.back());
    if (!found) logError("not found randomBox, id:{}", closed.back());
    closed.pop_back();
    if (!found) continue;
    const RandomBoxData& box = *found;
    if (box.RandomRewardGroup > 0) {
      auto group = tables.GetRandomRewardDatas(box.Id);
      if (group.empty()) {
        logError("not found randomBox, id:{}, group:{}", box.Id, box.RandomRewardGroup);
        continue;
      }
      auto* reward = pick(group, random.range(0, 10'000), std::mem_fn(&RandomRewardData::Prob));
      if (!reward) continue;
      if (reward->RewardType == ItemType::RANDOM_BOX) {
        double times = random.range(reward->ValueMin, reward->ValueMax);
        int count = static_cast<int>(times >= 1 ? std::min<double>(times, room) : 0);
        if (count > 0 && (room -= count) == 0) logError("random box {} contains itself", id);
        closed.insert(closed.end(), count, tables.GetRandomBoxData(reward->Id).Id);
      } else {
        rewards.push_back(*reward);
      }
    } else if (box.DrawType != DrawType::DRAW_NONE) {
      if (auto* equipment = drawEquipment(tables, box, random))
        rewards.push_back({0, ItemType::EQUIPMENT, equipment->Id, 1, 1, 0});
    } else {
      logError("invalid draw type, id:{}", box.Id);
    }
  }
  return rewards;
}
