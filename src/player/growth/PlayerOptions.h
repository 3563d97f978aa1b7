// Tattoos, fates (AssistOption in code) and stars (Bagua in code). Each slot on their pages has a bonus with
// a random grade and value. The player can draw it again, or lock the slot to keep it.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerOptions {
 public:
  Price GetOptionPrice(ShopType shopType, int32 shopId) const;  // for one slot, with the VIP discount
  // These draw `count` times, but stop early after a good result, or if the player can't pay.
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
