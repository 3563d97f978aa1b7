#include "player/ContentsNotification.h"

#include <algorithm>

#include "app/Items.h"
#include "engine/View.h"
#include "player/PlayerAccess.h"
#include "player/challenge/WorldBossContext.h"
#include "player/equipment/Collections.h"
#include "player/equipment/SkillGrowth.h"
#include "player/growth/Copies.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "player/growth/OptionSlots.h"
#include "player/quests/QuestState.h"
#include "player/social/Guild.h"
#include "player/territory/Buildings.h"
#include "tables/CommonData.h"

using enum NotificationType;
using QuotaType = ContentQuotaType;

namespace {

// Helpers for the rules below

bool left(QuotaType type, int32 subType = 1) { return player().GetQuotaLeft(type, subType) >= 1; }

bool any(const auto& rows, auto&& test) { return std::ranges::any_of(rows, test); }

// Adverts

bool isBuffAdReady(const AdBuffData& buff) {
  // The achievement that counts the level of buff 1. Those of the other buffs follow it.
  constexpr auto firstLevel = static_cast<int32>(AchievementDataId::AD_BUFF_DAMAGE);
  if (player().AdsRemoved()) return isReached(firstLevel + buff.Id - 1);
  auto running = store().GetItem(ItemType::ADS_BUFF, buff.Id);
  return left(buff.ContentQuotaType, buff.Id) && (!running || running->Expired <= serverTime());
}

template <IapType type, QuotaType quota>
bool isAdReady() {
  return any(tables().GetIapDatas(GetMarketType(), type), [](const IapData& product) {
    auto item = store().GetItem(ItemType::ADS_ITEM, product.DataId);
    return left(quota, quota == QuotaType::ADS_ITEM ? product.DataId : 1) &&
           (!item || item->Expired < serverTime());
  });
}

// Achievements

// Whether the player can claim this step if it was reached. The paid side of a pass only counts for players
// who have bought it.
bool isPassHeld(const AchievementData& step) {
  bool pass = step.Type == AchievementType::ACHIEVEMENT_PASS;
  if (!pass && step.Type != AchievementType::ACHIEVEMENT_EVENT_PASS) return true;
  int32 id = tables().GetIapIdFromPass(step.Id);
  if (id < 1) return true;
  IapType type = pass ? IapType::IAP_PASS_PACKAGE : IapType::IAP_EVENT_PASS_PACKAGE;
  const IapData* product = tables().GetIapDataByDataId(GetMarketType(), type, id);
  return product && store().GetItem(ItemType::IAP, product->DataId);
}

template <AchievementType type>
bool isRewardWaiting() {
  return any(tables().GetAchievementDatasByType(type),
             [](const AchievementData& step) { return isReached(step.Id) && isPassHeld(step); });
}

template <AchievementDataId id>
bool hasReached() {
  return isReached(static_cast<int32>(id));
}

bool isEventMasteryCompleted() {
  const EventMasteryData* mastery = tables().GetEventMastery(tables().ruleInt("ENABLE_EVENT_MASTERY"));
  return mastery && isReached(mastery->AchievementId);
}

bool isTitleUnlocked() {
  return isOpen("CONTENTS_LIMIT_FOR_CHARACTER_TITLE") &&
         any(members<CharacterTitleType>(), [](const auto& group) {
           return any(tables().GetCharacterTitleData(group.value),
                      [](const CharacterTitleData& title) { return isReached(title.AchievementId); });
         });
}

// Growth of the hero

bool canEnhanceHero() {
  const int32 levels = levelsAtOnce[chosenScaleFactor(Reserved::ReinforcementStep)];
  return any(reinforcedAbilities(), [&](AbilityType type) {
    return type <= AbilityType::CRITICAL_DAMAGE_16 && reinforcementStep(type, levels).canTake();
  });
}

bool canTrain() {
  if (!isOpen("CONTENTS_LIMIT_FOR_TRAINING")) return false;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id) {
    const TrainingInfoData& line = tables().GetTrainingInfoData(id);
    if (!player().IsTrainingUnlocked(line)) continue;
    auto training = store().GetTraining(id);
    bool running = training && training->Finished.secondsSince(serverTime()) >= 1;
    if (!running && levelOf(training) < line.MaxLevel) return true;
  }
  return false;
}

