#include "player/growth/PlayerArtifacts.h"

#include <map>

#include "app/Popup.h"
#include "net/ClientLogging.h"
#include "player/growth/Copies.h"
#include "player/growth/Levels.h"
#include "tables/CommonData.h"

namespace {

// Limits the draws from a box in which nothing is left that the player can use.
constexpr int32 mostRolls = 10000;

constexpr int32 certain = 1000;

int32 chanceFrom(const AbilityLevelData* chances, int32 level) {
  return chances ? static_cast<int32>(levelValue(chances->LevelValues, int64{level} + 1)) : 0;
}
bool succeeds(const AbilityLevelData* chances, int32 level) {
  return chance().range(0, certain) < chanceFrom(chances, level);
}

CopyStep stepOf(const auto& own, int32 highest, const AbilityLevelData* values,
                const AbilityLevelData* chances, double ratio = 1) {
  auto valueAt = [&](int32 level) { return values ? levelValue(values->LevelValues, level) * ratio : 0; };
  CopyStep step{.level = levelOf(own), .highest = highest, .copies = own ? own->Count : 0};
  step.value = valueAt(step.level);
  if (!step.isAtMaximum()) step.next = valueAt(step.level + 1);
  step.percent = 100.0 * chanceFrom(chances, step.level) / certain;
  return step;
}

// Returns the price of one thing, also if the shop's row sells several together.
int64 pieceValue(const ShopData* shop) {
  return shop && shop->Reward.Value >= 1 ? whole(shop->PriceValue / shop->Reward.Value) : 0;
}

// Artifacts and pills (liandan) follow the same rules. These two classes contain the differences.
struct Artifacts {
  static auto rows() { return tables().GetArtifactInfoDatas(); }
  static auto find(AbilityType type) { return store().GetArtifact(type); }
  static void add(AbilityType type) {
    store().AddArtifact(std::make_shared<ArtifactProperty>(
        ArtifactProperty{player().UserNo(), static_cast<uint8>(type), 0, 1}));
  }
  static void set(AbilityType type, int32 level, int32 count) {
    store().UpdateArtifact(type, static_cast<int16>(level), count);
  }
  static const AbilityLevelData* chances() {
    return &tables().GetArtifactAbilityData(AbilityType::ARTIFACT_ENHANCEMENT_PROB);
  }
  static void drawn(Change& change) {
    change.quest(AchievementDataId::REPEAT_DRAW_ARTIFACT).tutorial(TutorialQuestType::ARTIFACT);
  }
  static void raised(Change& change) {
    change.quest(AchievementDataId::PERMANENT_ENHANCE_ARTIFACT).recount();
    player().checkAchievementRepeatCount(AchievementDataId::EVENT_MASTERY_ARTIFACT);
  }
  static constexpr auto shop = ShopType::SHOP_ARTIFACT_DRAW;
  static constexpr auto full = "TEXT_ALL_ARTIFACT_MAX_LEVEL";
  static constexpr auto maximum = SystemMsgType::LEVEL_UP_ARTIFACT;
  static constexpr auto title = TitleGroup::ARTIFACT;
  static constexpr auto& tried = Player::OnArtifactLevelUpChanged;
  static constexpr auto& changed = Player::OnArtifactChanged;
};
struct Liandans {
  static auto rows() { return tables().GetLiandanInfoDatas(); }
  static auto find(AbilityType type) { return store().GetLiandan(type); }
  static void add(AbilityType type) {
    store().AddLiandan(std::make_shared<LiandanProperty>(
        LiandanProperty{player().UserNo(), static_cast<uint8>(type), 0, 1}));
  }
  static void set(AbilityType type, int32 level, int32 count) {
    store().UpdateLiandan(type, static_cast<int16>(level), count);
  }
  static const AbilityLevelData* chances() {
    return &tables().GetLiandanAbilityData(AbilityType::LIANDAN_ENHANCEMENT_PROB);
  }
  static void drawn(Change&) {}
  static void raised(Change& change) { change.recount(); }
  static constexpr auto shop = ShopType::SHOP_LIANDAN_DRAW;
  static constexpr auto full = "TEXT_ALL_LIANDAN_MAX_LEVEL";
  static constexpr auto maximum = SystemMsgType::LEVEL_UP_LIANDAN;
  static constexpr auto title = TitleGroup::LIANDAN;
  static constexpr auto& tried = Player::OnLiandanLevelUpChanged;
  static constexpr auto& changed = Player::OnLiandanChanged;
};

template <class Kind>
bool isFull() {
  return allAtMaximum(Kind::rows(), [](auto& row) { return Kind::find(row.AbilityType); });
}

// Returns something from the box that the player can still use, or null.
template <class Kind>
const ArtifactInfoData* roll(int32 box) {
  for (int32 rolls = isFull<Kind>() ? 0 : mostRolls; rolls > 0; --rolls) {
    auto found = CalcRandombox(tables(), box, chance());
    auto* row =
        found.empty() ? nullptr : Kind::rows().first([&](auto& info) { return info.DataId == found[0].Id; });
    if (row && levelOf(Kind::find(row->AbilityType)) < row->MaxLevel) return row;
  }
  return nullptr;
}

// Takes the price and draws artifacts or pills. Returns the ids of the things that were drawn. `paid` is
// called after the payment.
template <class Kind>
std::vector<int32> draw(int32 shopId, const Price& price, auto&& paid) {
  std::vector<int32> drawn;
  const ShopData* shop = tables().GetShopData(Kind::shop, shopId);
  if (isFull<Kind>()) {
    toast(Kind::full);
    return drawn;
  }
  Change change;
  if (!shop || !change.pay(price)) return drawn;
  paid();
  for (int64 left = whole(shop->Reward.Value); left > 0; --left) {
    const ArtifactInfoData* row = roll<Kind>(shop->Reward.DataId);
    if (!row) break;
    if (auto own = Kind::find(row->AbilityType))
      Kind::set(row->AbilityType, own->Level, own->Count + 1);
    else
      Kind::add(row->AbilityType);
    drawn.push_back(row->DataId);
    Kind::drawn(change);
  }
  change.raise(Kind::changed);
  return drawn;
}

template <class Kind>
const ArtifactInfoData* infoOf(AbilityType type) {
  return Kind::rows().first([&](auto& row) { return row.AbilityType == type; });
}

template <class Kind>
void levelUp(AbilityType type, int32 tries) {
  auto own = Kind::find(type);
  const ArtifactInfoData* row = infoOf<Kind>(type);
  if (!own || !row) return;
  Change change;
  for (; tries > 0 && own->Count > 0 && own->Level < row->MaxLevel; --tries) {
    const bool succeeded = succeeds(Kind::chances(), own->Level);
    Kind::set(type, own->Level + succeeded, own->Count - 1);
    change.report(Kind::tried, succeeded).raise(Kind::changed);
    if (!succeeded) continue;
    Kind::raised(change);
    if (own->Level == row->MaxLevel) announceMaximum(Kind::maximum, static_cast<int32>(type));
  }
  change.title(Kind::title);
}

// Returns how many copies can be sold.
int32 sparesOf(const auto& own, const auto* row) {
  return own && row && own->Level >= row->MaxLevel ? own->Count : 0;
}

const AbilityLevelData* emblemValues(EmblemClassType classType, AbilityType ability) {
  return classType == EmblemClassType::NORMAL ? tables().GetEmblemAbilityData(ability)
                                              : tables().GetEmblemAdvancedAbilityData(ability);
}
const AbilityLevelData* emblemChances(EmblemClassType classType) {
  return emblemValues(classType, AbilityType::EMBLEM_ENHANCEMENT_PROB);
}

// Returns an emblem from the box that the player can still use, or null if there is none.
const EmblemInfoData* rollEmblem(EmblemClassType classType, EmblemType type, int32 box) {
  for (int32 rolls = mostRolls; rolls > 0; --rolls) {
    auto found = CalcRandombox(tables(), box, chance());
    auto* row = found.empty() ? nullptr : tables().GetEmblemInfoData(classType, type, found[0].Id);
    if (row && levelOf(store().GetEmblem(classType, type, row->Id)) < row->MaxLevel) return row;
  }
  return nullptr;
}

}  // namespace

