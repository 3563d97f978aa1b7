#include "tables/ContentCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <mutex>
#include <pugixml.hpp>
#include <set>

#include "tables/CommonData.h"
#include "tables/EconomyCheck.h"
#include "tables/TableReader.h"
#include "tables/TableStore.h"

using std::string, std::string_view, std::vector;

namespace {

// Columns are written as table.column; # is any number, and * any table.
struct Rule {
  string_view columns, target;
};

// Every value in `columns` that isn't empty or 0 must also be in the column `target`.
constexpr Rule links[] = {
    {"*.map_id", "map.data_id"},
    {"*.battle_id *.battle_start_id *.battle_end_id", "battle_contents.data_id"},
    {"*.achievement_id *.free_id *.paid_id *.preceding_achievement_id *.preceding_id", "achievement.id"},
    {"hunting.creature_# dungeon.boss_id raid.boss_id devil_ability.boss_id dimension_plunder.boss_id "
     "relic_war.boss_id military_rank.boss_id_# defensive_battle.monster_id_# *.creature_id *.monster_id",
     "creature.id"},
    {"*.random_box event_dungeon.randombox_id", "random_box.data_id"},
    {"random_box.random_reward_group_id", "random_reward.group_id"},
    {"*.league_id", "league.data_id"},
    {"equipment.upgrade_id", "equipment_upgrade_ability.data_id"},
    {"equipment.upgrade_id", "equipment_upgrade_holding_ability.data_id"},
    {"dummy_info.e_w dummy_info.e_s dummy_info.e_s_w dummy_info.e_a equipment_collection.piece_#",
     "equipment.data_id"},
    {"dummy_info.s_# skill_collection.skill_# skill.hit_skill_id", "skill.group_id"},
    {"dummy_info.pet", "pet.data_id"},
    {"dummy_info.costume equipment_collection.costume_id", "costume.data_id"},
    {"dummy_name.code", "nation_flag.code"},
    {"ring_collection_ability.ring_id_#", "ring.data_id"},
    {"*.iap_id *.iap_data_id league.package_id_#", "iap.data_id"},
    {"emblem_info.shop_id costume_frame.shop_id summon.shop_id_#", "shop.data_id"},
    {"*.sound_alias map.sound_name", "sound.alias"},
    {"*.levelup_item_id *.cost_grocery_id", "grocery.id"},
    {"territory_soldier.equipment_collection", "equipment_collection.data_id"},
    {"event_season.id_alias", "rule_server.id_alias"},
};

// Tables that CommonData doesn't have, with the columns that other code reads from them.
constexpr Rule readAlone[] = {{"season id_alias value", "event_season"}, {"hours", "pace"}};

// For each kind of thing in a column such as reward_type: the column that must contain the id that is in
// reward_data_id.
constexpr Rule kinds[] = {
    {"GROCERY", "grocery.id"},          {"RANDOM_BOX", "random_box.data_id"},
    {"COSTUME", "costume.data_id"},     {"PET", "pet.data_id"},
    {"EQUIPMENT", "equipment.data_id"}, {"COSTUME_FRAME", "costume_frame.data_id"},
    {"RING", "ring.data_id"},           {"PASSIVE_SKILL", "skill.group_id"},
    {"SKILL", "skill.group_id"},        {"ARTIFACT", "artifact_info.data_id"},
};

// The atlas that has the pictures of these columns. If there is a second atlas, it is for rows of the type
// ADVANCED.
constexpr Rule sprites[] = {
    {"equipment.icon_img", "UI_Equipment"},
    {"skill.icon_img skill_collection.icon_img", "UI_SkillIcon"},
    {"league.icon_img", "UI_LeagueIcon"},
    {"grocery.icon", "UI_Item"},
    {"random_box.icon shop.icon_img iap.icon_img", "UI_CommonIcon"},
    {"medal_info.bronze_icon medal_info.silver_icon medal_info.gold_icon", "UI_Medal UI_DivineBeast"},
    {"jewel_craft.icon", "UI_Jewel"},
    {"pet.icon_img", "UI_Pet"},
    {"training_info.icon_img", "UI_Training"},
    {"mastery.icon_img", "UI_Mastery"},
    {"artifact_info.icon_img", "UI_Artifact"},
    {"liandan_info.icon_img", "UI_Liandan"},
    {"emblem_info.icon_img", "UI_Emblem UI_Emblem2"},
    {"ring.icon_img", "UI_Ring"},
    {"elixir_info.icon_img", "UI_Potion UI_HeartOfMagma"},
    {"dimension_sword_info.icon_img", "UI_DimensionSword"},
    {"dimension_plunder.icon_img", "UI_DimensionPlunder"},
    {"costume.face_icon", "UI_CostumeFace"},
    {"costume_frame.icon_img", "UI_ChatFrame"},
    {"creature.icon_img", "UI_HeroStanding"},
    {"*.boss_img", "UI_MonsterImg"},
    {"guild_emblem.icon_img", "UI_GuildMark"},
    {"territory.icon_img", "UI_Territory"},
    {"territory.npc_portraits", "UI_BuildingNpc"},
    {"relic_war.relic_img", "UI_WorldMap"},
    {"nation_flag.icon_img", "UI_NationFlag"},
    {"random_card.icon_img", "UI_Randomcard"},
    {"appearance.hair appearance.head_icon", "UI_Appearance"},
};

constexpr string_view templates =
    "creature.prefab map.prefab_name dimension_tower.map_prefab *.boss_ui_prefab";
// Columns with the names of templates that the game takes from the ObjectPool, so each needs a pool.
constexpr string_view pooled =
    "pet.prefab pet.ui_prefab skill.prefab_name skill.hit_prefab_name skill.hit_world_prefab_name";

// Columns whose rows are found by position, so they must count 1, 2, 3, ...
constexpr string_view numbered =
    "league.data_id hunting.region_id training_info.data_id pet.data_id guild_buff.data_id "
    "guild_shop.data_id "
    "guild_emblem.data_id guild_level.level costume_frame.data_id random_card.data_id "
    "territory_soldier.data_id "
    "vip.data_id attendance.day weekly_attendance.day dimension_tower.region_id dimension_plunder.region_id "
    "defensive_battle.region_id bonus_game_reward.league_id ad_buff.data_id equipment_enhancement_prop.step";

constexpr string_view weights = "*.prob *.prop *.creature_#_prob *.monster_spawn_prob_#";
constexpr string_view stages = "*.open_stage_no *.guardian_stage_limit achievement_battle.target_count";

// Systems that the player reaches through the tab or window of another system: they must not open before it.
constexpr Rule doors[] = {
    {"DEVILS_WORLD RAID_2 EMBLEM_2 JEWEL_OPEN DIMENSION_PLUNDER ELIXIR_2 BAGUA_2", "DUNGEON_3"},  // awakening
    {"DUNGEON_3", "AWAKENING_SHOW"},
    {"TOWER RAID DUEL PROMOTION DEVILS_WORLD DIMENSION_PLUNDER WORLD_BOSS", "DUNGEON"},  // challenges
    {"RELIC_WAR", "GUILD_ADMISSION"},
};

// Kinds of the guide's quests, and the system that must be open for each.
constexpr Rule lessons[] = {
    {"TRAINING", "TRAINING"},
    {"MASTERY", "MASTERY"},
    {"PET", "PET"},
    {"ARTIFACT", "ARTIFACT"},
    {"MEDAL_{HP DAMAGE CRITICAL_DAMAGE CRITICAL_RESIST DEFENSE ATTACK_SPEED SKILL_DAMAGE}", "MEDAL"},
    {"FATE_MODIFICATION", "FATE_MODIFICATION"},
    {"TATTOO", "TATTOO"},
    {"ELIXIR", "ELIXIR"},
    {"BAGUA", "BAGUA"},
    {"ORB_{DRAW LEVELUP}", "RING"},
    {"DIMENSION_SWORD", "DIMENSION_SWORD"},
    {"AWAKENING_MEDAL_2", "DUNGEON_3"},
    {"DRAW_ACCESSORY_{RING NECKLACE EARRING}", "ACCESSORY"},
    {"PASSIVE_SKILL", "PASSIVE_SKILL"},
    {"DUNGEON", "DUNGEON"},
    {"TOWER", "TOWER"},
    {"RAID", "RAID"},
    {"DUEL", "DUEL"},
    {"PROMOTION", "PROMOTION"},
    {"GUILD", "GUILD_ADMISSION"},
    {"RELIC_WAR", "RELIC_WAR"},
    {"VORN_SHOP", "VORN_SHOP"},
    {"MONSTER_RACE", "MONSTER_RACE"},
    {"FOLLOWER", "FOLLOWER"},
    {"RANDOM_CARD", "RANDOMCARD"},
};

// Achievements whose numbers are in the code: the first and the last of each range.
constexpr std::pair<int32, int32> achievements[] = {
    {1, 9},         {101, 118},     {201, 217},     {1301, 1304},   {1311, 1311},   {1321, 1323},
    {1401, 1430},   {2001, 2572},   {2999, 2999},   {3210, 3620},   {4001, 4017},   {6001, 6003},
    {7001, 7006},   {10001, 10016}, {11501, 11504}, {20001, 20007}, {20021, 20027}, {20041, 20047},
    {20101, 20102}, {20111, 20112}, {20201, 20201}, {20301, 20301}, {30001, 30002}, {31001, 31040},
    {32001, 32036}, {33001, 33008}, {40011, 40028}, {41011, 41019},
};

// The quotas that the code uses: each type, with its sub types in braces.
constexpr string_view quotas =
    "DAILY_ATTENDANCE_{1} ADS_BUFF_{1 2 3 4} ADS_ITEM_{1 2 3} ADS_EVENT_ITEM_{1} DUEL_FREE_ENTRANCE_{1} "
    "DAILY_GIFT_{1 2} "
    "DAILY_ROULETTE_{1} RAID_FREE_ENTRANCE_{1 2} GUILD_ATTENDANCE_{1} TOWER_FREE_ENTRANCE_{1} "
    "DAILY_DUEL_REWARD_{1} "
    "DEFENSIVE_BATTLE_FREE_ENTRANCE_{1} FOLLOWER_RECRUITMENT_{1 2} FOLLOWER_QUEST_{1} MONSTER_RACE_{1} "
    "LOTTERY_{1} "
    "DIMENSION_PLUNDER_CHALLENGE_{1} GUILD_ASSAULT_{1} GUILD_ASSAULT_REVENGE_{1} PRIZE_ENTRY_{1} "
    "PICK_RANDOM_CARD_{1} "
    "RELIC_WAR_{1} EVENT_JACKPOT_{1} NPC_AI_TALK_LIMIT_{1} TERRITORY_TAX_{1} PRIVATE_BUFF_{1} "
    "WORLD_BOSS_CHALLENGE_{0} "
    "WORLD_BOSS_ADS_{0}";

// Returns all names that a pattern stands for: "A_{B C}_D E" is A_B_D, A_C_D and E.
vector<string> namesIn(string_view text) {
  vector<string> names;
  while (!text.empty()) {
    std::size_t open = std::min(text.find('{'), text.size()), space = std::min(text.find(' '), text.size());
    if (space < open) {
      names.emplace_back(text.substr(0, space));
    } else {
      std::size_t close = std::min(text.find('}', open), text.size());
      space = std::min(text.find(' ', close), text.size());
      string_view before = text.substr(0, open),
                  behind = close < space ? text.substr(close + 1, space - close - 1) : "";
      if (open == text.size())
        names.emplace_back(text);
      else
        for (const string& name : namesIn(text.substr(open + 1, close - open - 1)))
          names.push_back(fmt::format("{}{}{}", before, name, behind));
    }
    text.remove_prefix(std::min(space + 1, text.size()));
  }
  return names;
}

// Returns "creature_#_prob" for "creature_2_prob".
string withoutNumbers(string_view column) {
  string result;
  for (char sign : column)
    if (sign < '0' || sign > '9')
      result += sign;
    else if (!result.ends_with('#'))
      result += '#';
  return result;
}

// Returns the numbers of a text's placeholders: 0 and 1 for "@1 of @0".
std::multiset<char> placesIn(string_view text) {
  std::multiset<char> places;
  for (std::size_t i = 1; i < text.size(); ++i)
    if (text[i - 1] == '@') places.insert(text[i]);
  return places;
}

bool hasLatinLetters(string_view language) {
  return string_view("de fr es pt").find(language) != string_view::npos;
}

// Whether the language needs a text of its own. "VIP" and "OK" are understood everywhere. Languages with
// Latin letters also share single words with English, such as "Level", and the game's names.
bool needsTranslation(string_view english, string_view language) {
  constexpr int shortestWord = 4;
  if (language == "en") return false;
  int words = 0, letters = 0;
  bool isMarkup = false;
  for (char sign : english) {
    if (sign == '{' || sign == '}') isMarkup = sign == '{';
    letters = !isMarkup && std::isalpha(static_cast<unsigned char>(sign)) ? letters + 1 : 0;
    words += letters == shortestWord;
  }
  if (!hasLatinLetters(language)) return words > 0;
  return words - english.starts_with("Vorn") > 1;
}

// Whether the text is a country's name, such as "Hong Kong", which many languages with Latin letters share.
bool isCountry(string_view alias, string_view language) {
  return alias.starts_with("NAME_COUNTRY_") && hasLatinLetters(language);
}

class ContentCheck {
 public:
  ContentCheck(const TableStore& store, const ContentAssets& assets) : store_(store), assets_(assets) {}

