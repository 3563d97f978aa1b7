// A panel of the character's menu. It says once what it is, and draws itself in `updateItemList`:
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
// Twins are one class. The second stands in the menu with type="ADVANCED" and takes its own descriptor:
// describe(twin(normal, advanced)).
#pragma once

#include <string>

#include "engine/View.h"
#include "player/Price.h"

class GrowthPanel : public View {
 public:
  struct Descriptor {
    std::string_view opensAt = {};  // the rule with the stage; until then the cover "locked" lies over it
    Price paysWith = {};            // a grocery is counted in "moneyInfo", where there is one
    std::string_view help = {};     // the pages that "btnHelp" opens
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
  // For a panel whose tabs or pages differ in this.
  void setPaysWith(const Price& currency);
  void setHelp(std::string_view pages) { help_ = pages; }

 private:
  void redraw() final;

  std::string opensAt_, help_;
  bool advanced_ = false;
};
