#include "workshop/Gallery.h"

#include <algorithm>

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/Items.h"
#include "app/ObjectPool.h"
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "engine/text/Markup.h"
#include "widgets/FloatingTexts.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr Language languages[] = {Language::ENGLISH, Language::GERMAN, Language::KOREAN, Language::JAPANESE};

std::vector<std::string> filesOf(const char* folder, std::string_view without) {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(Application::settings().assets / folder))
    if (entry.path().stem() != without) names.push_back(entry.path().stem().string());
  std::ranges::sort(names);
  return names;
}

class GalleryPopup : public StackPopup {};
COMPONENT(GalleryPopup)

}  // namespace

void Gallery::created() {
  for (const std::string& name : engine().templates->names())
    if (name.starts_with("UIEffect/") || name.ends_with("Notify")) ObjectPool::Instance->CreatePool(name, 10);

  auto spoken = std::ranges::find(::languages, DataGame::Instance->clientStoredData.Language);
  languages->choose(static_cast<int>(spoken - ::languages));
  languages->chosen = [](int i) { DataGame::Instance->TryLanguage(::languages[i]); };
  openPopup->clicked = [] { PopupManager::Instance->ShowPopup<GalleryPopup>("GalleryPopup"); };
  newSlots->clicked = [this] { fillSlots(); };

  gold->value = [this] { return goldOwned_; };
  refill->left = [this] { return 3725 - engine().time.now; };
  enough->show(ItemType::DIAMOND, 0, 100);
  enough->have = [] { return 12480; };
  missing->show(ItemType::EXP, 0, 2500);
  missing->have = [] { return 320; };

  fillLists();
  fillSlots();
  fillFigures();
  fillEffects();
}

void Gallery::started() { start(playAgain()); }

Routine Gallery::playAgain() {
  for (;;) {
    co_await seconds(1.2);
    popping->setActive(true);
    for (Effect& row : effects)
      if (row.effect->isShown() && !row.effect->running()) row.effect->play();
  }
}

