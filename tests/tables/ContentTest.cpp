// Tests of the shipped tables.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <regex>
#include <sstream>

#include "base/Files.h"
#include "support/TestFolder.h"
#include "tables/CommonData.h"
#include "tables/ContentCheck.h"
#include "tables/DataText.h"
#include "tables/TableStore.h"

TEST(Content, isComplete) {
  std::string templates;
  for (const auto& file : std::filesystem::recursive_directory_iterator("assets/templates"))
    templates += readFile(file.path()).value_or("");
  ContentAssets assets;
  assets.hasTemplate = [&](const std::string& name) {
    return templates.find("name=\"" + name + "\"") != templates.npos;
  };
  assets.hasPool = [&](const std::string& name) {
    return templates.find("name=\"" + name + "\" pool=") != templates.npos;
  };
  for (const std::string& fault : checkContent(TableStore(builtFolder("tables")), assets))
    ADD_FAILURE() << fault;
}

// A player who owns a costume gets nothing when a collection gives it again.
TEST(Content, givesNoCostumeBothAsAPrizeAndForACollection) {
  const auto tables = TableStore(builtFolder("tables")).load();
  for (int32 day = 1; const EventPrizeData* prize = tables->GetEventPrizeData(day, 1); ++day)
    for (const EquipmentCollectionData& row : tables->GetEquipmentCollections(CollectionType::EQUIPMENT))
      EXPECT_NE(prize->Reward.DataId, row.CostumeId) << "day " << day;
}

// The screens show the bonuses of weapons and armour in whole numbers, and all others with decimals.
TEST(Content, showsWhatEachLevelOfEquipmentAdds) {
  const auto tables = TableStore(builtFolder("tables")).load();
  for (auto [type, name] : members<EquipmentType>()) {
    const bool whole = type == EquipmentType::MAIN_WEAPON || type == EquipmentType::ARMOR;
    for (const EquipmentData& piece : tables->GetEquipmentData(type, CreatureType::KNIGHT))
      for (int32 step = 0; step < 100; ++step)
        for (auto value : {&EquipmentValues::Equip, &EquipmentValues::Holding}) {
          auto shown = [&](int32 at) {
            return numberText(tables->GetEquipmentValues(piece, at).*value, whole ? "N0" : "N3");
          };
          EXPECT_NE(shown(step), shown(step + 1)) << "piece " << piece.Id << ", step " << step + 1;
        }
  }
  for (CollectionType type : {CollectionType::EQUIPMENT, CollectionType::ACCESSORY})
    for (const EquipmentCollectionData& row : tables->GetEquipmentCollections(type)) {
      const auto pieces = static_cast<int32>(row.EquipmentIdList.size());
      for (int32 level = 0; level < 100; ++level)
        EXPECT_LT(tables->GetEquipmentCollectionValue(row, pieces, level),
                  tables->GetEquipmentCollectionValue(row, pieces, level + 1))
            << nameOf(type) << " " << row.Id << ", level " << level + 1;
    }
}

TEST(Content, eachLevelOfAnElixirOrAMedalAddsSomething) {
  const auto tables = TableStore(builtFolder("tables")).load();
  for (const auto& system : {tables->GetElixirAbilityDatas(), tables->GetElixirAdvancedAbilityDatas(),
                             tables->GetMedalAbilityDatas(), tables->GetMedalAdvancedAbilityDatas()})
    for (const AbilityLevelData& row : system)
      for (std::size_t level = 1; level < row.LevelValues.size(); ++level)
        EXPECT_LT(row.LevelValues[level - 1], row.LevelValues[level])
            << nameOf(row.AbilityType) << ", level " << level + 1;
}

// Whether the text is a complete alias. Parts from which code puts aliases together aren't: they end in "_"
// or contain braces.
bool isWholeAlias(std::string_view quoted) {
  return quoted.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_") == quoted.npos &&
         !quoted.ends_with('_');
}

