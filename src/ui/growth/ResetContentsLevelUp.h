// Asks whether to reset all levels of a growth system for blood stones.
#pragma once

enum class ResettableContents { MEDAL, SKILL };

void showResetContentsLevelUp(ResettableContents contents);
