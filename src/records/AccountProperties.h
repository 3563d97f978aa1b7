// The records of an account, its belongings and its rankings. Messages and saved files depend on the names
// and the order of the fields.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

// The account row. LastUpdated is the server time of the last save on the device; a login compares it to find
// the newer copy. MasteryPoint1 to 3 belong to the mastery decks 0 to 2. All pages of tattoos and
// constellations up to TattooPage and BaguaPage give their bonuses. Of the pages of fate, only the chosen one
// does.
PROPERTY(UserProperty, (int64, UserNo), (Secret, UserId), (Text, UserName), (int16, ServerLevel),
         (int32, ServerNo), (double, Gold), (int64, Diamond), (int32, CurrentLeagueNo),
         (int32, CurrentStageNo), (int32, MaxStageNo), (int32, MasteryPoint1), (int32, MasteryPoint2),
         (int32, MasteryPoint3), (int64, GuildNo), (DateTime, Created), (DateTime, LastLogin),
         (DateTime, LastLogout), (DateTime, LastUpdated), (DateTime, BlockTime), (uint8, BlockReason),
         (int64, PlayTime), (uint8, MarketType), (Text, CountryCode), (uint8, LanguageCode),
         (uint8, InstallationSource), (DateTime, AttendanceUpdated), (uint8, AttendanceDay),
         (DateTime, WeeklyAttendanceUpdated), (uint8, WeeklyAttendanceDay), (DateTime, FollowerQuestUpdated),
         (DateTime, TerritoryTaxUpdated), (uint8, TattooPage), (uint8, AdvancedTattooPage),
         (uint8, AssistOptionPage), (uint8, AdvancedAssistOptionPage), (uint8, BaguaPage),
         (uint8, AdvancedBaguaPage), (uint8, ActionSkillDeckIndex), (uint8, PassiveActionSkillDeckIndex),
         (uint8, JewelRubyPreset), (uint8, JewelEmeraldPreset), (uint8, JewelSapphirePreset),
         (uint8, JewelTopazPreset), (uint8, MasteryDeckIndex), (uint8, CurrentPreset), (uint8, GoddessNo),
         (double, BattlePower), (uint8, ForceSync), (uint8, UserAgreement), (uint8, Deletion));

PROPERTY(ServerProperty, (int16, ServerLevel), (int32, ServerNo), (int32, MergedServerNo1),
         (int32, MergedServerNo2), (int32, ActiveUserCount), (DateTime, Created),
         (DateTime, PremiumBuffExpiredTime));

PROPERTY(ServerMergerReservationProperty, (int16, NewServerLevel), (int32, NewServerNo),
         (int32, MergedServerNo1), (int32, MergedServerNo2), (DateTime, Created));

// The duel ranking. Here and in the raids, a RewardRank below 1 means: not ranked.
PROPERTY(RankingProperty, (int64, UserNo), (int32, Rating), (int32, MaxRating), (int32, DailyWin),
         (int32, DailyLose), (int32, DailyMonsterWin), (int32, DailyMonsterLose), (int32, Win), (int32, Lose),
         (int32, MonsterWin), (int32, MonsterLose), (int32, Rank), (int32, RewardRank), (uint8, GetReward));

// CurrentDamage and PrevDamage are both the damage of the last fight. A sweep reports it again.
PROPERTY(RaidRankingProperty, (int64, UserNo), (int32, RaidId), (double, CurrentDamage), (double, PrevDamage),
         (double, MaxDamage), (double, TotalDamage), (int32, RewardRank), (uint8, GetReward),
         (int32, GuildRewardRank), (uint8, GetGuildReward));

PROPERTY(MailProperty, (int64, InstanceId), (int64, UserNo), (Text, Title), (Text, Content),
         (ItemType, AttachItemType), (int32, AttachItemId), (double, Value), (DateTime, ReceiveTime),
         (DateTime, ExpiredTime));

PROPERTY(ItemProperty, (int64, UserNo), (::ItemType, ItemType), (int32, ItemId), (int64, Count),
         (DateTime, Created), (DateTime, Expired));

// Quotas: Value is how often the player can still do something. ChargingTime shows when the quota was last
// refilled; see GetChargingTime().
PROPERTY(ContentQuotaProperty, (int64, UserNo), (uint8, Type), (uint8, SubType), (DateTime, ChargingTime),
         (int32, Value));

// The progress of an achievement or quest. SubId is its step, Finished is a REWARD_STATE.
PROPERTY(AchievementProperty, (int64, UserNo), (int32, Id), (int32, SubId), (int64, RepeatCount),
         (uint8, Finished), (DateTime, ResetTime));

// A ticket in the lottery. If LotteryNumbers is below 1, the player has no ticket.
PROPERTY(LotteryTicketProperty, (int64, UserNo), (int32, LotteryNumbers), (uint8, Win));

PROPERTY(WorldBossDamageProperty, (int64, UserNo), (double, BestDamage), (double, DailyDamage),
         (double, WeeklyDamage), (int32, LastKillCount), (DateTime, LastKillTime), (DateTime, LastUpdated));

PROPERTY(WorldBossProperty, (int32, BossId), (double, CurrentHp), (double, MaxHp), (DateTime, SpawnTime),
         (DateTime, RespawnTime), (Text, LastKillerUserName, ""), (Text, LastKillerGuildName, ""),
         (Text, TopDamageUserName, ""));

// Returns the account in one line, for logs.
std::string textOf(const UserProperty& user);
