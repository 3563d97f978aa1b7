// Options that are drawn: tattoos, fate modification, baguas. Each slot of a page gets a grade and a value by
// chance; the player can lock what he likes.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerOptions {
 public:
  Price GetOptionPrice(ShopType shopType, int32 shopId) const;  // of one slot, VIP discount included
  // Up to so many draws, or until something is good enough.
  void DrawTattoo(TattooType type, int32 currentPage, int32 shopId, int32 count);
  void DrawBagua(int32 currentPage, int32 dataId, int32 shopId, int32 count) {
    drawBagua(BaguaType::NORMAL, currentPage, dataId, shopId, count);
  }
  void DrawBaguaAdvanced(int32 currentPage, int32 dataId, int32 shopId, int32 count) {
    drawBagua(BaguaType::ADVANCED, currentPage, dataId, shopId, count);
  }
  void DrawAssistOption(AssistOptType type, int32 shopId, int32 count);  // on the chosen page
  int32 GetAvailableAssistOptionSlotCount(AssistOptType type) const;
  void UpdateAssistOptionPage(AssistOptType type, int32 page);

  // A draw that has found what it was to stop at waits until the player has seen it.
  bool assistOptionLocked = false, tattooOptionLocked = false, baguaOptionLocked = false;
  void ResetContentsLock() { assistOptionLocked = tattooOptionLocked = baguaOptionLocked = false; }

 private:
  void drawBagua(BaguaType type, int32 page, int32 dataId, int32 shopId, int32 count);
};
