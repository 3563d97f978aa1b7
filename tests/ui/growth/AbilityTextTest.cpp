#include "support/RunningGame.h"
#include "ui/shared/AbilityText.h"

namespace {

TEST(AbilityText, followsItsFormat) {
  constexpr auto DAMAGE = AbilityType::DAMAGE, GOLD = AbilityType::GOLD;
  using enum AbilityFormulaType;
  using enum AbilityFormat::Percent;
  RunningGame game;
  game->logIn();
  const struct {
    AbilityInfo bonus;
    AbilityFormat format;
    std::optional<double> next;
    const char* text;
  } cases[] = {{{DAMAGE, SUM, 1500}, {}, {}, "Damage + 1500"},
               {{DAMAGE, MULTIPLY, 0.1 + 0.2}, {}, {}, "Damage + 0.3%"},
               {{DAMAGE, SUM, 5}, {.percent = Always}, {}, "Damage + 5%"},
               {{GOLD, SUM, 5}, {.sign = "", .percent = Never}, {}, "Gold 5"},
               {{GOLD, SUM, 0}, {.line = "{1}", .step = "{0} > {1}"}, 3, "0% > + 3%"},
               {{DAMAGE, AMPLIFIER_2, 1.5},
                {.number = "N2", .step = "{0} > {1}"},
                2.25,
                "Damage Boost II + 1.50% > + 2.25%"},
               {{GOLD, AMPLIFIER, 3}, {.line = "({3}) {2}"}, {}, "(Boost) Gold"}};
  for (const auto& [bonus, format, next, text] : cases) EXPECT_EQ(abilityText(bonus, format, next), text);
}

}  // namespace
