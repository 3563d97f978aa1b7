// How guilds, their members and their words are written.
#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "records/GuildRules.h"

// What another player has typed, whatever a server has let through: one line, no markup, no longer than a
// notice.
std::string foreignText(std::string_view typed);

std::string gradeText(uint8 grade);
Color gradeColor(uint8 grade);
std::string memberCountText(std::size_t members, int32 guildLevel);
std::string buffName(int32 buffId);
// "Leader: Kim"
std::string namedText(std::string_view alias, std::string_view value);

// Asks the player whether he means it.
void confirmLeaving();
