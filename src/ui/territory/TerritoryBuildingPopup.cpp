#include "ui/territory/TerritoryBuildingPopup.h"

#include <fmt/ranges.h>

#include "app/SoundManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/ShowUsable.h"
#include "ui/territory/BuildingTexts.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr double effectSeconds = 2.1;
constexpr float conditionWidth = 680, widthBesideTaxes = 480;
constexpr uint32 reachedColor = 0xFFBB00, openColor = 0x8C8C8A, lockedColor = 0xFFFFFF;

std::string gainText(const TerritoryData& row) {
  if (row.AbilityType == AbilityType::NONE) return GetText(row.NameAlias);
  AbilityFormat format{.sign = ""};
  const bool amplifies = row.FormulaType > AbilityFormulaType::MULTIPLY;
  if (!amplifies && (row.AbilityType == AbilityType::DAMAGE || row.AbilityType == AbilityType::HP))
    format.percent = AbilityFormat::Percent::Never;
  if (!amplifies && row.AbilityType == AbilityType::EQUIPMENT_ABILITY_UP)
    format = {.sign = "", .number = "N1", .percent = AbilityFormat::Percent::Never};
  return abilityText({row.AbilityType, row.FormulaType, row.AbilityValue}, format);
}

}  // namespace

void TerritoryBuildingPopup::Show(int32 building) {
  if (auto* popup = PopupManager::Instance->ShowPopup<TerritoryBuildingPopup>("TerritoryBuildingPopup"))
    popup->SetData(building);
}

void TerritoryBuildingPopup::SetData(int32 building) {
  _buildingId = building;
  const NpcPresetData* keeper = tables().GetNpcPreset(building);
  greeting_ =
      keeper && !keeper->GreetingList.empty() ? engine().visualRandom.oneOf(keeper->GreetingList) : "";
  effect_.end();
  dirty();
}

void TerritoryBuildingPopup::created() {
  listen(Player::OnTutorialCompleted, [this](AchievementDataId quest) {
    if (quest == AchievementDataId::TUTORIAL_CONSTRUCT_FARM) Hide();
  });
  purchaseBtn->button->clicked = [this] { raise("UIEffect/MagicPillarBlastBlue"); };
  levelUpBtn->button->clicked = [this] { raise("UIEffect/MagicPillarBlastYellow"); };
  leftArrowBtn->clicked = [this] { moveBuilding(-1); };
  rightArrowBtn->clicked = [this] { moveBuilding(+1); };
  conditionToggle->changed = [this](bool) { dirty(); };
}

void TerritoryBuildingPopup::redraw() {
  const TerritoryData* row = buildingRow(_buildingId);
  if (!row) return;
  const int32 level = buildingLevel(_buildingId);
  buildingName->setText(formatText("[Lv{0}] {1}", level, ::buildingName(*row)));
  buildingImg->setSprite("UI_Territory", row->IconImg);
  lockIcon->setActive(level == 0);
  drawKeeper(*row);

  std::vector<const TerritoryData*> levels;
  for (int32 step = 1; step <= highestBuildingLevel && tables().GetTerritoryData(_buildingId, step); ++step)
    levels.push_back(tables().GetTerritoryData(_buildingId, step));
  itemList.fill(levels, [this](ItemWiget& line, const TerritoryData* step) { drawLevel(line, *step); });
  drawButtons();
}

void TerritoryBuildingPopup::drawKeeper(const TerritoryData& row) {
  npcImg->setSprite("UI_BuildingNpc", row.NpcPortraits);
  const NpcPresetData* keeper = tables().GetNpcPreset(row.BuildingId);
  if (!keeper) return;
  npcNameText->setText(GetText(keeper->Name));
  npcDialogueText->setText(greeting_.empty() ? "" : GetText(greeting_));
}

void TerritoryBuildingPopup::drawLevel(ItemWiget& line, const TerritoryData& row) {
  const BuildingNeeds needs = needsOf(row);
  const int32 level = buildingLevel(_buildingId);
  const bool reached = row.Level <= level, locked = !reached && !needs.areMet();
  line.picture->setSprite("UI_Territory", row.IconImg);
  line.level->setText(GetText("TEXT_CONTENTS_STEP", row.Level));
  line.ability->setText(gainText(row));
  line.ability->color = Color::rgb(reached ? reachedColor : locked ? lockedColor : openColor);
  line.reached->setActive(reached);
  line.next->setActive(!locked && row.Level == level + 1);
  const bool pays = row.TaxRewardPerMinute > 0;
  line.taxes->setActive(pays);
  line.tax->setText(GetText("TEXT_TERRITORY_TAX_REWARD_PER_MINUTE", row.TaxRewardPerMinute));
  line.details->setActive(locked || pays);
  line.mask->setActive(locked);
  line.openCondition->node().setActive(conditionToggle->isOn());
  line.openCondition->node().resize(
      {pays ? widthBesideTaxes : conditionWidth, line.openCondition->node().size().y});
  line.openCondition->setText(
      GetText("TEXT_NAMED_VALUE", GetText("TEXT_OPEN_CONDITION"),
              fmt::format("{}", fmt::join(needTexts(needs, "TEXT_BUILDING_NEEDED"), ", "))));
}

void TerritoryBuildingPopup::drawButtons() {
  const bool stands = buildingLevel(_buildingId) > 0;
  purchaseBtn->node().setActive(!stands);
  levelUpBtn->node().setActive(stands);

  const TerritoryData* next = nextLevelOf(_buildingId);
  const bool open = next && needsOf(*next).areMet();
  PriceButton& button = stands ? *levelUpBtn : *purchaseBtn;
  button.button->setInteractable(open);
  if (next)
    button.setPrice(priceOf(*next));
  else
    button.setPrice("MAX");
  const bool tooEarly = open && player().GetCurrentLeague() < next->League;
  showUsable(*button.button, !tooEarly);
  leagueNote->setText(tooEarly ? GetText("TEXT_NOTIFICATION_LEAGUE_CONDITION", leagueName(next->League))
                               : "");

  leftArrowBtn->node().setActive(neighbour(-1).has_value());
  rightArrowBtn->node().setActive(neighbour(+1).has_value());
}

std::optional<int32> TerritoryBuildingPopup::neighbour(int32 step) const {
  for (int32 id = _buildingId + step; id >= 1 && id <= tables().GetTerritoryBuildingCount(); id += step)
    if (IsBuildingOpenable(id)) return id;
  return std::nullopt;
}

void TerritoryBuildingPopup::moveBuilding(int32 step) {
  if (auto other = neighbour(step)) SetData(*other);
}

void TerritoryBuildingPopup::raise(std::string_view effect) {
  effect_.end();
  const TerritoryData* next = player().GetNextBuildingStep(_buildingId);
  if (!next || !player().LevelUpBuilding(_buildingId, next->Level)) return;
  SoundManager::Instance->PlaySFX("SOUND_SFX_LEVEL_UP");
  if (isShown()) effect_ = CreateEffectFromObjectPool(buildingImg->node(), effect, effectSeconds);
}

COMPONENT(TerritoryBuildingPopup)
