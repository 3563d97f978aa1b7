// From which stage on a content is open, as the player is told.
#pragma once

#include <string_view>

class LockCover;

// Covers a panel as long as the best stage is below the rule's, and says what opens it.
void showOpenCondition(LockCover& cover, std::string_view stageRule);
void toastOpenCondition(std::string_view stageRule);
