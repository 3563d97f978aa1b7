#include <algorithm>

#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/equipment/SkillGrowth.h"
#include "player/shop/Summons.h"
#include "ui/shared/OpenCondition.h"
#include "ui/shared/ShowUsable.h"
#include "ui/shop/DrawLevels.h"
#include "ui/shop/DrawResult.h"
#include "ui/shop/SummonerDialoguePopup.h"
#include "widgets/ItemSlot.h"
#include "widgets/PriceButton.h"
#include "widgets/TabStrip.h"

namespace {

constexpr std::string_view accessoryRule = "CONTENTS_LIMIT_FOR_ACCESSORY";
constexpr int accessoryTab = static_cast<int>(SummonType::ACCESSORY);

// Returns the tab that a quest of the guide needs, or nothing if it doesn't need this shop.
std::optional<SummonType> tabFor(TutorialQuestType quest) {
  using enum TutorialQuestType;
  if (quest == DRAW_SKILL) return SummonType::SKILL;
  if (quest == DRAW_EQUIPMENT || (quest >= DRAW_WEAPON && quest <= DRAW_ARMOR)) return SummonType::EQUIPMENT;
  if ((quest >= ACCESSORY_RING && quest <= ACCESSORY_EARRING) ||
      (quest >= DRAW_ACCESSORY_RING && quest <= DRAW_ACCESSORY_EARRING))
    return SummonType::ACCESSORY;
  return std::nullopt;
}

// The summon shop, with a row for each kind of draw.
class UIShopDraw : public View {
  PARTS((TabStrip, menuList), (Button, summonerBtn), (Node, skillShow))
  ROW(ItemWiget, (Label, title), (Image, picture), (PriceButton, drawBtn1), (PriceButton, drawBtn2),
      (Button, probBtn), (Button, rewardBtn), (Node, gift, "rewardBtn/Notify"), (Slider, slider),
      (Label, drawLevel), (Label, drawCount, "slider/Text"))
  ROWS((ItemWiget, itemList))
  ROW(Sample, (Image, icon, ""))
  ROWS((Sample, samples))

  void created() override {
    menuList->mayChoose = [](int tab) { return tab != accessoryTab || stageAdmitsOrToast(accessoryRule); };
    menuList->chosen = [this](int) { dirty(); };
    summonerBtn->clicked = [] { SummonerDialoguePopup::Show(DialogueType::SUMMONER_COSTUME); };
  }

  void started() override {
    DataGame& game = *DataGame::Instance;
    if (std::exchange(game.clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted], true)) return;
    game.SaveClientStoredData();
    SummonerDialoguePopup::Show(DialogueType::SUMMONER_GREETINGS);
  }

  void shown() override {
    const std::optional<SummonType> wanted = tabFor(player().CurrentTutorialQuestType);
    if (wanted && menuList->mayChoose(static_cast<int>(*wanted))) menuList->choose(static_cast<int>(*wanted));
  }

  // The goddess speaks in a window of her own, which closes together with the shop.
  void hidden() override {
    if (auto* goddess = PopupManager::Instance->GetPopup<NonStackPopup>("SummonerDialoguePopup"))
      goddess->Hide();
  }

  void redraw() override {
    const auto tab = static_cast<SummonType>(menuList->current());
    menuList->setLocked(accessoryTab, !isOpen(accessoryRule));
    itemList.fill(tables().GetSummonData(tab),
                  [](ItemWiget& row, const SummonData& kind) { draw(row, kind); });
    skillShow->setActive(tab == SummonType::SKILL);
    if (tab == SummonType::SKILL) drawSamples();
  }

  static void draw(ItemWiget& row, const SummonData& summon) {
    const DrawType kind = summon.DrawType;
    const int32 level = drawLevelOf(kind);
    const AchievementData* next = drawLevelStep(kind, level + 1);
    row.title->setAlias(summon.NameAlias);
    row.picture->setSprite("UI_Summon", nameOf(kind));
    row.drawLevel->setText(formatText("Lv.{0}", level + 1));
    row.drawCount->setText(next ? formatText("{0}/{1}", drawsMade(kind), next->RepeatCount) : "MAX");
    row.slider->setValue(next ? static_cast<float>(drawsMade(kind)) / static_cast<float>(next->RepeatCount)
                              : 1);
    row.gift->setActive(isGiftWaiting(kind));
    row.probBtn->clicked = [kind] { showDrawOdds(kind); };
    row.rewardBtn->clicked = [kind] { showDrawGifts(kind); };
    offer(*row.drawBtn1, kind, summon.ShopDataId1);
    offer(*row.drawBtn2, kind, summon.ShopDataId2);
  }

  static void offer(PriceButton& button, DrawType kind, int32 baseId) {
    const ShopData* entry = summonEntry(kind, baseId);
    button.node().setActive(entry);
    if (!entry) return;
    button.name->setAlias(entry->NameAlias);
    button.setPrice(player().GetDrawPrice(*entry));
    showUsable(button, !givesNothing(kind));
    button.button->clicked = [kind, baseId] { summon(kind, baseId); };
  }

  // The tab for skills shows all skills. Those that the player doesn't have are dark.
  void drawSamples() {
    samples.fill(heroSkills(SkillType::ACTIVE), [](Sample& sample, const SkillData* skill) {
      sample.icon->setSprite(slotOf(*skill).icon);
      const bool owned = store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, skill->GroupId) != nullptr;
      sample.icon->tint = Color::rgb(owned ? 0xffffff : 0x4a4f70);
    });
  }
};

}  // namespace

COMPONENT(UIShopDraw)
