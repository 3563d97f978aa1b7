// Only materials (groceries) are checked: gold and diamonds are available from the first monster on. Amounts
// aren't compared.
#include "tables/EconomyCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <utility>

#include "tables/CommonData.h"

using std::string, std::string_view, std::vector;

namespace {

// Prices whose item is written in the code instead of in a table. The rule CONTENTS_LIMIT_FOR_ + `system` is
// the stage at which players can pay the price; if `system` is empty, they can from the start.
struct CodedTrade {
  string_view where, system, takes, gives;
};
constexpr CodedTrade codedTrades[] = {
    {"the medals' reset", "MEDAL", "ITEM_BLOOD_SOTNE", "ITEM_KARMA_STONE"},
    {"the hero's skill", "", "ITEM_SOUL_STONE", ""},
    {"the hero's passives", "HERO_PASSIVE", "ITEM_SOUL_STONE", ""},
    {"the advanced medals", "DUNGEON_3", "ITEM_SOUL_STONE", ""},
    {"the advanced elixirs", "ELIXIR_2", "ITEM_FLAME_ORB", ""},
};

// Nothing in the game takes these items, so nothing may give them.
constexpr string_view onlyShown[] = {
    "ITEM_GUILD_CONTRIBUTION",       // only its icon is used, for a number that the guild keeps
    "ITEM_EXP_SCROLL",               // has a window, but using one has no effect
    "ITEM_ADVANCED_GRINDING_STONE",  // is counted and explained, but nothing costs it
};

// Players get this item as a refund and exchange it for diamonds. So the shop may ask for it at a stage where
// nobody can have it yet.
constexpr string_view refund = "ITEM_KARMA_STONE";

// The rows of a shop from `firstId` on open at the stage that the rule `rule` contains. If several entries of
// shopDoors fit a row, the last one counts.
struct ShopDoor {
  ShopType shop;
  int32 firstId;
  string_view rule;
};
constexpr ShopDoor shopDoors[] = {
    {ShopType::SHOP_ACCESSORY_DRAW, 1, "CONTENTS_LIMIT_FOR_ACCESSORY"},
    {ShopType::SHOP_ARTIFACT_DRAW, 1, "CONTENTS_LIMIT_FOR_ARTIFACT"},
    {ShopType::SHOP_LIANDAN_DRAW, 1, "CONTENTS_LIMIT_FOR_DIMENSION_PLUNDER"},
    {ShopType::SHOP_TATTOO_DRAW, 1, "CONTENTS_LIMIT_FOR_TATTOO"},
    {ShopType::SHOP_TATTOO_DRAW, 11, "CONTENTS_LIMIT_FOR_RAID_2"},
    {ShopType::SHOP_ASSIST_OPTION_DRAW, 1, "CONTENTS_LIMIT_FOR_FATE_MODIFICATION"},
    {ShopType::SHOP_ASSIST_OPTION_DRAW, 2, "CONTENTS_LIMIT_FOR_DEVILS_WORLD"},
    {ShopType::SHOP_BAGUA_DRAW, 1, "CONTENTS_LIMIT_FOR_BAGUA"},
    {ShopType::SHOP_BAGUA_DRAW, 5, "CONTENTS_LIMIT_FOR_BAGUA_2"},
    {ShopType::SHOP_EMBLEM, 1, "CONTENTS_LIMIT_FOR_EMBLEM"},
    {ShopType::SHOP_EMBLEM, 11, "CONTENTS_LIMIT_FOR_EMBLEM_2"},
    {ShopType::SHOP_RING, 1, "CONTENTS_LIMIT_FOR_RING"},
    {ShopType::SHOP_PET, 1, "CONTENTS_LIMIT_FOR_PET"},
    {ShopType::SHOP_FOLLOWER, 1, "CONTENTS_LIMIT_FOR_FOLLOWER"},
    {ShopType::SHOP_PASSIVE_SKILL, 1, "CONTENTS_LIMIT_FOR_PASSIVE_SKILL"},
    {ShopType::SHOP_EVENT_PRIZE_ENTRY, 1, "CONTENTS_LIMIT_EVENT_PRIZE"},
    {ShopType::SHOP_EVENT_JACKPOT, 1, "CONTENTS_LIMIT_EVENT_JACKPOT"},
};

constexpr int32 noItem = 0;

int32 groceryOf(ItemType type, int32 id) { return type == ItemType::GROCERY ? id : noItem; }
RewardData one(int32 grocery) { return {ItemType::GROCERY, grocery, 1}; }
bool isSomething(const RewardData& reward) { return reward.ItemType != ItemType::NONE && reward.Value >= 1; }

class EconomyCheck {
 public:
  explicit EconomyCheck(const CommonData& tables) : tables_(tables), someDay_(tables.MaxStageNo()) {}

