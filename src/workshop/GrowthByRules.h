// What the scripted player does without a screen: he draws and wears gear and skills, trains and masters.
#pragma once

void growByRules();
