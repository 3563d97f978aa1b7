// The flag that other players see beside the player's name.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"

namespace {

// Returns the country's name in the player's language, or the English name from the table if there is no
// text.
std::string countryName(const NationFlagData& country) {
  const std::string alias = "NAME_COUNTRY_" + country.CountryCode;
  return tables().texts().find(alias, Language::ENGLISH) ? GetText(alias) : country.Name;
}

class SelectCountryPopup : public StackPopup {
  ROW(CountryFrame, (Button, button, ""), (Image, icon, "Icon"), (Node, selected, "Selected"))
  ROWS((CountryFrame, itemList))
  PARTS((Label, title, "Window/Title"), (Button, btnSelect))

  void created() override {
    selectedCountry_ = account().CountryCode.str();
    btnSelect->clicked = [this] {
      if (!tables().GetNationFlagData(selectedCountry_)) return toast("TEXT_PLEASE_SELECT_COUNTRY");
      store().UpdateCountryCode(selectedCountry_);
      Hide();
    };
  }

  void redraw() override {
    const NationFlagData* chosen = tables().GetNationFlagData(selectedCountry_);
    title->setText(
        GetText("TEXT_SELECTED_COUNTRY", chosen ? countryName(*chosen) : GetText("TEXT_NO_COUNTRY")));
    itemList.fill(tables().GetNationFlagDatas(), [&](CountryFrame& cell, const NationFlagData& country) {
      cell.icon->setSprite("UI_NationFlag", country.IconImg);
      cell.selected->setActive(&country == chosen);
      cell.button->clicked = [this, code = country.CountryCode] {
        selectedCountry_ = code;
        dirty();
      };
    });
  }

  std::string selectedCountry_;
};

}  // namespace

COMPONENT(SelectCountryPopup)