  vector<string> run() {
    try {
      std::mutex mutex;
      const TableDocuments documents = [&](const TableName& name) {
        std::lock_guard lock(mutex);
        documents_.insert(name);
        return store_.document(name);
      };
      const UnreadColumn unread = [&](const string& table, const string& column) {
        std::lock_guard lock(mutex);
        fault("{}.{}: the game doesn't use this column", table, column);
      };
      const CommonData tables(documents, unread);
      readOthers(TableReader(documents, unread));
      readTables();
      checkTexts();
      checkNames(tables);
      checkLinks();
      checkNumbers(tables);
      std::ranges::move(checkEconomy(tables, valuesOf("grocery.idalias")), std::back_inserter(faults_));
      checkFights(tables);
      checkDraws(tables);
      checkRanges(tables);
      checkOpenings(tables);
    } catch (const std::exception& error) {  // the other checks need tables without such errors
      faults_.push_back(error.what());
    }
    return std::move(faults_);
  }

 private:
  struct Cell {
    int row;
    bool advanced;
    string value, kind;  // kind: what the value is the id of, such as PET
  };

  template <class... Values>
  void fault(fmt::format_string<Values...> text, Values&&... values) {
    faults_.push_back(fmt::format(text, std::forward<Values>(values)...));
  }

  static void readOthers(TableReader read);
  void readTables();
  void readCells(const string& table, const string& text);
  void eachCell(string_view columns,
                const std::function<void(const string& column, const Cell& cell)>& take) const;
  std::set<string> valuesOf(string_view column) const;
  void checkTexts();
  void checkNames(const CommonData& tables);
  void checkLinks();
  void checkNumbers(const CommonData& tables);
  void checkFights(const CommonData& tables);
  void checkDraws(const CommonData& tables);
  void checkRanges(const CommonData& tables);
  void checkOpenings(const CommonData& tables);

