// Names, colours and pictures of things, the same on every screen.
#pragma once

#include <string>

#include "engine/Geometry.h"
#include "records/GameEnums.h"

struct IapData;
struct Sprite;

// Four grades make a class. Things without a grade are in the lowest class.
ItemClass GetItemClass(ItemGrade grade);

Color GetGradeColor(ItemGrade grade);
Color GetGradeColorByClass(ItemClass itemClass);
std::string GetGradeColorCode(ItemClass itemClass);  // "#ABABAB", for texts
std::string ReplaceColorHex(std::string text, std::string_view oldColor, std::string_view newColor);
std::string GetItemFrameName(ItemGrade grade);       // the frame's sprite
std::string GetItemTemplateName(ItemGrade grade);    // the slot's template
std::string GetItemGradeColorName(ItemGrade grade);  // "black", "green" ...

std::string GetItemClassText(ItemClass itemClass);
inline std::string GetItemClassText(ItemGrade grade) { return GetItemClassText(GetItemClass(grade)); }
std::string GetItemGradeChar(ItemGrade grade);  // the class and a number from 1, the best, to 4
std::string GetItemGradeFullName(ItemGrade grade);

std::string GetItemName(ItemType type, int32 dataId);
std::string GetIconName(ItemType type, int32 dataId);
const Sprite* GetItemIconSprite(ItemType type, int32 dataId);  // null if there is none
ItemGrade GetItemGrade(ItemType type, int32 dataId);
constexpr bool IsVisibleItemType(ItemType type) {
  return type >= ItemType::GOLD && type <= ItemType::ARTIFACT;
}

constexpr MarketType GetMarketType() { return MarketType::MARKET_GOOGLE; }
std::string GetHeroClassText(CreatureType type);
std::string GetAmplifierText(AbilityFormulaType formula);  // such as "Boost II"; empty for SUM, MULTIPLY
std::string GetAbilityText(AbilityType type, AbilityFormulaType formula);
// Returns a product's price in won, yen or Taiwan dollars if the game is in Korean, Japanese or traditional
// Chinese, and otherwise in US dollars.
std::string GetCurrencyText(const IapData& product);
