// Founds a guild. The price is taken when the server has accepted the guild.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "ui/guild/GuildForm.h"
#include "widgets/PriceButton.h"

namespace {

class GuildCreationPopup : public StackPopup {
 public:
  void created() override {
    confirmBtn->button->clicked = [this] { foundGuild(form->filledIn<CreateGuildReqPacket>()); };
    listen(reply<CreateGuildResPacket>(), [this] {
      toast("GUILD_CREATION_COMPLITED");
      Hide();
    });
    listen(reply<GuildInfoNotifyPacket>(), [this] {  // in case the answer to the request was lost
      if (account().GuildNo > 0) Hide();
    });
    listen(failed(), &GuildCreationPopup::clearWhatWasRefused);
  }

 protected:
  void redraw() override { confirmBtn->setPrice(Guild::Instance->GetCreationPrice()); }

 private:
  PARTS((GuildForm, form), (PriceButton, confirmBtn))

  void clearWhatWasRefused(PACKET_RESULT result) {
    using enum PACKET_RESULT;
    if (result == CREATE_GUILD_FAIL_INVALID_GUILD_NAME || result == CREATE_GUILD_FAIL_DUPLICATED_GUILD_NAME)
      form->guildNameInputField->setText("");
    if (result == CREATE_GUILD_FAIL_INVALID_NOTICE) form->introductionInputField->setText("");
  }
};

}  // namespace

COMPONENT(GuildCreationPopup)
