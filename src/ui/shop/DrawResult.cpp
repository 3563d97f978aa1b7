#include "ui/shop/DrawResult.h"

#include <optional>

#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "player/PlayerAccess.h"
#include "player/shop/Summons.h"
#include "ui/shop/DrawTable.h"
#include "widgets/PriceButton.h"

namespace {

using Prizes = std::vector<DrawTable::Prize>;

constexpr double shortPause = 0.55, longPause = 0.75;  // seconds between automatic draws

// A draw that the player can repeat in the window with its results.
struct Offer {
  const char* window;
  std::function<Price()> price;
  std::function<Prizes()> draw;
  std::function<bool()> isAvailable = [] { return true; };  // if not, shows the reason
  double pause = shortPause;
  const char* title = nullptr;  // null: the window's own title
};

bool isAffordableOrToast(const Price& price) {
  if (!price.canPay()) toast("TEXT_NOTIFICATION_NOT_ENOUGH_" + nameOf(price.currency));
  return price.canPay();
}

class DrawResult : public StackPopup {
 public:
  void SetData(Prizes prizes, Offer offer) {
    offer_ = std::move(offer);
    if (offer_->title) title->setAlias(offer_->title);
    openWindows_ = PopupManager::Instance->GetPopupCount();
    dirty();
    endAutoDraw();
    stopRoutines();
    table->clear();
    start(CreateItems(std::move(prizes), 0));
  }

  void created() override {
    btnDraw->button->clicked = [this] { Draw(0); };
    toggleAutoDraw->changed = [this](bool on) { AutoDraw(on); };
  }

 private:
  PARTS((Label, title, "Window/Title"), (PriceButton, btnDraw), (Button, btnExit), (Toggle, toggleAutoDraw),
        (Label, textAutoDrawCount), (DrawTable, table))

  void redraw() override {
    btnDraw->node().setActive(offer_.has_value());
    toggleAutoDraw->node().setActive(offer_.has_value());
    if (offer_) btnDraw->setPrice(offer_->price());
  }

  void AutoDraw(bool on) {
    autoDrawCount_ = 0;
    textAutoDrawCount->setText("");
    textAutoDrawCount->node().setActive(on);
  }

  void endAutoDraw() {
    toggleAutoDraw->setOnSilently(false);
    AutoDraw(false);
  }

  // The player owns the results at once, even if they are only shown after the delay.
  void Draw(double delay) {
    if (offer_->isAvailable() && isAffordableOrToast(offer_->price()))
      start(CreateItems(offer_->draw(), delay));
    else
      btnDraw->button->setInteractable(true);
  }

  Routine CreateItems(Prizes prizes, double delay) {
    const bool automatic = toggleAutoDraw->isOn();
    btnDraw->button->setInteractable(false);
    btnExit->setInteractable(true);
    co_await seconds(delay);

    btnExit->setInteractable(false);
    table->layOut(std::move(prizes), automatic);
    while (table->dealNext())
      if (!automatic) co_await nextFrame();
    btnExit->setInteractable(true);

    // Stops automatic draws if another window has opened above this one, so that no diamonds are spent
    // unseen.
    if (PopupManager::Instance->GetPopupCount() > openWindows_) endAutoDraw();
    if (!toggleAutoDraw->isOn()) {
      btnDraw->button->setInteractable(true);
      co_return;
    }
    if (automatic) textAutoDrawCount->setText(GetText("TEXT_AUTO_DRAW_COUNT", ++autoDrawCount_));
    Draw(offer_->pause);
  }