CopyStep artifactStep(const ArtifactInfoData& artifact) {
  return stepOf(Artifacts::find(artifact.AbilityType), artifact.MaxLevel,
                &tables().GetArtifactAbilityData(artifact.AbilityType), Artifacts::chances());
}

CopyStep liandanStep(const ArtifactInfoData& liandan) {
  return stepOf(Liandans::find(liandan.AbilityType), liandan.MaxLevel,
                &tables().GetLiandanAbilityData(liandan.AbilityType), Liandans::chances());
}

CopyStep emblemStep(const EmblemInfoData& emblem) {
  return stepOf(store().GetEmblem(emblem.ClassType, emblem.Type, emblem.Id), emblem.MaxLevel,
                emblemValues(emblem.ClassType, emblem.AbilityType), emblemChances(emblem.ClassType),
                emblem.AbilityRatio);
}

int32 ringCount(int32 ringId) {
  auto ring = store().GetRing(ringId);
  return ring ? ring->Count : 0;
}

RingStep ringStep(const RingCollectionData& collection) {
  RingStep step{.level = levelOf(store().GetRingCollection(collection.Id))};
  const auto* now = tables().GetRingCollectionAbilityData(collection.Id, step.level);
  const auto* next = step.level < collection.MaxLevel
                         ? tables().GetRingCollectionAbilityData(collection.Id, step.level + 1)
                         : nullptr;
  if (now) step.value = now->AbilityValue;
  if (next) step.next = next->AbilityValue;
  if (const auto* asked = next ? next : now) {
    step.rings = asked->RingIdList;
    step.needed = asked->RequiredCount;
  }
  return step;
}

