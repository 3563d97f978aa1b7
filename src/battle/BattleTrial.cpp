// Fights for tools and tests. They start like those of the screens, but cost no entry.
#include <stdexcept>

#include "battle/Battle.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/Duel.h"
#include "records/messages/WorldBoss.h"
#include "tables/CommonData.h"

void Battle::Try(::BattleContentsType type) {
  switch (type) {
    case BattleContentsType::HUNTING:
      return GoHunting();
    case BattleContentsType::LEAGUE:
      return GoLeagueBattle();
    case BattleContentsType::PROMOTION:
      return tryPromotion();
    case BattleContentsType::DUEL:
      return tryDuel();
    case BattleContentsType::WORLD_BOSS:
      return tryWorldBoss();
    default:
      return ChallengeBoss(type,
                           tables_->GetFirstIdForBattleContents(*valueOf<::ContentsType>(nameOf(type))));
  }
}

void Battle::tryPromotion() {
  for (int32 group = 1; !tables_->GetMilitaryRanks(group).empty(); ++group)
    if (const MilitaryRankData* next = tables_->GetMilitaryRank(group, player().GetNextPromotionId(group)))
      return ChallengeBoss(BattleContentsType::PROMOTION, next->BattleId);
  throw std::runtime_error("the player has already won every promotion");
}

// Starts a duel against the last opponent in the list that the server offers.
void Battle::tryDuel() {
  trial_ = reply<SearchDuelTargetSuccessResPacket>().subscribe(
      [this](const SearchDuelTargetSuccessResPacket& offer) {
        trial_.end();
        if (offer.TargetList.empty()) return;
        constexpr auto entrance = ContentQuotaType::DUEL_FREE_ENTRANCE;
        if (auto entries = store().GetContentQuota(entrance, 1))  // adds the entry that the duel will cost
          store().UpdateContentQuota(entrance, 1, entries->ChargingTime, entries->Value + 1);
        send(RequestDuelReqPacket{::ContentsType::DUEL, offer.TargetList.back()->UserNo, 0});
      });
  send(SearchDuelTargetReqPacket());
}

// Asks the server to join the fight against the world boss. If that fails, the hero fights the boss alone.
void Battle::tryWorldBoss() {
  send(WorldBossEnterReqPacket(), [battle = Weak<Battle>(this)] {
    if (!battle) return;
    worldBoss().ClearSession();
    battle->ChallengeBoss(BattleContentsType::WORLD_BOSS,
                          battle->tables_->GetFirstIdForBattleContents(::ContentsType::WORLD_BOSS));
  });
}
