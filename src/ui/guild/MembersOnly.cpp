// Closes a guild window when the player leaves the guild for any reason: <group class="MembersOnly"/>
#include <utility>

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

namespace {

class MembersOnly : public Component {
  void frame() override {
    const bool member = account().GuildNo >= 1;
    if (std::exchange(wasMember_, member) && !member) node().above<StackPopup>()->Hide();
  }

  bool wasMember_ = false;
};

COMPONENT(MembersOnly)

}  // namespace
