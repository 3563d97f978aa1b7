// What the player asks of his guild. Each rule tells him what stands in the way, or sends the request; the
// server looks at it again, and its answer changes the Guild.
#pragma once

#include "player/account/Quota.h"
#include "player/social/Guild.h"

struct RelicWarData;

// His own place in the guild; null without one.
const GuildMemberProperty* ownMembership();
// Whether he has that grade or a higher one. If not, he is told.
bool gradeAdmits(GuildMemberGrade lowest);

void foundGuild(const CreateGuildReqPacket& form);
// Its price, when the guild is there. The second is for whoever finds himself in one: he may have founded it,
// and the answer was lost.
void payForFounding();
void payForLostFounding();
void searchGuild(const std::string& name);
// Whether the leader may send this, but for the time between two names.
bool admitsGuildInfo(const UpdateGuildInfoReqPacket& form);

// When his guild hasn't heard that he was there today.
void attendAgain();

inline constexpr Quota guildAttendances{ContentQuotaType::GUILD_ATTENDANCE};
inline constexpr Quota guildAssaults{ContentQuotaType::GUILD_ASSAULT};
inline constexpr Quota guildRevenges{ContentQuotaType::GUILD_ASSAULT_REVENGE};
inline constexpr Quota relicEntries{ContentQuotaType::RELIC_WAR};

// What keeps him from fighting for a relic, as he is told; empty when nothing does.
std::string relicObstacle(const RelicWarData& relic);
// Takes an entry when he may fight.
bool enterRelicWar(const RelicWarData& relic);
