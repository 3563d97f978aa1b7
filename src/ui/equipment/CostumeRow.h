// Shared by all rows that show a costume: the hero in it, the switch for its mount, and the buttons to put it
// on and take it off. Its parts are in ui/equipment/CostumeList.xml.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "widgets/UICharacterWidget.h"

// Shows the hero in a costume. To save time, he is only dressed and animated while he is visible in the list.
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
  // Pass null if the row has no costume.
  void showCostume(const CostumeData* costume);

 private:
  PARTS((CostumePreview, UICharacterFrame), (Toggle, Mount), (Button, Button_Equip), (Button, Button_UnEquip))
};
