// The map of the relic war with the owners of all relics. For the selected relic, it shows the guardian, the
// buffs and the ranking.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/messages/GuildActions.h"
#include "ui/relic/RelicPanels.h"
#include "widgets/UIDragZoom.h"

struct RelicWarData;

class WorldMapPopup : public StackPopup {
 public:
  using Holders = List<Ref<WorldMapInfoResPacket::MapMarkerInfo>>;
  // Shows the owners of all relics, and clears the selection.
  void SetData(const Holders& holders);

  void created() override;
  void OnActivated() override { challengeInProgress_ = false; }

 protected:
  void redraw() override;

 private:
  ROW(RelicMarker, (Button, actionBtn, ""), (Image, flag, "IconImg"), (Label, guildName, "plate/GuildName"),
      (Image, guildMark, "plate/GuildMark"), (Node, plate), (Node, chosen), (Node, locked))
  ROWS((RelicMarker, markerList))
  PARTS((UIDragZoom, dragZoom), (Button, zoomInBtn), (Button, zoomOutBtn), (Button, helpBtn),
        (Node, selectRelicText))
  PARTS((Node, contentFrame), (Image, relicImg), (Label, relicName), (Label, relicGuildLevelLimit),
        (Image, bossFrameImg), (Label, bossName), (Label, myTotalDamage), (Label, leftQuota),
        (Label, quotaDesc), (Label, openCondition), (Button, attackBtn), (RelicBuffInfo, buffInfo),
        (RelicRanking, ranking))

  void takeDetail();
  void updateMarker(RelicMarker& marker, const RelicWarData& relic);
  void updateDetail(const RelicWarData& relic);
  void attack();

  Holders holders_;
  int32 regionId_ = 0;  // 0: no relic is selected
  bool challengeInProgress_ = false;
};
