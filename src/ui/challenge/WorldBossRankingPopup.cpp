// The rankings by damage to the world boss: players this week, players today, and guilds. The window also
// lists the rewards for the places of players and guilds.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "records/messages/WorldBoss.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/RankBands.h"
#include "ui/challenge/RankingWindow.h"
#include "widgets/TabStrip.h"

namespace {

using enum WorldBossRankingType;
constexpr WorldBossRankingType menuTypes[] = {WEEKLY, DAILY, GUILD};

// Returns the rewards for each range of ranks. A player's reward is a box with random contents: the list
// shows the largest amount of its first kind of content.
std::vector<RankBands::Band> bandsOf(RaidType type) {
  std::vector<RankBands::Band> bands;
  for (const WorldBossRankingRewardData& row : tables().GetWorldBossRankingRewards(type)) {
    RewardData& shown = bands.emplace_back(RankBands::Band{row.Rank, row.Reward}).Reward;
    if (type == RaidType::GUILD) continue;
    const RandomRewardData* first = tables().GetRandomRewardDatas(shown.DataId).row(0);
    shown.Value = first ? first->ValueMax : 0;
  }
  return bands;
}

class WorldBossRankingPopup : public RankingWindow {
 public:
  void request(int32) override { ask(WorldBossRankingReqPacket{WEEKLY}); }

  void created() override {
    menuList->chosen = [this](int tab) {
      refreshRewardList(menuTypes[tab], 0);
      ask(WorldBossRankingReqPacket{menuTypes[tab]});
    };
    onAnswer<WorldBossRankingResPacket>(&WorldBossRankingPopup::SetRankingData, true);
  }

 private:
  PARTS((TabStrip, menuList), (RankBands, rewardList), (Label, rewardName), (Label, rewardDescText))

  void SetRankingData(const WorldBossRankingResPacket& answer) {
    const auto* menu = std::ranges::find(menuTypes, answer.RankingType);
    if (menu == std::end(menuTypes)) return;
    menuList->choose(static_cast<int>(menu - menuTypes));
    refreshRewardList(*menu, *menu == DAILY ? 0 : answer.MyRank);

    std::vector<RankingLine::Entry> entries;
    for (const auto& user : answer.Ranking) {
      RankingLine::Entry& line = entries.emplace_back();
      line.score = ToDamageString(user->WeeklyDamage);
      line.mine = std::ssize(entries) == answer.MyRank;
      line.name = *menu != GUILD            ? user->UserName.str()
                  : user->GuildName.empty() ? "-"
                                            : user->GuildName.str();
      if (*menu != GUILD) line.prefix = guildTag(user->GuildName.str());
    }
    list->show(std::move(entries));
    showOwn("TEXT_WORLD_BOSS_MY_TOTAL_DAMAGE", ToDamageString(answer.MyDamage));
  }

  void refreshRewardList(WorldBossRankingType menu, int32 myRank) {
    const bool guilds = menu == GUILD;
    const std::vector<RankBands::Band> bands = bandsOf(guilds ? RaidType::GUILD : RaidType::PERSONAL);
    rewardList->show(bands, myRank);
    const GroceryData* grocery =
        guilds && !bands.empty() ? tables().GetGroceryData(bands[0].Reward.DataId) : nullptr;
    rewardName->setText(!guilds   ? GetText("NAME_WORLD_BOSS_RARE_RANDOM_BOX")
                        : grocery ? GetText(grocery->NameAlias)
                                  : "");
    rewardDescText->setAlias(guilds ? "TEXT_WORLD_BOSS_GUILD_REWARD_DESC"
                                    : "TEXT_WORLD_BOSS_RARE_RANDOM_BOX_DESC");
  }
};

COMPONENT(WorldBossRankingPopup)

}  // namespace
