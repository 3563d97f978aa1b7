// Checks the condition that a row of a shop may have in addition to the price.
#pragma once

#include "player/PlayerAccess.h"

inline bool meetsCondition(const ShopData& offer) {
  switch (offer.PurchaseCondition) {
    case ShopPurchaseCondition::OPEN_STAGE_NO:
      return account().MaxStageNo >= offer.ConditionValue;
    case ShopPurchaseCondition::BATTLE_POWER:
      return account().BattlePower >= offer.ConditionValue;
    case ShopPurchaseCondition::ATTENDANCE: {
      auto days = store().GetAchievement(static_cast<int32>(AchievementDataId::PERMANENT_ATTENDANCE));
      return !days || days->RepeatCount >= offer.ConditionValue;
    }
    default:
      return true;
  }
}