bool RingStep::canTake() const {
  return next && std::ranges::all_of(rings, [this](int32 ring) { return ringCount(ring) >= needed; });
}

Price PlayerArtifacts::GetArtifactDrawPrice(int32 shopId) const {
  const ShopData* shop = tables().GetShopData(Artifacts::shop, shopId);
  double discount = player().GetVipBenefits(AbilityType::ARTIFACT_DRAW_COST_DOWN);
  return shop ? diamonds(whole((1 - discount) * shop->PriceValue)) : Price();
}

std::vector<int32> PlayerArtifacts::DrawArtifact(int32 shopId) {
  const Price price = GetArtifactDrawPrice(shopId);
  const int64 before = account().Diamond;
  return draw<Artifacts>(shopId, price, [&] {
    player().PushClientLoggingData(ClientLoggingType::CD_Consume_Dia_Check, ClientLoggingSubType::CD_DAF,
                                   shopId, before, account().Diamond, whole(price.amount));
  });
}
void PlayerArtifacts::LevelUpArtifact(AbilityType type, int32 repeatCount) {
  levelUp<Artifacts>(type, repeatCount);
}
bool PlayerArtifacts::IsAllArtifactMaxLevel() const { return isFull<Artifacts>(); }

bool PlayerArtifacts::ExtractArtifact(AbilityType type) {
  auto own = store().GetArtifact(type);
  const ArtifactInfoData* row = infoOf<Artifacts>(type);
  const int32 spares = sparesOf(own, row);
  if (spares < 1) return false;
  Change change;
  double discount = player().GetVipBenefits(AbilityType::ARTIFACT_DRAW_COST_DOWN);
  auto each = static_cast<double>(pieceValue(tables().GetShopData(Artifacts::shop, 1)));
  int64 value = whole((1 - discount) * each) * spares;
  store().UpdateArtifact(type, own->Level, 0);
  player().GiveReward(ItemType::DIAMOND, 0, static_cast<double>(value), true);
  ClientLogging::Send(formatText("AD, EXAF, val:{0}, cur:{1}, id:{2}, count:{3}", value, account().Diamond,
                                 row->DataId, spares),
                      ClientLoggingType::AD_Extraction_Artifact, spares, value, player().GetVipPoint());
  change.raise(Player::OnArtifactChanged);
  return true;
}

Price PlayerArtifacts::GetLiandanDrawPrice(int32 shopId) const {
  const ShopData* shop = tables().GetShopData(Liandans::shop, shopId);
  return shop ? groceries(shop->PriceDataId, shop->PriceValue) : Price();
}

std::vector<int32> PlayerArtifacts::DrawLiandan(int32 shopId) {
  const Price price = GetLiandanDrawPrice(shopId);
  return draw<Liandans>(shopId, price, [&] {
    audit("CG, DLND, val:{0}, cur:{1}, id:{2}", -price.amount, price.owned(), price.itemId);
  });
}
void PlayerArtifacts::LevelUpLiandan(AbilityType type, int32 repeatCount) {
  levelUp<Liandans>(type, repeatCount);
}
bool PlayerArtifacts::IsAllLiandanMaxLevel() const { return isFull<Liandans>(); }

