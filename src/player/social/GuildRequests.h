// Requests to the server about guilds. foundGuild() and searchGuild() check the rules first, and show a toast
// if something is wrong. The server checks the request again, and its answer changes the Guild.
#pragma once

#include "player/account/Quota.h"
#include "player/social/Guild.h"

struct RelicWarData;

// Returns the player's membership, or null if the player has no guild or its members aren't known yet.
const GuildMemberProperty* ownMembership();
// Whether the player has this grade or a higher one. If not, shows a toast.
bool gradeAdmitsOrToast(GuildMemberGrade lowest);

void foundGuild(const CreateGuildReqPacket& form);
// Takes the price of the guild that the player has founded. payForLostFounding() does so if the answer to the
// founding was lost, but the player now leads a guild.
void payForFounding();
void payForLostFounding();
void searchGuild(const std::string& name);
// Checks the leader's changes to the guild. Only the server checks whether the guild's name was changed too
// recently.
bool admitsGuildInfo(const UpdateGuildInfoReqPacket& form);

// Sends today's attendance again if the server doesn't know about it.
void repeatLostAttendance();

inline constexpr Quota guildAttendances{ContentQuotaType::GUILD_ATTENDANCE};
inline constexpr Quota guildAssaults{ContentQuotaType::GUILD_ASSAULT};
inline constexpr Quota guildRevenges{ContentQuotaType::GUILD_ASSAULT_REVENGE};
inline constexpr Quota relicEntries{ContentQuotaType::RELIC_WAR};

// Returns the reason why the player can't fight for a relic, or an empty text.
std::string relicObstacle(const RelicWarData& relic);
// Takes an entry if the player can fight for the relic.
bool enterRelicWar(const RelicWarData& relic);