// Code may name a dialogue without "_TITLE" and "_DESC", the endings of its two texts.
TEST(Content, hasEveryTextThatCodeAndTemplatesName) {
  TableStore store(builtFolder("tables"));
  store.load();
  DataText texts(store);
  texts.language = Language::ENGLISH;
  auto hasText = [&](const std::string& alias) { return texts.GetText(alias) != alias; };
  for (const char* folder : {"src", "assets/templates"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      std::istringstream content(readFile(file.path()).value_or(""));
      for (std::string quoted; std::getline(content, quoted, '"');) {
        if (!isWholeAlias(quoted) || quoted.find("TEXT_") == quoted.npos) continue;
        if (!hasText(quoted) && !(hasText(quoted + "_TITLE") && hasText(quoted + "_DESC")))
          ADD_FAILURE() << file.path() << ": " << quoted;
      }
    }
}

// A rule that doesn't exist counts as 0: a price would be free, and a locked system open. If code puts a
// number into the name, it is enough that a rule with any such number exists.
TEST(Content, hasEveryRuleThatCodeAndTemplatesName) {
  const std::string rules = readFile(builtFolder("tables") / "rule_server.xml").value();
  const std::regex number(R"(\{\d?\})");
  int named = 0;
  for (const char* folder : {"src", "assets/templates"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      std::istringstream content(readFile(file.path()).value_or(""));
      for (std::string before, quoted; std::getline(content, quoted, '"'); before = quoted) {
        const bool isAsked = std::ranges::any_of(
            std::array{"ruleInt(", "GetRuleServer(", "GetRuleServerDate(", "isOpen(", "isSwitchedOn(",
                       "ruleInt(formatText(", "GetRuleServer({key, fmt::format_to(key, "},
            [&](const char* call) { return before.ends_with(call); });
        if (!isAsked && !quoted.starts_with("CONTENTS_LIMIT_")) continue;
        if (!isWholeAlias(std::regex_replace(quoted, number, "1"))) continue;
        ++named;
        const std::regex rule("<id_alias>" + std::regex_replace(quoted, number, "\\w*") + "<");
        EXPECT_TRUE(std::regex_search(rules, rule)) << file.path() << ": " << quoted;
      }
    }
  EXPECT_GT(named, 0);
}

// `code` begins with the first argument of a call. Returns how many more arguments follow.
int argumentsIn(std::string_view code) {
  int count = 0, depth = 0;
  bool quoted = false;
  for (char sign : code) {
    if (sign == '"') quoted = !quoted;
    if (quoted) continue;
    if (sign == ',' && depth == 0) ++count;
    if (sign == '(' || sign == '{' || sign == '[') ++depth;
    if ((sign == ')' || sign == '}' || sign == ']') && depth-- == 0) break;
  }
  return count;
}

TEST(Content, getsAValueForEveryPlaceOfATextThatCodeNames) {
  TableStore store(builtFolder("tables"));
  store.load();
  DataText texts(store);
  texts.language = Language::ENGLISH;
  for (const std::string call : {"GetText(", "toast("}) {
    int calls = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
      const std::string code = readFile(file.path()).value_or("");
      for (auto at = code.find(call); at != code.npos; at = code.find(call, at + 1)) {
        std::string_view given = std::string_view(code).substr(at + call.size());
        given.remove_prefix(std::min(given.find_first_not_of(" \n"), given.size()));
        const std::string alias(given.substr(0, given.find_first_of(",)")));  // with its quotation marks
        if (alias.size() < 2 || alias.front() != '"' || alias.find('"', 1) != alias.size() - 1) continue;
        ++calls;
        EXPECT_LE(std::ranges::count(texts.GetText(alias.substr(1, alias.size() - 2)), '@'),
                  argumentsIn(given))
            << file.path() << ": " << alias;
      }
    }
    EXPECT_GT(calls, 0) << call;
  }
}

TEST(Content, checkNamesWhatIsWrong) {
  const TestFolder folder{"vorn-content"};
  std::filesystem::copy(builtFolder("tables"), folder);
  auto spoil = [&](const char* table, const std::string& from, const std::string& to) {
    std::string text = readFile(folder / table).value();
    writeFile(folder / table, text.replace(text.find(from), from.size(), to));
  };
  spoil("league.xml", "<map_id>", "<map_id>99");
  spoil("pet.xml", "NAME_PET", "NAME_NO_PET");
  spoil("rule_server.xml", "FOR_GUILD_ADMISSION</id_alias><value>", "FOR_GUILD_ADMISSION</id_alias><value>8");
  spoil("pet.xml", "<open_stage_no>", "<open_stage_no>999");
  spoil("defensive_battle.xml", "<monster_spawn_prob_1>", "<monster_spawn_prob_1>-");
  spoil("grocery.xml", "<idalias>", "<idalia>1</idalia><idalias>");
  spoil("event_season.xml", "<value>", "<valu>1</valu><value>");
  spoil("npc_talk.xml", "DESC_HELP", "DESC_NO_HELP");
  spoil("text_preload.xml", "<en>", "<eng>OK</eng><en>");
  spoil("text_preload.xml", "@0", "@1");
  spoil("text_ref.xml", "草原スライム", "Meadow Slime");
  spoil("text_ref.xml", "Limo del prado", "Meadow Slime");
  spoil("text_ref.xml", "Gluant des prés", "");
  std::string faults;
  ContentAssets assets{.hasSprite = [](auto& atlas, auto&) { return atlas != "UI_Jewel"; },
                       .hasPool = [](auto& name) { return name != "Pet/Pet3"; }};
  for (const std::string& fault : checkContent(TableStore(folder), assets)) faults += fault + "\n";
  for (const char* named :
       {"league.map_id, row 1", "grocery.idalia:", "event_season.valu:", "text_preload.eng:", "NAME_NO_PET",
        "DESC_NO_HELP", "there is no pool of Pet/Pet3", "other placeholders", "UI_Jewel/",
        "RELIC_WAR opens before GUILD_ADMISSION", "quest 2204 comes", "after the last stage", "is below 0",
        "NAME_CREATURE_101 is a copy of the English text in jp",
        "NAME_CREATURE_101 is a copy of the English text in es", "NAME_CREATURE_101 has no text in fr"})
    EXPECT_NE(faults.find(named), faults.npos) << named << " in\n" << faults;
}

TEST(Content, putsTextsTogetherInEachLanguagesOwnOrder) {
  TableStore store(builtFolder("tables"));
  store.load();
  DataText texts(store);
  for (auto [language, text] : {std::pair{Language::ENGLISH, "Reach rank 48 in the Bronze league"},
                                {Language::JAPANESE, "ブロンズリーグ48位へ"}}) {
    texts.language = language;
    EXPECT_EQ(texts.GetText("NAME_QUEST_STAGE_52"), text);
  }
}

TEST(Content, hasTextsBeforeAnyTable) {
  TableStore store(builtFolder("tables"));
  DataText texts(store);
  for (int language = 0; language < static_cast<int>(Language::Language_End); ++language) {
    texts.language = static_cast<Language>(language);
    for (const char* alias : {"TEXT_OK", "TEXT_CANCEL", "UI_TEXT_LOCAL_DATA_SAVE_ERROR_TITLE"}) {
      EXPECT_NE(texts.GetText(alias), alias);
      EXPECT_NE(texts.GetText(alias), "");
    }
  }
}
