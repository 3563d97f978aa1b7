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
    {{Menu::Character, "GROWTH_LEVEL", "UI_Common/chart"},
     {LEVEL, LEVEL_STR, LEVEL_HP, LEVEL_DEX, LEVEL_INT}},
    {{Menu::Character, "GROWTH_REINFORCEMENT", "UI_Common/hammer", "REINFORCEMENT"},
     {REINFORCEMENT, REINFORCEMENT_DAMAGE, REINFORCEMENT_HP, REINFORCEMENT_CRITICAL}},
    {{Menu::Character, "GROWTH_TRAINING", "UI_Common/target", "TRAINING"},
     {TRAINING},
     {Dot::HERO_TRAINING_AVAILABLE}},
    {{Menu::Character, "GROWTH_MASTERY", "UI_Common/book", "MASTERY"}, {MASTERY}, {Dot::MASTERY_AVAILABLE}},
    {{Menu::Character, "GROWTH_MEDAL", "UI_Kit/Medal_1", "MEDAL"},
     {MEDAL, MEDAL_DAMAGE, MEDAL_HP, MEDAL_CRITICAL_DAMAGE, MEDAL_SKILL_DAMAGE, MEDAL_DEFENSE,
      MEDAL_ATTACK_SPEED, MEDAL_CRITICAL_RESIST},
     {Dot::MEDAL_PROMOTION_AVAILABLE}},
    {{Menu::Character, "GROWTH_PET", "UI_Common/paw", "PET"}, {PET}, {Dot::PET_AVAILABLE}},
    {{Menu::Character, "GROWTH_FATE_MODIFICATION", "UI_Common/dice", "FATE_MODIFICATION"},
     {FATE_MODIFICATION},
     {Dot::ASSIST_OPTION_OPEN}},
    {{Menu::Character, "GROWTH_ARTIFACT", "UI_Common/vase", "ARTIFACT"},
     {ARTIFACT},
     {Dot::ARTIFACT_ENHANCEMENT_AVAILABLE}},
    {{Menu::Character, "GROWTH_TATTOO", "UI_Tattoo/BlackRuneBlue_DAMAGE", "TATTOO"},
     {TATTOO},
     {Dot::TATTOO_AVAILABLE}},
    {{Menu::Character, "GROWTH_ELIXIR", "UI_Common/potion", "ELIXIR"},
     {ELIXIR},
     {Dot::ELIXIR_LEVEL_UP_AVAILABLE}},
    {{Menu::Character, "GROWTH_BAUGA", "UI_Common/star", "BAGUA"}, {BAGUA}, {Dot::BAGUA_OPEN}},
    {{Menu::Character, "GROWTH_RING", "UI_Ring/ring_23", "RING"},
     {RING, ORB_DRAW, ORB_LEVELUP},
     {Dot::RING_COLLECTION_OPEN}},
    {{Menu::Character, "GROWTH_DIMENSION_SWORD", "UI_Common/swords", "DIMENSION_SWORD"},
     {DIMENSION_SWORD},
     {Dot::DIMENSION_SWORD_OPEN}},
    {{Menu::Character, "GROWTH_EMBLEM", "UI_Emblem/FIRE_1", "EMBLEM"}, {}},
    {{Menu::Character, "GROWTH_HERO_PASSIVE", "UI_Common/bolt", "HERO_PASSIVE"}, {HERO_PASSIVE}},
    {{Menu::Character, "EQUIPMENT_EQUIPMENT", "UI_Common/sword"}, {WEAPON, SHIELD, HELMET, ARMOR}},
    {{Menu::Character, "EQUIPMENT_ACCESSORY", "UI_Common/ring", "ACCESSORY"},
     {ENHANCE_ACCESSORY_RING, ENHANCE_ACCESSORY_NECKLACE, ENHANCE_ACCESSORY_EARRING}},
    {{Menu::Character, "EQUIPMENT_COLLECTION", "UI_Common/chest"}, {EQUIPMENT_COLLECTION}},
    {{Menu::Character, "EQUIPMENT_COSTUME", "UI_Common/cape"}, {}},
    {{Menu::Character, "SKILL"}, {}, {Dot::SKILL_SLOT_OPEN}},
    {{Menu::Character, "SKILL_SKILL"}, {SKILL, SKILL_EQUIP, SKILL_TRANSCEND}},
    {{Menu::Character, "SKILL_PASSIVE_SKILL"}, {PASSIVE_SKILL}},
    {{Menu::Character, "SKILL_COLLECTION", "UI_Common/scroll"}, {SKILL_COLLECTION}},
    {{Menu::Character, "AWAKENING_MEDAL_2", "UI_DivineBeast/DAMAGE_bronze", "DUNGEON_3"},
     {AWAKENING_MEDAL_2}},
    {{Menu::Character, "AWAKENING_FATE_MODIFICATION_2", "UI_Common/dice", "DEVILS_WORLD"}, {}},
    {{Menu::Character, "AWAKENING_TATTOO_2", "UI_Rune/rune_2_3", "RAID_2"}, {AWAKENING_TATTOO_2}},
    {{Menu::Character, "AWAKENING_EMBLEM_2", "UI_Emblem2/HOLY_2", "EMBLEM_2"}, {}},
    {{Menu::Character, "AWAKENING_JEWEL", "UI_Jewel/jewel_RUBY", "JEWEL_OPEN"}, {AWAKENING_JEWEL}},
    {{Menu::Character, "AWAKENING_LIANDAN", "UI_Liandan/liandan_4", "DIMENSION_PLUNDER"},
     {AWAKENING_LIANDAN}},
    {{Menu::Character, "AWAKENING_ELIXIR_2", "UI_HeartOfMagma/heart_DAMAGE", "ELIXIR_2"},
     {AWAKENING_ELIXIR_2}},
    {{Menu::Character, "AWAKENING_BAGUA", "UI_CommonIcon/ItemIcon_Star_Purple", "BAGUA_2"},
     {AWAKENING_BAGUA}},
    {{Menu::None, "CHARACTER_TITLE", "UI_Common/crown", "CHARACTER_TITLE"}, {}},  // a window of its own
    {{Menu::Shop, "SHOP_SUMMON"},
     {DRAW_SKILL, DRAW_EQUIPMENT, ACCESSORY_RING, ACCESSORY_NECKLACE, ACCESSORY_EARRING, DRAW_WEAPON,
      DRAW_SHIELD, DRAW_HELMET, DRAW_ARMOR, DRAW_ACCESSORY_RING, DRAW_ACCESSORY_NECKLACE,
      DRAW_ACCESSORY_EARRING}},
    {{Menu::Challenge, "CHALLENGE_WORLD_BOSS"}, {}, {Dot::WORLD_BOSS_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DIMENSION_PLUNDER"}, {}, {Dot::DIMENSION_PLUNDER_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_TOWER", "UI_Common/castle", "TOWER"},
     {TOWER},
     {Dot::TOWER_FREE_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DUNGEON", "UI_Common/key", "DUNGEON"}, {DUNGEON}},
    {{Menu::Challenge, "CHALLENGE_RAID", "UI_Common/flame", "RAID"}, {RAID}, {Dot::RAID_FREE_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DUEL", "UI_Common/swords", "DUEL"},
     {DUEL},
     {Dot::DUEL_FREE_QUOTA_REMAINED}},
    {{Menu::Challenge, "CHALLENGE_DEVILS_WORLD", "UI_Common/demon", "DEVILS_WORLD"}, {}},
    {{Menu::Challenge, "CHALLENGE_PROMOTION", "UI_Common/crown", "PROMOTION"}, {PROMOTION}},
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
