// Duels between guilds: assaults on the members of another one, and revenge for those on the player's own.
#pragma once

struct GetGuildMemberResPacket;

// Opens the list of a guild's members, each of whom can be assaulted.
void showAssaultTargets(const GetGuildMemberResPacket& guild);
