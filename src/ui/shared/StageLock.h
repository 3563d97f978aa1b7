// Locks a tab or a button until the player has reached a stage. Its child "Mask" is shown until then.
//
//   <button class="StageLock" rule="CONTENTS_LIMIT_FOR_PET"> ... <image name="Mask"/> </button>
#pragma once

#include <string>

#include "engine/View.h"

class StageLock : public View {
 public:
  int32 stage() const;  // 0 without a rule

  // Returns whether the tab or button is unlocked. If not, a toast says what is missing.
  bool admitsOrToast() const;

  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void redraw() override;

 private:
  PARTS((Node, mask, "Mask"))
  std::string rule_;
};