  vector<string> run(const std::set<string>& groceries) {
    listCodedTrades();
    listHunting();
    listChallenges();
    listGifts();
    listShops();
    listProducts();
    listGrowth();
    checkPrices();
    checkUses(groceries);
    return std::move(faults_);
  }

 private:
  struct Source {
    int32 item, stage, price;  // `price` is the item to pay with
  };
  struct Use {
    int32 item, stage;
    string where;
  };

  void gives(const RewardData& reward, int32 stage, int32 price = noItem);
  void gives(const vector<RewardData>& rewards, int32 stage, int32 price = noItem) {
    for (const RewardData& reward : rewards) gives(reward, stage, price);
  }
  // Adds the rewards of a challenge. A player who has just reached `stage` only gets the first tier, so the
  // other tiers count as gifts that arrive much later.
  template <class Tier>
  void givesByTiers(TableRows<Tier> tiers, int32 stage, auto rewardOf) {
    for (const Tier& tier : tiers)
      gives(std::invoke(rewardOf, tier), &tier == tiers.begin() ? stage : someDay_);
  }
  void takes(int32 item, int32 stage, string_view where) {
    if (item != noItem) uses_.push_back({item, stage, string(where)});
  }

  int32 opens(string_view system, int32 ownStage = 0) const {
    return std::max(ownStage, system.empty() ? 0 : tables_.ruleInt("CONTENTS_LIMIT_FOR_" + string(system)));
  }
  int32 firstStageOf(int32 leagueId) const;
  int32 idOf(string_view alias) const {
    const GroceryData* item = tables_.GetGroceryData(alias);
    return item ? item->Id : noItem;
  }
  string aliasOf(int32 id) const {
    const GroceryData* item = tables_.GetGroceryData(id);
    return item ? item->IdAlias : std::to_string(id);
  }

  void listCodedTrades();
  void listHunting();
  void listChallenges();
  void listGifts();
  void listShops();
  void listProducts();
  void listGrowth();
  bool delivers(const IapData& product) const;
  std::map<int32, int32> firstStages() const;
  void checkPrices();
  void checkUses(const std::set<string>& groceries);