bool canRaiseMedal() {
  return any(tables().GetMedalInfoDatas(MedalType::NORMAL),
             [](const MedalInfoData& row) { return medalStep(row).canTake(); });
}

bool canRaiseElixir(ElixirType type) {
  return any(tables().GetElixirInfoDatas(type),
             [](const ElixirInfoData& row) { return elixirStep(row).canTake(); });
}

// Whether the player can enhance an artifact or a pill (liandan) with a copy of itself.
bool canRaiseByCopies(const auto& rows, auto&& find) {
  return any(rows, [&](const auto& row) {
    auto record = find(row.AbilityType);
    return record && record->Level < row.MaxLevel && record->Count > 0;
  });
}

bool canRaisePet() {
  return any(tables().GetPetDatas(),
             [](const PetData& row) { return store().GetPet(row.Id) && petStep(row).canTake(); });
}

bool canBePromoted() {
  for (int32 group = 1; group <= 3; ++group)
    if (any(tables().GetMilitaryRanks(group),
            [](const MilitaryRankData& rank) { return !store().GetAchievement(rank.AchievementId); }))
      return true;
  return false;
}

bool canRaiseHeroPassive() {
  constexpr int32 heroId = 1;
  const int32 heroLevel = levelOf(store().GetHero(CreatureType::KNIGHT, heroId));
  const int32 limit = tables().GetCurrentMaxPassiveSkill(heroId, heroLevel);
  const auto passives = static_cast<int32>(tables().GetHeroPassiveDatas(heroId).size());
  for (int32 place = 1; place <= passives; ++place)
    if (const LevelStep step = passiveStep(heroId, place); step.level < limit && step.canTake()) return true;
  return false;
}

// Whether the player can pay for a draw that changes at least one star. Locked stars and the best stars
// aren't drawn again.
bool canDrawAdvancedBagua() {
  for (int32 page = 0; page <= account().AdvancedBaguaPage; ++page) {
    const Price price = baguaDrawPrice(BaguaType::ADVANCED, page);
    if (!price.isFree() && price.canPay() &&
        any(tables().GetBaguaDatas(BaguaType::ADVANCED, page), [&](const BaguaData& star) {
          auto own = store().GetBagua(BaguaType::ADVANCED, page, star.Id);
          return own ? !own->Locked && own->Grade <= static_cast<int32>(ItemGrade::GRADE_20)
                     : isStarOpen(star);
        }))
      return true;
  }
  return false;
}

// Equipment and skills

bool canRaise(const auto& collection, int32 level) {
  return isRewarded(collection.AchievementId) && level < highestCollectionLevel &&
         collectionPrice(collection, level).canPay();
}

template <CollectionType type>
bool canRaiseCollection() {
  return any(tables().GetEquipmentCollections(type), [](const EquipmentCollectionData& row) {
    return canRaise(row, levelOf(store().GetEquipmentCollection(type, row.Id)));
  });
}

bool canRaiseSkillCollection() {
  return any(std::array{SkillCollectionType::ACTIVE, SkillCollectionType::PASSIVE}, [&](auto type) {
    return any(tables().GetSkillCollections(type), [&](const SkillCollectionData& row) {
      return canRaise(row, levelOf(store().GetSkillCollection(type, row.Id)));
    });
  });
}

template <SkillType type>
bool canTranscend() {
  return any(heroSkills(type), [](const SkillData* skill) { return ::canTranscend(*skill); });
}

