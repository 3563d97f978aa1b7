#include "ui/shared/PricePopup.h"

#include "engine/Templates.h"
#include "player/PlayerAccess.h"

void PricePopup::ask(const std::string& name, Question question) {
  auto* popup = PopupManager::Instance->ShowPopup<PricePopup>(name);
  if (!popup) return;
  popup->question_ = std::move(question);
  popup->dirty();
}

void PricePopup::created() {
  btnConfrim->button->clicked = [this] { confirm(); };
  purse->have = [this] { return question_.price.owned(); };
}

void PricePopup::redraw() {
  const Price& price = question_.price;
  if (!question_.text.empty()) info->setText(question_.text);
  if (price.currency == ItemType::NONE)
    btnConfrim->setPrice("");
  else
    btnConfrim->setPrice(price);
  purse->node().setActive(!price.isFree());
  if (!price.isFree()) purse->show(price.currency, price.itemId, price.amount);
}

void PricePopup::confirm() {
  const Price& price = question_.price;
  if (!price.canPay()) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_" + nameOf(price.currency));
  Hide();
  if (auto confirmed = std::exchange(question_.confirmed, nullptr)) confirmed();
}

COMPONENT(PricePopup)
