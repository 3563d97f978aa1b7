// Duels between guilds: assaults on members of another guild, and revenge for assaults on the player's own
// guild.
#pragma once

struct GetGuildMemberResPacket;

// Opens a list with a guild's members, who can be assaulted.
void showAssaultTargets(const GetGuildMemberResPacket& guild);
