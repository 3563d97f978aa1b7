#include "ui/main/Navigation.h"

#include <algorithm>

#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"

namespace {

using enum TutorialQuestType;
using Dot = NotificationType;

const Way ways[] = {
    {{Menu::Character, "GROWTH"}, {}, {Dot::EQUIPMENT_SUMMON_AVAILABLE}},
    {{Menu::Character, "GROWTH_LEVEL", "chart"}, {LEVEL, LEVEL_STR, LEVEL_HP, LEVEL_DEX, LEVEL_INT}},
    {{Menu::Character, "GROWTH_REINFORCEMENT", "hammer", "REINFORCEMENT"},
     {REINFORCEMENT, REINFORCEMENT_DAMAGE, REINFORCEMENT_HP, REINFORCEMENT_CRITICAL}},
    {{Menu::Character, "GROWTH_TRAINING", "target", "TRAINING"}, {TRAINING}, {Dot::HERO_TRAINING_AVAILABLE}},
    {{Menu::Character, "GROWTH_MASTERY", "book", "MASTERY"}, {MASTERY}, {Dot::MASTERY_AVAILABLE}},
    {{Menu::Character, "GROWTH_MEDAL", "trophy", "MEDAL"},
     {MEDAL, MEDAL_DAMAGE, MEDAL_HP, MEDAL_CRITICAL_DAMAGE, MEDAL_SKILL_DAMAGE, MEDAL_DEFENSE,
      MEDAL_ATTACK_SPEED, MEDAL_CRITICAL_RESIST},
     {Dot::MEDAL_PROMOTION_AVAILABLE}},
    {{Menu::Character, "GROWTH_PET", "paw", "PET"}, {PET}, {Dot::PET_AVAILABLE}},
    {{Menu::Character, "GROWTH_FATE_MODIFICATION", "dice", "FATE_MODIFICATION"},
     {FATE_MODIFICATION},
     {Dot::ASSIST_OPTION_OPEN}},
    {{Menu::Character, "GROWTH_ARTIFACT", "vase", "ARTIFACT"},
     {ARTIFACT},
     {Dot::ARTIFACT_ENHANCEMENT_AVAILABLE}},
    {{Menu::Character, "GROWTH_TATTOO", "rune", "TATTOO"}, {TATTOO}, {Dot::TATTOO_AVAILABLE}},
    {{Menu::Character, "GROWTH_ELIXIR", "potion", "ELIXIR"}, {ELIXIR}, {Dot::ELIXIR_LEVEL_UP_AVAILABLE}},
    {{Menu::Character, "GROWTH_BAUGA", "star", "BAGUA"}, {BAGUA}, {Dot::BAGUA_OPEN}},
    {{Menu::Character, "GROWTH_RING", "orb", "RING"},
     {RING, ORB_DRAW, ORB_LEVELUP},
     {Dot::RING_COLLECTION_OPEN}},
    {{Menu::Character, "GROWTH_DIMENSION_SWORD", "swords", "DIMENSION_SWORD"},
     {DIMENSION_SWORD},
     {Dot::DIMENSION_SWORD_OPEN}},
    {{Menu::Character, "GROWTH_EMBLEM", "flag", "EMBLEM"}, {}},
    {{Menu::Character, "GROWTH_HERO_PASSIVE", "bolt", "HERO_PASSIVE"}, {HERO_PASSIVE}},
    {{Menu::Character, "EQUIPMENT_EQUIPMENT", "armor"}, {WEAPON, SHIELD, HELMET, ARMOR}},
    {{Menu::Character, "EQUIPMENT_ACCESSORY", "ring", "ACCESSORY"},
     {ENHANCE_ACCESSORY_RING, ENHANCE_ACCESSORY_NECKLACE, ENHANCE_ACCESSORY_EARRING}},
    {{Menu::Character, "EQUIPMENT_COLLECTION", "chest"}, {EQUIPMENT_COLLECTION}},
    {{Menu::Character, "EQUIPMENT_COSTUME", "cape"}, {}},
    {{Menu::Character, "SKILL"}, {}, {Dot::SKILL_SLOT_OPEN}},
    {{Menu::Character, "SKILL_SKILL"}, {SKILL, SKILL_EQUIP, SKILL_TRANSCEND}},
    {{Menu::Character, "SKILL_PASSIVE_SKILL"}, {PASSIVE_SKILL}},
    {{Menu::Character, "SKILL_COLLECTION", "scroll"}, {SKILL_COLLECTION}},
    {{Menu::Character, "AWAKENING_MEDAL_2", "egg", "DUNGEON_3"}, {AWAKENING_MEDAL_2}},
    {{Menu::Character, "AWAKENING_FATE_MODIFICATION_2", "dice"}, {}},
    {{Menu::Character, "AWAKENING_TATTOO_2", "rune", "RAID_2"}, {AWAKENING_TATTOO_2}},
    {{Menu::Character, "AWAKENING_EMBLEM_2", "helmet"}, {}},
    {{Menu::Character, "AWAKENING_JEWEL", "gem", "JEWEL_OPEN"}, {AWAKENING_JEWEL}},
    {{Menu::Character, "AWAKENING_LIANDAN", "leaf", "DIMENSION_PLUNDER"}, {AWAKENING_LIANDAN}},
    {{Menu::Character, "AWAKENING_ELIXIR_2", "flame", "ELIXIR_2"}, {AWAKENING_ELIXIR_2}},
    {{Menu::Character, "AWAKENING_BAGUA", "star", "BAGUA_2"}, {AWAKENING_BAGUA}},
    {{Menu::None, "CHARACTER_TITLE", "crown"}, {}},  // a window of its own
    {{Menu::Shop, "SHOP_SUMMON"},
     {DRAW_SKILL, DRAW_EQUIPMENT, ACCESSORY_RING, ACCESSORY_NECKLACE, ACCESSORY_EARRING, DRAW_WEAPON,
      DRAW_SHIELD, DRAW_HELMET, DRAW_ARMOR, DRAW_ACCESSORY_RING, DRAW_ACCESSORY_NECKLACE,
      DRAW_ACCESSORY_EARRING}},
    {{Menu::Challenge, "CHALLENGE_WORLD_BOSS"}, {}, {Dot::WORLD_BOSS_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DIMENSION_PLUNDER"}, {}, {Dot::DIMENSION_PLUNDER_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_TOWER", "castle", "TOWER"}, {TOWER}, {Dot::TOWER_FREE_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DUNGEON", "key", "DUNGEON"}, {DUNGEON}},
    {{Menu::Challenge, "CHALLENGE_RAID", "skull", "RAID"}, {RAID}, {Dot::RAID_FREE_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DUEL", "swords", "DUEL"}, {DUEL}, {Dot::DUEL_FREE_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DEVILS_WORLD", "demon"}, {}},
    {{Menu::Challenge, "CHALLENGE_PROMOTION", "rise", "PROMOTION"}, {PROMOTION}},
    {{Menu::Contents, "CONTENTS_MONSTER_RACE"}, {MONSTER_RACE}},
    {{Menu::Contents, "CONTENTS_FOLLOWER"}, {FOLLOWER}},
    {{Menu::Contents, "CONTENTS_RADOMCARD"}, {RANDOM_CARD}},
    {{Menu::Territory}, {TERRITORY, TERRITORY_BUILD, TERRITORY_LEVELUP, VORN_SHOP}},
    {{Menu::Guild}, {GUILD, RELIC_WAR}},
    {{Menu::MyInfo}, {MY_INFO}},
    {{Menu::Buffs}, {AD_BUFF}},
};

template <class Key>
Destination lookUp(std::vector<Key> Way::*column, Key key, Destination otherwise) {
  for (const Way& way : ways)
    if (std::ranges::count(way.*column, key)) return way.to;
  return otherwise;
}

}  // namespace

const Way& wayTo(std::string_view tab) {
  static const Way nowhere;
  const auto* way = std::ranges::find(ways, tab, [](const Way& way) { return way.to.tab; });
  return way == std::end(ways) ? nowhere : *way;
}

Destination destinationOf(TutorialQuestType quest) { return lookUp(&Way::quests, quest, {}); }
Destination destinationOf(NotificationType dot) { return lookUp(&Way::dots, dot, {Menu::Character}); }

bool mayOpenMenuOrToast() {
  if (allowsMenus(Battle::Instance->BattleContentsType())) return true;
  toast("TEXT_CANNOT_USE_CONTENTS_DURING_BATTLE_CHALLENGE");
  return false;
}

void openPopup(const std::string& name) { PopupManager::Instance->ShowPopup<StackPopup>(name); }

void openOnTop(const std::string& name) {
  PopupManager::Instance->ShowPopup<StackPopup>(name, true, PopupManager::CanvasType::Top);
}

// A button that only opens a window: <button class="OpenPopup" popup="VipPopup"/>
class OpenPopup : public Component {
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "popup") return false;
    node().get<Button>()->clicked = [name = std::string(value)] { openPopup(name); };
    return true;
  }
};
COMPONENT(OpenPopup)
