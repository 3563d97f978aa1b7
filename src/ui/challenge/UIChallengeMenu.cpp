#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/Hub.h"

namespace {

class UIChallengeMenu : public Hub {
 public:
  // The first tab is one of the last to open: until then the menu begins with the one that opens first.
  void created() override {
    Hub::created();
    if (!isOpen("CONTENTS_LIMIT_FOR_WORLD_BOSS")) selectSubMenu("CHALLENGE_DUNGEON");
  }
};

COMPONENT(UIChallengeMenu)

}  // namespace
