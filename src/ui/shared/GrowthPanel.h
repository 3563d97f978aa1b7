// A panel in which the player improves the hero. It draws its list in updateItemList(). describe() sets up
// its lock, the material that it shows and its help pages:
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
// Two panels that differ only in their data, such as medals and beasts, share one class. The second panel has
// type="ADVANCED" in its template, and twin(first, second) returns the value for the panel that calls it.
#pragma once

#include <string>

#include "engine/View.h"
#include "player/Price.h"

class GrowthPanel : public View {
 public:
  struct Descriptor {
    // The name of the rule with the stage that unlocks the panel. Until then, the cover "locked" is shown.
    std::string_view opensAt = {};
    Price paysWith = {};         // if it is a material, "moneyInfo" shows it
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
  // These change the currency and the help pages, if they depend on the panel's tab or page.
  void setPaysWith(const Price& currency);
  void setHelp(std::string_view pages) { help_ = pages; }

 private:
  void redraw() final;

  std::string opensAt_, help_;
  bool advanced_ = false;
};