bool PlayerArtifacts::ExtractionLiandan(AbilityType type) {
  auto own = store().GetLiandan(type);
  const ArtifactInfoData* row = infoOf<Liandans>(type);
  const ShopData* shop = tables().GetShopData(Liandans::shop, 1);
  const int32 spares = sparesOf(own, row);
  if (spares < 1 || !shop) return false;
  Change change;
  RewardData reward{shop->PriceType, shop->PriceDataId, static_cast<double>(pieceValue(shop) * spares)};
  store().UpdateLiandan(type, own->Level, 0);
  player().GiveReward(reward.ItemType, reward.DataId, reward.Value, true);
  if (reward.ItemType == ItemType::GROCERY)
    audit("AG, EXLND, val:{0}, cur:{1}, id:{2}, count:{3}", reward.Value,
          player().GetItemCount(reward.DataId), row->DataId, spares);
  change.raise(Player::OnLiandanChanged);
  return true;
}

bool PlayerArtifacts::IsAllEmblemMaxLevel(EmblemClassType classType, EmblemType type) const {
  return allAtMaximum(tables().GetEmblemInfoDatas(classType, type),
                      [&](auto& row) { return store().GetEmblem(classType, type, row.Id); });
}

RewardData PlayerArtifacts::DrawEmblem(EmblemClassType classType, EmblemType type, int32 shopId,
                                       int32 count) {
  RewardData last;
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_EMBLEM, shopId);
  const Price price = shop ? player().GetShopPrice(*shop) : Price();
  std::map<int32, int32> copies;
  Change change;
  for (int32 draws = count; draws > 0 && price.currency != ItemType::NONE; --draws) {
    if (IsAllEmblemMaxLevel(classType, type)) {
      toast("TEXT_ALL_EMBLEM_MAX_LEVEL");
      break;
    }
    const EmblemInfoData* row = rollEmblem(classType, type, shop->Reward.DataId);
    const int64 before = account().Diamond;
    if (!row || !change.pay(price)) break;
    if (price.currency == ItemType::DIAMOND)
      player().PushClientLoggingData(ClientLoggingType::CD_Consume_Dia_Check, ClientLoggingSubType::CD_DEB,
                                     shopId, before, account().Diamond, shop->PriceValue);
    if (store().GetEmblem(classType, type, row->Id))
      store().UpdateEmblem(classType, type, row->Id, store().GetEmblem(classType, type, row->Id)->Level, 1,
                           false);
    else
      store().AddEmblem(std::make_shared<EmblemProperty>(
          EmblemProperty{player().UserNo(), static_cast<uint8>(classType), static_cast<uint8>(type),
                         static_cast<int16>(row->Id), 0, 1}));
    ++copies[row->Id];
    last = {ItemType::EMBLEM, row->Id, 1};
  }
  for (const auto& [id, number] : copies) {
    const std::string name = GetText(tables().GetEmblemInfoData(classType, type, id)->NameAlias);
    Popup::Notification(GetText("TEXT_GETTING_ITEM_VALUE", name, number), 0.5, true);
  }
  return last;
}

bool PlayerArtifacts::LevelUpEmblem(EmblemClassType classType, EmblemType type, int32 id) {
  auto own = store().GetEmblem(classType, type, id);
  const EmblemInfoData* row = tables().GetEmblemInfoData(classType, type, id);
  if (!own || !row || own->Count < 1 || own->Level >= row->MaxLevel) return false;
  const bool normal = classType == EmblemClassType::NORMAL;
  const bool succeeded = succeeds(emblemChances(classType), own->Level);
  const int32 level = std::max(own->Level + (succeeded ? 1 : -1), 0);
  store().UpdateEmblem(classType, type, id, static_cast<int16>(level), own->Count - 1, true);
  Change change;
  if (succeeded && level == row->MaxLevel)
    announceMaximum(normal ? SystemMsgType::LEVEL_UP_EMBLEM : SystemMsgType::LEVEL_UP_EMBLEM_ADVANCED, id,
                    static_cast<int64>(type));
  if (succeeded && level % 5 == 0) change.upload();
  change.recount()
      .title(normal ? TitleGroup::EMBLEM : TitleGroup::EMBLEM_2)
      .raise(Player::OnEmblemLevelChanged);
  return succeeded;
}

