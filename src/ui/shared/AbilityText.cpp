#include "ui/shared/AbilityText.h"

#include "app/Items.h"
#include "base/Format.h"

namespace {

bool isFlat(const AbilityInfo& bonus) {
  return (bonus.Type == AbilityType::DAMAGE || bonus.Type == AbilityType::HP) &&
         bonus.FormulaType <= AbilityFormulaType::SUM;
}

}  // namespace

std::string abilityText(const AbilityInfo& bonus, const AbilityFormat& format, std::optional<double> next) {
  using enum AbilityFormat::Percent;
  const bool percent = format.percent == Always || (format.percent == UnlessFlat && !isFlat(bonus));
  auto written = [&](std::string_view sign, double value) {
    return std::string(sign) + numberText(value, format.number) + (percent ? "%" : "");
  };
  const bool firstStep = next && bonus.Value == 0;
  std::string value = written(firstStep ? "" : format.sign, bonus.Value);
  if (next) value = formatText(format.step, value, written(format.sign, *next));
  return formatText(format.line, GetAbilityText(bonus.Type, bonus.FormulaType), value,
                    GetAbilityText(bonus.Type, AbilityFormulaType::NONE),
                    GetAmplifierText(bonus.FormulaType));
}
