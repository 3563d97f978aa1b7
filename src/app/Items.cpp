#include "app/Items.h"

#include "app/DataGame.h"
#include "engine/Engine.h"
#include "engine/art/Art.h"

namespace {

struct ClassLook {
  uint32 color;
  const char* name;  // for names of frames and slots
  const char* word;
};
constexpr ClassLook classLooks[] = {{0xABABAB, "Gray", "black"},    {0x49D443, "Green", "green"},
                                    {0x41ABD2, "Blue", "blue"},     {0xDD3633, "Red", "red"},
                                    {0x973AFB, "Purple", "purple"}, {0xF9DF00, "Yellow", "yellow"}};

const ClassLook* lookOf(ItemClass itemClass) {
  auto place = static_cast<std::size_t>(itemClass);  // a negative value becomes very large
  return place < std::size(classLooks) ? &classLooks[place] : nullptr;
}
std::string withClass(const char* prefix, ItemGrade grade) {
  const ClassLook* look = lookOf(GetItemClass(grade));
  return look ? std::string(prefix) + look->name : "";
}

struct ItemLook {
  std::string name;  // the alias of its text
  std::string icon = "box_small";
  const char* atlas = "UI_CommonIcon";
  ItemGrade grade = ItemGrade::GRADE_1;
};

ItemLook lookOf(ItemType type, int32 id) {
  const auto& tables = DataGame::Instance->CommonData();
  // An item without a table row gets its kind and id as its name, and no icon.
  auto from = [id](const auto* row, const char* kind, const char* atlas, auto icon) -> ItemLook {
    if (!row) return {formatText("{0}{1}", kind, id), "", atlas};
    ItemLook look{row->NameAlias, row->*icon, atlas};
    if constexpr (requires { row->Grade; }) look.grade = row->Grade;
    return look;
  };
  switch (type) {
    case ItemType::GOLD:
      return {"TEXT_GOLD", "icon_gold_2", "UI_Item"};
    case ItemType::DIAMOND:
      return {"TEXT_DIAMOND", "icon_diamond", "UI_Item"};
    case ItemType::EXP:
      return {"TEXT_EXP", "icon_exp", "UI_Item"};
    case ItemType::VIP:
      return {"NAME_VIP", "icon_vip", "UI_Item"};
    case ItemType::RANDOM_BOX:
      return from(tables->findRandomBox(id), "randombox", "UI_CommonIcon", &RandomBoxData::Icon);
    case ItemType::GROCERY:
      return from(tables->GetGroceryData(id), "grocery", "UI_Item", &GroceryData::Icon);
    case ItemType::COSTUME:
      return from(tables->GetCostumeData(CostumeType::COSTUME, id), "costume", "UI_CostumeFace",
                  &CostumeData::FaceIconImg);
    case ItemType::EQUIPMENT:
      return from(tables->GetEquipmentData(id), "equipment", "UI_Equipment", &EquipmentData::IconImg);
    case ItemType::PET:
      return from(tables->findPet(id), "pet", "UI_Pet", &PetData::IconImg);
    case ItemType::RING: {
      const RingData* ring = tables->GetRingDatas().first([id](auto& row) { return row.DataId == id; });
      return {ring ? ring->NameAlias : formatText("ring{0}", id)};
    }
    case ItemType::SKILL:
      return from(tables->GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, id), "skill", "UI_SkillIcon",
                  &SkillData::IconImg);
    case ItemType::JEWEL: {
      const JewelCraftData* jewel = tables->GetJewelCraftData(static_cast<JewelType>(id));
      return {"", jewel ? jewel->Icon : "", "UI_Jewel"};
    }
    case ItemType::TREASURE_PLATE:
      return {"", "box_small", "UI_TreasurePlate"};
    case ItemType::PRIVATE_BUFF:
      return {"", "ingame_feverbuff_2"};
    default:
      return {};
  }
}

}  // namespace

ItemClass GetItemClass(ItemGrade grade) {
  return grade > ItemGrade::GRADE_1 ? static_cast<ItemClass>(static_cast<int32>(grade) / 4)
                                    : ItemClass::CLASS_1;
}

