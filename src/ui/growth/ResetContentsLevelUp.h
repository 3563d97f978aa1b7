// Asks whether to pay blood stones to reset all levels of a growth system.
#pragma once

enum class ResettableContents { MEDAL, SKILL };

void showResetContentsLevelUp(ResettableContents contents);
