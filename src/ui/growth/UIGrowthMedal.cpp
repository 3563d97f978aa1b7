// Medals, which cost diamonds, and divine beasts, which cost soul stones. They share this screen.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/growth/ResetContentsLevelUp.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"

namespace {

struct Kind {
  MedalType type;
  const char* opensAt;
  const char* atlas;
  AbilityFormat::Percent percent;
};
constexpr Kind medals{MedalType::NORMAL, "CONTENTS_LIMIT_FOR_MEDAL", "UI_Medal",
                      AbilityFormat::Percent::UnlessFlat};
constexpr Kind beasts{MedalType::ADVANCED, "CONTENTS_LIMIT_FOR_DUNGEON_3", "UI_DivineBeast",
                      AbilityFormat::Percent::Always};

const std::string& iconAt(const MedalInfoData& medal, int32 level) {
  if (level >= medal.GoldLevel) return medal.GoldIcon;
  return level >= medal.SilverLevel ? medal.SilverIcon : medal.BronzeIcon;
}

class UIGrowthMedal : public GrowthPanel {
  ROWS((LevelRow, itemList))
  PARTS((Button, btnReset))

  Kind kind() const { return twin(medals, beasts); }

  void created() override {
    describe({.opensAt = kind().opensAt});
    btnReset->node().setActive(!isAdvanced());
    btnReset->clicked = [] { showResetContentsLevelUp(ResettableContents::MEDAL); };
  }

  void updateItemList() override {
    itemList.fill(tables().GetMedalInfoDatas(kind().type),
                  [this](LevelRow& row, const MedalInfoData& medal) { show(row, medal); });
  }

  void show(LevelRow& row, const MedalInfoData& medal) {
    const LevelStep step = medalStep(medal);
    setPaysWith(step.price);
    row.icon->setSprite(kind().atlas, iconAt(medal, step.level));
    row.show(step, {.title = formatText("[{0}] {1}", GetText("TEXT_LEVEL_NUMBER", step.level),
                                        GetText(medal.NameAlias)),
                    .ability = abilityText({medal.AbilityType, medal.FormulaType, step.value},
                                           {.percent = kind().percent}, step.next)});
    row.onHold([type = medal.Type,
                ability = medal.AbilityType](int count) { player().LevelUpMedal(type, ability, count); },
               "UIEffect/MagicEnchantYellow");
  }
};

}  // namespace

COMPONENT(UIGrowthMedal)
