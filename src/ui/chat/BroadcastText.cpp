#include "ui/chat/BroadcastText.h"

#include <optional>

#include "app/GameRules.h"
#include "app/Items.h"
#include "player/PlayerAccess.h"
#include "ui/guild/GuildTexts.h"

namespace {

// The names that a news text can use for the item or achievement that it is about.
struct Subject {
  std::string name = {}, ability = {}, kind = {};
  std::optional<ItemGrade> grade = {};  // none: use the grade of the news
};
using Found = std::optional<Subject>;

template <class Row>
Found subjectOf(const Row* row) {
  if (!row) return std::nullopt;
  Subject subject;
  if constexpr (requires { row->NameAlias; })
    subject.name = GetText(row->NameAlias);
  else
    subject.ability = GetText("TEXT_ABILITY_" + nameOf(row->AbilityType));
  if constexpr (requires { row->Grade; }) subject.grade = row->Grade;
  if constexpr (std::is_same_v<Row, EmblemInfoData> || std::is_same_v<Row, DimensionSwordInfoData>)
    subject.kind = GetText("TEXT_" + nameOf(row->Type));
  return subject;
}

template <class Rows>
Found byAbility(Rows rows, const Chat& news) {
  return subjectOf(
      rows.first([&](auto& row) { return row.AbilityType == static_cast<AbilityType>(news.DataId); }));
}

int32 numberOf(const Chat& news) { return static_cast<int32>(news.Value); }

Found nothing(const Chat&) { return Subject(); }
Found equipment(const Chat& news) { return subjectOf(tables().GetEquipmentData(news.DataId)); }
template <SkillType type>
Found skill(const Chat& news) {
  return subjectOf(tables().GetSkillData(type, CreatureType::KNIGHT, news.DataId));
}
template <TattooType type>
Found tattoo(const Chat& news) {
  return subjectOf(tables().GetTattooData(type, news.DataId));
}
template <BaguaType type>
Found bagua(const Chat& news) {
  Found found = subjectOf(tables().GetBaguaData(type, numberOf(news), news.DataId));
  if (found) found->kind = GetBaugaPageName(type, numberOf(news));
  return found;
}
Found baguaPage(const Chat& news) {
  return Subject{.kind = GetBaugaPageName(BaguaType::NORMAL, numberOf(news))};
}
Found assist(const Chat& news) {
  return subjectOf(tables().GetAssistOptionData(AssistOptType::NORMAL, news.DataId));
}
template <MedalType type>
Found medal(const Chat& news) {
  return byAbility(tables().GetMedalInfoDatas(type), news);
}
Found artifact(const Chat& news) { return byAbility(tables().GetArtifactInfoDatas(), news); }
Found liandan(const Chat& news) { return byAbility(tables().GetLiandanInfoDatas(), news); }
template <ElixirType type>
Found elixir(const Chat& news) {
  return subjectOf(
      tables().GetElixirInfoData(type, CreatureType::KNIGHT, static_cast<AbilityType>(news.DataId)));
}
Found rings(const Chat& news) { return subjectOf(tables().GetRingCollectionData(news.DataId)); }
Found sword(const Chat& news) {
  return subjectOf(
      tables().GetDimensionSwordInfoData(static_cast<DimensionSwordType>(news.Value), news.DataId));
}
template <EmblemClassType type>
Found emblem(const Chat& news) {
  return subjectOf(tables().GetEmblemInfoData(type, static_cast<EmblemType>(news.Value), news.DataId));
}
Found league(const Chat& news) { return subjectOf(tables().GetLeagueByDataId(news.DataId)); }
Found building(const Chat& news) { return subjectOf(tables().GetTerritoryData(news.DataId, numberOf(news))); }
Found worldBoss(const Chat& news) {
  return subjectOf(tables().GetWorldBossData(news.DataId)).value_or(Subject());
}
Found heroPassive(const Chat& news) { return subjectOf(tables().GetHeroPassiveData(1, news.DataId)); }

enum Value { None, Who, Class, Name, Ability, Kind, Number, Amount };

struct Broadcast {
  SystemMsgType type;
  Found (*find)(const Chat&);
  std::array<Value, 4> values;  // the values of its text, in their order
};

using enum SystemMsgType;
constexpr Broadcast broadcasts[] = {
    {ACQUIRE_UPPER_EQUIPMENT, equipment, {Who, Class, Name}},
    {ACQUIRE_UPPER_SKILL, skill<SkillType::ACTIVE>, {Who, Class, Name}},
    {TRANSCEND_SKILL, skill<SkillType::ACTIVE>, {Who, Class, Name, Number}},
    {ENHANCE_EQUIPMENT, equipment, {Who, Class, Name, Number}},
    {ACHIEVE_UPPER_TATTOO, tattoo<TattooType::NORMAL>, {Who, Class, Ability, Number}},
    {ACHIEVE_UPPER_TATTOO_ADVANCED, tattoo<TattooType::ADVANCED>, {Who, Class, Ability, Number}},
    {ACHIEVE_UPPER_BAGUA, bagua<BaguaType::NORMAL>, {Who, Class, Ability, Kind}},
    {ACHIEVE_UPPER_BAGUA_ADVANCED, bagua<BaguaType::ADVANCED>, {Who, Class, Ability, Kind}},
    {COMPLETE_TATTOO, nothing, {Who, Number}},
    {COMPLETE_TATTOO_ADVANCED, nothing, {Who, Number}},
    {COMPLETE_BAGUA, baguaPage, {Who, Kind}},
    {ACHIEVE_UPPER_ASSIST, assist, {Who, Class, Ability}},
    {ACHIEVE_UPPER_ASSIST_ADVANCED, assist, {Who, Class, Ability}},
    {LEVEL_UP_MEDAL, medal<MedalType::NORMAL>, {Who, Name}},
    {LEVEL_UP_MEDAL_ADVANCED, medal<MedalType::ADVANCED>, {Who, Name}},
    {LEVEL_UP_ARTIFACT, artifact, {Who, Name}},
    {LEVEL_UP_ELIXIR, elixir<ElixirType::NORMAL>, {Who, Name}},
    {LEVEL_UP_ELIXIR_ADVANCED, elixir<ElixirType::ADVANCED>, {Who, Name}},
    {LEVEL_UP_RING_COLLECTIONC, rings, {Who, Name, Number}},
    {LEVEL_UP_DIMENSION_SWORD, sword, {Who, Kind, Name}},
    {LEVEL_UP_EMBLEM, emblem<EmblemClassType::NORMAL>, {Who, Kind, Name}},
    {LEVEL_UP_EMBLEM_ADVANCED, emblem<EmblemClassType::ADVANCED>, {Who, Kind, Name}},
    {ACQUIRE_UPPER_PASSIVE_SKILL, skill<SkillType::PASSIVE>, {Who, Name}},
    {TRANSCEND_PASSIVE_SKILL, skill<SkillType::PASSIVE>, {Who, Name, Number}},
    {ACHIEVE_FIRST_PLACE, league, {Who, Name}},
    {LEVEL_UP_CASTLE, building, {Who, Name}},
    {LEVEL_UP_LIANDAN, liandan, {Who, Name}},
    {WORLD_BOSS_SPAWN, worldBoss, {Name}},
    {WORLD_BOSS_KILL, worldBoss, {Who, Name}},
    {WORLD_BOSS_TOP_DAMAGE, nothing, {Who, Amount}},
    {LEVEL_UP_HERO_PASSIVE, heroPassive, {Who, Name}},
};

std::string written(Value value, const Chat& news, const Subject& subject) {
  switch (value) {
    case Who:
      return foreignText(news.Name);
    case Class:
      return GetItemClassText(subject.grade.value_or(news.ItemGrade));
    case Name:
      return subject.name;
    case Ability:
      return subject.ability;
    case Kind:
      return subject.kind;
    case Number:
      return numberText(news.Value);
    case Amount:
      return numberText(news.Value, "N0");
    case None:
      break;
  }
  return "";
}

std::string aliasOf(const Chat& news) {
  if (news.SystemMsgType == ACQUIRE_UPPER_EQUIPMENT &&
      tables().GetEquipmentData(news.DataId)->EquipmentType >= EquipmentType::RING)
    return "TEXT_SYSTEM_MSG_ACQUIRE_UPPER_ACCESSORY";
  return "TEXT_SYSTEM_MSG_" + nameOf(news.SystemMsgType);
}

}  // namespace

std::string broadcastText(const Chat& news) {
  const Broadcast* kind = std::ranges::find(broadcasts, news.SystemMsgType, &Broadcast::type);
  const Found subject = kind == std::end(broadcasts) ? std::nullopt : kind->find(news);
  if (!subject) return foreignText(news.Content);
  auto value = [&](std::size_t place) { return written(kind->values[place], news, *subject); };
  return GetText(aliasOf(news), value(0), value(1), value(2), value(3));
}
