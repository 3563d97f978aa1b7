// Lets the leader change a member's grade, hand over the guild to them, or banish them.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "widgets/TabStrip.h"

class GuildMemberManagementPopup : public StackPopup {
 public:
  void SetData(int64 userNo, int32 grade);

  void created() override;
  void started() override { chosen_ = false; }  // when first opened, no tab counts as chosen
  void frame() override;

 protected:
  void redraw() override;

 private:
  // The tabs of `actionBtnList` are the grades, from the leader downwards. The last tab banishes the member.
  PARTS((TabStrip, actionBtnList), (Button, confirmBtn), (Label, targetName))

  void confirmAction();
  void finish(std::string_view alias);

  int64 targetUserNo_ = 0;
  bool chosen_ = false;
};
