#include "ui/relic/RelicPanels.h"

#include "app/Amounts.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "ui/challenge/RankBands.h"
#include "ui/guild/GuildTexts.h"
#include "widgets/RankingList.h"

namespace {

// Returns the place of the player's guild in the ranking, counted from 1, or 0 if it isn't in the ranking.
int32 ownPlace() {
  const auto& ranking = Guild::Instance->RelicRankingList;
  auto own = std::ranges::find(ranking, account().GuildNo, &RelicRankingInfo::GuildNo);
  return account().GuildNo < 1 || own == ranking.end() ? 0 : static_cast<int32>(own - ranking.begin()) + 1;
}

}  // namespace

void RelicBuffInfo::SetData(int32 regionId) {
  regionId_ = regionId;
  dirty();
}

void RelicBuffInfo::redraw() {
  const RelicWarData* relic = tables().GetRelicWarData(regionId_);
  if (!relic || relic->BuffTypeList.empty()) return;
  const std::string ability = GetText("TEXT_ABILITY_" + nameOf(relic->BuffTypeList.front()));
  const int32 place = ownPlace();
  int32 first = 1;
  itemList.fill(tables().GetRelicBuffs(relic->Grade), [&](ItemWiget& row, const RelicBuffData& buff) {
    const bool applies = first <= place && place <= buff.Rank;
    row.rank->setText(rankBandText(first, buff.Rank));
    row.own->setActive(applies);
    row.buffName->setText(
        applies ? formatText("{0} <color=#FFF200>({1})</color>", ability, GetText("TEXT_APPLYING"))
                : ability);
    row.buffValue->setText(formatText("+{0}%", buff.BuffValue));
    first = buff.Rank + 1;
  });
}

void RelicRanking::redraw() {
  const auto& ranking = Guild::Instance->RelicRankingList;
  noRankingData->setActive(ranking.empty());
  int32 place = 0;
  itemList.fill(ranking, [&](ItemWiget& row, const Ref<RelicRankingInfo>& guild) {
    const bool own = guild->GuildNo == account().GuildNo;
    row.own->setActive(own);
    row.rank->setText(numberText(++place));
    row.guildMark->setSprite(guildMarkOf(*this, guild->EmblemId));
    row.guildName->setText(foreignText(guild->GuildName));
    row.guildScore->setText(ToDamageString(guild->Score));
    row.guildName->color = row.guildScore->color = own ? ownGuildColor : Color();
  });
}

COMPONENT(RelicBuffInfo)
COMPONENT(RelicRanking)
