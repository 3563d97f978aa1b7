#include "player/account/Superfluous.h"

#include "player/PlayerAccess.h"

bool isSuperfluous(const RewardData& reward) {
  switch (reward.ItemType) {
    case ItemType::EQUIPMENT: {
      auto* piece = tables().GetEquipmentData(reward.DataId);
      return piece && player().IsAllEquipmentMaxEnhancement(piece->EquipmentType);
    }
    case ItemType::COSTUME:
      return store().GetCostume(CostumeType::COSTUME, reward.DataId) != nullptr;
    case ItemType::COSTUME_FRAME:
      return store().GetCostume(CostumeType::COSTUME_FRAME, reward.DataId) != nullptr;
    case ItemType::PET:
      return store().GetPet(reward.DataId) != nullptr;
    case ItemType::SKILL:
      return tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, reward.DataId) &&
             player().IsAllSkillMaxLevel();
    default:
      return false;
  }
}
