#include "ui/main/Navigation.h"

#include <algorithm>

#include "app/DataGame.h"
#include "app/Popup.h"
#include "battle/Battle.h"

namespace {

struct Way {
  TutorialQuestType first, last;
  Menu menu;
};
using enum TutorialQuestType;

// Ranges of quest types, both ends included.
constexpr Way ways[] = {
    {LEVEL, TRAINING, Menu::Character},
    {DRAW_SKILL, DRAW_EQUIPMENT, Menu::Shop},
    {WEAPON, SKILL, Menu::Character},
    {AD_BUFF, AD_BUFF, Menu::Buffs},
    {MY_INFO, MY_INFO, Menu::MyInfo},
    {MEDAL, PET, Menu::Character},
    {TERRITORY, TERRITORY, Menu::Territory},
    {TOWER, RAID, Menu::Challenge},
    {MONSTER_RACE, FOLLOWER, Menu::Contents},
    {DUEL, PROMOTION, Menu::Challenge},
    {FATE_MODIFICATION, RING, Menu::Character},
    {ACCESSORY_RING, ACCESSORY_EARRING, Menu::Shop},
    {DIMENSION_SWORD, AWAKENING_JEWEL, Menu::Character},
    {GUILD, GUILD, Menu::Guild},
    {VORN_SHOP, VORN_SHOP, Menu::VornShop},
    {RELIC_WAR, RELIC_WAR, Menu::Guild},
    {RANDOM_CARD, RANDOM_CARD, Menu::Contents},
    {PASSIVE_SKILL, PASSIVE_SKILL, Menu::Character},
    {DRAW_WEAPON, DRAW_ARMOR, Menu::Shop},
    {ORB_DRAW, MEDAL_CRITICAL_RESIST, Menu::Character},
    {DRAW_ACCESSORY_RING, DRAW_ACCESSORY_EARRING, Menu::Shop},
    {ENHANCE_ACCESSORY_RING, ENHANCE_ACCESSORY_EARRING, Menu::Character},
    {TERRITORY_BUILD, TERRITORY_LEVELUP, Menu::Territory},
    {SKILL_EQUIP, AWAKENING_ELIXIR_2, Menu::Character},
    {AWAKENING_BAGUA, AWAKENING_BAGUA, Menu::Character},
};

}  // namespace

Menu menuOf(TutorialQuestType quest) {
  auto way =
      std::ranges::find_if(ways, [quest](const Way& way) { return way.first <= quest && quest <= way.last; });
  return way == std::end(ways) ? Menu::None : way->menu;
}

bool mayOpenMenu() {
  BattleContentsType mode = Battle::Instance->BattleContentsType();
  if (mode == BattleContentsType::LEAGUE || mode == BattleContentsType::HUNTING) return true;
  Popup::Notification(GetText("TEXT_CANNOT_USE_CONTENTS_DURING_BATTLE_CHALLENGE"));
  return false;
}
