// Boxes with random contents: either a group of rewards with weights, or a piece of equipment chosen by the
// weight of its grade.
#pragma once

#include "base/Random.h"
#include "tables/Table.h"

class CommonData;

TABLE_ROW(RandomBoxRow, (int32, Id, "data_id"),
          // A group of RANDOM_REWARD. If it is below 1, the box contains equipment.
          (int32, RandomRewardGroup, "random_reward_group_id"), (std::string, NameAlias), (std::string, Icon),
          (::DrawType, DrawType),
          // One weight for each grade, from GRADE_1 on.
          (std::vector<int32>, GradeProbs, "grade_{}", 24),
          // Not used by the game:
          (std::string, DescAlias));
struct RandomBoxData : RandomBoxRow {
  int32 TotalGradeProb = 0;
};

// A box gives one reward of its group. Prob is the chance that it is this one, in 1/10000. The amount is
// ValueMin, except for what enemies drop: its amount is random, from ValueMin to ValueMax. If the reward is
// itself a box, that box is opened at least ValueMin times, but fewer than ValueMax times if the two differ.
TABLE_ROW(RandomRewardData, (int32, GroupId), (ItemType, RewardType), (int32, Id), (double, ValueMin),
          (double, ValueMax), (int32, Prob));

class RandomBoxTables {
 public:
  void read(TableReader& read);

  // Returns the box, or an empty one if there is none.
  const RandomBoxData& GetRandomBoxData(int32 id) const { return boxes_.get(id); }
  const RandomBoxData* findRandomBox(int32 id) const { return boxes_.find(id); }
  // Returns the rewards in the box's group. A box with equipment has none.
  TableRows<RandomRewardData> GetRandomRewardDatas(int32 boxId) const {
    return rewards_.rows(GetRandomBoxData(boxId).RandomRewardGroup);
  }

 private:
  Table<RandomBoxData, &RandomBoxData::Id> boxes_;
  Table<RandomRewardData, &RandomRewardData::GroupId> rewards_;
};

// Opens a box and the boxes in it, and returns their contents. Mistakes in the tables are logged.
std::vector<RandomRewardData> CalcRandombox(const CommonData& tables, int32 id, Random& random);
