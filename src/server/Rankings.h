// Players by what they have reached, and what others see of them.
#pragma once

#include <functional>

#include "records/messages/Ranking.h"
#include "server/World.h"

inline constexpr std::size_t longestRanking = 100;

// What a ranking goes by; 0 and less is out of it.
using Measure = std::function<double(const Account&)>;
inline double byStage(const Account& account) { return account.user().MaxStageNo; }
inline double byBattlePower(const Account& account) { return account.user().BattlePower; }
inline double byDuelRank(const Account& account) {
  int32 rank = account.state.RankingProp->Rank;
  return rank > 0 ? 1.0 / rank : 0;
}
// The best damage in a raid, or in both.
double raidDamage(const Account& account, int32 raid = 0);
// All monsters killed on a floor of the tower, or on every one.
Measure towerKills(World& world, int32 floor = 0);

// Best first; of equals the older account.
std::vector<Account*> ranking(const World& world, const Measure& measure);
// From 1; 0 when the player isn't in it.
int32 rankIn(const std::vector<Account*>& ranking, const Account& account);

// Guilds by what their members have reached together.
struct GuildScore {
  const Guild* guild;
  double score;
};
std::vector<GuildScore> guildRanking(const World& world, const Measure& measure);
int32 rankIn(const std::vector<GuildScore>& ranking, int64 guildNo);

// The row of a table of rewards that pays for a rank; null when none does.
template <class Bands>
auto* bandOf(const Bands& bands, int32 rank) {
  return bands.first([rank](auto& band) { return rank >= 1 && rank <= band.Rank; });
}

// What somebody wears; 0: nothing.
int32 worn(const Account& account, EquipmentType type);
Ref<HeroProperty> heroOf(const Account& account);

// Fills in the fields that ranked players have in common.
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

// The best of a ranking as its records, with their score.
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
