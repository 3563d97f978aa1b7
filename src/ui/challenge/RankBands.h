// A list of the rewards for places in a ranking. Each row is for a range of ranks, which starts after the
// range above it.
//
//   bands->show(tables().GetDuelRankingRewards(), myRank);
#pragma once

#include <vector>

#include "engine/View.h"
#include "records/RewardData.h"
#include "widgets/RewardTier.h"

// Returns a range of ranks as text, for example "Rank 4-rank 10". The first three places have a row each:
// "Rank 2".
std::string rankBandText(int32 first, int32 last, std::string_view band = "TEXT_RANK_BAND");

class RankBands : public View {
 public:
  struct Band {
    int32 Rank;
    RewardData Reward;
  };

  // The band that contains `myRank` is marked.
  template <class Rows>
  void show(const Rows& rows, int32 myRank) {
    std::vector<Band> bands;
    for (const auto& row : rows) bands.push_back({row.Rank, row.Reward});
    fill(bands, myRank);
  }

  // band="TEXT_RANK_BAND_SHORT" writes "4~rank 10" instead of "Rank 4-rank 10".
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  ROW(ItemWiget, (RewardTier, tier, ""), (Node, mine, "Mine"))
  ROWS((ItemWiget, itemList, ""))

  void fill(const std::vector<Band>& bands, int32 myRank);

  std::string band_ = "TEXT_RANK_BAND";
};
