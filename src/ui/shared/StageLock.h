// For a tab or button that is unlocked at a stage. Its child "Mask" is shown until then.
//
//   <button class="StageLock" rule="CONTENTS_LIMIT_FOR_PET"> ... <image name="Mask"/> </button>
#pragma once

#include <string>

#include "engine/View.h"

class StageLock : public View {
 public:
  int32 stage() const;  // 0 without a rule

  // For a tap: returns false and shows a toast if it is locked.
  bool admitsOrToast() const;

  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void redraw() override;

 private:
  PARTS((Node, mask, "Mask"))
  std::string rule_;
};