bool PlayerArtifacts::ExtractionEmblem(EmblemClassType classType, EmblemType type, int32 id) {
  auto own = store().GetEmblem(classType, type, id);
  const EmblemInfoData* row = tables().GetEmblemInfoData(classType, type, id);
  const ShopData* shop = row ? tables().GetShopData(ShopType::SHOP_EMBLEM, row->ShopId) : nullptr;
  const int32 spares = sparesOf(own, row);
  if (spares < 1 || !shop) return false;
  Change change;
  const int64 value = int64{shop->PriceValue} * spares;
  store().UpdateEmblem(classType, type, id, own->Level, 0, true);
  player().GiveReward(shop->PriceType, shop->PriceDataId, static_cast<double>(value), true);
  if (shop->PriceType == ItemType::GROCERY)
    audit("AG, EXEB, dataId:{0}, val:{1}, cur:{2}, type:{3}, id:{4}, count:{5}", shop->PriceDataId, value,
          player().GetItemCount(shop->PriceDataId), type, id, spares);
  else
    ClientLogging::Send(formatText("AD, EXEB, val:{0}, cur:{1}, type:{2}, id:{3}, count:{4}", value,
                                   account().Diamond, type, id, spares),
                        ClientLoggingType::AD_Extraction_Emblem, spares, value);
  change.raise(Player::OnEmblemChanged);
  return true;
}

RewardData PlayerArtifacts::DrawRing(int32 shopId, int32 count) {
  RewardData last;
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_RING, shopId);
  const Price price = shop ? player().GetShopPrice(*shop) : Price();
  if (price.currency == ItemType::NONE) return last;
  Change change;
  const int64 before = account().Diamond;
  int32 draws = 0;
  for (; draws < count && change.pay(price); ++draws)
    for (const RandomRewardData& found : CalcRandombox(tables(), shop->Reward.DataId, chance())) {
      last = {found.RewardType, found.Id, found.ValueMin};
      if (store().GetRing(found.Id))
        store().UpdateRing(found.Id, 1, false);
      else
        store().AddRing(std::make_shared<RingProperty>(RingProperty{player().UserNo(), found.Id, 1}));
      player().ShowItemAcquisitionNotification(last);
    }
  if (int64 spent = before - account().Diamond; spent > 0)
    player().PushClientLoggingData(ClientLoggingType::CD_Consume_Dia_Check, ClientLoggingSubType::CD_DRC,
                                   shopId, before, account().Diamond, spent);
  if (draws > 0)
    change.tutorial(TutorialQuestType::ORB_DRAW).quest(AchievementDataId::PERMANENT_DRAW_RING, draws);
  return last;
}

bool PlayerArtifacts::LevelUpRing(int32 id) {
  const RingCollectionData* row = tables().GetRingCollectionData(id);
  const RingStep step = row ? ringStep(*row) : RingStep();
  if (!step.canTake()) return false;
  for (int32 ring : step.rings) store().UpdateRing(ring, -step.needed, false);
  if (const int32 level = step.level + 1; store().GetRingCollection(id)) {
    store().UpdateRingCollection(id, static_cast<int16>(level));
    if (level == row->MaxLevel) announceMaximum(SystemMsgType::LEVEL_UP_RING_COLLECTIONC, id, level);
  } else {
    store().AddRingCollection(
        std::make_shared<RingCollectionProperty>(RingCollectionProperty{player().UserNo(), id, 1}));
  }
  toast("TEXT_RING_COLLECTION_LEVEL_UP");
  Change()
      .recount()
      .title(TitleGroup::RING_COLLECTION)
      .tutorial(TutorialQuestType::ORB_LEVELUP)
      .raise(Player::OnRingChanged);
  return true;
}

void PlayerArtifacts::ExtractRingCost() {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_RING, 1);
  if (!shop || !IsAllRingCollectionMaxLevel()) return;
  int64 count = 0;
  for (const RingData& row : tables().GetRingDatas())
    if (auto ring = store().GetRing(row.DataId); ring && ring->Count > 0) {
      count += ring->Count;
      store().UpdateRing(row.DataId, 0, true);
    }
  if (count < 1) return;
  Change change;
  const int64 value = count * shop->PriceValue;
  player().GiveReward(ItemType::DIAMOND, 0, static_cast<double>(value), true);
  audit("AD, EXRC, val:{0}, cur:{1}, count:{2}", value, account().Diamond, count);
  change.raise(Player::OnRingChanged);
}

bool PlayerArtifacts::IsAllRingCollectionMaxLevel() const {
  return allAtMaximum(tables().GetRingCollections(),
                      [](auto& row) { return store().GetRingCollection(row.Id); });
}
