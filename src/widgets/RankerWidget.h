// Shows one of the best players: the hero on his mount, with his pet beside him and the name below.
#pragma once

#include "app/ObjectPool.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "widgets/UICharacterWidget.h"

class RankerWidget : public View {
 public:
  // Pass the names as the players wrote them, not as markup: this function escapes them itself.
  void UpdateInfo(std::string_view userName, std::string_view guildName, int32 petId, int32 costumeId);

 private:
  PARTS((UICharacterWidget, character), (Label, txtUserName), (Node, petParent))
  Lease pet_;
  int32 petId_ = 0;
};
