// The label of another player who fights against the world boss.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "records/messages/WorldBoss.h"

class WorldBossParticipantWidget : public View {
 public:
  void SetData(const WorldBossParticipantInfo& info);
  void PlayAttackMotion();  // does nothing if the label contains no figure
  int64 GetUserNo() const { return userNo_; }

 private:
  PARTS((Label, nameLabel), (Label, guildLabel))
  int64 userNo_ = 0;
};
