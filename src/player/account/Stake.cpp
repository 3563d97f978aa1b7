#include "player/account/Stake.h"

#include <utility>

#include "app/Application.h"

Stake::Stake() {
  quitting_ = Application::OnQuit.subscribe([this] { settle(); });
}

void Stake::place(std::function<void()> payOut) {
  settle();
  payOut_ = std::move(payOut);
}

void Stake::settle() {
  if (auto payOut = std::exchange(payOut_, nullptr)) payOut();
}
