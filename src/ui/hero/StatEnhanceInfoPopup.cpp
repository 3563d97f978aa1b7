#include "ui/hero/StatEnhanceInfoPopup.h"

#include <map>

#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/hero/StatRow.h"
#include "ui/main/Navigation.h"
#include "ui/shared/OpenCondition.h"

namespace {

using Source = AbilitySourceType;
using Quest = TutorialQuestType;

struct System {
  const char* icon = "star";
  const char* limit = nullptr;  // the unlocking rule's name, without CONTENTS_LIMIT_FOR_
  Quest shortcut = Quest::NONE;
};

const std::map<Source, System> systems = {
    {Source::GROWTH_LEVEL, {"chart", nullptr, Quest::LEVEL}},
    {Source::GROWTH_REINFORCEMENT, {"hammer", "REINFORCEMENT", Quest::REINFORCEMENT}},
    {Source::GROWTH_TRAINING, {"target", "TRAINING", Quest::TRAINING}},
    {Source::GROWTH_MASTERY, {"book", "MASTERY", Quest::MASTERY}},
    {Source::GROWTH_MEDAL, {"trophy", "MEDAL", Quest::MEDAL}},
    {Source::GROWTH_PET, {"paw", "PET", Quest::PET}},
    {Source::GROWTH_FATE_MODIFICATION, {"dice", "FATE_MODIFICATION", Quest::FATE_MODIFICATION}},
    {Source::GROWTH_ARTIFACT, {"vase", "ARTIFACT", Quest::ARTIFACT}},
    {Source::GROWTH_TATTOO, {"rune", "TATTOO", Quest::TATTOO}},
    {Source::GROWTH_ELIXIR, {"potion", "ELIXIR", Quest::ELIXIR}},
    {Source::GROWTH_BAUGA, {"star", "BAGUA", Quest::BAGUA}},
    {Source::GROWTH_RING, {"orb", "RING", Quest::RING}},
    {Source::GROWTH_DIMENSION_SWORD, {"sword", "DIMENSION_SWORD", Quest::DIMENSION_SWORD}},
    {Source::GROWTH_EMBLEM, {"flag", "EMBLEM"}},
    {Source::GROWTH_HERO_PASSIVE, {"arm", "HERO_PASSIVE", Quest::HERO_PASSIVE}},
    {Source::EQUIPMENT_EQUIPMENT, {"armor", nullptr, Quest::WEAPON}},
    {Source::EQUIPMENT_COLLECTION, {"chest", nullptr, Quest::EQUIPMENT_COLLECTION}},
    {Source::EQUIPMENT_ACCESSORY, {"ring", "ACCESSORY", Quest::ACCESSORY_RING}},
    {Source::EQUIPMENT_COSTUME, {"cape"}},
    {Source::SKILL_COLLECTION, {"scroll", nullptr, Quest::SKILL_COLLECTION}},
    {Source::CHALLENGE_RAID, {"skull", "RAID", Quest::RAID}},
    {Source::CHALLENGE_DUEL, {"swords", "DUEL", Quest::DUEL}},
    {Source::CHALLENGE_PROMOTION, {"rise", "PROMOTION", Quest::PROMOTION}},
    {Source::CHALLENGE_DUNGEON, {"key", "DUNGEON", Quest::DUNGEON}},
    {Source::CHALLENGE_TOWER, {"castle", "TOWER", Quest::TOWER}},
    {Source::CHALLENGE_DEVILS_WORLD, {"demon"}},
    {Source::AWAKENING_FATE_MODIFICATION_2, {"dice"}},
    {Source::AWAKENING_MEDAL_2, {"egg", "DUNGEON_3", Quest::AWAKENING_MEDAL_2}},
    {Source::AWAKENING_TATTOO_2, {"rune", "RAID_2", Quest::AWAKENING_TATTOO_2}},
    {Source::AWAKENING_JEWEL, {"gem", "JEWEL_OPEN", Quest::AWAKENING_JEWEL}},
    {Source::AWAKENING_EMBLEM_2, {"helmet"}},
    {Source::AWAKENING_LIANDAN, {"leaf", "DIMENSION_PLUNDER", Quest::AWAKENING_LIANDAN}},
    {Source::AWAKENING_ELIXIR_2, {"flame", "ELIXIR_2", Quest::AWAKENING_ELIXIR_2}},
    {Source::AWAKENING_BAGUA, {"star", "BAGUA_2", Quest::AWAKENING_BAGUA}},
    {Source::CHARACTER_TITLE, {"crown"}},
};

std::string nameText(Source source) {
  const bool hasOwnText = source == Source::EQUIPMENT_COLLECTION || source == Source::SKILL_COLLECTION ||
                          source == Source::CHARACTER_TITLE;
  return GetText((hasOwnText ? "TEXT_" : "TEXT_SUB_MENU_") + nameOf(source));
}

}  // namespace

void StatEnhanceInfoPopup::Show(AbilityType ability) {
  auto* popup = PopupManager::Instance->ShowPopup<StatEnhanceInfoPopup>("StatEnhanceInfoPopup");
  popup->ability_ = ability;
  popup->dirty();
}

void StatEnhanceInfoPopup::redraw() {
  titleText->setText(GetAbilityText(ability_, AbilityFormulaType::NONE));
  showAbilityIcon(*abilityIcon, ability_);
  itemList.fill(tables().GetStatEnhanceContentList(ability_),
                [](Item& row, const StatEnhanceContent& content) { show(row, content.Source); });
}

void StatEnhanceInfoPopup::show(Item& row, Source source) {
  const System system = systems.contains(source) ? systems.at(source) : System{};
  const int32 opensAt =
      system.limit ? tables().ruleInt(std::string("CONTENTS_LIMIT_FOR_") + system.limit) : 0;
  const bool locked = !isStageReached(opensAt), isTitle = source == Source::CHARACTER_TITLE;
  row.icon->setSprite("UI_Common", system.icon);
  row.name->setText(nameText(source));
  row.icon->node().opacity = row.name->node().opacity = locked ? 0.55f : 1;
  row.mask->setActive(locked);
  if (locked) row.condition->setText(openConditionText(opensAt));
  row.shortCut->node().setActive(!locked && (isTitle || system.shortcut != Quest::NONE));
  row.shortCut->clicked = [isTitle, shortcut = system.shortcut] {
    if (isTitle) return openPopup("CharacterTitlePopup");
    PopupManager::Instance->HideAllPopups();
    player().TriggerTutorialQuestEvent(shortcut);
  };
}

COMPONENT(StatEnhanceInfoPopup)
