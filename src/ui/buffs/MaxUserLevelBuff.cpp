// The icon of a buff that doesn't exist yet: extra experience for players who are far behind the best. A tap
// explains the buff. The icon stays hidden, because no rule grants this experience.
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"

namespace {

class MaxUserLevelBuff : public Component {
  void created() override {
    node().get<Button>()->clicked = [] {
      toast(isSwitchedOn("MAX_USER_LEVEL_BUFF_VALUE_EVENT") ? "TEXT_MAX_USER_LEVEL_BUFF_INFO_EVENT"
                                                            : "TEXT_MAX_USER_LEVEL_BUFF_INFO",
            tables().GetRuleServer("MAX_USER_LEVEL_BUFF_VALUE"), 2.5);
    };
  }
};

COMPONENT(MaxUserLevelBuff)

}  // namespace
