#include <gtest/gtest.h>

#include "tables/BattleFormula.h"

TEST(BattleFormula, clearsOneGroupAtATime) {
  BattleFormula formula;
  EXPECT_EQ(formula.TrainingSumHp + formula.ArtifactPvpDamage + formula.PetItem + formula.StatHp2, 0);
  auto fill = [&] {
    formula.TrainingSumHp = formula.ArtifactPvpDamage = formula.PetItem = formula.StatHp2 = 1;
  };
  auto left = [&] {
    return std::array{formula.TrainingSumHp, formula.ArtifactPvpDamage, formula.PetItem, formula.StatHp2};
  };
  fill();
  formula.ResetBattleParameter();
  EXPECT_EQ(left(), (std::array{0.0, 1.0, 1.0, 1.0}));
  fill();
  formula.ResetPlayBattleContents();
  EXPECT_EQ(left(), (std::array{1.0, 0.0, 1.0, 1.0}));
  fill();
  formula.ResetAbilityOption();
  EXPECT_EQ(left(), (std::array{1.0, 1.0, 0.0, 1.0}));
}
