// A panel with one text: a question, or the news that something has opened. Popup::Confirm and
// Popup::Announce make it.
#pragma once

#include <functional>
#include <string>

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class ConfirmPanel : public StackPopup {
  PARTS((Label, descText), (Button, btnConfrim), (Button, btnCancel))

 public:
  // Calls `onConfirm` once the panel has gone; nothing happens when it is closed otherwise.
  void ask(const std::string& text, std::function<void()> onConfirm);
  // Calls `onClosed` whichever way it is closed.
  void announce(const std::string& text, std::function<void()> onClosed);
  void Hide() override;

 private:
  void open(const std::string& text, bool mayCancel);
  std::function<void()> onClosed_;
};
