// The frames around the player's portrait. Each has a goal that the player must reach before buying it. All
// owned frames give their bonus, and one of them is shown.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/quests/QuestState.h"
#include "ui/shared/AbilityText.h"
#include "widgets/PriceButton.h"
#include "widgets/RankingList.h"
#include "widgets/StandOut.h"

namespace {

class CostumeBorderFrame : public View {
  ROW(ItemWiget, (Label, name, "Name"), (Label, ability, "Ability"), (Image, faceImg, "FaceImg"),
      (Image, frameImg, "FrameImg"), (Node, mask, "Mask"), (Label, openCondition, "Mask/Text"),
      (PriceButton, purchaseBtn, "Button_Purchase"), (Button, equipBtn, "Button_Equip"), (Node, worn, "Worn"))
  ROWS((ItemWiget, itemList))

  void frame() override { player().FrameUnlockNotification = false; }

  void redraw() override {
    const Sprite* face = faceOf(*this, store().GetEquippedCostumeId(CostumeType::COSTUME));
    itemList.fill(tables().GetCostumeFrameDatas(), [&](ItemWiget& row, const CostumeFrameData& frame) {
      row.faceImg->setSprite(face);
      describe(row, frame);
      offer(row, frame);
    });
  }

  static void describe(ItemWiget& row, const CostumeFrameData& frame) {
    row.frameImg->setSprite("UI_ChatFrame", frame.IconImg);
    row.name->setText(GetText(frame.NameAlias));
    standOut(*row.name, GetGradeColor(frame.Grade));
    row.ability->setText(abilityText({frame.AbilityType, frame.FormulaType, frame.AbilityValue},
                                     {.sign = "", .percent = AbilityFormat::Percent::Always}));
    row.openCondition->setText(GetText(frame.DescAlias));
  }

  static void offer(ItemWiget& row, const CostumeFrameData& frame) {
    const auto own = store().GetCostume(CostumeType::COSTUME_FRAME, frame.Id);
    const ShopData* shop = tables().GetShopData(ShopType::SHOP_COSTUME_FRAME, frame.ShopId);
    const bool forSale = !own && shop && frame.AchievementId > 0;
    row.mask->setActive(forSale && !isRewarded(frame.AchievementId));
    row.purchaseBtn->node().setActive(forSale);
    if (forSale) row.purchaseBtn->setPrice(player().GetShopPrice(*shop));
    row.purchaseBtn->button->clicked = [id = frame.ShopId] {
      player().BuyShopItem(ShopType::SHOP_COSTUME_FRAME, id);
    };
    row.equipBtn->node().setActive(own && !own->EquipState);
    row.equipBtn->clicked = [id = frame.Id] { player().ChangeCostume(CostumeType::COSTUME_FRAME, id); };
    row.worn->setActive(own && own->EquipState);
  }
};

}  // namespace

COMPONENT(CostumeBorderFrame)
