/*
 * Chooses what the inherited Counter counts. Attributes or SetGrocery name the item, lookUp finds
 * its id, picture and name and sets value and written, and Counter's frame then keeps the label up
 * to date.
 */
#include "widgets/ItemInfoWidget.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"

void ItemInfoWidget::SetGrocery(std::string_view alias) {
  if (itemAlias_ == alias) return;
  itemAlias_ = alias;
  lookUp();
}

void ItemInfoWidget::SetGrocery(int32 id) {
  // The alias must go, because lookUp prefers it to the id.
  itemAlias_.clear();
  itemId_ = id;
  lookUp();
}

void ItemInfoWidget::lookUp() {
  // Marks an item that wasn't found; written turns it into an empty text.
  constexpr double unknown = -1;
  const GroceryData* grocery = itemType_ == ItemType::GROCERY ? tables().GetGroceryData(itemAlias_) : nullptr;
  // An alias that isn't in the tables gives 0 and doesn't fall back to itemId_.
  int32 id = grocery ? grocery->Id : itemAlias_.empty() ? itemId_ : 0;
  bool known = itemType_ != ItemType::GROCERY || id > 0;
  node().child("Icon")->get<Image>()->setSprite(known ? GetItemIconSprite(itemType_, id) : nullptr);
  if (Node* name = node().child("Name")) name->get<Label>()->setText(known ? GetItemName(itemType_, id) : "");
  written = [](double count) { return count == unknown ? "" : ToMoneyString(count); };
  value = [type = itemType_, id, known] {
    if (type == ItemType::DIAMOND) return static_cast<double>(account().Diamond);
    return known ? static_cast<double>(player().GetItemCount(id)) : unknown;
  };
}

bool ItemInfoWidget::set(std::string_view attribute, std::string_view text) {
  if (attribute == "itemAlias")
    itemAlias_ = text;
  else if (attribute == "itemType" && valueOf<ItemType>(text))
    itemType_ = *valueOf<ItemType>(text);
  else
    return false;
  return true;
}

COMPONENT(ItemInfoWidget)
