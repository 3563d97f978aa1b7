// A panel of the hero's menu. It describes itself once, and is drawn in `updateItemList`:
//
//   class UIGrowthPet : public GrowthPanel {
//     void created() override {
//       describe({.opensAt = "CONTENTS_LIMIT_FOR_PET",
//                 .paysWith = groceries("ITEM_WILD_ESSENCE", 0),
//                 .help = "pet"});
//     }
//     void updateItemList() override { ... }
//   };
//
// Its template is a PanelFrame: see ui/shared/GrowthPanel.xml.
//
// Two panels that differ only in their data are one class. The second one has type="ADVANCED" in the menu,
// and its own descriptor: describe(twin(normal, advanced)).
#pragma once

#include <string>

#include "engine/View.h"
#include "player/Price.h"

class GrowthPanel : public View {
 public:
  struct Descriptor {
    // The rule with the stage that unlocks it; until then, the cover "locked" is shown.
    std::string_view opensAt = {};
    Price paysWith = {};         // a material is shown in "moneyInfo", if there is one
    std::string_view help = {};  // the help pages for "btnHelp"
  };

  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void describe(const Descriptor& panel);
  virtual void updateItemList() = 0;

  bool isAdvanced() const { return advanced_; }
  template <class T>
  T twin(T normal, T advanced) const {
    return advanced_ ? advanced : normal;
  }
  // Change the currency and the help pages. Call them if these depend on the panel's tab or page.
  void setPaysWith(const Price& currency);
  void setHelp(std::string_view pages) { help_ = pages; }

 private:
  void redraw() final;

  std::string opensAt_, help_;
  bool advanced_ = false;
};
