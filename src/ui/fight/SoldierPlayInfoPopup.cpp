// Shows how many monsters the hero and his soldiers have killed in this fight.
#include "app/Items.h"
#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "ui/shared/HeroName.h"
#include "widgets/StandOut.h"

namespace {

constexpr std::size_t mostSoldiers = 5;

std::vector<const CreatureData*> dispatchedSoldiers() {
  std::vector<const CreatureData*> soldiers;
  for (int32 id = 1; id <= tables().GetTerritorySoldierDataCount() && soldiers.size() < mostSoldiers; ++id) {
    const TerritorySoldierData* row = tables().GetTerritorySoldierData(id);
    const CreatureData* creature = row ? tables().GetCreature(row->CreatureId) : nullptr;
    Ref<HeroProperty> hired = creature ? store().GetHero(CreatureType::SOLDIER, creature->Id) : nullptr;
    if (hired && hired->EquipState) soldiers.push_back(creature);
  }
  return soldiers;
}

class SoldierPlayInfoPopup : public StackPopup {
 public:
  void frame() override {
    sinceRedraw_ += delta();
    if (sinceRedraw_ >= 1) dirty();
  }

 protected:
  void redraw() override {
    sinceRedraw_ = 0;
    const Battle& battle = *Battle::Instance;
    if (const Soldier* hero = battle.GetCharacter())
      characterInfo->setText(GetText("TEXT_NAMED_VALUE", heroName(store()), hero->MonsterKillCount()));
    itemList.fill(dispatchedSoldiers(), [&](ItemWidget& row, const CreatureData* soldier) {
      standOut(*row.info, GetGradeColor(soldier->Grade));
      row.info->setText(GetText("TEXT_NAMED_VALUE", GetText(soldier->NameAlias),
                                battle.GetTerritorySoldierKillCount(soldier->Id)));
    });
    const PlayInfoData& play = player().PlayInfo;
    float rate = play.TotalTime > 0 ? static_cast<float>(play.WinningCount) / play.TotalTime * 60 : 0;
    monsterKillPerMin->setText(formatText(
        "({0})", GetText("TEXT_NAMED_NUMBER", GetText("TEXT_SAVING_MODE_MONSTER_KILL_COUNT_PER_MIN"),
                         formatText("{0:N1}/min", rate))));
  }

 private:
  ROW(ItemWidget, (Label, info, "Info"))
  ROWS((ItemWidget, itemList))
  PARTS((Label, characterInfo, "Window/Content/hero/Info"), (Label, monsterKillPerMin))
  float sinceRedraw_ = 0;
};

COMPONENT(SoldierPlayInfoPopup)

}  // namespace
