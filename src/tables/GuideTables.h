// Help pages, hints that show where a stat grows, and the names of sound files and fonts.
#pragma once

#include "tables/Table.h"

// The systems that raise a hero's stats.
ENUM(AbilitySourceType, int32, NONE, GROWTH_LEVEL, GROWTH_REINFORCEMENT, GROWTH_TRAINING, GROWTH_MASTERY,
     GROWTH_MEDAL, GROWTH_PET, GROWTH_FATE_MODIFICATION, GROWTH_ARTIFACT, GROWTH_TATTOO, GROWTH_ELIXIR,
     GROWTH_BAUGA, GROWTH_RING, GROWTH_DIMENSION_SWORD, GROWTH_EMBLEM, GROWTH_HERO_PASSIVE,
     EQUIPMENT_EQUIPMENT, EQUIPMENT_MAIN_WEAPON, EQUIPMENT_SECONDARY_EQUIPMENT, EQUIPMENT_HELMET,
     EQUIPMENT_ARMOR, EQUIPMENT_COLLECTION, EQUIPMENT_ACCESSORY, EQUIPMENT_COSTUME, SKILL_SKILL,
     SKILL_COLLECTION, SKILL_PASSIVE_SKILL, CONTENTS_ROULETTE, CONTENTS_LOTTERY_TICKET, CONTENTS_FOLLOWER,
     CONTENTS_MONSTER_RACE, CONTENTS_RADOMCARD, CHALLENGE_RAID, CHALLENGE_DUEL, CHALLENGE_PROMOTION,
     CHALLENGE_DUNGEON, CHALLENGE_DEFENSE, CHALLENGE_TOWER, CHALLENGE_DEVILS_WORLD,
     AWAKENING_FATE_MODIFICATION_2, AWAKENING_MEDAL_2, AWAKENING_TATTOO_2, AWAKENING_JEWEL,
     AWAKENING_EMBLEM_2, AWAKENING_LIANDAN, AWAKENING_ELIXIR_2, AWAKENING_BAGUA, VORN_SHOP_INFO,
     VORN_SHOP_INFO_2, VORN_SHOP_GOODS, VORN_SHOP_PACKAGE, VORN_SHOP_COSTUME, CHARACTER_TITLE,
     AbilitySourceType_End)

TABLE_ROW(HelpData, (std::string, Contents), (std::string, NameAlias), (std::string, DescAlias),
          (ItemType, IconImgType, "item_type"), (int32, IconImgDataId, "item_data_id"));

// An ability and a system that raises it.
struct StatEnhanceContent {
  AbilityType Ability{};
  AbilitySourceType Source{};
};

TABLE_ROW(SoundData, (std::string, Alias), (std::string, Path));
TABLE_ROW(FontData, (Language, Lang), (std::string, Alias));

class GuideTables {
 public:
  void read(TableReader& read);

  TableRows<HelpData> GetHelpData(std::string_view contents) const { return help_.rows(contents); }
  TableRows<StatEnhanceContent> GetStatEnhanceContentList(AbilityType ability) const {
    return enhancement_.rows(ability);
  }
  TableRows<SoundData> GetSounds() const { return sounds_.rows(); }
  // Returns the name of the sound file, without folder and ending, or an empty text if the alias is unknown.
  const std::string& GetSoundPath(std::string_view alias) const { return sounds_.get(alias).Path; }
  const std::string& GetFontAlias(Language language) const { return fonts_.get(language).Alias; }

 private:
  Table<HelpData, &HelpData::Contents> help_;
  Table<StatEnhanceContent, &StatEnhanceContent::Ability> enhancement_;
  Table<SoundData, &SoundData::Alias> sounds_;
  Table<FontData, &FontData::Lang> fonts_;
};
