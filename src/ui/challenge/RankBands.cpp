#include "ui/challenge/RankBands.h"

#include "app/DataGame.h"
#include "engine/Templates.h"

namespace {

constexpr int32 medals = 3;
constexpr const char* atTheStart = "TEXT_DUEL_RANK";  // with a capital letter

}  // namespace

std::string rankBandText(int32 first, int32 last) {
  if (last <= medals) return GetText(atTheStart, last);
  return formatText("{0}-{1}", GetText(atTheStart, first), GetText("TEXT_RANK", last));
}

void RankBands::fill(const std::vector<Band>& bands, int32 myRank) {
  int32 first = 1;
  itemList.fill(bands, [&](ItemWiget& row, const Band& band) {
    const bool isShort = short_ && band.Rank > medals;
    row.tier->show(isShort ? formatText("{0}~{1}", first, GetText("TEXT_RANK", band.Rank))
                           : rankBandText(first, band.Rank),
                   band.Reward);
    row.mine->setActive(myRank >= first && myRank <= band.Rank);
    first = band.Rank + 1;
  });
}

bool RankBands::set(std::string_view attribute, std::string_view value) {
  if (attribute != "span") return false;
  short_ = value == "short";
  return true;
}

COMPONENT(RankBands)