Color GetGradeColorByClass(ItemClass itemClass) {
  const ClassLook* look = lookOf(itemClass);
  return look ? Color::rgb(look->color) : Color{0, 0, 0, 0};
}
Color GetGradeColor(ItemGrade grade) { return GetGradeColorByClass(GetItemClass(grade)); }
std::string GetGradeColorCode(ItemClass itemClass) {
  const ClassLook* look = lookOf(itemClass);
  return look ? fmt::format("#{:06X}", look->color) : "";
}

std::string GetItemFrameName(ItemGrade grade) { return withClass("ItemFrame03_", grade); }
std::string GetItemTemplateName(ItemGrade grade) { return withClass("ItemFrame2_", grade); }
std::string GetItemGradeColorName(ItemGrade grade) {
  const ClassLook* look = lookOf(GetItemClass(grade));
  return look ? look->word : "";
}

std::string GetItemClassText(ItemClass itemClass) {
  return lookOf(itemClass) ? GetText(formatText("TEXT_ITEM_CLASS_{0}", static_cast<int32>(itemClass))) : "";
}
std::string GetItemGradeChar(ItemGrade grade) {
  std::string text = GetItemClassText(grade);
  bool hasDigit = grade >= ItemGrade::GRADE_1 && grade < ItemGrade::GRADE_End;
  return hasDigit ? text + static_cast<char>('4' - static_cast<int32>(grade) % 4) : text;
}
std::string GetItemGradeFullName(ItemGrade grade) {
  constexpr const char* names[] = {"Common", "Uncommon", "Magic", "Rare", "Epic", "Legendary"};
  bool any = grade >= ItemGrade::GRADE_1 && grade < ItemGrade::GRADE_End;
  return any ? names[static_cast<int32>(grade) / 4] : "";
}

std::string GetItemName(ItemType type, int32 dataId) {
  std::string alias = lookOf(type, dataId).name;
  return alias.empty() ? "" : GetText(alias);
}
std::string GetIconName(ItemType type, int32 dataId) { return lookOf(type, dataId).icon; }
const Sprite* GetItemIconSprite(ItemType type, int32 dataId) {
  ItemLook look = lookOf(type, dataId);
  Art* art = DataGame::Instance->engine().art;
  return art && !look.icon.empty() ? art->find(look.atlas, look.icon) : nullptr;
}
ItemGrade GetItemGrade(ItemType type, int32 dataId) { return lookOf(type, dataId).grade; }

std::string GetHeroClassText(CreatureType type) { return GetText("TEXT_CLASS_" + nameOf(type)); }
std::string GetAmplifierText(AbilityFormulaType formula) {
  int32 amplifier = static_cast<int32>(formula) - static_cast<int32>(AbilityFormulaType::AMPLIFIER) + 1;
  if (amplifier < 1) return "";
  return GetText(amplifier == 1 ? "TEXT_AMPLIFIER" : formatText("TEXT_AMPLIFIER{0}", amplifier));
}
std::string GetAbilityText(AbilityType type, AbilityFormulaType formula) {
  const std::string name = GetText("TEXT_ABILITY_" + nameOf(type)), amplifier = GetAmplifierText(formula);
  return amplifier.empty() ? name : GetText("TEXT_ABILITY_AND_WORD", name, amplifier);
}

std::string GetCurrencyText(const IapData& product) {
  switch (DataGame::Instance->clientStoredData.Language) {
    case Language::KOREAN:
      return formatText("{0}원", product.PriceKR);
    case Language::JAPANESE:
      return formatText("¥{0}", product.PriceJPY);
    case Language::CHINESE_TRADITIONAL:
      return formatText("{0}TWD", product.PriceTWD);
    default:
      return formatText("${0}", product.BasePrice);
  }
}

std::string ReplaceColorHex(std::string text, std::string_view oldColor, std::string_view newColor) {
  if (oldColor.empty()) return text;
  for (std::size_t at = text.find(oldColor); at != text.npos; at = text.find(oldColor, at + newColor.size()))
    text.replace(at, oldColor.size(), newColor);
  return text;
}
