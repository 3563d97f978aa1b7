// Duels between guilds: assaults on members of another guild, and revenge for assaults on the player's own
// guild.
#pragma once

struct GetGuildMemberResPacket;

// Opens a list of a guild's members, in which the player chooses one for an assault.
void showAssaultTargets(const GetGuildMemberResPacket& guild);
