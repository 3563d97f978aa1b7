// A new player who has won the last stage and has no diamonds. The fight is stopped, so the player gets only
// what the test gives.
#pragma once

#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"
#include "support/RunningGame.h"
#include "widgets/PriceButton.h"

class GrowingHero : public testing::Test {
 protected:
  GrowingHero() {
    game.arrive();
    game->play("stage 899");
    Battle::Instance->node().setActive(false);
    PopupManager::Instance->HideAllPopups();
    player().UpdateMoney(0, -account().Diamond);
    game->tap("btnMainMenu");
  }

  void open(std::string_view tab) {
    game->tap(tab.starts_with("GROWTH") ? "menuObjList/GROWTH" : "menuObjList/AWAKENING");
    game->tap(tab);
  }

  void scrollTo(std::string_view path) {
    Node& wanted = game->await(path);
    for (Node* node = &wanted; node; node = node->parent())
      if (auto* list = node->get<ScrollView>()) list->show(wanted);
  }

  // Returns the price on the button.
  double priceOn(std::string_view button) {
    game->wait(0.1);
    std::string digits = game->await(button).get<PriceButton>()->value->text();
    std::erase(digits, ',');
    return std::stod(digits);
  }
  static double owned(std::string_view goods) {
    return (goods == "DIAMOND" ? diamonds(0) : groceries(goods, 0)).owned();
  }

  // Returns the sum of all bonuses from the source.
  static double gainOf(BonusSource source) {
    double sum = 0;
    forEachBonus(store(), source, [&](AbilityFormulaType, AbilityType, double value) { sum += value; });
    return sum;
  }
  double power() {
    game->wait(0.1);
    return Battle::Instance->GetCharacter()->BattlePower();
  }

  // Repeats the steps until `done` is true. Returns false if that takes more than `atMost` times.
  bool repeat(std::string_view steps, const std::function<bool()>& done, int atMost = 200) {
    for (; atMost > 0 && !done(); --atMost) game->play(steps);
    return done();
  }

  RunningGame game{"--account new"};
};