  const TableStore& store_;
  const ContentAssets& assets_;
  std::set<TableName> documents_;
  std::map<string, vector<Cell>, std::less<>> cells_;  // by table.column
  std::set<string> aliases_;
  vector<string> faults_;
};

// Reads the tables that CommonData doesn't have, so that columns without a use are found there, too.
void ContentCheck::readOthers(TableReader read) {
  TextBook().read(read, {"text_preload", "text_client"});
  for (const Rule& table : readAlone)
    read.each(string(table.target).c_str(), 0, [&](const TableCells& cells) {
      for (const string& column : namesIn(table.columns)) cells.text(column.c_str());
    });
}

void ContentCheck::readTables() {
  for (int number = 1; number <= static_cast<int>(CommonDataType::COUNT); ++number) {
    auto type = static_cast<CommonDataType>(number);
    TableName table(type);
    string text = store_.document(table);
    if (store_.version(type) < 1) fault("{}: has no version", string(table));
    if (text.size() > 2'000'000) fault("{}: is longer than 2,000,000 bytes", string(table));
    if (store_.packed(type).size() > 131'000) fault("{}: doesn't fit into a message", string(table));
    documents_.insert(table);
  }
  for (const TableName& table : documents_)
    if (!table.starts_with("text_") && !table.starts_with("level_exp"))
      readCells(table, store_.document(table));
}

void ContentCheck::readCells(const string& table, const string& text) {
  pugi::xml_document document;
  document.load_buffer(text.data(), text.size());
  int row = 0;
  for (pugi::xml_node item : document.child("root").children("item")) {
    ++row;
    bool advanced = false;
    for (const char* type : {"type", "class_type", "elixir_type"})
      advanced |= string_view(item.child(type).text().as_string()) == "ADVANCED";
    for (pugi::xml_node cell : item.children()) {
      string column = cell.name(), kind;
      // reward_data_id_2 and reward_id_2 belong to reward_type_2.
      for (string_view id : {"data_id", "id"})
        if (auto at = column.find(id); kind.empty() && at != column.npos && at > 0)
          kind = item.child(string(column).replace(at, id.size(), "type").c_str()).text().as_string();
      cells_[table + "." + withoutNumbers(column)].push_back({row, advanced, cell.text().as_string(), kind});
    }
  }
}

void ContentCheck::eachCell(string_view columns,
                            const std::function<void(const string&, const Cell&)>& take) const {
  for (const string& name : namesIn(columns))
    for (const auto& [column, cells] : cells_)
      if (name.starts_with("*") ? column.ends_with(name.substr(1)) : column == name)
        for (const Cell& cell : cells)
          if (!cell.value.empty() && cell.value != "0") take(column, cell);
}

std::set<string> ContentCheck::valuesOf(string_view column) const {
  std::set<string> values;
  auto dot = column.find('.');
  for (const auto& [name, cells] : cells_)
    // The achievements are in five tables, such as achievement_pass. A link may lead to any of these.
    if (name == column || (column == "achievement.id" && name.starts_with("achievement_") &&
                           name.ends_with(column.substr(dot))))
      for (const Cell& cell : cells) values.insert(cell.value);
  return values;
}

// Checks that every text exists once and in all nine languages: translated, and with the same placeholders.
void ContentCheck::checkTexts() {
  using enum CommonDataType;
  for (const TableName& name :
       std::initializer_list<TableName>{"text_preload", "text_client", TEXT_REF, TEXT_REF_FIELD,
                                        TEXT_REF_SHOP, TEXT_REF_HELP, TEXT_REF_SCENARIO}) {
    string text = store_.document(name);
    pugi::xml_document document;
    if (!document.load_buffer(text.data(), text.size())) fault("{}: can't be read", string(name));
    for (pugi::xml_node item : document.child("root").children("item")) {
      string alias = item.child_value("alias");
      string_view english = item.child_value("en");
      if (!aliases_.insert(alias).second) fault("{}: there are two texts {}", string(name), alias);
      for (const char* language : {"en", "ko", "jp", "cs", "ct", "de", "fr", "es", "pt"}) {
        string_view own = item.child_value(language);
        if (own.empty())
          fault("{}: {} has no text in {}", string(name), alias, language);
        else if (placesIn(own) != placesIn(english))
          fault("{}: {} has other placeholders in {}", string(name), alias, language);
        else if (own == english && needsTranslation(english, language) && !isCountry(alias, language))
          fault("{}: {} is a copy of the English text in {}", string(name), alias, language);
      }
    }
  }
}

void ContentCheck::checkNames(const CommonData& tables) {
  std::set<string> missing;
  for (const auto& [column, cells] : cells_)
    for (const Cell& cell : cells)
      if (cell.value.starts_with("NAME_") || cell.value.starts_with("DESC_") ||
          cell.value.starts_with("TEXT_"))
        if (!aliases_.contains(cell.value) && missing.insert(cell.value).second)
          fault("{}, row {}: {} has no text", column, cell.row, cell.value);
  auto sprite = [&](const string& atlas, const string& name, const string& where) {
    if (assets_.hasSprite && !assets_.hasSprite(atlas, name) && missing.insert(atlas + "/" + name).second)
      fault("{}: there is no sprite {}/{}", where, atlas, name);
  };
  for (const Rule& rule : sprites)
    eachCell(rule.columns, [&](const string& column, const Cell& cell) {
      vector<string> atlases = namesIn(rule.target);
      sprite(cell.advanced ? atlases.back() : atlases.front(), cell.value, column);
    });
  for (const TattooData& tattoo : tables.GetTattooDatas(TattooType::NORMAL))
    for (const char* color : {"Grey", "Green", "Blue", "Red", "Purple", "Yellow"})
      sprite("UI_Tattoo", fmt::format("BlackRune{}_{}", color, nameOf(tattoo.AbilityType)), "tattoo");
  for (const TattooData& rune : tables.GetTattooDatas(TattooType::ADVANCED))
    for (int itemClass = 1; itemClass <= 6; ++itemClass)
      sprite("UI_Rune", rune.IconImg + std::to_string(itemClass), "tattoo");
  for (int32 order = 1; order <= 3; ++order)
    for (const MilitaryRankData& rank : tables.GetMilitaryRanks(order))
      sprite("UI_PromotionClass", tables.GetCreature(rank.BossList.at(0))->LeftHand, "military_rank");
  auto look = [&](const auto& exists, string_view columns, string_view what) {
    if (exists)
      eachCell(columns, [&](const string& column, const Cell& cell) {
        if (!exists(cell.value) && missing.insert(cell.value).second)
          fault("{}, row {}: there is no {} {}", column, cell.row, what, cell.value);
      });
  };
  look(assets_.hasTemplate, templates, "template");
  look(assets_.hasPool, pooled, "pool of");
}

void ContentCheck::checkLinks() {
  for (const Rule& link : links) {
    std::set<string> there = valuesOf(link.target);
    eachCell(link.columns, [&](const string& column, const Cell& cell) {
      if (!there.count(cell.value))
        fault("{}, row {}: {} has no {}", column, cell.row, link.target, cell.value);
    });
  }
  for (const Rule& kind : kinds) {
    std::set<string> there = valuesOf(kind.target);
    for (const auto& [column, cells] : cells_)
      for (const Cell& cell : cells)
        if (cell.kind == kind.columns && !there.count(cell.value))
          fault("{}, row {}: {} has no {}", column, cell.row, kind.target, cell.value);
  }
}

void ContentCheck::checkNumbers(const CommonData& tables) {
  for (const string& column : namesIn(numbered)) {
    int expected = 0;
    for (const Cell& cell : cells_[column])
      if (cell.value != std::to_string(++expected)) {
        fault("{}, row {}: should be {}", column, cell.row, expected);
        break;
      }
  }
  std::set<string> ids = valuesOf("achievement.id");
  for (auto [first, last] : achievements)
    for (int32 id = first; id <= last; ++id)
      if (!ids.count(std::to_string(id))) fault("achievement: there is no {}", id);
  for (const auto& [type, name] : members<ContentQuotaType>())
    for (int32 subType = 0; subType < 10; ++subType)
      if (std::ranges::count(namesIn(quotas), fmt::format("{}_{}", name, subType)) &&
          tables.GetContentQuotaData(type, subType).ChargingValue <= 0)
        fault("content_quota: {} {} can't be used", name, subType);
  for (const auto& [type, name] : members<StatType>())  // their levels are saved with 16 bits
    if (tables.GetLevelStatData(type).MaxLevel > 32'767) fault("level_stat: {} has too many levels", name);
  if (tables.GetLevelTotalEXP(40'000) <= 0) fault("level_exp: the levels end before 40,000");
}

// Checks that every stage has an enemy with a name and an outfit, that no challenge lacks a fight, and that
// all creatures can move and attack.
void ContentCheck::checkFights(const CommonData& tables) {
  for (int32 stage = 1; stage <= tables.MaxStageNo(); ++stage) {
    const BattleContentsData& row = tables.GetBattleContentsData(stage);
    if (row.ContentsType != ContentsType::LEAGUE || row.BattleParam.AttackSpeed <= 0)
      fault("battle_contents: there is no fight for stage {}", stage);
    if (!tables.GetHuntingData(stage)) fault("hunting: there is no region {}", stage);
    if (!tables.GetDummyNameByIndex(stage + 2) || !tables.GetDummyInfoByIndex(stage + 2))
      fault("dummy_info: there are no opponents for stage {}", stage);
  }
  eachCell("*.battle_start_id", [&](const string& column, const Cell& cell) {
    string ends = column.substr(0, column.find('.')) + ".battle_end_id";
    int32 first = std::stoi(cell.value),
          last = std::stoi(cells_.at(ends).at(static_cast<std::size_t>(cell.row) - 1).value);
    for (int32 id = first; id <= last; ++id)
      if (tables.GetBattleContentsData(id).Id == 0)
        fault("battle_contents: there is no {} for {}", id, column);
    if (tables.GetBattleContentsData(last + 1).Id != 0)
      fault("battle_contents: {} must not exist, because it follows the last fight of {}", last + 1, column);
  });
  eachCell("creature.id", [&](const string&, const Cell& cell) {
    const BattleParameter& numbers = tables.GetCreature(std::stoi(cell.value))->BattleParameter;
    if (numbers.AttackSpeed <= 0 || numbers.MoveSpeed <= 0)
      fault("creature: {} can't move or attack", cell.value);
  });
}

// Checks that each level of a draw has a row in the shop, with a box whose weights add up to a million.
void ContentCheck::checkDraws(const CommonData& tables) {
  for (const auto& [type, name] : members<SummonType>())
    for (const SummonData& summon : tables.GetSummonData(type))
      for (int32 first : {summon.ShopDataId1, summon.ShopDataId2})
        for (int32 level = 0; level <= (type == SummonType::SKILL ? 10 : 14); ++level) {
          const ShopData* shop = tables.GetShopData(summon.ShopType, first + level);
          if (!shop || tables.GetRandomBoxData(shop->Reward.DataId).TotalGradeProb != 1'000'000)
            fault("shop: {} has no draw {} with a box of weight 1,000,000", nameOf(summon.ShopType),
                  first + level);
        }
}

void ContentCheck::checkRanges(const CommonData& tables) {
  eachCell(weights, [&](const string& column, const Cell& cell) {
    if (cell.value.starts_with('-'))
      fault("{}, row {}: the weight {} is below 0", column, cell.row, cell.value);
  });
  eachCell(stages, [&](const string& column, const Cell& cell) {
    if (std::stod(cell.value) > tables.MaxStageNo())
      fault("{}, row {}: {} is after the last stage", column, cell.row, cell.value);
  });
}

// Checks that nothing opens earlier than the window that it is in, and that the guide asks only for open
// systems.
void ContentCheck::checkOpenings(const CommonData& tables) {
  auto stageOf = [&](string_view rule) { return tables.ruleInt(fmt::format("CONTENTS_LIMIT_FOR_{}", rule)); };
  for (const Rule& door : doors)
    for (const string& behind : namesIn(door.columns))
      if (stageOf(behind) < stageOf(door.target))
        fault("rule_server: {} opens before {}, which contains it", behind, door.target);

  int64 stage = 0;  // the highest stage that a quest has asked for so far
  for (const AchievementData& quest :
       tables.GetAchievementDatasByType(AchievementType::ACHIEVEMENT_TUTORIAL_QUEST)) {
    stage = std::max<int64>(stage, quest.TargetCount);
    for (const Rule& lesson : lessons)
      if (stage < stageOf(lesson.target) &&
          std::ranges::count(namesIn(lesson.columns), nameOf(quest.QuestType)))
        fault("achievement: quest {} comes at stage {}, before {} opens", quest.Id, stage, lesson.target);
  }
}

}  // namespace

vector<string> checkContent(const TableStore& tables, const ContentAssets& assets) {
  return ContentCheck(tables, assets).run();
}
