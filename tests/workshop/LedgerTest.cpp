#include "player/PlayerAccess.h"
#include "support/RunningGame.h"
#include "workshop/Ledger.h"

TEST(Ledger, tellsWhatCameAndWhatAStepCostAndBrought) {
  RunningGame game("--account mid");
  game.arrive();
  Ledger ledger;
  ledger.close();
  const auto owned = static_cast<double>(account().Diamond);
  game->give("DIAMOND", 50000);
  const double price = player().GetMedalPrice(MedalType::NORMAL, AbilityType::ATTACK_SPEED).amount;
  const Balance before = Balance::now();
  player().LevelUpMedal(MedalType::NORMAL, AbilityType::ATTACK_SPEED, 1);
  ledger.enter("MEDAL", before);

  const auto page = ledger.close();
  EXPECT_EQ(page["goods"]["DIAMOND"], nlohmann::json({50000, price, owned + 50000 - price}));
  EXPECT_EQ(page["systems"]["MEDAL"]["steps"], 1);
  EXPECT_GT(page["systems"]["MEDAL"]["stronger"], 0);
  EXPECT_FALSE(ledger.close().contains("systems"));
}
