// The player's territory, which can be moved and zoomed. It has a place for each building, and buttons for
// building, the soldiers, the taxes and the Vorn shop. On the first visit, Ella, the keeper of the castle,
// greets the player. The window with the daily gifts only opens by itself after that.
#include "app/HelpPopup.h"
#include "engine/Attributes.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/guide/DialoguePopup.h"
#include "ui/main/Navigation.h"
#include "ui/territory/BuildingTexts.h"
#include "ui/territory/TerritoryBuildingPopup.h"
#include "widgets/ItemSlot.h"
#include "widgets/UICharacterWidget.h"
#include "widgets/UIDragZoom.h"

namespace {

constexpr const char* vornShopRule = "CONTENTS_LIMIT_FOR_VORN_SHOP";
constexpr const char* constructionPopup = "TerritoryConstructionPopup";
constexpr float zoomStep = 2.5f;
constexpr double highlightSeconds = 2.1;

// A part of the picture that is shown when a building has reached a level: roads, houses, ships, people. For
// example, with="2,1" means building 2 at level 1.
class Landmark : public Component {
 public:
  void refresh() { node().setActive(buildingLevel(building_) >= level_); }

  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "with") return false;
    building_ = static_cast<int32>(pairOf(value).x);
    level_ = static_cast<int32>(pairOf(value).y);
    return true;
  }

 private:
  int32 building_ = castleBuilding, level_ = 1;
};

// A person whom the parent node moves up and down a road. The person looks in the direction of the movement.
class Stroller : public Component {
  void lateFrame() override {
    const float x = node().parent()->position.x, step = x - std::exchange(lastX_, x);
    if (step * node().scale.x < 0) node().scale.x = -node().scale.x;
  }
  float lastX_ = 0;
};

class TerritoryPopup : public StackPopup {
  ROW(BuildingInfo, (Image, iconImg, "Icon"), (Button, actionBtn, "Button"), (Label, name, "Sign/Name"),
      (Image, stars, "Sign/Stars"), (Node, ready, "Ready"))
  ROW(Guard, (UICharacterWidget, figure, ""))
  ROWS((BuildingInfo, objList), (Guard, guards))
  PARTS((Label, territoryName), (UIDragZoom, dragZoom), (Button, shopBtn), (Node, shopLock),
        (Button, soldierBtn), (Button, taxBtn), (Button, constructionBtn), (Button, helpBtn),
        (Button, zoomInBtn), (Button, zoomOutBtn))

  void created() override {
    listen(Player::OnChattingOpenChanged, &TerritoryPopup::Hide);

    shopBtn->clicked = [] { showShopPopup(); };
    soldierBtn->clicked = [] { openPopup("TerritorySoldierPopup"); };
    taxBtn->clicked = [] { openPopup("TerritoryTaxPopup"); };
    constructionBtn->clicked = [this] { showConstructionPopup(); };
    helpBtn->clicked = [] { showHelp("territory"); };
    zoomInBtn->clicked = [this] { dragZoom->ZoomIn(zoomStep); };
    zoomOutBtn->clicked = [this] { dragZoom->ZoomOut(-zoomStep); };
  }

  static bool hasHeardPrologue() {
    return DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver];
  }

  // After the first visit to the territory, Ella shows the player the chat.
  void Hide() override {
    StackPopup::Hide();
    if (hasHeardPrologue() && std::exchange(firstVisit_, false)) player().ShowTutorialChat();
  }

  void OnActivated() override {
    openContents(player().CurrentTutorialQuestType);
    firstVisit_ = !hasHeardPrologue();
    if (firstVisit_) DialoguePopup::Show(DialogueType::PROLOGUE);
  }

  // Closes Ella's greeting if the player hasn't read it to its end. It starts again at the next visit.
  void OnDeactivated() override {
    if (!hasHeardPrologue()) PopupManager::Instance->HidePopup("DialoguePopup");
  }

  void frame() override {
    if (!listWasOpened_ || PopupManager::Instance->IsPopupOpen(constructionPopup)) return;
    for (int32 building : player().NewlyBuildingList)
      CreateEffectFromObjectPool(objList[static_cast<std::size_t>(building - 1)].node(),
                                 "UIEffect/MagicPillarBlastYellow", highlightSeconds);
    player().ClearBuildingList();
  }

  void redraw() override {
    objList.fill(tables().GetTerritoryBuildingCount(),
                 [this](BuildingInfo& slot, int place) { drawBuilding(slot, place + 1); });
    node().eachBelow<Landmark>([](Landmark& landmark) { landmark.refresh(); });
    drawGuards();
    shopLock->setActive(!isOpen(vornShopRule));
  }

  void drawBuilding(BuildingInfo& slot, int32 building) {
    const int32 level = buildingLevel(building);
    const TerritoryData* row = tables().GetTerritoryData(building, level);
    slot.actionBtn->clicked = [building] { TerritoryBuildingPopup::Show(building); };
    slot.stars->amount = static_cast<float>(level) / highestBuildingLevel;
    slot.ready->setActive(isBuildingReady(building));
    slot.iconImg->node().setActive(row);
    if (!row) return;
    slot.iconImg->setSprite("UI_Territory", row->IconImg);
    slot.name->setText(buildingName(*row));
    if (building == castleBuilding)
      territoryName->setText(
          formatText("[{0}] {1}", GetText("TEXT_CONTENTS_STEP", level), GetText(row->NameAlias)));
  }

  // Shows the hired soldiers around the player's hero.
  void drawGuards() {
    std::vector<int32> hired;
    for (const TerritorySoldierData& soldier : tables().GetTerritorySoldierDatas())
      if (hired.size() < guards.size() && store().GetHero(CreatureType::SOLDIER, soldier.CreatureId))
        hired.push_back(soldier.CreatureId);
    guards.fill(hired, [](Guard& guard, int32 creature) {
      using enum UICharacterWidget::Facing;
      guard.figure->ChangeSkinForCreature(creature, guard.node().position.x < 0 ? Right : Left);
    });
  }

  void openContents(TutorialQuestType type) {
    using enum TutorialQuestType;
    if (type == TERRITORY || type == TERRITORY_BUILD || type == TERRITORY_LEVELUP) showConstructionPopup();
  }

  void showConstructionPopup() {
    listWasOpened_ = true;
    openPopup(constructionPopup);
  }

  static void showShopPopup() {
    if (isOpen(vornShopRule)) return openPopup("VornShopPopup");
    if (const LeagueData* league = tables().GetLeague(tables().ruleInt(vornShopRule)))
      toast("TEXT_NOTIFICATION_LEAGUE_CONDITION", GetText(league->NameAlias));
  }

  bool listWasOpened_ = false;  // the construction window; when it closes, an effect marks new buildings
  bool firstVisit_ = false;
};

COMPONENT(Landmark)
COMPONENT(Stroller)
COMPONENT(TerritoryPopup)

}  // namespace
