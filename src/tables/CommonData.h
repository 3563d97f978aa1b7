// One version of all design tables. It never changes: a reload makes a new one, and the old one exists as
// long as somebody refers to it. The rows and look-ups of each subject are in a header of their own.
#pragma once

#include "tables/AchievementTables.h"
#include "tables/BossTables.h"
#include "tables/BuffTables.h"
#include "tables/ChallengeTables.h"
#include "tables/CostumeTables.h"
#include "tables/CreatureTables.h"
#include "tables/EquipmentTables.h"
#include "tables/EventTables.h"
#include "tables/GrowthTables.h"
#include "tables/GuideTables.h"
#include "tables/GuildTables.h"
#include "tables/LeagueTables.h"
#include "tables/LevelTables.h"
#include "tables/MasteryTables.h"
#include "tables/OptionTables.h"
#include "tables/PeopleTables.h"
#include "tables/PetTables.h"
#include "tables/ProductTables.h"
#include "tables/QuotaTables.h"
#include "tables/RandomBoxTables.h"
#include "tables/RuleTables.h"
#include "tables/ShopTables.h"
#include "tables/SkillTables.h"
#include "tables/StageTables.h"
#include "tables/TableDocuments.h"
#include "tables/TerritoryTables.h"
#include "tables/TextTables.h"
#include "tables/TrainingTables.h"

template <class... Domains>
struct TableDomains : Domains... {};

using AllTables =
    TableDomains<AchievementTables, BossTables, BuffTables, ChallengeTables, CostumeTables, CreatureTables,
                 EquipmentTables, EventTables, GrowthTables, GuideTables, GuildTables, LeagueTables,
                 LevelTables, MasteryTables, OptionTables, PeopleTables, PetTables, ProductTables,
                 QuotaTables, RandomBoxTables, RuleTables, ShopTables, SkillTables, StageTables,
                 TerritoryTables, TextTables, TrainingTables>;

class CommonData : public AllTables {
 public:
  // Throws a TableError if a document can't be read.
  explicit CommonData(const TableDocuments& documents, const UnreadColumn& unread = {});
  CommonData(const CommonData&) = delete;
};