bool anyPiece(EquipmentType type, std::size_t rows, auto&& test) {
  auto pieces = tables().GetEquipmentData(type, CreatureType::KNIGHT);
  for (std::size_t i = 0; i < std::min(rows, pieces.size()); ++i)
    if (auto piece = store().GetEquipment(type, CreatureType::KNIGHT, pieces[i].Id); piece && test(*piece))
      return true;
  return false;
}
template <EquipmentType type>
bool canEnhance() {
  return anyPiece(type, 24, ::canEnhance);
}
template <EquipmentType type>
bool canSynthesise() {  // the best piece can't be merged
  return anyPiece(type, 23, [needed = copiesOfSynthesis()](auto& piece) { return piece.Count >= needed; });
}

// Mail and chat

bool hasMail() {
  if (store().GetMailCount() >= 1) return true;
  constexpr auto first = static_cast<int32>(AchievementDataId::LEVEL_REWARD_START),
                 last = static_cast<int32>(AchievementDataId::LEVEL_REWARD_END);
  for (int32 levelReward = first; levelReward <= last; ++levelReward)
    if (isReached(levelReward)) return true;
  return false;
}

template <ChatType type>
bool hasChat() {
  return !player().GetChatList(type)->empty();
}

// Challenges

template <int32 raid>
bool hasRaidReward() {
  auto ranking = store().GetRaidRanking(raid);
  return ranking && ranking->RewardRank >= 1 && ranking->GetReward == 0;
}

template <ItemType ticket>
bool hasDungeonEntry() {
  return isOpen("CONTENTS_LIMIT_FOR_DUNGEON") && any(tables().GetDungeonDatas(), [](const DungeonData& row) {
           return row.TicketItemType == ticket && account().MaxStageNo >= row.OpenStageNo &&
                  left(QuotaType::DUNGEON_FREE_ENTRANCE, row.RegionId);
         });
}

bool hasLotteryEntry() {
  auto ticket = store().GetLotteryTicketProperty();
  return player().IsContentQuotaOpen(QuotaType::LOTTERY, 1) && !(ticket && ticket->LotteryNumbers > 0) &&
         left(QuotaType::LOTTERY);
}

bool hasDevilEntry() {
  if (!isOpen("CONTENTS_LIMIT_FOR_DEVILS_WORLD")) return false;
  for (int32 boss = 1; boss <= tables().GetDevilBossCount(); ++boss) {
    auto steps = tables().GetDevilAbilityData(boss);
    if (!steps.empty() && account().MaxStageNo >= steps[0].OpenStageNo &&
        left(QuotaType::DEVILS_WORLD_FREE_ENTRANCE, boss))
      return true;
  }
  return false;
}

bool hasFollowerWork() {
  if (!isOpen("CONTENTS_LIMIT_FOR_FOLLOWER")) return false;
  if (left(QuotaType::FOLLOWER_RECRUITMENT)) return true;
  bool mayStart = left(QuotaType::FOLLOWER_QUEST);
  for (int32 slot = 0; slot < Player::followerQuestSlots; ++slot) {
    auto quest = store().GetFollowerQuest(slot);
    if (!quest) continue;
    auto progress = static_cast<FollowerQuestProgressState>(quest->Progress);
    if (progress == FollowerQuestProgressState::GET_REWARD) return true;
    if (progress != FollowerQuestProgressState::NOT_CONFIRM || !mayStart) continue;
    const FollowerQuestData* row = tables().GetFollowerQuestData(quest->DataId);
    auto followers = row ? store().GetFollower(static_cast<int32>(row->FellowerGrade)) : nullptr;
    if (followers && followers->Count >= row->RequiredFellower) return true;
  }
  return false;
}

bool hasPlunderEntry() {
  if (!isOpen("CONTENTS_LIMIT_FOR_DIMENSION_PLUNDER")) return false;
  bool locked = false;  // another dimension can still be opened, which takes a fight
  for (const DimensionPlunderData& row : tables().GetDimensionPlunderDatas()) {
    if (account().MaxStageNo < row.OpenStageNo) continue;
    if (!store().GetDimensionPlunder(row.Id))
      locked = true;
    else if (left(QuotaType::DIMENSION_PLUNDER, row.Id))
      return true;
  }
  return locked && left(QuotaType::DIMENSION_PLUNDER_CHALLENGE);
}

