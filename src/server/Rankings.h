// Rankings of players and guilds, and the data that others see of a player.
#pragma once

#include <functional>
#include <unordered_map>

#include "records/messages/Ranking.h"
#include "server/World.h"

inline constexpr std::size_t longestRanking = 100;

// Returns the value by which a ranking sorts a player. Players with 0 or less aren't in the ranking.
using Measure = std::function<double(const Account&)>;
inline double byStage(const Account& account) { return account.user().MaxStageNo; }
inline double byBattlePower(const Account& account) { return account.user().BattlePower; }
inline double byDuelRank(const Account& account) {
  int32 rank = account.state.RankingProp->Rank;
  return rank > 0 ? 1.0 / rank : 0;
}
// Returns the player's best damage in this raid. If `raid` is 0, returns the sum for both raids.
double raidDamage(const Account& account, int32 raid = 0);
// Returns a measure: the results that a query finds now. Its rows have an account and a number.
template <class... Values>
Measure scoresOf(World& world, Sql query, const Values&... values) {
  std::unordered_map<int64, double> scores;
  world.database.each(
      query, [&](int64 account, double score) { scores[account] = score; }, values...);
  return [scores = std::move(scores)](const Account& account) {
    const auto found = scores.find(account.no());
    return found == scores.end() ? 0 : found->second;
  };
}
// Returns a measure: the monsters that a player has killed on this floor of the tower, or on all floors if
// `floor` is 0.
Measure towerKills(World& world, int32 floor = 0);

// Returns the players in a ranking, the best first. If two players are equal, the older account is first.
std::vector<Account*> ranking(const World& world, const Measure& measure);
// Returns the rank from 1 on; 0 if the player isn't in the ranking.
int32 rankIn(const std::vector<Account*>& ranking, const Account& account);

// A guild, and the sum of its members' results in a ranking.
struct GuildScore {
  const ServerGuild* guild;
  double score;
};
std::vector<GuildScore> guildRanking(const World& world, const Measure& measure);
int32 rankIn(const std::vector<GuildScore>& ranking, int64 guildNo);

// Returns the diamonds that a won duel pays in the player's league.
int64 duelReward(World& world, const Account& winner);
// Returns the row of a reward table that pays for this rank, or null if none does.
template <class Bands>
auto* bandOf(const Bands& bands, int32 rank) {
  return bands.first([rank](auto& band) { return rank >= 1 && rank <= band.Rank; });
}

// Returns the id of the equipment that the player wears; 0: nothing.
int32 worn(const Account& account, EquipmentType type);
Ref<HeroProperty> heroOf(const Account& account);

// Returns a record with the player's name, looks and country. The caller adds the score.
template <class User>
Ref<User> rankedUser(World& world, const Account& account) {
  auto user = std::make_shared<User>();
  user->UserNo = account.no();
  user->UserName = account.user().UserName;
  if constexpr (requires { user->GuildName; }) user->GuildName = world.guildName(account);
  if (auto hero = heroOf(account)) {
    user->HelmetVisible = hero->HelmetVisible;
    user->Mounted = hero->Mounted;
    if constexpr (requires { user->Head; })
      user->Head = hero->AppearanceHead, user->Hair = hero->AppearanceHair;
  }
  if constexpr (requires { user->WeaponId; }) {
    user->WeaponId = worn(account, EquipmentType::MAIN_WEAPON);
    user->ShieldId = worn(account, EquipmentType::SHIELD);
    user->ArmorId = worn(account, EquipmentType::ARMOR);
  }
  if constexpr (requires { user->HelmetId; }) user->HelmetId = worn(account, EquipmentType::HELMET);
  user->CostumeId = static_cast<int16>(account.state.GetEquippedCostumeId(CostumeType::COSTUME));
  user->CostumeFrameId = static_cast<int16>(account.state.GetEquippedCostumeId(CostumeType::COSTUME_FRAME));
  user->PetId = static_cast<int16>(account.state.GetEquippedPetId());
  user->CountryCode = account.user().CountryCode;
  return user;
}

// Returns the records of the best players in a ranking, with their scores.
template <class User, class Score>
List<Ref<User>> rankedUsers(World& world, const std::vector<Account*>& ranking, Score User::*score,
                            const Measure& measure, std::size_t most = longestRanking) {
  List<Ref<User>> users;
  users.makePresent();
  for (std::size_t i = 0; i < std::min(most, ranking.size()); ++i) {
    users.push_back(rankedUser<User>(world, *ranking[i]));
    (*users.back()).*score = static_cast<Score>(measure(*ranking[i]));
  }
  return users;
}
