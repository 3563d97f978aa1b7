#include <algorithm>

#include "server/Seeds.h"
#include "server/guild/Guilds.h"

namespace {

// The best one first. Their members write in one language, as players do.
struct SeededGuild {
  const char *name, *introduction, *notice;
};
constexpr SeededGuild seededGuilds[] = {
    {"Iron Wolves", "The pack hunts together.", "Check in every day. New relics are fought for on Saturday!"},
    {"Dawn Guard", "Early birds, sharp swords.", "No assault goes without revenge."},
    {"Red Lanterns", "There is always a light on for you.", "Welcome, newcomers! Our shop is open."},
    {"Stormriders", "We climb the tower for sport.", "The buffs are on the house."},
    {"Old Oak", "Slow to grow, hard to fell.", "Take your time. Come by once a day."},
    {"Silver Fang", "Duellists wanted.", "Pick your targets in the guild ranking."},
    {"Night Market", "Everything has its price. Joining is free.", "Spend your points, they don't grow old."},
    {"Sky Harbour", "Travellers of all leagues anchor here.", "Fair winds, everybody!"},
    {"Emberfall", "A small fire, and growing.", "One more level, and new relics open."},
    {"Quiet Thunder", "New here? So are we.", "Every check-in counts."},
};
constexpr std::size_t guildCount = std::size(seededGuilds);

void seedGuild(World& world, std::size_t number, const std::vector<Account*>& members) {
  const auto level = static_cast<int32>(guildCount - number);
  const GuildEmblemData* emblem = world.tables().GetGuildEmblemDatas().row(static_cast<int32>(number));
  const DateTime founded = world.now().addDays(-90);
  Guild& guild = found(world, {.GuildName = seededGuilds[number].name,
                               .GuildLevel = static_cast<uint8>(level),
                               .LeaderUserNo = members.front()->no(),
                               .EmblemId = static_cast<int16>(emblem ? emblem->DataId : 1),
                               .JoinType = static_cast<uint8>(number % 2 ? GuildJoinType::JOIN_PERMISSION
                                                                         : GuildJoinType::JOIN_FREE),
                               .Introduction = seededGuilds[number].introduction,
                               .Notice = seededGuilds[number].notice,
                               .NameChanged = founded,
                               .Created = founded});
  for (const GuildLevelData& data : world.tables().GetGuildLevelDatas())
    if (data.Level < level) guild.record->GuildContribution += data.Exp;

  for (Account* account : members) {
    const auto grade = static_cast<GuildMemberGrade>(guild.members.size() + 1);
    admit(world, guild, *account, std::min(grade, GuildMemberGrade::MEMBER));
    GuildMemberProperty& member = *guild.members.at(account->no());
    member.Contribution = account->user().MaxStageNo * 10;
    member.GuildFunds = member.Contribution / 2;
    member.RegistrationDate = world.now().addDays(-world.random.range(10, 80));
    member.AttendanceDate = world.now().date().addHours(-world.random.range(1.0, 23.0));
    guild.record->GuildFunds += member.GuildFunds;
    world.save(member);
  }
  world.save(guild);
}

}  // namespace

// Each guild has players from the whole way through the leagues; the lower ones are smaller, and those whom
// they leave out look for a guild.
void seedGuilds(World& world, const std::vector<Account*>& players) {
  const std::size_t rounds = players.size() / guildCount;
  for (std::size_t number = 0; number < guildCount; ++number) {
    std::vector<Account*> members;
    const std::size_t leftOut = number / 2;
    for (std::size_t round = 0; round < rounds; ++round) {
      const bool stays = round % 2 == 1 || round == 0 || round > leftOut * 2;
      if (stays) members.push_back(players[number + round * guildCount]);
    }
    seedGuild(world, number, members);
  }
}
