// Texts about guilds, their members and what they write.
#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "records/GuildRules.h"

// Returns a text from another player so that it can be shown safely: as one line, without tags, and not
// longer than a guild's notice.
std::string foreignText(std::string_view typed);

std::string gradeText(uint8 grade);
Color gradeColor(uint8 grade);
std::string memberCountText(std::size_t members, int32 guildLevel);
std::string buffName(int32 buffId);
// Returns "Leader: Kim", for example.
std::string namedText(std::string_view alias, std::string_view value);

// Asks the player to confirm leaving the guild.
void confirmLeaving();
