// A panel with one text: a question, or the news that something has opened. Popup::Confirm and
// Popup::Announce create it.
#pragma once

#include <functional>
#include <string>

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class ConfirmPanel : public StackPopup {
  PARTS((Label, descText), (Button, btnConfrim), (Button, btnCancel))

 public:
  // Calls `onConfirm` after the panel has closed by its OK button. Otherwise nothing happens.
  void ask(const std::string& text, std::function<void()> onConfirm);
  // Calls `onClosed` however the panel is closed.
  void announce(const std::string& text, std::function<void()> onClosed);
  void Hide() override;

 private:
  void open(const std::string& text, bool mayCancel);
  std::function<void()> onClosed_;
};
