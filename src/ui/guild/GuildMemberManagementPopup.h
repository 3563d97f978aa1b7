// The leader gives a member another grade, hands the guild over to him, or sends him away.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "widgets/TabStrip.h"

class GuildMemberManagementPopup : public StackPopup {
 public:
  void SetData(int64 userNo, int32 grade);

  void created() override;
  void started() override { chosen_ = false; }  // the first time, he has to choose for himself

 protected:
  void redraw() override;

 private:
  // The grades from the leader's down, then banishing.
  PARTS((TabStrip, actionBtnList), (Button, confirmBtn), (Label, targetName))

  void confirmAction();
  void finish(std::string_view alias);

  int64 targetUserNo_ = 0;
  bool chosen_ = false;
};
