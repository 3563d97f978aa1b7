// Random options: tattoos, fates (AssistOption in code) and stars (Bagua). Each slot of a page gets a random
// grade and value, and the player can lock it.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerOptions {
 public:
  Price GetOptionPrice(ShopType shopType, int32 shopId) const;  // for one slot, with the VIP discount
  // These draw up to `count` times, or until a result is good enough.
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

  // True after a series of draws has stopped at a good result. Nothing more is drawn until
  // ResetContentsLock() is called.
  bool assistOptionLocked = false, tattooOptionLocked = false, baguaOptionLocked = false;
  void ResetContentsLock() { assistOptionLocked = tattooOptionLocked = baguaOptionLocked = false; }

 private:
  void drawBagua(BaguaType type, int32 page, int32 dataId, int32 shopId, int32 count);
};