bool hasWorldBossEntry() {
  return WorldBossContext::IsUnlocked() && !worldBoss().IsRespawning() &&
         (left(QuotaType::WORLD_BOSS_CHALLENGE, 0) || left(QuotaType::WORLD_BOSS_ADS, 0));
}

// Guild

bool inGuild() { return account().GuildNo >= 1; }

bool canTakeRevenge() {
  return inGuild() &&
         any(Guild::Instance->AssaultList,
             [](const auto& assault) {
               return !assault->Revenge && assault->WinnerUserNo == assault->AttackerUserNo;
             }) &&
         left(QuotaType::GUILD_ASSAULT_REVENGE);
}

bool canBuyInGuild() {
  if (!inGuild()) return false;
  const Guild& guild = *Guild::Instance;
  const Guild::Member* member = guild.GetMember(player().UserNo());
  int64 funds = member ? member->MemberProp->GuildFunds : 0;
  return any(tables().GetGuildShopDatas(), [&](const GuildShopData& row) {
    return guild.GuildProp.GuildLevel >= row.GuildLevel &&
           left(row.ContentQuotaType, row.ContentQuotaSubType) && funds >= row.Contribution;
  });
}

// Shops

template <IapType type>
bool hasFreePackage() {
  return any(tables().GetIapDatas(GetMarketType(), type),
             [](const IapData& product) { return !store().GetItem(ItemType::IAP, product.DataId); });
}

bool canEnter(ShopType eventGame) {
  const ShopData* entry = tables().GetShopData(eventGame, 1);
  return entry && player().GetShopPrice(*entry).canPay();
}

bool canBuyForVornPoints() {
  if (!isOpen("CONTENTS_LIMIT_FOR_VORN_SHOP")) return false;
  auto isPaid = [](const IapData& product) {
    return player().GetProductPrice(product, IapPurchaseType::VORN_POINT).canPay();
  };
  if (any(tables().GetIapDatas(GetMarketType(), IapType::IAP_DIAMOND), isPaid)) return true;
  for (ShopType shop : {ShopType::SHOP_COSTUME, ShopType::SHOP_COSTUME_SPECIAL})
    if (any(tables().GetShopDatas(shop), [&](const ShopData& row) {
          const IapData* product = tables().GetIapDataByDataId(GetMarketType(), row.IapType, row.IapId);
          return !store().GetCostume(CostumeType::COSTUME, row.Reward.DataId) && product && isPaid(*product);
        }))
      return true;
  const LeagueData* league = tables().GetLeague(account().MaxStageNo);
  auto packages = tables().GetIapDatas(GetMarketType(), IapType::IAP_GROWING_PACKAGE);
  for (std::size_t i = 0; i < std::min<std::size_t>(packages.size(), 3); ++i)
    if (packages[i].FreeLeagueId <= (league ? league->DataId : 0) && isPaid(packages[i])) return true;
  return false;
}

// Territory

bool canCollectTax() { return taxDue().canCollect(); }

bool canRaiseBuilding() {
  for (int32 id = 1; id <= tables().GetTerritoryBuildingCount(); ++id)
    if (isBuildingReady(id)) return true;
  return false;
}

template <bool hired>
bool canPaySoldier() {
  return any(tables().GetTerritorySoldierDatas(), [](const TerritorySoldierData& row) {
    auto soldier = store().GetHero(CreatureType::SOLDIER, row.CreatureId);
    if (account().MaxStageNo < row.OpenStageNo || (soldier != nullptr) != hired) return false;
    if (soldier && (soldier->Level >= row.MaxLevel || !mayBeTrained(row))) return false;
    return player().GetSoldierPrice(row).canPay();
  });
}

