// The ranking of guilds for one floor of the tower.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "records/messages/RaidAndTower.h"
#include "ui/challenge/RankingWindow.h"

namespace {

class TowerRankingPopup : public RankingWindow {
 public:
  // The floor is narrowed to 16 bits for the packet, so it must fit into that range.
  void request(int32 floor) override { ask(TowerRankingReqPacket{static_cast<int16>(floor)}); }
  // `openEmpty` keeps its default, so without a list the player only gets the message and the
  // window doesn't open.
  void created() override { onAnswer<TowerRankingResPacket>(&TowerRankingPopup::SetRankingData); }

 private:
  PARTS((Label, subTitle))

  void SetRankingData(const TowerRankingResPacket& answer) {
    subTitle->setText(GetText("TEXT_TOWER_RANKIING_INFO", answer.RegionId));
    std::vector<RankingLine::Entry> entries;
    // Rows have just a name and a score, and the player's own guild isn't marked.
    for (const auto& guild : answer.Ranking)
      entries.push_back(
          {.name = guild->GuildName, .score = ToMoneyString(static_cast<double>(guild->Score))});
    list->show(std::move(entries));
    // The line at the bottom shows the guild's score from the answer, not a rank, so it doesn't
    // depend on the guild being in the list.
    showOwn("TEXT_TOWER_RANKING_MY_GUILD_INFO", ToMoneyString(static_cast<double>(answer.MyGuildScore)));
  }
};

COMPONENT(TowerRankingPopup)

}  // namespace
