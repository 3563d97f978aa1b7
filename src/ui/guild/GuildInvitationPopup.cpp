// The guilds that have invited the player.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "ui/guild/GuildTexts.h"
#include "ui/shared/DoubleTap.h"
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
      row.accept->clicked = answer(*row.accept, ApplyGuildReqPacket{guildNo, true});
      row.refuse->clicked = answer(*row.refuse, RefuseGuildInvitationReqPacket{guildNo});
    });
  }

 private:
  PARTS((Node, empty))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, guildName, "Name"), (Label, date, "Note"),
      (Button, accept, "Button_Accept"), (Button, refuse, "Button_Refuse"))
  ROWS((ItemWiget, itemList))

  std::function<void()> answer(const Button& button, auto request) {
    return [this, &button, request] {
      if (!doubleTap_.isSecond(button)) send(request);
    };
  }

  DoubleTap doubleTap_;
};

}  // namespace

COMPONENT(GuildInvitationPopup)
