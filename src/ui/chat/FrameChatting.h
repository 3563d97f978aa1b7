// A single chat line with its sender's face and rank. Its height depends on the text.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/messages/Chat.h"

class FrameChatting : public View {
 public:
  inline static Event<const std::string&> ChatReportEvent;  // the argument is the sender's name

  void UpdateUI(const Chat& chat);

  void created() override;

 private:
  PARTS((Image, imgIconProfile), (Label, textUserNickname), (Node, frameTalkBoxRt), (Label, textContent),
        (Button, btnReport))

  void UpdateSize();

  std::string nickname_;
};
