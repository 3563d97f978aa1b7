// Asks whether all levels of a content are to be taken back, for blood stones.
#pragma once

enum class ResettableContents { MEDAL, SKILL };

void showResetContentsLevelUp(ResettableContents contents);
