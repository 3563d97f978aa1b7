// Constellations and galaxies, which share this screen. Each page has stars in the shape of a letter, and the
// player draws a bonus for one star at a time.
#include "app/GameRules.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/OptionSlots.h"
#include "ui/growth/DrawnOptions.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "widgets/LockCover.h"
#include "widgets/PriceButton.h"
#include "widgets/StandOut.h"
#include "widgets/TabStrip.h"
#include "widgets/UIButton.h"

namespace {

constexpr const char* helpOfPage[] = {"bagua_h", "bagua_e", "bagua_r", "bagua_o"};

std::string starName(int32 id) { return GetText(formatText("TEXT_STAR_ORDER_{0}", id)); }

void showStar(Image& picture, ItemClass itemClass) {
  constexpr const char* colors[] = {"Silver", "Green", "Blue", "Red", "Purple", "Gold"};
  const int place = std::min<int>(static_cast<int>(itemClass), std::size(colors) - 1);
  picture.setSprite("UI_CommonIcon", formatText("ItemIcon_Star_{0}", colors[place]));
}

class UIGrowthBagua : public GrowthPanel {
  ROW(ItemWiget, (Image, baguaIcon, "StarIcon"), (Label, baguaName, "StarName"),
      (Label, abilityName, "AbilityName"), (Label, value, "AbilityValue"), (SlotLock, actionLock),
      (PriceButton, summonBtn, "Button_Summon"), (UIButton, summonHold, "Button_Summon"), (DrawnFlash, flash),
      (LockCover, mask, "Mask"))
  ROW(Piece, (Image, picture, ""))
  struct Constellation : Row {
    PARTS((Node, incomplete), (Node, complete))
    ROWS((Piece, stars, "Content"))
  };
  ROWS((ItemWiget, itemList), (Constellation, constellationFrames))
  PARTS((TabStrip, pageBtns), (Label, title))

  BaguaType type() const { return twin(BaguaType::NORMAL, BaguaType::ADVANCED); }
  int32 page() const { return pageBtns->current(); }

  void created() override {
    describe({.opensAt = twin("CONTENTS_LIMIT_FOR_BAGUA", "CONTENTS_LIMIT_FOR_BAGUA_2"),
              .paysWith = baguaDrawPrice(type(), 0),
              .help = helpOfPage[0]});
    listen(Player::OnHigherBaguaAcquired, &UIGrowthBagua::checkHigherBaguaAcquisition);
    int place = 0;
    for (TabStrip::Tab& tab : pageBtns->tabs) tab.text->setText(GetBaugaPageName(type(), place++));
    pageBtns->chosen = [this](int chosen) {
      setHelp(helpOfPage[chosen]);
      dirty();
    };
  }

  void summonBagua(int32 id, int count) {
    const auto draw = twin(&Player::DrawBagua, &Player::DrawBaguaAdvanced);
    (player().*draw)(page(), id, baguaShopId(type(), page()), count);
  }

  // Asks whether to lock a good star. The event doesn't say whether the star belongs to a constellation or a
  // galaxy, so only the visible screen handles it.
  void checkHigherBaguaAcquisition(int32 id, ItemClass itemClass) {
    const BaguaData* star = tables().GetBaguaData(type(), page(), id);
    if (!isShown() || !star) return;
    askToLock({.system = "BAGUA",
               .itemClass = itemClass,
               .ability = star->AbilityType,
               .color = itemClass == ItemClass::CLASS_5 ? "#b752fe" : "#fbe11f",
               .lock = [type = type(), page = page(), id] { lockStar(type, page, id, true); }});
  }

  void updateItemList() override {
    const std::string letter = GetBaugaPageName(type(), page());
    title->setText(GetText(twin("TEXT_CONSTELLATION", "TEXT_GALAXY"), letter));
    showOpenPages(*pageBtns, lastOpenPage(type()));
    itemList.fill(tables().GetBaguaDatas(type(), page()),
                  [this](ItemWiget& row, const BaguaData& star) { show(row, star); });
    for (Constellation& frame : constellationFrames) {
      frame.node().setActive(frame.node().name == letter);
      if (frame.node().active()) showSky(frame);
    }
  }

  void showSky(Constellation& frame) {
    bool complete = true;
    frame.stars.fill(tables().GetBaguaDatas(type(), page()), [&](Piece& piece, const BaguaData& star) {
      const auto own = store().GetBagua(type(), page(), star.Id);
      complete = complete && own && classOf(own->Grade) == ItemClass::CLASS_6;
      if (own)
        showStar(*piece.picture, classOf(own->Grade));
      else
        piece.picture->setSprite(nullptr);
    });
    frame.complete->setActive(complete);
    frame.incomplete->setActive(!complete);
  }

  void show(ItemWiget& row, const BaguaData& star) {
    const int32 id = star.Id;
    const auto own = store().GetBagua(type(), page(), id);
    const bool open = isStarOpen(star), locked = own && own->Locked;
    const ItemClass itemClass = classOf(own ? own->Grade : 0);
    const std::string name = GetAbilityText(star.AbilityType, star.FormulaType);
    const AbilityFormat format{
        .line = "{1}",
        .sign = "+",
        .percent = twin(AbilityFormat::Percent::UnlessFlat, AbilityFormat::Percent::Always)};

    showStar(*row.baguaIcon, itemClass);
    row.flash->show(own ? DrawnFlash::Bonus{page(), id, itemClass, static_cast<double>(own->AbilityValue)}
                        : DrawnFlash::Bonus{page()});
    row.baguaName->setText(starName(id));
    row.abilityName->setText(own ? optionText(itemClass, name) : name);
    standOut(*row.abilityName, own ? GetGradeColorByClass(itemClass) : Color::rgb(0xa5a8ed));
    row.value->setText(
        own ? abilityText({star.AbilityType, star.FormulaType, static_cast<double>(own->AbilityValue)},
                          format)
            : "0");
    row.actionLock->show(locked || !open, [this, id](bool lock) { lockStar(type(), page(), id, lock); });
    showDrawPrice(*row.summonBtn, ShopType::SHOP_BAGUA_DRAW, baguaShopId(type(), page()),
                  baguaDrawPrice(type(), page()));
    row.summonHold->setInteractable(open && !locked);
    row.summonHold->SetAction([this, id](int count) { summonBagua(id, count); });
    if (open)
      row.mask->open();
    else
      row.mask->lock(
          GetText("TEXT_BAGUA_OPEN_CONDITION", starName(id - 1), GetItemClassText(star.OpenGrade)));
  }
};

}  // namespace

COMPONENT(UIGrowthBagua)
