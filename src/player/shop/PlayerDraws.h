// Draws of equipment and skills, and the draw levels that they raise.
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
  int32 count;  // that the player got
};
struct SkillDrawInfo {
  const SkillData* skillData;
  int32 count;
};

class PlayerDraws {
 public:
  // False with a toast when the player has everything of the kind at its best.
  bool IsAvailableEquipemntDraw(DrawType type);
  bool IsAvailableAccessoryDraw(DrawType type);
  // What a draw of this row costs the player, VIP discount included.
  Price GetDrawPrice(const ShopData& shop) const;
  // Nothing at all when there is nothing left to draw; an empty list when it can't be paid.
  std::optional<std::vector<EquipmentDrawInfo>> DrawEquipment(ShopType shopType, int32 shopId);
  std::vector<SkillDrawInfo> DrawSkill(ShopType shopType, int32 shopId);

  int32 GetEquipmentDrawLevel(DrawType type, int32 achievementId) const;
  int32 GetAchievementDataIdByDrawType(DrawType type) const;
  void ChangeGoddessNo(int32 goddessNo);
};
