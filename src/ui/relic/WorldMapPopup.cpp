#include "ui/relic/WorldMapPopup.h"

#include "app/Amounts.h"
#include "app/HelpPopup.h"
#include "app/Items.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "records/messages/LoginData.h"
#include "tables/GuildLookups.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/guild/GuildTexts.h"
#include "widgets/RankingList.h"
#include "widgets/StandOut.h"

namespace {

constexpr float zoomStep = 2.5f;

}  // namespace

void WorldMapPopup::created() {
  listen(reply<RelicInfoResPacket>(), &WorldMapPopup::takeDetail);
  // Requests the map again, because the server has started a new relic war.
  listen(reply<ConnectRelicWarNotifyPacket>(), [this] {
    if (isShown()) send(WorldMapInfoReqPacket{});
  });
  listen(Battle::OnBattleChanged, [this](BattleContentsType mode) {
    if (mode == BattleContentsType::RELIC_WAR) Hide();
  });
  listen(Battle::OnRelicBossBattleFinished, [this] {
    challengeInProgress_ = false;
    dirty();
  });
  attackBtn->clicked = [this] { attack(); };
  helpBtn->clicked = [] { showHelp("relic_war"); };
  zoomInBtn->clicked = [this] { dragZoom->ZoomIn(zoomStep); };
  zoomOutBtn->clicked = [this] { dragZoom->ZoomOut(-zoomStep); };
}

void WorldMapPopup::SetData(const Holders& holders) {
  if (!holders.absent()) holders_ = holders;
  regionId_ = 0;
  dirty();
}

// Selects the relic whose ranking has arrived. The ranking is newer than the map, so its first guild is shown
// as the owner.
void WorldMapPopup::takeDetail() {
  const Guild& guild = *Guild::Instance;
  regionId_ = guild.RelicRegionId;
  auto holder = std::ranges::find(holders_, regionId_, &WorldMapInfoResPacket::MapMarkerInfo::RegionId);
  if (holder != holders_.end() && !guild.RelicRankingList.empty()) {
    const RelicRankingInfo& best = *guild.RelicRankingList.front();
    **holder = {regionId_, best.GuildNo, best.GuildName, best.EmblemId};
  }
  dirty();
}

void WorldMapPopup::redraw() {
  markerList.fill(allRelics(tables()),
                  [this](RelicMarker& marker, const RelicWarData& relic) { updateMarker(marker, relic); });
  const RelicWarData* relic = tables().GetRelicWarData(regionId_);
  contentFrame->setActive(relic);
  selectRelicText->setActive(!relic);
  if (relic) updateDetail(*relic);
}

void WorldMapPopup::updateMarker(RelicMarker& marker, const RelicWarData& relic) {
  marker.flag->setSprite("UI_WorldMap", relic.RelicImg);
  marker.chosen->setActive(relic.RegionId == regionId_);
  marker.locked->setActive(!relicObstacle(relic).empty());
  marker.actionBtn->clicked = [region = relic.RegionId] { send(RelicInfoReqPacket{region}); };

  auto holder = std::ranges::find(holders_, relic.RegionId, &WorldMapInfoResPacket::MapMarkerInfo::RegionId);
  const bool held = holder != holders_.end() && (*holder)->GuildNo > 0;
  marker.guildMark->setSprite(held ? guildMarkOf(*this, (*holder)->EmblemId) : nullptr);
  marker.plate->setActive(marker.guildMark->sprite());
  if (!held) return;
  marker.guildName->setText(foreignText((*holder)->GuildName));
  marker.guildName->color = (*holder)->GuildNo == account().GuildNo ? ownGuildColor : Color();
}

void WorldMapPopup::updateDetail(const RelicWarData& relic) {
  relicImg->setSprite("UI_WorldMap", relic.RelicImg);
  relicName->setText(formatText("[{0}] {1}", GetItemClassText(relic.Grade), GetText(relic.NameAlias)));
  standOut(*relicName, GetGradeColor(relic.Grade));
  relicGuildLevelLimit->setText(GetText("TEXT_RELIC_GUILD_LEVEL_LIMIT", relic.GuildLevelLimit));
  bossFrameImg->setSprite("UI_MonsterImg", relic.BossImg);
  const CreatureData* boss = tables().GetCreature(relic.BossId);
  bossName->setText(boss ? GetText(boss->NameAlias) : "");

  const auto own = store().GetRelicWar(relic.RegionId);
  myTotalDamage->setText(own ? ToDamageString(own->TotalDamage) : "0");
  leftQuota->setText(relicEntries.text());
  quotaDesc->setText(relicEntries.refillText());
  const std::string obstacle = relicObstacle(relic);
  openCondition->setText(obstacle);
  showUsable(*attackBtn, obstacle.empty() && relicEntries.left() > 0);
  attackBtn->setInteractable(!challengeInProgress_);
  buffInfo->SetData(relic.RegionId);
  ranking->dirty();
}

void WorldMapPopup::attack() {
  const RelicWarData* relic = tables().GetRelicWarData(regionId_);
  if (challengeInProgress_ || !relic || !mayBeginChallengeOrToast() || !enterRelicWar(*relic)) return;
  challengeInProgress_ = true;
  dirty();
  Battle::Instance->ChallengeBoss(BattleContentsType::RELIC_WAR, relic->BattleStartId);
}

COMPONENT(WorldMapPopup)
