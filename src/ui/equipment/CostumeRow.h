// What the rows that show a costume have in common: the hero in it, the switch of its mount, and the buttons
// that put it on and take it off. Its parts stand in ui/equipment/CostumeList.xml.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "widgets/UICharacterWidget.h"

// Dresses and moves its figure only while its list shows it.
class CostumePreview : public View {
 public:
  void show(int32 costumeId, bool mounted);
  void lateFrame() override;

 private:
  PARTS((UICharacterWidget, uiChar))

  bool isInView() const;

  int32 costumeId_ = 0;
  bool mounted_ = false, dressed_ = false;
};

struct CostumeRow : Row {
  // Null: the row has no costume.
  void showCostume(const CostumeData* costume);

 private:
  PARTS((CostumePreview, UICharacterFrame), (Toggle, Mount), (Button, Button_Equip), (Button, Button_UnEquip))
};
