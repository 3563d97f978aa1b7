#include "app/ConfirmPanel.h"

#include <cmath>

#include "engine/Engine.h"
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
  askedAt_ = engine().time.realNow;
  tappedAt_ = engine().input.point();
  btnConfrim->clicked = [this, call = std::move(onConfirm)] {
    if (isSecondTap()) return;
    Hide();
    call();
  };
}

bool ConfirmPanel::isSecondTap() const {
  constexpr double longestPause = 0.5;  // seconds
  constexpr float fingertip = 60;       // canvas units
  const Vec2 way = engine().input.point() - tappedAt_;
  return engine().time.realNow - askedAt_ < longestPause && std::hypot(way.x, way.y) < fingertip;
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
