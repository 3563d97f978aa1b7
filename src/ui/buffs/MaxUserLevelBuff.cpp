// The icon for the extra experience of players who are far behind the best. It has no time limit; a tap
// explains it.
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