  std::optional<Offer> offer_;  // empty: the window has no buttons for drawing again
  int autoDrawCount_ = 0;
  int openWindows_ = 0;  // open windows when this one opened, including itself
};

void show(Prizes prizes, Offer offer) {
  if (auto* window = PopupManager::Instance->ShowPopup<DrawResult>(offer.window))
    window->SetData(std::move(prizes), std::move(offer));
}

void drawAndShow(Offer offer) {
  if (!offer.isAvailable()) return;
  Prizes prizes = offer.draw();
  if (!prizes.empty()) show(std::move(prizes), std::move(offer));
}

ItemSlot named(ItemSlot slot, std::string_view alias) {
  slot.name = GetText(alias);
  return slot;
}

template <class Row>
DrawTable::Prize prizeOf(const Row& row, int64 count, DrawType kind, int32 level) {
  return {named(slotOf(row, count), row.NameAlias), isRareAt(kind, level, row.Grade)};
}

Prizes drawEquipment(DrawType kind, int32 baseId) {
  const ShopData* entry = summonEntry(kind, baseId);
  if (!entry) return {};
  const int32 level = drawLevelOf(kind);
  Prizes prizes;
  if (auto drawn = player().DrawEquipment(entry->ShopType, entry->DataId))
    for (const auto& [piece, count] : *drawn) prizes.push_back(prizeOf(*piece, count, kind, level));
  return prizes;
}

bool areSkillsLeftOrToast() {
  const bool left = !player().IsAllSkillMaxLevel();
  if (!left) toast("TEXT_ALL_SKILL_MAX_LEVEL");
  return left;
}

Prizes drawSkills(int32 baseId) {
  constexpr DrawType kind = DrawType::DRAW_SKILL;
  const ShopData* entry = summonEntry(kind, baseId);
  if (!entry) return {};
  const int32 level = drawLevelOf(kind);
  Prizes prizes;
  for (const auto& [skill, count] : player().DrawSkill(entry->ShopType, entry->DataId))
    prizes.push_back(prizeOf(*skill, count, kind, level));
  return prizes;
}

// Artifacts and pills (liandan) have no grades. Each copy is shown separately.
Prizes prizesOf(const std::vector<int32>& ids, const char* atlas, auto&& rowOf) {
  Art* art = PopupManager::Instance->engine().art;
  Prizes prizes;
  for (int32 id : ids)
    if (const auto* row = rowOf(id))
      prizes.push_back({{.icon = art ? art->find(atlas, row->IconImg) : nullptr}});
  return prizes;
}

}  // namespace

void summon(DrawType kind, int32 baseId) {
  auto price = [=] { return summonPrice(kind, baseId); };
  if (!isAffordableOrToast(price())) return;
  if (kind == DrawType::DRAW_SKILL)
    return drawAndShow({.window = "SkillDrawResult",
                        .price = price,
                        .draw = [=] { return drawSkills(baseId); },
                        .isAvailable = areSkillsLeftOrToast,
                        .pause = longPause});
  auto arePiecesLeft = [=] {
    return player().IsAvailableEquipemntDraw(kind) && player().IsAvailableAccessoryDraw(kind);
  };
  drawAndShow({.window = "EquipmentDrawResult",
               .price = price,
               .draw = [=] { return drawEquipment(kind, baseId); },
               .isAvailable = arePiecesLeft,
               .title = kind >= DrawType::DRAW_RING ? "TEXT_DRAW_ACCESSORY" : "TEXT_DRAW_EQUIPMENT"});
}

void drawArtifacts(int32 shopId) {
  auto price = [=] { return player().GetArtifactDrawPrice(shopId); };
  auto draw = [=] {
    return prizesOf(player().DrawArtifact(shopId), "UI_Artifact",
                    [](int32 id) { return tables().GetArtifactInfoData(id); });
  };
  drawAndShow({"ArtifactDrawResult", price, draw});
}

void drawLiandans(int32 shopId) {
  auto price = [=] { return player().GetLiandanDrawPrice(shopId); };
  auto draw = [=] {
    return prizesOf(player().DrawLiandan(shopId), "UI_Liandan",
                    [](int32 id) { return tables().GetLiandanInfoData(id); });
  };
  drawAndShow({"LiandanDrawResult", price, draw});
}

void showDrawnHeroes(const std::vector<const CreatureData*>& heroes, DrawType kind, int32 baseId) {
  Prizes prizes;
  for (const CreatureData* hero : heroes) prizes.push_back({named(slotOf(*hero), hero->NameAlias)});
  show(std::move(prizes), {.window = "HeroDrawResult",
                           .price = [=] { return heroDrawPrice(kind, baseId); },
                           .draw = [] { return Prizes(); },
                           .pause = longPause});
}

COMPONENT(DrawResult)
