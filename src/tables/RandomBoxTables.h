// Boxes with random contents: a group of rewards by weight, or one piece of equipment by the weight of its
// grade.
#pragma once

#include "base/Random.h"
#include "tables/Table.h"

class CommonData;

TABLE_ROW(RandomBoxRow, (int32, Id, "data_id"),
          // Of RANDOM_REWARD; below 1 the box draws equipment instead.
          (int32, RandomRewardGroup, "random_reward_group_id"), (std::string, NameAlias),
          (std::string, DescAlias), (std::string, Icon), (::DrawType, DrawType),
          // One weight a grade, from GRADE_1 on.
          (std::vector<int32>, GradeProbs, "grade_{}", 24));
struct RandomBoxData : RandomBoxRow {
  int32 TotalGradeProb = 0;
};

// Prob counts in 1/10000. A reward that is a box itself is opened ValueMin to ValueMax times.
TABLE_ROW(RandomRewardData, (int32, GroupId), (ItemType, RewardType), (int32, Id), (double, ValueMin),
          (double, ValueMax), (int32, Prob));

class RandomBoxTables {
 public:
  void read(TableReader& read);

  // An empty box when there is none.
  const RandomBoxData& GetRandomBoxData(int32 id) const { return boxes_.get(id); }
  const RandomBoxData* findRandomBox(int32 id) const { return boxes_.find(id); }
  // All that can be in the box.
  TableRows<RandomRewardData> GetRandomRewardDatas(int32 boxId) const {
    return rewards_.rows(GetRandomBoxData(boxId).RandomRewardGroup);
  }

 private:
  Table<RandomBoxData, &RandomBoxData::Id> boxes_;
  Table<RandomRewardData, &RandomRewardData::GroupId> rewards_;
};

// Opens a box, and the boxes in it. What is wrong with a box goes to the log.
std::vector<RandomRewardData> CalcRandombox(const CommonData& tables, int32 id, Random& random);
