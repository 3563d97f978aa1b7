#include <gtest/gtest.h>

#include "app/Items.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "support/Stage.h"
#include "widgets/FloatingTexts.h"
#include "widgets/ItemSlot.h"

namespace {

TEST(Items, areColouredAndNamedByTheirGrade) {
  Stage stage;
  struct Case {
    int grade;
    const char *color, *word, *frame, *slot, *shown, *fullName;
  };
  for (const Case& each : std::initializer_list<Case>{
           {-1, "#ABABAB", "black", "ItemFrame03_Gray", "ItemFrame2_Gray", "Common", ""},
           {0, "#ABABAB", "black", "ItemFrame03_Gray", "ItemFrame2_Gray", "Common4", "Common"},
           {7, "#49D443", "green", "ItemFrame03_Green", "ItemFrame2_Green", "Fine1", "Uncommon"},
           {13, "#DD3633", "red", "ItemFrame03_Red", "ItemFrame2_Red", "Rare3", "Rare"},
           {23, "#F9DF00", "yellow", "ItemFrame03_Yellow", "ItemFrame2_Yellow", "Legendary1", "Legendary"},
           {24, "", "", "", "", "", ""},
       }) {
    auto grade = static_cast<ItemGrade>(each.grade);
    SCOPED_TRACE(each.grade);
    EXPECT_EQ(GetGradeColorCode(GetItemClass(grade)), each.color);
    EXPECT_EQ(GetItemGradeColorName(grade), each.word);
    EXPECT_EQ(GetItemFrameName(grade), each.frame);
    EXPECT_EQ(GetItemTemplateName(grade), each.slot);
    EXPECT_EQ(GetItemGradeChar(grade), each.shown);
    EXPECT_EQ(GetItemGradeFullName(grade), each.fullName);
  }
  EXPECT_EQ(GetGradeColor(ItemGrade::GRADE_24), Color::rgb(0xF9DF00));
  EXPECT_EQ(GetGradeColor(ItemGrade::GRADE_End).a, 0);
}

TEST(Items, haveNamesAndPicturesByTheirKind) {
  Stage stage;
  EXPECT_EQ(GetItemName(ItemType::DIAMOND, 0), "Diamonds");
  EXPECT_EQ(GetItemName(ItemType::EQUIPMENT, 77), "equipment77");
  EXPECT_EQ(GetItemName(ItemType::JEWEL, 1), "");
  EXPECT_TRUE(IsVisibleItemType(ItemType::ARTIFACT) && !IsVisibleItemType(ItemType::IAP));
  EXPECT_EQ(GetItemName(ItemType::RANDOM_BOX, 1), "randombox1");
  EXPECT_EQ(GetIconName(ItemType::ARTIFACT, 5), "box_small");
  EXPECT_EQ(GetItemIconSprite(ItemType::EQUIPMENT, 77), nullptr);
  EXPECT_EQ(GetItemIconSprite(ItemType::GOLD, 0), stage.art.find("UI_Item", "icon_gold_2"));
  EXPECT_EQ(GetAbilityText(AbilityType::HP, AbilityFormulaType::SUM), "Hit points");
  EXPECT_EQ(GetAbilityText(AbilityType::HP, AbilityFormulaType::AMPLIFIER), "Hit points Boost");
  EXPECT_EQ(GetAbilityText(AbilityType::HP, AbilityFormulaType::AMPLIFIER_3), "Hit points Boost III");

  DataGame::Instance->Load();
  EXPECT_EQ(GetIconName(ItemType::RANDOM_BOX, 1), DataGame::Instance->CommonData()->GetRandomBoxData(1).Icon);
  EXPECT_NE(GetItemName(ItemType::RANDOM_BOX, 1), "randombox1");
}

TEST(Items, thatTheTablesListAllHaveANameAndAPicture) {
  Stage stage;
  DataGame::Instance->Load();
  DataGame::Instance->SetLanguage(Language::ENGLISH);
  const CommonData& tables = *DataGame::Instance->CommonData();
  auto expectShown = [](ItemType type, int32 id, const std::string& alias) {
    SCOPED_TRACE(alias);
    EXPECT_EQ(GetItemName(type, id), GetText(alias));
    EXPECT_NE(GetIconName(type, id), "box_small");
    EXPECT_NE(GetItemIconSprite(type, id), nullptr);
  };
  const GroceryData& stone = *tables.GetGroceryData("ITEM_SOUL_STONE");
  expectShown(ItemType::GROCERY, stone.Id, stone.NameAlias);
  for (auto& row : tables.GetCostumeDatas(CostumeType::COSTUME))
    expectShown(ItemType::COSTUME, row.Id, row.NameAlias);
  for (auto& row : tables.GetPetDatas()) expectShown(ItemType::PET, row.Id, row.NameAlias);
  EXPECT_EQ(GetItemName(ItemType::GROCERY, -7), "grocery-7");
  EXPECT_EQ(GetIconName(ItemType::COSTUME, -7), "");
}

TEST(Items, costTheMoneyOfThePlayersLanguage) {
  Stage stage;
  IapData product{.BasePrice = 0.99f, .PriceKR = 1200, .PriceTWD = 33, .PriceJPY = 160};
  for (auto [language, price] : {std::pair{Language::KOREAN, "1200원"},
                                 {Language::JAPANESE, "¥160"},
                                 {Language::CHINESE_TRADITIONAL, "33TWD"},
                                 {Language::GERMAN, "$0.99"}}) {
    DataGame::Instance->SetLanguage(language);
    EXPECT_EQ(GetCurrencyText(product), price);
  }
}

TEST(ItemSlot, greetsOnlyTheBestHeroesAndNothingOfOtherPlayers) {
  Stage stage;
  using enum ItemGrade;
  for (auto [grade, effect] : {std::pair{GRADE_20, ""},
                               {GRADE_21, "UIEffect/MagicEnchantBlue"},
                               {GRADE_23, "UIEffect/MagicEnchantBlue"},
                               {GRADE_24, "UIEffect/MagicEnchantRed"}})
    EXPECT_EQ(slotOf(CreatureData{.Grade = grade}).effect, effect);
  EXPECT_EQ(slotOf(CreatureData{.Grade = GRADE_24}, 0, false).effect, "");

  ItemSlot skill = rankerSlotOf(SkillData{.Grade = GRADE_24, .NameAlias = "Meteor"}, 0);
  EXPECT_EQ(skill.count + " " + skill.name + skill.effect, "+0 Meteor");
}

TEST(ItemSlot, comesFromItsPoolAndShowsOnlyWhatItIsGiven) {
  Stage stage;
  ObjectPool& pool = *ObjectPool::Instance;
  for (const char* name : {"ItemFrame2_Purple", "UIEffect/gocha_highlevel_big"}) pool.CreatePool(name, 1);
  stage.frames(3);
  Node& list = stage.engine.scene().addChild("list");
  const Sprite* icon = stage.art.find("UI_Common", "gem");
  Node* slot = CreateItemSlot(list, {.icon = icon,
                                     .grade = ItemGrade::GRADE_17,
                                     .count = "x3",
                                     .effect = highGradeEffect(ItemGrade::GRADE_17)});
  ASSERT_NE(slot, nullptr);
  EXPECT_EQ(slot->child("ItemIcon")->get<Image>()->sprite(), icon);
  EXPECT_TRUE(slot->child("Count")->active() && slot->child("Grade")->active());
  EXPECT_FALSE(slot->child("Name")->active());
  EXPECT_EQ(pool.GetPoolCount("UIEffect/gocha_highlevel_big"), 0);
  EXPECT_EQ(CreateItemSlot(list, {.grade = ItemGrade::GRADE_17}), nullptr);  // the pool is empty

  list.destroy();
  EXPECT_EQ(pool.GetPoolCount("ItemFrame2_Purple"), 1);
  stage.frames(40);
  EXPECT_EQ(pool.GetPoolCount("UIEffect/gocha_highlevel_big"), 1);
  EXPECT_EQ(highGradeEffect(ItemGrade::GRADE_14), "");
}

TEST(FloatingTexts, popUpAndGoBackToTheirPools) {
  Stage stage;
  ObjectPool& pool = *ObjectPool::Instance;
  for (const char* name : {"DamageHurtNotify", "HealNotify", "TextNotify"}) pool.CreatePool(name, 1);
  stage.frames(3);
  auto shown = [&] {
    std::vector<const Node*> all;
    for (const Node* child : Popup::canvasNearest().children())
      if (child->get<Label>()) all.push_back(child);
    return all;
  };
  ShowDamageTextAtWorld(1234, {10, 20}, DamageType::HEAL);
  ShowDamageTextAtWorld(1234, {10, 20}, DamageType::HEAL);  // one more than the pool has
  ASSERT_EQ(shown().size(), 1u);
  EXPECT_EQ(shown()[0]->get<Label>()->text(), "+1A 234");
  ShowDamageTextAtWorld(5, {10, 20}, DamageType::CRITICAL_DAMAGE, 2);
  ASSERT_EQ(shown().size(), 2u);
  const Node& critical = *shown()[1];
  EXPECT_EQ(critical.canvasPosition(), (Vec2{10, 20 + 100 + 90}));
  stage.frames(10, 0.01);
  EXPECT_NEAR(critical.get<Label>()->fontSize(), 86, 0.1);
  stage.frames(10, 0.01);
  EXPECT_NEAR(critical.get<Label>()->fontSize(), 56, 0.1);
  stage.frames(60, 0.01);
  EXPECT_TRUE(shown().empty());

  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::BattleEffects] = false;
  ShowDamageTextAtWorld(1234, {}, DamageType::HEAL);
  TextNotify("News", {});
  ASSERT_EQ(shown().size(), 1u);
  EXPECT_EQ(shown()[0]->get<Label>()->text(), "News");
}

TEST(Items, aColourIsReplacedWhereverItStands) {
  EXPECT_EQ(ReplaceColorHex("<color=#F00>a</color><color=#F00>b", "#F00", "#F00F00"),
            "<color=#F00F00>a</color><color=#F00F00>b");
  EXPECT_EQ(ReplaceColorHex("plain", "", "#F00"), "plain");
}

}  // namespace
