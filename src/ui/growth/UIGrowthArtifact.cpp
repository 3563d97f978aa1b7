// Artifacts and pills (liandan), which share this screen. The player draws them and enhances them with
// copies. At the highest level, spare copies can be sold.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/growth/CopyRow.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/ShowUsable.h"
#include "ui/shop/DrawResult.h"
#include "widgets/PriceButton.h"

namespace {

struct Wording {
  std::string ability, value;
};

Wording wordingOfArtifact(AbilityType ability, const CopyStep& step) {
  constexpr auto formula = AbilityFormulaType::SUM;
  return {GetAbilityText(ability, formula),
          abilityText({ability, formula, step.value}, {.line = "{1}"}, step.next)};
}

// Returns the texts for a pill's bonus. Pills for penetration add to the hero's value, all other pills
// multiply it.
Wording wordingOfLiandan(AbilityType ability, const CopyStep& step) {
  const bool added = ability == AbilityType::PENETRATION || ability == AbilityType::SKILL_PENETRATION;
  const auto formula = added ? AbilityFormulaType::SUM : AbilityFormulaType::AMPLIFIER_2;
  return {GetAbilityText(ability, formula), boostText(step, GetAmplifierText(formula))};
}

struct Kind {
  const char* opensAt;
  const char* atlas;
  ShopType shop;
  Event<bool>& tried;
  TableRows<ArtifactInfoData> (GrowthTables::*rows)() const;
  CopyStep (*stepOf)(const ArtifactInfoData&);
  Wording (*wordingOf)(AbilityType, const CopyStep&);
  Price (PlayerArtifacts::*drawPrice)(int32 shopId) const;
  bool (PlayerArtifacts::*isComplete)() const;
  void (*draw)(int32 shopId);
  void (PlayerArtifacts::*levelUp)(AbilityType, int32 tries);
  bool (PlayerArtifacts::*extract)(AbilityType);
};

const Kind artifacts{.opensAt = "CONTENTS_LIMIT_FOR_ARTIFACT",
                     .atlas = "UI_Artifact",
                     .shop = ShopType::SHOP_ARTIFACT_DRAW,
                     .tried = Player::OnArtifactLevelUpChanged,
                     .rows = &GrowthTables::GetArtifactInfoDatas,
                     .stepOf = artifactStep,
                     .wordingOf = wordingOfArtifact,
                     .drawPrice = &Player::GetArtifactDrawPrice,
                     .isComplete = &Player::IsAllArtifactMaxLevel,
                     .draw = drawArtifacts,
                     .levelUp = &Player::LevelUpArtifact,
                     .extract = &Player::ExtractArtifact};

const Kind liandans{.opensAt = "CONTENTS_LIMIT_FOR_DIMENSION_PLUNDER",
                    .atlas = "UI_Liandan",
                    .shop = ShopType::SHOP_LIANDAN_DRAW,
                    .tried = Player::OnLiandanLevelUpChanged,
                    .rows = &GrowthTables::GetLiandanInfoDatas,
                    .stepOf = liandanStep,
                    .wordingOf = wordingOfLiandan,
                    .drawPrice = &Player::GetLiandanDrawPrice,
                    .isComplete = &Player::IsAllLiandanMaxLevel,
                    .draw = drawLiandans,
                    .levelUp = &Player::LevelUpLiandan,
                    .extract = &Player::ExtractionLiandan};

class UIGrowthArtifact : public GrowthPanel {
  ROWS((CopyRow, itemList))
  PARTS((PriceButton, summonBtn1), (PriceButton, summonBtn2))

  CopyRow* lastTried_ = nullptr;

  const Kind& kind() const { return *twin(&artifacts, &liandans); }

  void created() override {
    describe({.opensAt = kind().opensAt, .paysWith = (player().*kind().drawPrice)(1)});
    listen(kind().tried, [this](bool succeeded) {
      if (lastTried_) lastTried_->showTry(succeeded);
    });
  }

  void updateItemList() override {
    itemList.fill((tables().*kind().rows)(),
                  [this](CopyRow& row, const ArtifactInfoData& info) { show(row, info); });
    offer(*summonBtn1, 1);
    offer(*summonBtn2, 2);
  }

  void offer(PriceButton& button, int32 shopId) {
    const ShopData* shop = tables().GetShopData(kind().shop, shopId);
    button.node().setActive(shop);
    if (!shop) return;
    button.name->setText(GetText("TEXT_GROWTH_DRAW_TIMES", shop->Reward.Value));
    button.setPrice((player().*kind().drawPrice)(shopId));
    showUsable(button, !(player().*kind().isComplete)());
    button.button->clicked = [this, shopId] { kind().draw(shopId); };
  }

  void show(CopyRow& row, const ArtifactInfoData& info) {
    const AbilityType ability = info.AbilityType;
    const CopyStep step = kind().stepOf(info);
    const Wording wording = kind().wordingOf(ability, step);
    row.show(step);
    row.icon->setSprite(kind().atlas, info.IconImg);
    row.name->setText(formatText("<color=#ffd84c>+{0}</color> {1}", step.level, GetText(info.NameAlias)));
    row.desc->setText(wording.ability);
    row.ability->setText(wording.value);
    row.actionBtn->SetAction([this, &row, ability, full = step.isAtMaximum()](int tries) {
      lastTried_ = &row;
      if (full)
        (player().*kind().extract)(ability);
      else
        (player().*kind().levelUp)(ability, tries);
    });
  }
};

}  // namespace

COMPONENT(UIGrowthArtifact)
