// Tests that each event about the player's state is raised once by the change that it is about. Many of them
// have no listener in the game, so nothing else would show that one is missing.
#include <source_location>

#include "player/growth/LevelStep.h"
#include "player/shop/Products.h"
#include "records/messages/Account.h"
#include "records/messages/Chat.h"
#include "records/messages/Lottery.h"
#include "records/messages/WorldBoss.h"
#include "support/Shopper.h"

namespace {

using enum EquipmentType;
using enum AbilityType;
using enum ShopType;
constexpr auto knight = CreatureType::KNIGHT;

// A change, and the line of the test that makes it.
struct Deed {
  template <std::invocable Act>
  Deed(Act act, std::source_location where = std::source_location::current())
      : act(std::move(act)), where(where) {}
  std::function<void()> act;
  std::source_location where;
};

template <class... Events>
void raisesOnce(const Deed& deed, Events&... events) {
  std::vector<int> times(sizeof...(events));
  std::vector<Subscription> hearing;
  (hearing.push_back(events.subscribe([&count = times[hearing.size()]](const auto&...) { ++count; })), ...);
  deed.act();
  const testing::ScopedTrace trace(deed.where.file_name(), static_cast<int>(deed.where.line()), "");
  EXPECT_EQ(times, std::vector<int>(sizeof...(events), 1));

  // The hero's battle power must already be up to date: calculating it again changes nothing.
  const double power = account().BattlePower;
  Player::OnStatChanged();
  EXPECT_EQ(account().BattlePower, power);
}

int32 firstRow(ShopType shop) { return tables().GetShopDatas(shop)[0].DataId; }
int32 lastRow(ShopType shop) {
  const auto rows = tables().GetShopDatas(shop);
  return rows[rows.size() - 1].DataId;
}
// The next tries succeed.
void beLucky() { player().chance.script({0, 0, 0}); }

TEST(Events, areRaisedOnceForAChange) {
  RunningGame game("--account mid");
  game.arrive();
  settle(game);
  player().UpdateMoney(1e100, 1'000'000'000);
  for (int32 id = 1; id < 256; ++id)
    if (tables().GetGroceryData(id)) player().UpdateItem(ItemType::GROCERY, id, 10'000'000);

  // The hero
  raisesOnce([] { player().UpgradeAbility(DAMAGE, 3); }, Player::OnAbilityChanged);
  raisesOnce(
      [] {
        const int32 level = player().GetMainHero()->Level;
        player().UpdateHeroExp(knight, 1, tables().GetLevelTotalEXP(level + 2));
      },
      Player::OnHeroLevelChanged, Player::OnStatChanged);
  raisesOnce([] { player().ResetSP(); }, Player::OnStatChanged);
  raisesOnce([] { player().UpgradeStat(static_cast<StatType>(currentStatTier() * statsPerTier), 2); },
             Player::OnStatChanged);
  raisesOnce([] { player().StartTraining(1); }, Player::OnTrainingChanged);
  raisesOnce([] { player().CompleteTraining(1, 0, 0); }, Player::OnTrainingChanged,
             Player::OnTrainingCompleted);
  raisesOnce([] { player().UpdateAppearanceHair(2); }, Player::OnAppearanceChanged);
  raisesOnce([] { player().UpdateAppearanceHead(2); }, Player::OnAppearanceChanged);
  raisesOnce([] { player().UpdateHelmetVisible(false); }, Player::OnAppearanceChanged,
             Player::OnCostumeChanged);
  raisesOnce([] { player().GetPromoted(1); }, Player::OnPromotionChanged);

  // Equipment
  raisesOnce([] { player().DrawEquipment(SHOP_EQUIPMENT_DRAW, firstRow(SHOP_EQUIPMENT_DRAW)); },
             Player::OnEquipmentChanged, Player::OnEquipmentDrawLevelUp);
  raisesOnce(
      [] {
        beLucky();
        const int32 best = store().GetEquipped(MAIN_WEAPON, knight)->DataId;
        player().UpdateEquipmentntStep(MAIN_WEAPON, knight, best, true);
      },
      Player::OnEquipmentChanged, Player::OnEquipmentCountChanged, Player::OnEquipmentEnhancementChanged);
  auto collectAgain = [](CollectionType type) {
    for (const auto& row : tables().GetEquipmentCollections(type))
      store().DeleteAchievement(row.AchievementId);
    player().checkEquipmentCollectionAchievement(type);
  };
  raisesOnce([&] { collectAgain(CollectionType::EQUIPMENT); }, Player::OnEquipmentCollected);
  raisesOnce([&] { collectAgain(CollectionType::ACCESSORY); }, Player::OnAccessoryCollected);

  // Skills
  raisesOnce([] { player().DrawSkill(SHOP_SKILL_DRAW, firstRow(SHOP_SKILL_DRAW)); },
             Player::OnSkillCountChanged);
  raisesOnce([] { player().GiveReward({ItemType::PASSIVE_SKILL, 1, 1}); }, Player::OnSkillCountChanged);
  raisesOnce([] { player().TranscendPassiveSkill(SkillType::PASSIVE, 1); }, Player::OnSkillChanged,
             Player::OnSkillLevelUp);
  auto learn = [](SkillCollectionType type) {
    const SkillCollectionData& row = tables().GetSkillCollections(type)[0];
    const auto skills = type == SkillCollectionType::ACTIVE ? SkillType::ACTIVE : SkillType::PASSIVE;
    store().DeleteAchievement(row.AchievementId);
    for (int32 id : row.SkillIdList) {
      player().UpdateSkillCount(skills, knight, id, 1);
      store().UpdateSkillLevel(skills, knight, id, 1, static_cast<uint8>(row.TranscendenceLevel));
    }
    player().checkSkillCollectionAchievement(type);
    Player::OnSkillChanged(0);  // because the store doesn't raise it
  };
  raisesOnce([&] { learn(SkillCollectionType::ACTIVE); }, Player::OnSkillCollected);
  raisesOnce([&] { learn(SkillCollectionType::PASSIVE); }, Player::OnPassiveSkillCollected);
  raisesOnce([] { player().ChangeSkillSlot(SkillType::ACTIVE, 1, 0); }, Player::OnSkillSlotChanged);
  raisesOnce([] { player().ToggleSkillSlotEnabled(SkillType::ACTIVE, 0); },
             Player::OnSkillSlotEnabledChanged);
  raisesOnce([] { player().ChangeSkillDeck(SkillType::ACTIVE, 1); }, Player::OnSkillDeckChanged);

  // Companions, costumes and soldiers
  raisesOnce([] { player().ChangeAssist(knight, 1); }, Player::OnAssistChanged);
  raisesOnce([] { player().ChangeCostume(CostumeType::COSTUME, 0); }, Player::OnCostumeChanged);
  raisesOnce([] { player().ChangeCostume(CostumeType::COSTUME_FRAME, 0); }, Player::OnCostumeFrameChanged);
  raisesOnce([] { player().LevelUpPet(store().PetList.begin()->key, 2); }, Player::OnPetChanged);
  raisesOnce([] { player().ChangePet(0); }, Player::OnEquippedPetChanged);
  raisesOnce([] { player().LevelupSoldier(1); }, Player::OnSoldierLevelChanged);
  raisesOnce([] { player().ChangeSoldier(1, 0); }, Player::OnHeroChanged, Player::OnHeroEquipped);

  // Growth
  store().UpdateHeroPassive(1, tables().GetHeroPassiveData(1, 1)->PassiveId, 1);
  raisesOnce([] { player().LevelUpHeroPassiveSkill(1, 1, 1); }, Player::OnHeroSkillLevelUp);
  raisesOnce([] { player().LevelUpDimensionSword(DimensionSwordType::DIMENSION_SWORD_FIRE, 1, 2); },
             Player::OnDimensionSwordChanged);
  raisesOnce([] { player().LevelUpMedal(MedalType::NORMAL, HP, 2); }, Player::OnMedalChanged);
  raisesOnce([] { player().LevelUpElixir(ElixirType::ADVANCED, knight, HP, 2); }, Player::OnElixirChanged);
  raisesOnce([] { player().DrawArtifact(1); }, Player::OnArtifactChanged);
  raisesOnce(
      [] {
        beLucky();
        player().LevelUpArtifact(store().ArtifactList.begin()->key, 1);
      },
      Player::OnArtifactChanged, Player::OnArtifactLevelUpChanged);
  raisesOnce([] { player().DrawLiandan(1); }, Player::OnLiandanChanged);
  raisesOnce([] { player().LevelUpLiandan(store().LiandanList.begin()->key, 1); }, Player::OnLiandanChanged,
             Player::OnLiandanLevelUpChanged);
  raisesOnce([] { player().DrawTattoo(TattooType::NORMAL, 0, 1, 3); }, Player::OnTattooChanged);
  raisesOnce([] { player().DrawBagua(1, 1, 1, 3); }, Player::OnBaguaChanged);
  raisesOnce([] { player().DrawAssistOption(AssistOptType::NORMAL, 1, 3); }, Player::OnAssistOptionChanged);
  raisesOnce([] { player().UpdateMasteryDeck(1); }, Player::OnMasteryAbilityChanged);
  raisesOnce([] { player().LevelUpMastery(1, 1, true); }, Player::OnMasteryAbilityChanged,
             Player::OnMasteryPointChanged);
  raisesOnce([] { player().ResetMastery(); }, Player::OnMasteryAbilityChanged, Player::OnMasteryPointChanged,
             Player::OnMasteryPointReset);
  raisesOnce([] { player().CraftJewel(JewelType::RUBY); }, Player::OnJewelListChanged);
  raisesOnce([] { player().ChangeJewelSlot(JewelType::RUBY, store().JewelList.begin()->key, 1); },
             Player::OnJewelSlotChanged);
  player().DrawRing(1, 1000);
  raisesOnce([] { player().LevelUpRing(1); }, Player::OnRingChanged);
  constexpr auto normal = EmblemClassType::NORMAL;
  const EmblemType element = EmblemType::EMBLEM_FIRE;
  const int32 emblem = player().DrawEmblem(normal, element, 1, 10).DataId;
  raisesOnce([&] { player().LevelUpEmblem(normal, element, emblem); }, Player::OnEmblemLevelChanged);
  store().UpdateEmblem(normal, element, emblem, tables().GetEmblemInfoData(normal, element, emblem)->MaxLevel,
                       5, true);
  raisesOnce([&] { player().ExtractionEmblem(normal, element, emblem); }, Player::OnEmblemChanged);
  raisesOnce([] { player().LoadPreset(1); }, Player::OnSkillDeckChanged, Player::OnMasteryAbilityChanged,
             Player::OnAssistOptionChanged, Player::OnJewelDeckChanged);

  store().UpdateTerritory(2, 1);
  raisesOnce([] { player().LevelUpBuilding(2, 2); }, Player::OnTerritoryBuildingChanged);

  // Fights and their rewards
  auto winStage = [] {
    const int32 stage = account().MaxStageNo;
    player().Fight.rankerChallenge = true;
    player().UpdateLeagueBattleResult(tables().GetBattleContentsData(stage), *tables().GetLeague(stage),
                                      BattleResult::WIN, stage + 1);
  };
  int32 last = 1;  // the last but one stage of the first league
  while (player().GetLeagueRank(last + 1) != 1) ++last;
  store().UpdateMaxStage(last);
  raisesOnce(winStage, Player::OnBattleResult, Player::OnFirstPlaceAchieved);
  raisesOnce(winStage, Player::OnBattleResult, Player::OnLeagueChanged);
  store().UpdateMaxStage(tables().ruleInt("CONTENTS_LIMIT_FOR_MASTERY") - 1);
  raisesOnce(winStage, Player::OnSpecialReleased);
  store().UpdateMaxStage(359);  // every 20th stage gives a mastery point
  raisesOnce(winStage, Player::OnMasteryPointChanged);
  raisesOnce([] { player().GetDungeonReward(1, 1, false); }, Player::OnDungeonResult);
  raisesOnce([] { player().GetDevilChallengeReward(1, 1e300, 1); }, Player::OnDevilsWorldResult,
             Player::OnDevilAbilityChanged);
  raisesOnce([] { player().UpdateRelicWarDamaga(1, 1e9); }, Player::OnRelicWarResult);
  raisesOnce([] { player().GiveDefensiveBattleReward(1, 5); }, Player::OnDefensiveBattleResult);
  raisesOnce([] { player().DimensionUnlocked(1); }, Player::OnDimensionPlunderChanged);
  raisesOnce([] { player().PlunderDimensionResourcesAll(); }, Player::OnDimensionPlunderChanged);

  // Quotas. All are refilled at once, and some of these events belong to several quotas.
  raisesOnce(
      [] {
        for (const auto& [type, quotas] : store().ContentQuotaList)
          for (const auto& [subType, quota] : quotas)
            store().UpdateContentQuota(type, subType, serverTime().addDays(-40), 0);
        player().checkContentQuotaExpiredTime();
      },
      Player::OnAttendanceAvailable, Player::OnAdsBuffChanged, Player::OnAdsRewardChanged,
      Player::OnDuelQuotaChanged, Player::OnRaidQuotaChanged, Player::OnTowerQuotaChanged,
      Player::OnDevilsWorldQuotaChanged, Player::OnDungeonQuotaChanged, Player::OnGuildAssaultQuotaChanged,
      Player::OnRelicGuardianQuotaChanged, Player::OnRelicWarQuotaChanged,
      Player::OnPickRandomCardQuotaChanged, Player::OnGuildShopQuotaChanged,
      Player::OnTerritoryTaxQuotaChanged, Player::OnRouletteQuotaChanged, Player::OnWorldBossQuotaChanged,
      Player::OnShopDiamondsBonusQuotaChanged, Player::OnFollowerQuestChanged, Player::OnMonsterRaceChanged,
      Player::OnGuildAttendanceRewardChanged, Player::OnEventPrizeChanged, Player::OnEventJackpotChanged);
  raisesOnce([] { player().SweepDungeon(1, 1); }, Player::OnDungeonQuotaChanged);
  raisesOnce([] { player().ApplyAdBuff(1); }, Player::OnAdsBuffChanged);
  raisesOnce([] { player().GetAdsReward(IapType::IAP_ADS, ContentQuotaType::ADS_ITEM, 1); },
             Player::OnAdsRewardChanged);
  raisesOnce([] { player().refreshFollowerQuest(); }, Player::OnFollowerQuestChanged);
  raisesOnce([] { player().HireFollower(ItemGrade::GRADE_1); }, Player::OnFollowerQuestChanged);
  raisesOnce([] { player().GiveMonsterRaceReward(1); }, Player::OnMonsterRaceChanged);
  raisesOnce([] { player().GiveGuildAttendanceReward(); }, Player::OnGuildAttendanceRewardChanged);

  // Economy and shop
  raisesOnce([] { player().UpdateMoney(1, 0); }, Player::OnMoneyAcquired);
  raisesOnce([] { player().BuyShopItem(SHOP_RANDOMBOX, 1); }, Player::OnItemPurchased);
  raisesOnce([] { player().BuyShopItem(SHOP_COSTUME_SPECIAL, lastRow(SHOP_COSTUME_SPECIAL)); },
             Player::OnCostumeChanged);
  raisesOnce([] { player().BuyShopItem(SHOP_COSTUME_FRAME, lastRow(SHOP_COSTUME_FRAME)); },
             Player::OnCostumeFrameChanged);
  raisesOnce(
      [] {
        beLucky();
        player().GetJackpotReward(1);
      },
      Player::OnEventJackpotResult);
  const IapData& gift = productsOf(IapType::IAP_DAILY_FREE_PACKAGE)[0];
  raisesOnce([&] { claimGift(gift); }, Player::OnPackageExpired);

  // What runs out
  const int32 offer = productsOf(IapType::IAP_LEAGUE_PACKAGE)[0].DataId;
  store().RemoveItem(ItemType::LEAGUE_PACKAGE, offer);
  player().UpdateItem(ItemType::LEAGUE_PACKAGE, offer, 1, 60);
  for (int32 slot : {0, 1}) store().UpdateFollowerQuest(slot, 1, serverTime(), 1);
  raisesOnce(
      [&] {
        game->away(24);
        game->wait(15);
      },
      Player::OnDailyAchievementReset, Player::OnPackageExpired, Player::OnLeaguePackageExpired,
      Player::OnFollowerQuestCompleted);

  // News from the server
  raisesOnce([] { received<InsertMailSuccessRes>()({}); }, Player::OnMailChanged);
  raisesOnce([] { player().GetMailItem(store().GetAllMail()); }, Player::OnMailChanged);
  raisesOnce([] { received<ChatNotifyPacket>()({}); }, Player::OnChatChanged);
  raisesOnce([] { player().ShowTutorialChat(); }, Player::OnChatChanged, Player::OnChattingOpenChanged);
  raisesOnce([] { received<PrizeDrawInfoNotifyPacket>()({}); }, Player::OnEventPrizeChanged);
  raisesOnce([] { received<WorldBossDamageNotifyPacket>()({std::make_shared<WorldBossDamageProperty>()}); },
             Player::OnWorldBossDamagePropChanged);
  raisesOnce([] { player().UpdateUserName("Mia"); }, Player::OnNicknameChanged);
}

}  // namespace
