#include "app/Amounts.h"

#include "app/DataGame.h"

std::string ToDamageString(double value) {
  bool korean = DataGame::Instance && DataGame::Instance->clientStoredData.Language == Language::KOREAN;
  return ToUnitString(value, korean ? NumberUnits::Korean : NumberUnits::Letters);
}

std::string amountText(double value) { return value < 1e8 ? ToMoneyString(value) : ToDamageString(value); }