// The rules for the red dots: `isOn` returns whether the dot is on now. A kind without a rule is never on.
struct Rule {
  NotificationType kind;
  bool (*isOn)();
};
const Rule rules[] = {
    {BUFF_ADS_READY, [] { return any(tables().GetAdBuffDatas(), isBuffAdReady); }},
    {SHOP_ADS_READY, isAdReady<IapType::IAP_ADS, QuotaType::ADS_ITEM>},
    {EVENT_ADS_READY, isAdReady<IapType::IAP_EVENT_ADS, QuotaType::ADS_EVENT_ITEM>},

    {ACHIEVEMENT_DAILY_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_DAILY>},
    {ACHIEVEMENT_REPEAT_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_REPEAT>},
    {ACHIEVEMENT_PERMANENT_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_PERMANENT>},
    {ACHIEVEMENT_PASS_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_PASS>},
    {ACHIEVEMENT_EVENT_PASS_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_EVENT_PASS>},
    {ACHIEVEMENT_EVENT_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_EVENT>},
    {ACHIEVEMENT_VIP_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_VIP>},
    {ACHIEVEMENT_EVENT_PLAYTIME_COMPLETED, isRewardWaiting<AchievementType::ACHIEVEMENT_EVENT_PLAYTIME>},
    {EQUIPMENT_COLLECTION_REWARD, isRewardWaiting<AchievementType::ACHIEVEMENT_EQUIPMENT_COLLECTION>},
    {SKILL_COLLECTION_REWARD, isRewardWaiting<AchievementType::ACHIEVEMENT_SKILL_COLLECTION>},
    {ACCESSORY_COLLECTION_REWARD, isRewardWaiting<AchievementType::ACHIEVEMENT_ACCESSORY_COLLECTION>},
    {PASSIVE_SKILL_COLLECTION_REWARD, isRewardWaiting<AchievementType::ACHIEVEMENT_PASSIVE_SKILL_COLLECTION>},
    {HERO_PROMOTION_REWARD, isRewardWaiting<AchievementType::ACHIEVEMENT_RANK_PROMOTION>},
    {EQUIPMENT_DRAW_WEAPON_REWARD, hasReached<AchievementDataId::DRAW_REWARD_WEAPON>},
    {EQUIPMENT_DRAW_SHIELD_REWARD, hasReached<AchievementDataId::DRAW_REWARD_SHIELD>},
    {EQUIPMENT_DRAW_HELMET_REWARD, hasReached<AchievementDataId::DRAW_REWARD_HELMET>},
    {EQUIPMENT_DRAW_ARMOR_REWARD, hasReached<AchievementDataId::DRAW_REWARD_ARMOR>},
    {EQUIPMENT_DRAW_SKILL_REWARD, hasReached<AchievementDataId::DRAW_REWARD_SKILL>},
    {EQUIPMENT_DRAW_RING_REWARD, hasReached<AchievementDataId::DRAW_REWARD_RING>},
    {EQUIPMENT_DRAW_NECKLACE_REWARD, hasReached<AchievementDataId::DRAW_REWARD_NECKLACE>},
    {EQUIPMENT_DRAW_EARRING_REWARD, hasReached<AchievementDataId::DRAW_REWARD_EARRING>},
    {EVENT_MASTERY, isEventMasteryCompleted},
    {CHARACTER_TITLE_UNLOCK, isTitleUnlocked},

    {HERO_ENHANCEMENT_AVAILABLE, canEnhanceHero},
    {HERO_SP_REMAINED,
     [] {
       auto status = store().GetHeroStatus(CreatureType::KNIGHT);
       return status && status->StatPoint >= 1;
     }},
    {HERO_TRAINING_AVAILABLE, canTrain},
    {MASTERY_AVAILABLE,
     [] {
       return isOpen("CONTENTS_LIMIT_FOR_MASTERY") && player().GetCurrentMasteryPoint() >= 1 &&
              player().GetCurrentTotalMasteryPoint() < tables().TotalMasteryLevel();
     }},
    {MEDAL_PROMOTION_AVAILABLE, [] { return isOpen("CONTENTS_LIMIT_FOR_MEDAL") && canRaiseMedal(); }},
    {ARTIFACT_ENHANCEMENT_AVAILABLE,
     [] {
       return isOpen("CONTENTS_LIMIT_FOR_ARTIFACT") &&
              canRaiseByCopies(tables().GetArtifactInfoDatas(),
                               [](auto type) { return store().GetArtifact(type); });
     }},
    {ELIXIR_LEVEL_UP_AVAILABLE,
     [] { return isOpen("CONTENTS_LIMIT_FOR_ELIXIR") && canRaiseElixir(ElixirType::NORMAL); }},
    {ELIXIR_2_LEVEL_UP_AVAILABLE,
     [] { return isOpen("CONTENTS_LIMIT_FOR_ELIXIR_2") && canRaiseElixir(ElixirType::ADVANCED); }},
    {TATTOO_AVAILABLE, [] { return isOpen("CONTENTS_LIMIT_FOR_TATTOO"); }},
    {RING_COLLECTION_OPEN,
     [] {
       return isOpen("CONTENTS_LIMIT_FOR_RING") &&
              any(tables().GetRingCollections(),
                  [](const RingCollectionData& row) { return ringStep(row).canTake(); });
     }},
    {PET_LEVEL_UP_AVAILABLE, [] { return isOpen("CONTENTS_LIMIT_FOR_PET") && canRaisePet(); }},
    {PROMOTION_AVAILABLE, [] { return isOpen("CONTENTS_LIMIT_FOR_PROMOTION") && canBePromoted(); }},
    {LIANDAN_ENHANCEMENT_AVAILABLE,
     [] {
       return isOpen("CONTENTS_LIMIT_FOR_DIMENSION_PLUNDER") &&
              canRaiseByCopies(tables().GetLiandanInfoDatas(),
                               [](auto type) { return store().GetLiandan(type); });
     }},
    {HERO_PASSIVE_LEVEL_UP_AVAILABLE,
     [] { return isOpen("CONTENTS_LIMIT_FOR_HERO_PASSIVE") && canRaiseHeroPassive(); }},
    {BAGUA_2_DRAW_AVAILABLE, [] { return isOpen("CONTENTS_LIMIT_FOR_BAGUA_2") && canDrawAdvancedBagua(); }},

    {EQUIPMENT_COLLECTION_LEVEL_UP, canRaiseCollection<CollectionType::EQUIPMENT>},
    {ACCESSORY_COLLECTION_LEVEL_UP, canRaiseCollection<CollectionType::ACCESSORY>},
    {SKILL_COLLECTION_LEVEL_UP, canRaiseSkillCollection},
    {SKILL_ACTIVE_TRANSCENDENCE_AVAILABLE, canTranscend<SkillType::ACTIVE>},
    {SKILL_PASSIVE_TRANSCENDENCE_AVAILABLE, canTranscend<SkillType::PASSIVE>},
    {EQUIPMENT_ENHANCEMENT_WEAPON_AVAILABLE, canEnhance<EquipmentType::MAIN_WEAPON>},
    {EQUIPMENT_ENHANCEMENT_SHIELD_AVAILABLE, canEnhance<EquipmentType::SHIELD>},
    {EQUIPMENT_ENHANCEMENT_HELMET_AVAILABLE, canEnhance<EquipmentType::HELMET>},
    {EQUIPMENT_ENHANCEMENT_ARMOR_AVAILABLE, canEnhance<EquipmentType::ARMOR>},
    {ACCESSORY_ENHANCEMENT_RING_AVAILABLE, canEnhance<EquipmentType::RING>},
    {ACCESSORY_ENHANCEMENT_NECKLACE_AVAILABLE, canEnhance<EquipmentType::NECKLACE>},
    {ACCESSORY_ENHANCEMENT_EARRING_AVAILABLE, canEnhance<EquipmentType::EARRING>},
    {EQUIPMENT_SYNTHESIS_WEAPON_AVAILABLE, canSynthesise<EquipmentType::MAIN_WEAPON>},
    {EQUIPMENT_SYNTHESIS_SHIELD_AVAILABLE, canSynthesise<EquipmentType::SHIELD>},
    {EQUIPMENT_SYNTHESIS_HELMET_AVAILABLE, canSynthesise<EquipmentType::HELMET>},
    {EQUIPMENT_SYNTHESIS_ARMOR_AVAILABLE, canSynthesise<EquipmentType::ARMOR>},
    {ACCESSORY_SYNTHESIS_RING_AVAILABLE, canSynthesise<EquipmentType::RING>},
    {ACCESSORY_SYNTHESIS_NECKLACE_AVAILABLE, canSynthesise<EquipmentType::NECKLACE>},
    {ACCESSORY_SYNTHESIS_EARRING_AVAILABLE, canSynthesise<EquipmentType::EARRING>},

    {MAIL_REMAINED, hasMail},
    {NEW_CHATTING,
     [] {
       return hasChat<ChatType::CHAT>() || hasChat<ChatType::GUILD_CHAT>() ||
              hasChat<ChatType::WHOLE_CHAT>() || hasChat<ChatType::AI_CHAT>() ||
              hasChat<ChatType::SYSTEM_BROADCAST>();
     }},
    {NEW_SERVER_CHATTING, hasChat<ChatType::CHAT>},
    {NEW_GUILD_CHATTING, hasChat<ChatType::GUILD_CHAT>},
    {NEW_WHOLE_CHATTING, hasChat<ChatType::WHOLE_CHAT>},
    {NEW_NPC_CHATTING, hasChat<ChatType::AI_CHAT>},
    {NEW_SYSTEM_CHATTING, hasChat<ChatType::SYSTEM_BROADCAST>},

    {DUEL_FREE_QUOTA_REMAINED,
     [] { return isOpen("CONTENTS_LIMIT_FOR_DUEL") && left(QuotaType::DUEL_FREE_ENTRANCE); }},
    {DUEL_RANKING_REWARD_EXIST,
     [] {
       auto ranking = store().RankingProp;
       return isOpen("CONTENTS_LIMIT_FOR_DUEL") &&
              player().GetQuotaLeft(QuotaType::DAILY_DUEL_REWARD, 1) != 0 && ranking &&
              ranking->RewardRank >= 1 && ranking->GetReward == 0;
     }},
    {RAID_FREE_QUOTA_REMAINED,
     [] { return isOpen("CONTENTS_LIMIT_FOR_RAID") && left(QuotaType::RAID_FREE_ENTRANCE, 1); }},
    {RAID_FREE_QUOTA_REMAINED_2,
     [] { return isOpen("CONTENTS_LIMIT_FOR_RAID_2") && left(QuotaType::RAID_FREE_ENTRANCE, 2); }},
    {RAID_RANKING_REWARD_EXIST, hasRaidReward<1>},
    {RAID_RANKING_REWARD_EXIST_2, hasRaidReward<2>},
    {TOWER_FREE_QUOTA_REMAINED,
     [] { return isOpen("CONTENTS_LIMIT_FOR_TOWER") && left(QuotaType::TOWER_FREE_ENTRANCE); }},
    {DEFENSIVE_BATTLE_FREE_QUOTA_REMAINED,
     [] { return isOpen("CONTENTS_LIMIT_FOR_TOWER") && left(QuotaType::DEFENSIVE_BATTLE_FREE_ENTRANCE); }},
    {DUNGEON_FREE_QUOTA_REMAINED, hasDungeonEntry<ItemType::NONE>},
    {EVENT_DUNGEON_FREE_QUOTA_REMAINED, hasDungeonEntry<ItemType::GROCERY>},
    {ROULETTE_FREE_QUOTA_REMAINED, [] { return left(QuotaType::DAILY_ROULETTE); }},
    {LOTTERY_FREE_QUOTA_REMAINED, hasLotteryEntry},
    {MONSTER_RACE_FREE_QUOTA_REMAINED,
     [] {
       return player().IsContentQuotaOpen(QuotaType::MONSTER_RACE, 1) &&
              isOpen("CONTENTS_LIMIT_FOR_MONSTER_RACE") && left(QuotaType::MONSTER_RACE);
     }},
    {DEVILS_WORLD_FREE_QUOTA_REMAINED, hasDevilEntry},
    {FOLLOWER_CONTENT_REMAINING, hasFollowerWork},
    {DIMENSION_PLUNDER_QUOTA_REMAINED, hasPlunderEntry},
    {WORLD_BOSS_QUOTA_REMAINED, hasWorldBossEntry},

    {GUILD_ATTENDANCE_REWARD, [] { return inGuild() && left(QuotaType::GUILD_ATTENDANCE); }},
    {GUILD_ASSAULT_QUOTA_REMAINED, [] { return inGuild() && left(QuotaType::GUILD_ASSAULT); }},
    {GUILD_ASSAULT_REVENGE_QUOTA_REMAINED, canTakeRevenge},
    {GUILD_SHOP_AVAILABLE, canBuyInGuild},
    {RELIC_WAR_AVAILABLE,
     [] { return isOpen("CONTENTS_LIMIT_FOR_RELIC_WAR") && inGuild() && left(QuotaType::RELIC_WAR); }},

    {DAILY_FREE_PACKAGE, hasFreePackage<IapType::IAP_DAILY_FREE_PACKAGE>},
    {EVENT_DAILY_FREE_PACKAGE, hasFreePackage<IapType::IAP_EVENT_DAILY_FREE_PACKAGE>},
    {EVENT_PRIZE_ENTRY,
     [] {
       return isOpen("CONTENTS_LIMIT_EVENT_PRIZE") && left(QuotaType::PRIZE_ENTRY) &&
              canEnter(ShopType::SHOP_EVENT_PRIZE_ENTRY);
     }},
    {EVENT_JACKPOT,
     [] {
       return isOpen("CONTENTS_LIMIT_EVENT_JACKPOT") && left(QuotaType::EVENT_JACKPOT) &&
              canEnter(ShopType::SHOP_EVENT_JACKPOT);
     }},
    {PICK_RANDOM_CARD_QUOTA_REMAINED,
     [] { return isOpen("CONTENTS_LIMIT_FOR_RANDOMCARD") && left(QuotaType::PICK_RANDOM_CARD); }},
    {TERRITORY_VORN_SHOP_AVAILABLE, canBuyForVornPoints},

    {TERRITORY_TAX_AVAILABLE, canCollectTax},
    {TERRITORY_BUILDING_LEVEL_UP_AVAILABLE, canRaiseBuilding},
    {TERRITORY_SOLDIER_HIRE_AVAILABLE, canPaySoldier<false>},
    {TERRITORY_SOLDIER_LEVELUP_AVAILABLE, canPaySoldier<true>},
};

}  // namespace

bool ContentsNotification::IsContentsAvailable(NotificationType type) {
  Dot& dot = dots_.at(static_cast<std::size_t>(type));
  if (std::exchange(dot.seen, View::changes()) != View::changes()) {
    auto* rule = std::ranges::find(rules, type, &Rule::kind);
    dot.isOn = rule != std::end(rules) && rule->isOn();
  }
  return dot.isOn && !dot.isHidden;
}

void ContentsNotification::RemoveNotification(NotificationType type) {
  if (!std::exchange(dots_.at(static_cast<std::size_t>(type)).isHidden, true)) View::allDirty();
}

void ContentsNotification::UpdateNotification(NotificationType type) {
  dots_.at(static_cast<std::size_t>(type)) = {};
  View::allDirty();
}
