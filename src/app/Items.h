// How things are called, coloured and pictured, the same on every screen.
#pragma once

#include <string>

#include "engine/Geometry.h"
#include "records/GameEnums.h"

struct IapData;
struct Sprite;

// Four grades make a class. Whatever has no grade counts as the lowest one.
ItemClass GetItemClass(ItemGrade grade);

Color GetGradeColor(ItemGrade grade);
Color GetGradeColorByClass(ItemClass itemClass);
std::string GetGradeColorCode(ItemClass itemClass);  // "#ABABAB", for texts
std::string ReplaceColorHex(std::string text, std::string_view oldColor, std::string_view newColor);
std::string GetItemFrameName(ItemGrade grade);       // the sprite of its frame
std::string GetItemTemplateName(ItemGrade grade);    // the slot that shows it
std::string GetItemGradeColorName(ItemGrade grade);  // "black", "green" ...

std::string GetItemClassText(ItemClass itemClass);
inline std::string GetItemClassText(ItemGrade grade) { return GetItemClassText(GetItemClass(grade)); }
std::string GetItemGradeChar(ItemGrade grade);  // the class and 4, 3, 2 or 1, which is the best
std::string GetItemGradeFullName(ItemGrade grade);

std::string GetItemName(ItemType type, int32 dataId);
std::string GetIconName(ItemType type, int32 dataId);
const Sprite* GetItemIconSprite(ItemType type, int32 dataId);  // null when there is none
ItemGrade GetItemGrade(ItemType type, int32 dataId);
constexpr bool IsVisibleItemType(ItemType type) {
  return type >= ItemType::GOLD && type <= ItemType::ARTIFACT;
}

constexpr MarketType GetMarketType() { return MarketType::MARKET_GOOGLE; }
std::string GetHeroClassText(CreatureType type);
std::string GetAmplifierText(AbilityFormulaType formula);  // empty for what adds or multiplies
std::string GetAbilityText(AbilityType type, AbilityFormulaType formula);
// What a product costs in the money that goes with the player's language.
std::string GetCurrencyText(const IapData& product);
