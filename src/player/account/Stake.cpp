#include "player/account/Stake.h"

#include <utility>

#include "app/Application.h"
#include "player/account/Deposits.h"

Stake::Stake() {
  quitting_ = Application::OnQuit.subscribe([this] { settle(); });
}

void Stake::place(std::function<void()> payOut) {
  settle();
  payOut_ = std::move(payOut);
}
void Stake::place(const Receipt& paid, std::function<void()> payOut) {
  place(std::move(payOut));
  deposit_ = Deposits::Instance->begin(paid);
}

void Stake::settle() {
  const auto payOut = std::exchange(payOut_, nullptr);
  if (!payOut) return;
  Deposits::Instance->close(deposit_);
  payOut();
}
