#include "tables/StageTables.h"

#include <cmath>
#include <unordered_map>

#include "tables/TableReader.h"

using enum CommonDataType;

namespace {

constexpr int64 mostStages = 100'000;

// Makes the rows of all fights. A row without an id stands for many stages of a league, called a block. If
// BossRank changes, the hit points and damage of the block before it rise evenly up to the new block.
class StageMaker {
 public:
  std::vector<BattleContentsData> stages, listed;

  void take(const TableCells& cells) {
    BattleContentsData row;
    cells.fill(row);
    row.BossNameAlias = cells.alias("boss_name");
    row.BattleParam.MoveSpeed = 0;

    Block block = {next_ - row.BossNo, row.BossNo};
    if (row.Id != 0) {
      list(cells, row);
    } else if (block.count > 0) {
      if (block.count > mostStages - next_) cells.fail("boss_no", "is too large");
      block.first = next_;
      next_ += block.count;
      generate(cells, row, block);
    }
    if (row.ContentsType == ContentsType::LEAGUE && row.BossRank != lastRank_) {
      smooth(cells, block.first);
      lastRank_ = row.BossRank;
    }
    before_ = block;
  }

 private:
  struct Block {
    int64 first, count;
  };

  void list(const TableCells& cells, BattleContentsData stage) {
    if (stage.ContentsType == ContentsType::WORLD_BOSS) {
      stage.BattleParam.Hp = cells.number("hp_check");
      stage.BattleParam.Damage = cells.number("damage_check");
    } else {
      stage.BattleParam.Hp = std::pow(stage.BossNo, stage.HpBossNoExponent) * 10;
      stage.BattleParam.Damage = std::pow(stage.BossNo, stage.DamageBossNoExponent);
    }
    add(stage);
    listed.push_back(stage);
  }

  void generate(const TableCells& cells, BattleContentsData stage, Block block) {
    int64 exp = stage.Exp;
    for (int64 id = block.first; id < next_; ++id) {
      stage.Id = static_cast<int32>(id);
      stage.BossNo = static_cast<int32>(id - block.first + 1);
      stage.Gold = std::pow(id + 1, stage.GoldBossNoExponent);
      if (__builtin_mul_overflow(exp, id + 1, &stage.Exp)) cells.fail("exp", "is too large");
      stage.BattleParam.Hp = std::pow(id, stage.HpBossNoExponent) + 199;
      stage.BattleParam.Damage = std::pow(id, stage.DamageBossNoExponent) + 99;
      add(stage);
    }
  }

  void smooth(const TableCells& cells, int64 next) {
    auto parameter = [&](int64 id) -> BattleParameter& {
      auto place = places_.find(id);
      if (place == places_.end()) cells.fail("boss_rank", "needs stages before it");
      return stages[place->second].BattleParam;
    };
    const BattleParameter from = parameter(before_.first), to = parameter(next);
    double count = static_cast<double>(before_.count);
    for (int64 i = 1; i < before_.count; ++i) {
      BattleParameter& stage = parameter(before_.first + i);
      stage.Hp = from.Hp + (to.Hp - from.Hp) / count * i;
      stage.Damage = from.Damage + (to.Damage - from.Damage) / count * i;
    }
  }

  void add(const BattleContentsData& stage) {
    if (places_.emplace(stage.Id, stages.size()).second) stages.push_back(stage);
  }

  std::unordered_map<int64, std::size_t> places_;
  int64 next_ = 1, lastRank_ = 1;
  Block before_ = {1, 1};
};

}  // namespace

int32 StageTables::GetHuntingId(int32 stageNo, int32 leagueNo) const {
  const int32 regions = GetHuntingDataCount();
  const int32 region = stageNo + (leagueNo - 1) % 5 * 5 - 1;
  return (regions > 0 ? region % regions : region) + 1;
}

void StageTables::read(TableReader& read) {
  StageMaker maker;
  read.each(BATTLE_CONTENTS, 0, [&](const TableCells& cells) { maker.take(cells); });
  read.file(BATTLE_CONTENTS, stages_, std::move(maker.stages));
  read.file(BATTLE_CONTENTS, firstStages_, std::move(maker.listed), firstWins);
  read(MAP, maps_, firstWins);
  read(HUNTING, hunting_, available);
}