  const CommonData& tables_;
  const int32 someDay_;  // the stage for gifts that players can't count on
  vector<Source> sources_;
  vector<Use> uses_;
  std::set<int32> openBoxes_;  // boxes that are being searched: a box may contain itself
  vector<string> faults_;
};

void EconomyCheck::gives(const RewardData& reward, int32 stage, int32 price) {
  if (reward.Value <= 0) return;
  if (groceryOf(reward.ItemType, reward.DataId) != noItem) sources_.push_back({reward.DataId, stage, price});
  if (reward.ItemType != ItemType::RANDOM_BOX || !openBoxes_.insert(reward.DataId).second) return;
  for (const RandomRewardData& inside : tables_.GetRandomRewardDatas(reward.DataId))
    if (inside.Prob > 0) gives({inside.RewardType, inside.Id, inside.ValueMax}, stage, price);
  openBoxes_.erase(reward.DataId);
}

int32 EconomyCheck::firstStageOf(int32 leagueId) const {
  int32 stage = 0;
  for (const LeagueData& league : tables_.GetLeagueDatas())
    if (league.DataId < leagueId) stage += league.StartingRank;
  return stage;
}

void EconomyCheck::listCodedTrades() {
  for (const CodedTrade& trade : codedTrades) {
    for (string_view alias : {trade.takes, trade.gives})
      if (!alias.empty() && idOf(alias) == noItem)
        faults_.push_back(fmt::format("grocery: there is no {} for {}", alias, trade.where));
    takes(idOf(trade.takes), opens(trade.system), trade.where);
    gives(one(idOf(trade.gives)), opens(trade.system), idOf(trade.takes));
  }
  gives(one(idOf("ITEM_BLOOD_SOTNE")), someDay_);  // from taking apart spare pieces of the highest grade
}

void EconomyCheck::listHunting() {
  for (int32 won = 0; won < tables_.MaxStageNo(); ++won)
    gives({ItemType::RANDOM_BOX, tables_.GetBattleContentsData(won + 1).RandomBoxId, 1}, won);
  if (tables_.ruleInt("PET_ITEM_DROP_PROB") > 0) gives(one(idOf("ITEM_WILD_ESSENCE")), 0);
  const ShopData* eventGoods = tables_.GetShopDatas(ShopType::SHOP_EVENT_ITEM).row(0);
  if (eventGoods && tables_.ruleInt("EVENT_ITEM_DROP_PROB") > 0) gives(one(eventGoods->PriceDataId), 0);
}

void EconomyCheck::listChallenges() {
  for (const DungeonData& dungeon : tables_.GetDungeonDatas()) {
    const int32 stage = opens("DUNGEON", dungeon.OpenStageNo);
    const int32 ticket = groceryOf(dungeon.TicketItemType, dungeon.TicketItemId);
    takes(ticket, stage, fmt::format("dungeon {}", dungeon.RegionId));
    givesByTiers(tables_.GetDungeonRewardData(dungeon.RegionId), stage, &DungeonRewadData::RewardList);
  }
  for (const RaidData& raid : tables_.GetRaidDatas()) {
    givesByTiers(tables_.GetRaidChallengeRewards(raid.RaidId), opens(raid.RaidId == 1 ? "RAID" : "RAID_2"),
                 &RaidChallengeRewardData::RewardList);
    for (RaidType type : {RaidType::PERSONAL, RaidType::GUILD})
      for (const auto& rank : tables_.GetRaidRankingRewards(raid.RaidId, type)) gives(rank.Reward, someDay_);
  }
  givesByTiers(tables_.GetDimensionTowerDatas(), opens("TOWER"), &DimensionTowerData::ChallengeReward);
  for (int32 wall = 1; const DefensiveBattleData* battle = tables_.GetDefensiveBattle(wall); ++wall)
    gives(battle->ChallengeReward, someDay_);
  for (int32 devil = 1; const DevilAbilityData* first = tables_.GetDevilAbilityData(devil).row(0); ++devil)
    givesByTiers(tables_.GetDevilChallengeRewards(devil), opens("DEVILS_WORLD", first->OpenStageNo),
                 &DevilChallengeRewardData::RewardList);
  for (const DimensionPlunderData& region : tables_.GetDimensionPlunderDatas())
    if (region.BaseReward > 0)
      gives(one(idOf("ITEM_DIMENSION_STONE")), opens("DIMENSION_PLUNDER", region.OpenStageNo));
  // The second reward of the world boss is only paid when the advanced elixirs are open.
  givesByTiers(tables_.GetWorldBossChallengeRewards(), opens("WORLD_BOSS", opens("ELIXIR_2")),
               [](auto& tier) {
                 return RewardData{tier.RewardType2, tier.RewardDataId2, tier.RewardValue2};
               });
  for (RaidType type : {RaidType::PERSONAL, RaidType::GUILD})
    for (const auto& rank : tables_.GetWorldBossRankingRewards(type)) gives(rank.Reward, someDay_);
  for (const auto& rank : tables_.GetDuelRankingRewards()) gives(rank.Reward, someDay_);
}

void EconomyCheck::listGifts() {
  for (int32 day = 1; const AttendanceData* row = tables_.GetAttendanceData(day); ++day)
    gives(row->Reward, 0);
  for (int32 day = 1; const AttendanceData* row = tables_.GetWeeklyAttendanceData(day); ++day)
    gives(row->Reward, 0);
  for (const LeagueData& league : tables_.GetLeagueDatas())
    gives(tables_.GetBonusGameRewardDatas(league.DataId), firstStageOf(league.DataId));
  for (const FollowerQuestData& errand : tables_.GetFollowerQuestDatas())
    gives(errand.Reward, opens("FOLLOWER", firstStageOf(errand.LeagueId)));
  for (const AchievementData& step : tables_.GetAchievementDatas()) {
    const bool comesAgain =
        step.Type == AchievementType::ACHIEVEMENT_DAILY || step.Type == AchievementType::ACHIEVEMENT_REPEAT;
    gives(step.Reward, comesAgain ? 0 : someDay_);
  }
  for (int32 level = 1; const VipData* tier = tables_.GetVipData(level); ++level)
    gives(tier->RewardList, someDay_);
}

void EconomyCheck::listShops() {
  for (const auto& [type, name] : members<ShopType>())
    for (const ShopData& row : tables_.GetShopDatas(type)) {
      int32 stage = 0;
      for (const ShopDoor& door : shopDoors)
        if (door.shop == type && door.firstId <= row.DataId) stage = tables_.ruleInt(door.rule);
      if (row.PurchaseCondition == ShopPurchaseCondition::OPEN_STAGE_NO)
        stage = std::max(stage, row.ConditionValue);
      const string where = fmt::format("shop {} {}", name, row.DataId);
      const int32 price = groceryOf(row.PriceType, row.PriceDataId);
      takes(price, stage, where);
      gives(row.Reward, stage, price);
      if (!isSomething(row.Reward)) faults_.push_back(where + ": delivers nothing");
    }
  for (const GuildShopData& row : tables_.GetGuildShopDatas()) {
    gives(row.Reward, row.GuildLevel <= 1 ? opens("GUILD_ADMISSION") : someDay_);
    if (!isSomething(row.Reward)) faults_.push_back(fmt::format("guild_shop {}: delivers nothing", row.Id));
  }
}

void EconomyCheck::listProducts() {
  for (const auto& [market, marketName] : members<MarketType>())
    for (const auto& [type, name] : members<IapType>())
      for (const IapData& product : tables_.GetIapDatas(market, type)) {
        const string where = fmt::format("iap {}", product.DataId);
        const bool forPoints = type == IapType::IAP_GROWING_PACKAGE_VORN;
        const bool soldOnce = type == IapType::IAP_LIMITED_PACKAGE || type == IapType::IAP_LEAGUE_PACKAGE;
        const int32 stage = opens(forPoints ? "VORN_SHOP" : "", firstStageOf(product.FreeLeagueId));
        const int32 price =
            product.CashPrice > 0 ? idOf(forPoints ? "ITEM_VORN_POINT" : "ITEM_CASH") : noItem;
        takes(price, stage, where);
        if (const PackageData* package = tables_.GetPackageData(product.DataId))
          gives(package->RewardList, soldOnce ? someDay_ : stage, price);
        if (!delivers(product)) faults_.push_back(where + ": delivers nothing");
      }
}

bool EconomyCheck::delivers(const IapData& product) const {
  using enum IapType;
  const PackageData* package = tables_.GetPackageData(product.DataId);
  // Delivery stops at the first empty reward.
  const bool hasGoods = package && !package->RewardList.empty() && isSomething(package->RewardList.front());
  switch (product.IapType) {
    case IAP_CASH:
      return false;
    case IAP_DIAMOND:
      return product.Value > 0;
    case IAP_REMOVE_ADS:
      return product.Duration > 0;
    case IAP_ADS:
    case IAP_EVENT_ADS:
    case IAP_COSTUME:
      return hasGoods;
    case IAP_PASS_PACKAGE:
    case IAP_EVENT_PASS_PACKAGE:
      for (const auto& [type, name] : members<PassType>())
        if (tables_.GetPassData(type).first([&](auto& pass) { return pass.IapId == product.DataId; }))
          return true;
      return false;
    default:
      return hasGoods || (package && (product.Value > 0 || !package->AbilityList.empty()));
  }
}

void EconomyCheck::listGrowth() {
  for (const PetData& pet : tables_.GetPetDatas())
    takes(pet.CostGroceryId, opens("PET", pet.OpenStageNo), "pet");
  for (const auto& [type, name] : members<DimensionSwordType>())
    for (const DimensionSwordInfoData& sword : tables_.GetDimensionSwordInfoDatas(type))
      takes(groceryOf(sword.LevelUpItemType, sword.LevelUpItemId),
            opens("DIMENSION_SWORD", sword.OpenStageNo), "dimension_sword_info");
  for (const auto& [type, name] : members<JewelType>())
    if (const JewelCraftData* craft = tables_.GetJewelCraftData(type))
      takes(groceryOf(craft->PriceType2, craft->PriceDataId2), opens("JEWEL_OPEN"), "jewel_craft");
  for (const SkillData& skill : tables_.GetSkillGroups(SkillType::PASSIVE, CreatureType::KNIGHT))
    takes(skill.LevelUpItemId, opens("PASSIVE_SKILL"), "skill");
  for (auto [type, system] :
       {std::pair{CollectionType::EQUIPMENT, ""}, {CollectionType::ACCESSORY, "ACCESSORY"}})
    for (const EquipmentCollectionData& collection : tables_.GetEquipmentCollections(type))
      takes(collection.LevelUpItemId, opens(system), "equipment_collection");
  for (auto [type, system] :
       {std::pair{SkillCollectionType::ACTIVE, ""}, {SkillCollectionType::PASSIVE, "PASSIVE_SKILL"}})
    for (const SkillCollectionData& collection : tables_.GetSkillCollections(type))
      takes(collection.LevelUpItemId, opens(system), "skill_collection");
}

// Returns the first stage at which players can get each item. They can only buy an item once they can get the
// item to pay with.
std::map<int32, int32> EconomyCheck::firstStages() const {
  std::map<int32, int32> first{{noItem, 0}};
  for (bool changed = true; std::exchange(changed, false);)
    for (const Source& source : sources_) {
      if (!first.contains(source.price)) continue;
      const int32 stage = std::max(source.stage, first[source.price]);
      if (first.contains(source.item) && first[source.item] <= stage) continue;
      first[source.item] = stage;
      changed = true;
    }
  return first;
}

// Reports each item once, at the first price that needs it.
void EconomyCheck::checkPrices() {
  const std::map<int32, int32> first = firstStages();
  std::ranges::stable_sort(uses_, {}, &Use::stage);
  std::set<int32> seen;
  for (const Use& use : uses_) {
    if (!seen.insert(use.item).second) continue;
    const string item = aliasOf(use.item);
    if (!first.contains(use.item))
      faults_.push_back(fmt::format("{}: takes {}, which has no source", use.where, item));
    else if (first.at(use.item) > use.stage && item != refund)
      faults_.push_back(fmt::format("{}: takes {} from stage {} on, which has no source before stage {}",
                                    use.where, item, use.stage, first.at(use.item)));
  }
}

void EconomyCheck::checkUses(const std::set<string>& groceries) {
  for (const string& alias : groceries) {
    if (std::ranges::count(uses_, idOf(alias), &Use::item)) continue;
    if (!std::ranges::count(onlyShown, alias))
      faults_.push_back(fmt::format("grocery: nothing takes {}", alias));
    else if (std::ranges::count(sources_, idOf(alias), &Source::item))
      faults_.push_back(fmt::format("grocery: nothing takes {}, yet it is handed out", alias));
  }
}

}  // namespace

vector<string> checkEconomy(const CommonData& tables, const std::set<string>& groceries) {
  return EconomyCheck(tables).run(groceries);
}
