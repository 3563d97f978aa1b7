// Shows on the main screen the buffs that the player gets by watching adverts, and the minutes left. Buffs
// that aren't running are pale.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/buffs/BuffItemPopup.h"

namespace {

class BuffItems : public View {
  ROW(ItemWiget, (Label, leftTime, "Text"))
  ROWS((ItemWiget, itemList))

  void frame() override {
    bool endless = player().AdsRemoved();
    itemList.fill(tables().GetAdBuffDatas(), [endless](ItemWiget& row, const AdBuffData& buff) {
      double left = BuffItemPopup::secondsLeft(buff.Id);
      row.leftTime->setText(endless ? "∞" : formatText("{0:N0}m", left / 60));
      row.node().opacity = endless || left > 0 ? 1 : 0.45f;
    });
  }
};

COMPONENT(BuffItems)

}  // namespace
