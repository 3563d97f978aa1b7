#include "app/ConfirmPanel.h"

#include "engine/Templates.h"

void ConfirmPanel::open(const std::string& text, bool mayCancel) {
  descText->setText(text);
  btnCancel->node().setActive(mayCancel);
  btnConfrim->node().position.x = mayCancel ? -btnCancel->node().position.x : 0;
  btnConfrim->clicked = btnCancel->clicked = [this] { Hide(); };
  node().setActive(true);
}

void ConfirmPanel::ask(const std::string& text, std::function<void()> onConfirm) {
  open(text, true);
  btnConfrim->clicked = [this, call = std::move(onConfirm)] {
    Hide();
    call();
  };
}

void ConfirmPanel::announce(const std::string& text, std::function<void()> onClosed) {
  open(text, false);
  onClosed_ = std::move(onClosed);
}

void ConfirmPanel::Hide() {
  node().destroy();
  if (auto call = std::exchange(onClosed_, nullptr)) call();
}

COMPONENT(ConfirmPanel)