void Gallery::fillLists() {
  growing.fill(8, [this](Growing& row, int i) {
    row.levelUp->SetAction(
        [this, &row, level = 7 * i](int count) mutable {
          level += count;
          goldOwned_ -= 1000 * count;
          row.value->setText(formatText("+ {0:N0}  <color=#8f9be0>→</color>  <color=#7dffa0>+ {1:N0}</color>",
                                        1840 + level, 1840 + level + 1));
        },
        i % 2 == 1);
    row.levelUp->SetEffect(
        [&row] { CreateEffectFromObjectPool(row.levelUp->node(), "UIEffect/MagicEnchantYellow", 1); });
  });

  struct Ranker {
    const char *name, *guild;
    double score;
  };
  const Ranker rankers[] = {{"Aldric", "Sunrise Company", 98'213'443},
                            {"미라클전사", "새벽의 기사단", 84'100'210},
                            {"<b>Kim</b>", "", 71'554'003},
                            {"Maximilian der Große", "Wächter des Nordens", 1'554'003},
                            {"ひかり", "月光", 954'003},
                            {"Mira", "Sunrise Company", 54'003}};
  Art* art = engine().art;
  const Sprite* face = art ? art->find("UI_Common", "crown") : nullptr;
  const Sprite* mark = art ? art->find("UI_Common", "shield") : nullptr;
  std::vector<RankingLine::Entry> entries;
  for (std::size_t place = 0; place < RankingList::longest; ++place) {
    const Ranker& ranker = rankers[place % std::size(rankers)];
    entries.push_back({.name = ranker.name,
                       .score = ToMoneyString(ranker.score),
                       .guild = ranker.guild,
                       .face = face,
                       .guildMark = *ranker.guild ? mark : nullptr,
                       .mine = place == 3});
  }
  ranking->show(std::move(entries));

  tiers.fill(3, [](Tier& row, int i) {
    row.line->show(GetText("TEXT_RAID_TOTAL_DAMAGE") + " " + ToDamageString(1.5e6 * (i + 1)),
                   {ItemType::DIAMOND, 0, 100.0 * (i + 1)},
                   {i == 2 ? ItemType::NONE : ItemType::GOLD, 0, 4.5e8});
  });

  using Mark = OfferCard::Mark;
  const OfferCard::Offer offers[] = {
      {.title = "Treasure of the north",
       .desc = "Once a week",
       .picture = art ? art->find("UI_Common", "gift") : nullptr,
       .contents = {{ItemType::DIAMOND, 0, 3000}, {ItemType::GOLD, 0, 2.5e9}, {ItemType::EXP, 0, 500}},
       .mark = Mark::New},
      {.title = "Daily gift",
       .picture = art ? art->find("UI_Common", "bag") : nullptr,
       .contents = {{ItemType::DIAMOND, 0, 100}},
       .mark = Mark::Free},
      {.title = "Schatzkammer des ewigen Winterkönigs",
       .desc = "Noch 3 von 5 in dieser Woche verfügbar",
       .picture = art ? art->find("UI_Common", "trophy") : nullptr,
       .contents = {5, {ItemType::DIAMOND, 0, 12000}},
       .mark = Mark::OnePlus}};
  cards.fill(offers, [](Card& row, const OfferCard::Offer& offer) {
    row.card->show(offer);
    if (offer.mark == Mark::Free)
      row.card->buyBtn->setPrice(Price{});
    else
      row.card->buyBtn->setPrice(offer.mark == Mark::New ? "$4.99" : "₩59,000");
  });

  formats.fill(std::initializer_list<double>{0, 999.9, 1500, 12345, 1234567, 1e9, 1234567890123, 5e30},
               [](Format& row, double value) {
                 row.number->setText(numberText(value));
                 row.money->setText(value < 1e15 ? ToMoneyString(value) : "");
                 row.units->setText(ToUnitString(value));
                 row.korean->setText(ToUnitString(value, NumberUnits::Korean));
               });
}

void Gallery::fillSlots() {
  slots->clear();
  const char* icons[] = {"sword", "shield", "potion", "book", "crown", "heart"};
  for (int i = 0; i < 24; ++i) {
    auto grade = static_cast<ItemGrade>(i);
    const Sprite* icon = engine().art ? engine().art->find("UI_Common", icons[i % 6]) : nullptr;
    CreateItemSlot(
        *slots,
        {.icon = icon, .grade = grade, .count = formatText("x{0}", i * i), .effect = highGradeEffect(grade)},
        false);
  }
}

void Gallery::fillFigures() {
  rigs_ = filesOf("rigs", "faces");
  int which = 0;
  choosers.fill(3, [&](Chooser& row, int) {
    auto turn = [this, place = which++](int by) {
      chosen_[place] += by;
      if (place == 0) chosen_[1] = chosen_[2] = 0;
      showFigure();
    };
    row.left->clicked = [turn] { turn(-1); };
    row.right->clicked = [turn] { turn(1); };
  });
  showFigure();

  // A tap on the field shows a damage number there.
  listen(engine().input.touched, [this](Vec2 point) {
    if (!field->shown() || engine().input.hit(point) != field.get()) return;
    auto kind = static_cast<DamageType>(1 + engine().visualRandom.range(0, 5));
    ShowDamageTextAtWorld(engine().visualRandom.range(100.0, 9e6), point, kind,
                          engine().visualRandom.range(0, 3));
  });
}

void Gallery::showFigure() {
  auto pick = [this](std::size_t place, const std::vector<std::string>& names) -> std::string {
    int count = static_cast<int>(names.size());
    if (count == 0) return "";
    chosen_[place] = (chosen_[place] % count + count) % count;
    std::string name = names[static_cast<std::size_t>(chosen_[place])];
    choosers[place].text->setText(name);
    return name;
  };
  std::string name = pick(0, rigs_);
  const Rig* rig = engine().rigs ? engine().rigs->find(name) : nullptr;
  if (!rig) return;
  figure->setRig(name);
  figure->skeleton().wear(pick(1, rig->skinNames()));
  figure->skeleton().play(pick(2, rig->clipNames()), true);
}

void Gallery::fillEffects() {
  effects.fill(filesOf("effects", "shapes"), [](Effect& row, const std::string& name) {
    row.name->setText(name);
    row.effect->setEffect(name);
    row.button->clicked = [effect = row.effect.get()] { effect->play(); };
  });
}

COMPONENT(Gallery)
