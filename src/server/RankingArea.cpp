#include <algorithm>

#include "records/StateTable.h"
#include "server/Areas.h"
#include "server/Rankings.h"

using enum PACKET_RESULT;

double raidDamage(const Account& account, int32 raid) {
  double damage = 0;
  for (auto& [id, record] : account.state.RaidRankingList)
    if (!raid || id == raid) damage += record->MaxDamage;
  return damage;
}

Measure towerKills(World& world, int32 floor) {
  return scoresOf(world, "SELECT account, sum(total) FROM tower WHERE ? IN (0, floor) GROUP BY account",
                  floor);
}

std::vector<Account*> ranking(const World& world, const Measure& measure) {
  std::vector<std::pair<double, Account*>> ranked;
  for (auto& [no, account] : world.accounts)
    if (double value = measure(*account); value > 0) ranked.emplace_back(value, account.get());
  std::ranges::stable_sort(ranked, std::greater(), [](auto& entry) { return entry.first; });
  std::vector<Account*> best;
  for (auto& [value, account] : ranked) best.push_back(account);
  return best;
}

int32 rankIn(const std::vector<Account*>& ranking, const Account& account) {
  auto at = std::ranges::find(ranking, &account);
  return at == ranking.end() ? 0 : static_cast<int32>(at - ranking.begin()) + 1;
}

std::vector<GuildScore> guildRanking(const World& world, const Measure& measure) {
  std::vector<GuildScore> best;
  for (auto& [no, guild] : world.guilds) {
    double score = 0;
    for (auto& [member, _] : guild.members)
      if (Account* account = world.find(member)) score += measure(*account);
    if (score > 0) best.push_back({&guild, score});
  }
  std::ranges::stable_sort(best, std::greater(), &GuildScore::score);
  return best;
}

int32 rankIn(const std::vector<GuildScore>& ranking, int64 guildNo) {
  auto at = std::ranges::find(ranking, guildNo, [](auto& entry) { return entry.guild->record->GuildNo; });
  return at == ranking.end() ? 0 : static_cast<int32>(at - ranking.begin()) + 1;
}

int32 worn(const Account& account, EquipmentType type) {
  auto piece = account.state.GetEquipped(type, CreatureType::KNIGHT);
  return piece ? piece->DataId : 0;
}

Ref<HeroProperty> heroOf(const Account& account) {
  return account.state.GetEquippedHero(CreatureType::KNIGHT);
}

namespace {

template <class Record>
List<Ref<Record>> listOf(const auto& collection) {
  List<Ref<Record>> records;
  records.makePresent();
  eachRecord(collection, [&](const Ref<Record>& record) { records.push_back(record); });
  return records;
}

}  // namespace

class RankingArea : public Area {
 public:
  explicit RankingArea(World& world) : world_(world) {
    world.requests.add(this, &RankingArea::stages);
    world.requests.add(this, &RankingArea::battlePowers);
    world.requests.add(this, &RankingArea::detail);
  }

 private:
  StageRankingSuccessResPacket stages(Account& player, const StageRankingReqPacket&) {
    auto best = ranking(world_, byStage);
    return {rankedUsers(world_, best, &StageRankingUser::MaxStageNo, byStage), rankIn(best, player)};
  }

  BattlePowerRankingSuccessResPacket battlePowers(Account& player, const BattlePowerRankingReqPacket&) {
    auto best = ranking(world_, byBattlePower);
    return {rankedUsers(world_, best, &BattlePowerRankingUser::BattlePower, byBattlePower),
            rankIn(best, player)};
  }

  GetRankerInfoResPacket detail(Account&, const GetRankerInfoReqPacket& request) {
    Account* account = world_.find(request.UserNo);
    if (!account) throw Refusal{REQUEST_DUEL_FAIL_NO_USER};
    const PropertyStorage& state = account->state;
    const UserProperty& user = account->user();
    auto hero = heroOf(*account);

    auto info = std::make_shared<RankerDetailInfo>();
    info->UserNo = user.UserNo;
    info->UserName = user.UserName;
    info->GuildNo = user.GuildNo;
    info->GuildName = world_.guildName(*account);
    info->Level = hero ? hero->Level : 0;
    info->MaxStageNo = user.MaxStageNo;
    info->Mounted = hero ? hero->Mounted : 0;
    info->CostumeId = static_cast<int16>(state.GetEquippedCostumeId(CostumeType::COSTUME));
    info->PetId = static_cast<int16>(state.GetEquippedPetId());
    info->ActionSkillDeckIndex = user.ActionSkillDeckIndex;
    info->PassiveSkillDeckIndex = user.PassiveActionSkillDeckIndex;
    info->SkillPropList = listOf<SkillProperty>(state.SkillList);
    info->ActionSkillDeckPropList = listOf<ActionSkillDeckProperty>(state.ActionSkillDeckList);
    info->EquipmentPropList.makePresent();
    eachRecord(state.EquipmentList, [&](const Ref<EquipmentProperty>& piece) {
      if (piece->EquipState) info->EquipmentPropList.push_back(piece);
    });
    return {info};
  }

  World& world_;
};

NewArea makeRankingArea(World& world) { return std::make_unique<RankingArea>(world); }
