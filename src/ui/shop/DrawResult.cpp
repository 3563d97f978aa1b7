#include "ui/shop/DrawResult.h"

#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "player/Rules.h"
#include "player/shop/Summons.h"
#include "ui/shop/DrawTable.h"
#include "widgets/Counter.h"
#include "widgets/PriceButton.h"

namespace {

using Prizes = std::vector<DrawTable::Prize>;

// What a window draws again and again.
struct Offer {
  const char* window;
  const char* title;
  std::function<Price()> price;
  std::function<Prizes()> draw;  // nothing: it was refused, and the player knows why
  double pause = 0.55;           // seconds between automatic draws
};

class DrawResult : public StackPopup {
 public:
  void SetData(Prizes prizes, Offer offer) {
    offer_ = std::move(offer);
    title->setAlias(offer_.title);
    toggleAutoDraw->setOnSilently(false);
    AutoDraw(false);
    stopRoutines();
    table->clear();
    start(CreateItems(std::move(prizes), 0));
  }

  void created() override {
    btnDraw->button->clicked = [this] { Draw(0); };
    toggleAutoDraw->changed = [this](bool on) { AutoDraw(on); };
    remainedDiamond->written = [](double amount) { return ToMoneyString(amount); };
    remainedDiamond->value = [this] { return price_.owned(); };
  }

 private:
  PARTS((Label, title, "Window/Title"), (PriceButton, btnDraw), (Button, btnExit), (Toggle, toggleAutoDraw),
        (Label, textAutoDrawCount), (Counter, remainedDiamond), (DrawTable, table))

  void redraw() override {
    if (!offer_.price) return;
    price_ = offer_.price();
    btnDraw->setPrice(price_);
    remainedDiamond->node().find("Icon")->get<Image>()->setSprite(
        GetItemIconSprite(price_.currency, price_.itemId));
  }

  void AutoDraw(bool on) {
    autoDrawCount_ = 0;
    textAutoDrawCount->setText("");
    textAutoDrawCount->node().setActive(on);
  }

  // What is drawn belongs to the player at once, though he sees it only after the delay.
  void Draw(double delay) {
    Prizes prizes = offer_.draw();
    if (prizes.empty()) return btnDraw->button->setInteractable(true);
    start(CreateItems(std::move(prizes), delay));
  }

  Routine CreateItems(Prizes prizes, double delay) {
    const bool automatic = toggleAutoDraw->isOn();
    dirty();  // the draw level may have risen
    btnDraw->button->setInteractable(false);
    btnExit->setInteractable(true);
    co_await seconds(delay);

    btnExit->setInteractable(false);
    table->layOut(std::move(prizes), automatic);
    while (table->dealNext())
      if (!automatic) co_await nextFrame();
    btnExit->setInteractable(true);

    if (!toggleAutoDraw->isOn()) {
      btnDraw->button->setInteractable(true);
      co_return;
    }
    if (automatic) textAutoDrawCount->setText(GetText("TEXT_AUTO_DRAW_COUNT", ++autoDrawCount_));
    Draw(offer_.pause);
  }

  Offer offer_;
  Price price_;
  int autoDrawCount_ = 0;
};

void drawAndShow(Offer offer) {
  Prizes prizes = offer.draw();
  if (prizes.empty()) return;
  if (auto* window = PopupManager::Instance->ShowPopup<DrawResult>(offer.window))
    window->SetData(std::move(prizes), std::move(offer));
}

Price summonPrice(DrawType kind, int32 baseId) {
  const ShopData* entry = summonEntry(kind, baseId);
  return entry ? player().GetDrawPrice(*entry) : Price();
}

template <class Row>
DrawTable::Prize prizeOf(const Row& row, int64 count, DrawType kind, int32 level) {
  ItemSlot slot = slotOf(row, count);
  slot.name = GetText(row.NameAlias);
  return {slot, isRareAt(kind, level, row.Grade)};
}

Prizes drawEquipment(DrawType kind, int32 baseId) {
  const ShopData* entry = summonEntry(kind, baseId);
  if (!entry || !player().IsAvailableEquipemntDraw(kind) || !player().IsAvailableAccessoryDraw(kind))
    return {};
  const int32 level = drawLevelOf(kind), times = isSwitchedOn("EVENT_EQUIPMENT_DRAW") ? 2 : 1;
  Prizes prizes;
  if (auto drawn = player().DrawEquipment(entry->ShopType, entry->DataId))
    for (const auto& [piece, count] : *drawn) prizes.push_back(prizeOf(*piece, count * times, kind, level));
  return prizes;
}

Prizes drawSkills(int32 baseId) {
  constexpr DrawType kind = DrawType::DRAW_SKILL;
  const ShopData* entry = summonEntry(kind, baseId);
  if (!entry) return {};
  if (player().IsAllSkillMaxLevel()) {
    toast("TEXT_ALL_SKILL_MAX_LEVEL");
    return {};
  }
  const int32 level = drawLevelOf(kind);
  Prizes prizes;
  for (const auto& [skill, count] : player().DrawSkill(entry->ShopType, entry->DataId))
    prizes.push_back(prizeOf(*skill, count, kind, level));
  return prizes;
}

// Artifacts and liandans have no grades, and each copy has a place of its own.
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
  constexpr double skillPause = 0.75;
  auto price = [=] { return summonPrice(kind, baseId); };
  if (!price().canPay()) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND");
  if (kind == DrawType::DRAW_SKILL)
    return drawAndShow(
        {"SkillDrawResult", "TEXT_MENU_SKILL", price, [=] { return drawSkills(baseId); }, skillPause});
  const char* title = kind >= DrawType::DRAW_RING ? "TEXT_DRAW_ACCESSORY" : "TEXT_DRAW_EQUIPMENT";
  drawAndShow({"EquipmentDrawResult", title, price, [=] { return drawEquipment(kind, baseId); }});
}

void drawArtifacts(int32 shopId) {
  auto price = [=] { return player().GetArtifactDrawPrice(shopId); };
  auto draw = [=] {
    return prizesOf(player().DrawArtifact(shopId), "UI_Artifact",
                    [](int32 id) { return tables().GetArtifactInfoData(id); });
  };
  drawAndShow({"ArtifactDrawResult", "TEXT_SUB_MENU_GROWTH_ARTIFACT", price, draw});
}

void drawLiandans(int32 shopId) {
  auto price = [=] { return player().GetLiandanDrawPrice(shopId); };
  auto draw = [=] {
    return prizesOf(player().DrawLiandan(shopId), "UI_Liandan",
                    [](int32 id) { return tables().GetLiandanInfoData(id); });
  };
  drawAndShow({"LiandanDrawResult", "TEXT_SUB_MENU_AWAKENING_LIANDAN", price, draw});
}

COMPONENT(DrawResult)
