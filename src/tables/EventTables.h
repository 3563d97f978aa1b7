// Tables for events and small games: prizes, jackpot, cards, quests for followers and the monster race.
#pragma once

#include "tables/Table.h"

// A player who already owns the prize gets AlternativeReward in diamonds.
TABLE_ROW(EventPrizeData, (int32, Day), (int32, RewardNo), (int64, AlternativeReward),
          (RewardData, Reward, "reward_type", "reward_data_id", "reward_value", whole));
// Prob is the chance, in percent, of winning Ratio times the usual prize.
TABLE_ROW(EventJackpotData, (int32, Ratio), (double, Prob));
TABLE_ROW(EventMasteryData, (int32, DataId), (std::string, MissionAlias), (int32, AchievementId),
          // Not used by the game:
          (EventMasteryType, MastertyType, "mastery_type"));

// A card gives a bonus for Duration minutes. A card without an ability pays diamonds.
TABLE_ROW(RandomCardData, (int32, Id, "data_id"), (::AbilityType, AbilityType),
          (double, Value, "ability_value", whole), (int32, Duration), (std::string, NameAlias),
          (std::string, DescAlias), (std::string, IconImg));

// A quest for RequiredFellower followers of the grade FellowerGrade. It takes RequiredTime minutes.
TABLE_ROW(FollowerQuestData, (int32, Id, "data_id"), (int32, Level), (FollowerQuestGrade, QuestGrade),
          (ItemGrade, FellowerGrade), (int32, RequiredFellower, "required_follower"), (int32, RequiredTime),
          // The quest is offered to players in this league or a higher one. Prob is its weight in the draw.
          (int32, LeagueId), (int32, Prob),
          (RewardData, Reward, "reward_type", "reward_data_id", "reward_value", whole),
          (std::string, NameAlias));

TABLE_ROW(MonsterRaceData, (int32, MonsterId),
          // The names of the skins that the figure wears: the horse and its rider.
          (std::string, SkeletonHorse), (std::string, SkeletonHorseMan, "skeleton_horseman"), (float, Speed),
          (int32, Mental));

class EventTables {
 public:
  void read(TableReader& read);

  const EventPrizeData* GetEventPrizeData(int32 day, int32 rewardNo) const {
    return prizes_.find(day, rewardNo);
  }
  // Returns the chance, in percent, of winning `ratio` times the usual prize, or 0 if this isn't offered.
  double GetEventJackpotRatio(int32 ratio) const { return jackpot_.get(ratio).Prob; }
  const EventMasteryData* GetEventMastery(int32 id) const { return masteries_.find(id); }

  TableRows<RandomCardData> GetRandomCardDatas() const { return cards_.rows(); }
  const RandomCardData& GetRandomCardData(int32 id) const { return cards_.at(id); }

  TableRows<FollowerQuestData> GetFollowerQuestDatas() const { return followerQuests_.rows(); }
  const FollowerQuestData* GetFollowerQuestData(int32 id) const { return followerQuests_.find(id); }

  int32 GetMonsterRaceDataCount() const { return static_cast<int32>(racers_.rows().size()); }
  const MonsterRaceData* GetMonsterRaceDataByIndex(int32 index) const { return racers_.rows().row(index); }
  const MonsterRaceData* GetMonsterRaceData(int32 monsterId) const {
    return racers_.rows().first([&](auto& racer) { return racer.MonsterId == monsterId; });
  }

 private:
  Table<EventPrizeData, &EventPrizeData::Day, &EventPrizeData::RewardNo> prizes_;
  Table<EventJackpotData, &EventJackpotData::Ratio> jackpot_;
  Table<EventMasteryData, &EventMasteryData::DataId> masteries_;
  Table<RandomCardData, &RandomCardData::Id> cards_;
  Table<FollowerQuestData, &FollowerQuestData::Id> followerQuests_;
  Table<MonsterRaceData> racers_;
};
