/*
 * Keeps one payout as a callback until settle() runs it. Placing a new one or quitting settles the
 * old one first.
 */
#include "player/territory/Stake.h"

#include <utility>

#include "app/Application.h"
#include "net/BinaryLog.h"
#include "net/Messages.h"

Stake::Stake() {
  quitting_ = Application::OnQuit.subscribe([this] {
    if (!isOpen()) return;
    settle();
    if (isConnected()) BinaryLog::Instance->SaveNow();  // the last save is over by now
  });
}

void Stake::place(std::function<void()> payOut) {
  settle();
  payOut_ = std::move(payOut);
}

void Stake::settle() {
  // payOut_ is emptied before the call, so a nested settle() can't pay twice.
  if (auto payOut = std::exchange(payOut_, nullptr)) payOut();
}
