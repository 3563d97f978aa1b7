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
  // Asks a question. Calls `onConfirm` only if the player closes the panel with its OK button. The second tap
  // of a double tap that has opened the panel doesn't count, because nobody has read the question yet.
  void ask(const std::string& text, std::function<void()> onConfirm);
  // Shows a message. Calls `onClosed` when the panel closes, whatever has closed it.
  void announce(const std::string& text, std::function<void()> onClosed);
  void Hide() override;

 private:
  void open(const std::string& text, bool mayCancel);
  bool isSecondTap() const;

  std::function<void()> onClosed_;
  double askedAt_ = 0;
  Vec2 tappedAt_;  // where the tap was that has opened the panel
};
