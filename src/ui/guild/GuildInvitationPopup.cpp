// The guilds that have invited the player.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "ui/guild/GuildTexts.h"
#include "widgets/RankingList.h"

namespace {

class GuildInvitationPopup : public StackPopup {
 public:
  // Closes the window once the player is in a guild, also if another guild's officer has accepted their
  // application meanwhile.
  void frame() override {
    if (account().GuildNo >= 1) Hide();
  }

 protected:
  void redraw() override {
    const auto& invitations = Guild::Instance->InvitationList;
    empty->setActive(invitations.empty());
    itemList.fill(invitations, [this](ItemWiget& row, const Ref<Guild::Invitation>& invitation) {
      const int64 guildNo = invitation->Prop->GuildNo;
      row.icon->setSprite(guildMarkOf(*this, invitation->EmblemId));
      row.guildName->setText(foreignText(invitation->GuildName));
      row.date->setText(
          namedText("TEXT_GUILD_INVITATION_REGISTRATION", invitation->Prop->InvitedDate.text()));
      row.accept->clicked = [guildNo] { send(ApplyGuildReqPacket{guildNo, true}); };
      row.refuse->clicked = [guildNo] { send(RefuseGuildInvitationReqPacket{guildNo}); };
    });
  }

 private:
  PARTS((Node, empty))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, guildName, "Name"), (Label, date, "Note"),
      (Button, accept, "Button_Accept"), (Button, refuse, "Button_Refuse"))
  ROWS((ItemWiget, itemList))
};

}  // namespace

COMPONENT(GuildInvitationPopup)
