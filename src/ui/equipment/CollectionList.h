// A list of collections, each with the items or skills that belong to it and its bonus. When a collection is
// complete, the player claims its reward, and can then buy levels for it. Derived classes provide the
// collections.
#pragma once

#include <functional>
#include <vector>

#include "engine/widgets/ScrollView.h"
#include "ui/equipment/CostumeRow.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"
#include "ui/skills/StarRow.h"
#include "widgets/ItemFrame.h"

class CollectionList : public GrowthPanel {
 public:
  struct Member {
    ItemSlot slot;
    bool counts;
    int32 stars = 0;  // the stars that a skill needs
  };
  struct Collection {
    std::string title;
    ItemGrade grade;
    int32 achievementId;
    std::vector<Member> members = {};
    std::string ability = {};
    int32 level = 0;
    Price price = {};  // of the next level
    std::function<void()> levelUp = {};
    const CostumeData* costume = nullptr;
  };

  void shown() override { scrollsToReward_ = true; }

 protected:
  virtual std::vector<Collection> collections() const = 0;
  // The bonus of the complete collection. It is shown beside the current bonus while items or skills are
  // missing.
  struct Goal {
    double value;
    const char *text, *percents;  // the text around the value, and the format of percentages
  };
  static std::string holdingEffect(AbilityType ability, double value);
  static std::string holdingEffect(AbilityType ability, double value, const Goal& goal);

  LevelButton::WhenPoor whenPoor = LevelButton::WhenPoor::Tell;

 private:
  struct ItemWiget : CostumeRow {
    PARTS((Label, title), (Label, level), (Label, ability), (Image, rays), (LevelButton, levelUpBtn),
          (PriceButton, rewardBtn), (Label, costumeName))
    ROW(Exhibit, (Image, picture, ""))
    ROW(Slot, (ItemFrame, frame, ""), (StarRow, stars))
    ROWS((Exhibit, exhibits), (Slot, members))
  };
  PARTS((ScrollView, itemScrollRect))
  ROWS((ItemWiget, itemList))

  void updateItemList() final;
  void draw(ItemWiget& row, const Collection& collection);
  void drawReward(ItemWiget& row, const Collection& collection);
  void ScrollToItemTop(std::size_t row);

  bool scrollsToReward_ = false;
};
