#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/main/Navigation.h"
#include "ui/shared/OpenCondition.h"
#include "ui/skills/DeckView.h"
#include "widgets/LockCover.h"
#include "widgets/TabStrip.h"

namespace {

constexpr int pageCount = 3;  // decks or pages to choose from; skills have five decks

// One of the choices that a preset contains, such as a skill deck or a page of fate.
struct SectionInfo {
  const char* label;
  const char* icon;
  int btnCount;
  std::string_view ruleKey;
  int (*getActiveIndex)();
  void (*onSelect)(int index);
};

template <SkillType type>
constexpr SectionInfo deckSection(const char* label, const char* icon, std::string_view rule) {
  return {label,
          icon,
          DeckView::deckCount,
          rule,
          []() -> int { return chosenDeck(store(), type); },
          [](int deck) { equipDeck(type, deck); }};
}

template <JewelType type>
constexpr SectionInfo jewelSection(const char* label, const char* icon) {
  return {label,
          icon,
          pageCount,
          "CONTENTS_LIMIT_FOR_JEWEL_OPEN",
          []() -> int { return store().GetActivePreset(type); },
          [](int preset) { player().ChangeJewelPreset(type, preset); }};
}

constexpr SectionInfo sectionInfos[] = {
    deckSection<SkillType::ACTIVE>("TEXT_ACTIVE_SKILL", "UI_Common/wand", {}),
    deckSection<SkillType::PASSIVE>("TEXT_PASSIVE_SKILL", "UI_Common/leaf",
                                    "CONTENTS_LIMIT_FOR_PASSIVE_SKILL"),
    {"TEXT_SUB_MENU_GROWTH_MASTERY", "UI_Common/book", pageCount, "CONTENTS_LIMIT_FOR_MASTERY",
     []() -> int { return account().MasteryDeckIndex; }, [](int deck) { player().UpdateMasteryDeck(deck); }},
    {"TEXT_ASSIST_OPTION", "UI_Common/dice", pageCount, "CONTENTS_LIMIT_FOR_FATE_MODIFICATION",
     []() -> int { return account().AssistOptionPage; },
     [](int page) { player().UpdateAssistOptionPage(AssistOptType::NORMAL, page); }},
    {"TEXT_SUB_MENU_AWAKENING_FATE_MODIFICATION_2", "UI_Common/demon", pageCount,
     "CONTENTS_LIMIT_FOR_DEVILS_WORLD", []() -> int { return account().AdvancedAssistOptionPage; },
     [](int page) { player().UpdateAssistOptionPage(AssistOptType::ADVANCED, page); }},
    jewelSection<JewelType::RUBY>("TEXT_JEWEL_RUBY", "UI_Jewel/jewel_RUBY"),
    jewelSection<JewelType::EMERALD>("TEXT_JEWEL_EMERALD", "UI_Jewel/jewel_EMERALD"),
    jewelSection<JewelType::SAPPHIRE>("TEXT_JEWEL_SAPPHIRE", "UI_Jewel/jewel_SAPPHIRE"),
    jewelSection<JewelType::TOPAZ>("TEXT_JEWEL_TOPAZ", "UI_Jewel/jewel_TOPAZ"),
};

// Shows all choices that a preset contains. The player can change them one by one, or all together by
// choosing another preset.
class PresetSelectPopup : public StackPopup {
  PARTS((TabStrip, presetBtns))
  ROW(Section, (Image, icon), (Label, label), (TabStrip, ButtonLayout), (LockCover, locked))
  ROWS((Section, content))

  void created() override {
    listen(Battle::OnBattleChanged, [this](BattleContentsType mode) {
      if (!allowsMenus(mode)) Hide();
    });
    presetBtns->chosen = [](int preset) { player().LoadPreset(preset); };
    content.fill(sectionInfos, [](Section& section, const SectionInfo& info) {
      section.icon->setSprite(info.icon);
      section.label->setAlias(info.label);
      section.ButtonLayout->setCount(info.btnCount);
      section.ButtonLayout->chosen = info.onSelect;
    });
  }

  void redraw() override {
    presetBtns->choose(account().CurrentPreset);
    content.fill(sectionInfos, [](Section& section, const SectionInfo& info) {
      showOpenCondition(*section.locked, info.ruleKey.empty() ? 0 : tables().ruleInt(info.ruleKey));
      section.ButtonLayout->node().setActive(!section.locked->isLocked());
      section.ButtonLayout->choose(info.getActiveIndex());
    });
  }
};

}  // namespace

COMPONENT(PresetSelectPopup)
