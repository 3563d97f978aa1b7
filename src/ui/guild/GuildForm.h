// The form with a guild's public information, for its founder and later its leader.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/TextInput.h"
#include "records/GuildProperties.h"
#include "widgets/TabStrip.h"

class GuildForm : public View {
 public:
  PARTS((TextInput, guildNameInputField), (TextInput, introductionInputField))

  void show(const GuildProperty& guild);

  template <class Request>
  Request filledIn() const {
    Request request;
    request.GuildName = guildNameInputField->text();
    request.Introduction = introductionInputField->text();
    request.EmblemId = static_cast<int16>(selectedMark_);
    request.OpenType = static_cast<uint8>(openType->current());
    request.JoinType = static_cast<uint8>(joinType->current());
    return request;
  }

  void created() override;

 private:
  PARTS((Image, markIcon), (Node, noMark), (Button, selectMarkBtn), (TabStrip, openType),
        (TabStrip, joinType))
  void updateMark(int32 mark);

  int32 selectedMark_ = 0;
};
