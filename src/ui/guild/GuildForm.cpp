#include "ui/guild/GuildForm.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/main/Navigation.h"
#include "widgets/RankingList.h"

namespace {

// The window for choosing a guild's mark. All forms share it, and it keeps the last choice.
class GuildMarkSelectionPopup : public StackPopup {
 public:
  inline static Event<int32> GuildMarkChangedEvent;

  void created() override {
    btnSelect->clicked = [this] {
      if (selectedMark_ < 1) return toast("PLEASE_SELECT_GUILD_EMBLEM");
      GuildMarkChangedEvent(selectedMark_);
      Hide();
    };
  }

 protected:
  void redraw() override {
    itemList.fill(tables().GetGuildEmblemDatas(), [this](MarkFrame& frame, const GuildEmblemData& emblem) {
      frame.icon->setSprite("UI_GuildMark", emblem.IconName);
      frame.selected->setActive(emblem.DataId == selectedMark_);
      frame.button->clicked = [this, id = emblem.DataId] {
        selectedMark_ = id;
        dirty();
      };
    });
  }

 private:
  PARTS((Button, btnSelect))
  ROW(MarkFrame, (Button, button, ""), (Image, icon, "Icon"), (Node, selected, "Selected"))
  ROWS((MarkFrame, itemList))

  int32 selectedMark_ = 0;
};

}  // namespace

void GuildForm::created() {
  listen(GuildMarkSelectionPopup::GuildMarkChangedEvent, &GuildForm::updateMark);
  selectMarkBtn->clicked = [] { openPopup("GuildMarkSelectionPopup"); };
}

void GuildForm::show(const GuildProperty& guild) {
  guildNameInputField->setText(guild.GuildName);
  introductionInputField->setText(guild.Introduction);
  openType->choose(guild.OpenType != 0);
  joinType->choose(guild.JoinType != 0);
  updateMark(guild.EmblemId);
}

void GuildForm::updateMark(int32 mark) {
  selectedMark_ = mark;
  markIcon->setSprite(guildMarkOf(*this, mark));
  noMark->setActive(!markIcon->sprite());
}

COMPONENT(GuildForm)
COMPONENT(GuildMarkSelectionPopup)
