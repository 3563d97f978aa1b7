// On a tab or button whose content opens at a stage. Its child "Mask" is seen until then.
//
//   <button class="StageLock" rule="CONTENTS_LIMIT_FOR_PET"> ... <image name="Mask"/> </button>
#pragma once

#include <string>

#include "engine/View.h"

class StageLock : public View {
 public:
  int32 stage() const;  // 0 without a rule

  // For a tap: false while it is locked, and the player is told what opens it.
  bool admits() const;

  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void redraw() override;

 private:
  PARTS((Node, mask, "Mask"))
  std::string rule_;
};
