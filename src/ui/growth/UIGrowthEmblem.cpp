// Emblems and crests, one element at a time. Each try to enhance one costs a copy, and a failed try also
// costs a level.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/growth/CopyRow.h"
#include "ui/shared/GrowthEffects.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/OpenCondition.h"
#include "ui/shared/ShowUsable.h"
#include "widgets/PriceButton.h"

namespace {

struct Kind {
  EmblemClassType type;
  const char* opensAt;
  const char* atlas;
  const char* amplifier;
  const char* help;
};
constexpr Kind emblems{EmblemClassType::NORMAL, "CONTENTS_LIMIT_FOR_EMBLEM", "UI_Emblem",
                       "TEXT_CONTENTS_AMPLIFIER", "emblem"};
constexpr Kind crests{EmblemClassType::ADVANCED, "CONTENTS_LIMIT_FOR_EMBLEM_2", "UI_Emblem2",
                      "TEXT_AMPLIFIER2", "emblem2"};

class UIGrowthEmblem : public GrowthPanel {
  ROWS((CopyRow, itemList))
  PARTS((Button, leftBtn), (Button, rightBtn), (Label, currentTypeName), (Image, elementIcon),
        (PriceButton, summonBtn), (UIButton, summonHold, "summonBtn"))

  EmblemType currentType_ = EmblemType::EMBLEM_FIRE;

  Kind kind() const { return twin(emblems, crests); }
  // Returns the first emblem of the current element, or of the element `elementsFurther` places after it. Its
  // row has the stage that unlocks the element, and the price of a draw.
  const EmblemInfoData* firstEmblem(int elementsFurther = 0) const {
    const auto element = static_cast<EmblemType>(static_cast<int>(currentType_) + elementsFurther);
    return tables().GetEmblemInfoData(kind().type, element, 1);
  }

  void created() override {
    describe({.opensAt = kind().opensAt, .help = kind().help});
    leftBtn->clicked = [this] { turnPage(-1); };
    rightBtn->clicked = [this] { turnPage(1); };
    summonHold->SetAction([this](int count) { summonEmblem(count); });
  }

  void turnPage(int by) {
    const EmblemInfoData* first = firstEmblem(by);
    if (!first || (by > 0 && !stageAdmitsOrToast(first->OpenStageNo))) return;
    currentType_ = first->Type;
    dirty();
  }

  void summonEmblem(int count) {
    const EmblemInfoData* first = firstEmblem();
    if (!first) return;
    const RewardData last = player().DrawEmblem(kind().type, currentType_, first->ShopId, count);
    if (last.DataId > 0)
      CreateEffectFromObjectPool(itemList[static_cast<std::size_t>(last.DataId - 1)].icon->node(),
                                 "UIEffect/MagicEnchantRed", enchantSeconds);
  }

  void updateItemList() override {
    currentTypeName->setAlias("TEXT_" + nameOf(currentType_));
    elementIcon->setSprite("UI_Growth", nameOf(currentType_));
    leftBtn->node().setActive(firstEmblem(-1));
    rightBtn->node().setActive(firstEmblem(1));
    itemList.fill(tables().GetEmblemInfoDatas(kind().type, currentType_),
                  [this](CopyRow& row, const EmblemInfoData& emblem) { show(row, emblem); });

    const EmblemInfoData* first = firstEmblem();
    const ShopData* shop = first ? tables().GetShopData(ShopType::SHOP_EMBLEM, first->ShopId) : nullptr;
    if (!shop) return;
    const Price price = player().GetShopPrice(*shop);
    summonBtn->name->setAlias(shop->NameAlias);
    summonBtn->setPrice(price);
    showUsable(*summonBtn, !player().IsAllEmblemMaxLevel(kind().type, currentType_));
    setPaysWith(price);
  }

  void show(CopyRow& row, const EmblemInfoData& emblem) {
    const CopyStep step = emblemStep(emblem);
    row.show(step);
    row.icon->setSprite(kind().atlas, emblem.IconImg);
    row.level->setText(formatText("Lv.{0}", step.level));
    row.name->setAlias(emblem.NameAlias);
    row.desc->setText(isAdvanced() ? GetAbilityText(emblem.AbilityType, AbilityFormulaType::AMPLIFIER_2)
                                   : GetText(emblem.DescAlias));
    row.ability->setText(boostText(step, GetText(kind().amplifier)));
    row.actionBtn->SetAction([this, &row, id = emblem.Id, full = step.isAtMaximum()](int) {
      if (full)
        player().ExtractionEmblem(kind().type, currentType_, id);
      else
        row.showTry(player().LevelUpEmblem(kind().type, currentType_, id));
    });
  }
};

}  // namespace

COMPONENT(UIGrowthEmblem)
