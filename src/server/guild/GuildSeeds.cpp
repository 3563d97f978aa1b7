#include <algorithm>

#include "server/Seeds.h"
#include "server/guild/Guilds.h"

namespace {

using enum Language;

// A guild that a new server starts with. Its members use the language of its texts. The best guild is the
// first in the list.
struct SeededGuild {
  Language language;
  const char *name, *introduction, *notice;
};
constexpr SeededGuild seededGuilds[] = {
    {ENGLISH, "Iron Wolves", "The pack hunts together.",
     "Check in every day. New relics are fought for on Saturday!"},
    {GERMAN, "Dawn Guard", "Frühe Vögel, scharfe Schwerter.", "Kein Überfall bleibt ohne Rache."},
    {CHINESE_SIMPLIFIED, "Red Lanterns", "这里总有一盏灯为你亮着。", "欢迎新人！公会商店已开放。"},
    {PORTUGUESE_BRAZIL, "Stormriders", "Subimos a torre por esporte.", "Os bônus são por conta da casa."},
    {ENGLISH, "Old Oak", "Slow to grow, hard to fell.", "Take your time. Come by once a day."},
    {KOREAN, "Silver Fang", "결투를 즐기는 분을 찾습니다.", "상대는 길드 랭킹에서 고르세요."},
    {JAPANESE, "Night Market", "何にでも値段がある。加入は無料。",
     "ポイントは寝かせても増えません。使いましょう。"},
    {SPANISH, "Sky Harbour", "Aquí atracan viajeros de todas las ligas.", "¡Buen viento a todos!"},
    {FRENCH, "Emberfall", "Un petit feu qui grandit.",
     "Encore un niveau, et de nouvelles reliques s'ouvrent."},
    {ENGLISH, "Quiet Thunder", "New here? So are we.", "Every check-in counts."},
};
constexpr std::size_t guildCount = std::size(seededGuilds);

void seedGuild(World& world, std::size_t number, const std::vector<Account*>& members) {
  const auto level = static_cast<int32>(guildCount - number);
  const GuildEmblemData* emblem = world.tables().GetGuildEmblemDatas().row(static_cast<int32>(number));
  const DateTime founded = world.now().addDays(-90);
  ServerGuild& guild = foundGuild(
      world,
      {.GuildName = seededGuilds[number].name,
       .GuildLevel = static_cast<uint8>(level),
       .LeaderUserNo = members.front()->no(),
       .EmblemId = static_cast<int16>(emblem ? emblem->DataId : 1),
       .JoinType = static_cast<uint8>(number % 2 ? GuildJoinType::JOIN_PERMISSION : GuildJoinType::JOIN_FREE),
       .Introduction = seededGuilds[number].introduction,
       .Notice = seededGuilds[number].notice,
       .NameChanged = founded,
       .Created = founded});
  for (const GuildLevelData& data : world.tables().GetGuildLevelDatas())
    if (data.Level < level) guild.record->GuildContribution += data.Exp;

  for (Account* account : members) {
    account->user().LanguageCode = static_cast<uint8>(seededGuilds[number].language);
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

// Creates the guilds. Each has players from all leagues, and the better guilds are larger. The remaining
// players don't have a guild yet.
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
