// Draws of equipment and skills, and the summon levels that rise with them.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "player/Price.h"
#include "records/GameEnums.h"

class Change;
struct EquipmentData;
struct ShopData;
struct SkillData;

struct EquipmentDrawInfo {
  const EquipmentData* data;
  int32 count;  // number of copies that the player got
};
struct SkillDrawInfo {
  const SkillData* skillData;
  int32 count;
};

class PlayerDraws {
 public:
  // These return false and show a toast if the player has everything of this kind at its maximum. The first
  // function only checks draws of equipment, the second one only draws of accessories; for other draws they
  // return true.
  bool IsAvailableEquipemntDraw(DrawType type);
  bool IsAvailableAccessoryDraw(DrawType type);
  // Returns the price of a draw from this row, with the VIP discount.
  Price GetDrawPrice(const ShopData& shop) const;
  // Returns nothing if nothing is left to draw, and an empty list if the player can't pay.
  std::optional<std::vector<EquipmentDrawInfo>> DrawEquipment(ShopType shopType, int32 shopId);
  std::vector<SkillDrawInfo> DrawSkill(ShopType shopType, int32 shopId);

  int32 GetEquipmentDrawLevel(DrawType type, int32 achievementId) const;
  int32 GetAchievementDataIdByDrawType(DrawType type) const;
  void ChangeGoddessNo(int32 goddessNo);
};
