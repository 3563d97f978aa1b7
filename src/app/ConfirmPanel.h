// A panel with one text: a question or an announcement. Popup::Confirm and Popup::Announce create it.
#pragma once

#include <functional>
#include <string>

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class ConfirmPanel : public StackPopup {
  PARTS((Label, descText), (Button, btnConfrim), (Button, btnCancel))

 public:
  // Asks a question. Calls `onConfirm` only if the player closes the panel with its OK button.
  void ask(const std::string& text, std::function<void()> onConfirm);
  // Shows a message. Calls `onClosed` when the panel closes, whatever has closed it.
  void announce(const std::string& text, std::function<void()> onClosed);
  void Hide() override;

 private:
  void open(const std::string& text, bool mayCancel);

  std::function<void()> onClosed_;
};
