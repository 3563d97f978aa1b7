#include "ui/challenge/RankBands.h"

#include "app/DataGame.h"
#include "engine/Templates.h"

void RankBands::fill(const std::vector<Band>& bands, int32 myRank) {
  int32 first = 1;
  itemList.fill(bands, [&](ItemWiget& row, const Band& band) {
    row.tier->show(bandText(first, band.Rank), band.Reward);
    row.mine->setActive(myRank >= first && myRank <= band.Rank);
    first = band.Rank + 1;
  });
}

std::string RankBands::bandText(int32 first, int32 last) const {
  constexpr int32 medals = 3;
  const char* atTheStart = "TEXT_DUEL_RANK";  // with a capital letter
  if (last <= medals) return GetText(atTheStart, last);
  const std::string end = GetText("TEXT_RANK", last);
  return short_ ? formatText("{0}~{1}", first, end) : formatText("{0}-{1}", GetText(atTheStart, first), end);
}

bool RankBands::set(std::string_view attribute, std::string_view value) {
  if (attribute != "span") return false;
  short_ = value == "short";
  return true;
}

COMPONENT(RankBands)
