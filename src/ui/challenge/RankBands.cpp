/*
 * Turns a table of last ranks into rows of rank ranges with their rewards, and marks the player's
 * row.
 */
#include "ui/challenge/RankBands.h"

#include "app/DataGame.h"
#include "engine/Templates.h"

namespace {

constexpr int32 medals = 3;

}  // namespace

std::string rankBandText(int32 first, int32 last, std::string_view band) {
  // A last rank of 3 or less names one place, and `first` is ignored: (2, 2) gives the text for
  // rank 2, while (4, 10) gives a range.
  return last <= medals ? GetText("TEXT_DUEL_RANK", last) : GetText(band, first, last);
}

void RankBands::fill(const std::vector<Band>& bands, int32 myRank) {
  int32 first = 1;
  itemList.fill(bands, [&](ItemWiget& row, const Band& band) {
    row.tier->show(rankBandText(first, band.Rank, band_), band.Reward);
    row.mine->setActive(myRank >= first && myRank <= band.Rank);
    // The rows must come in rising order of rank. With last ranks 1, 2, 3 and 10, the fourth row
    // covers 4 to 10. A rank of 0 falls into no row.
    first = band.Rank + 1;
  });
}

bool RankBands::set(std::string_view attribute, std::string_view value) {
  if (attribute != "band") return false;
  band_ = value;
  return true;
}

COMPONENT(RankBands)
