// One of the best players as he looks: mounted, with his pet beside him and his name below.
#pragma once

#include "app/ObjectPool.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "widgets/UICharacterWidget.h"

class RankerWidget : public View {
 public:
  // Names as their owners wrote them.
  void UpdateInfo(std::string_view userName, std::string_view guildName, int32 petId, int32 costumeId);

 private:
  PARTS((UICharacterWidget, character), (Label, txtUserName), (Node, petParent))
  Lease pet_;
  int32 petId_ = 0;
};
