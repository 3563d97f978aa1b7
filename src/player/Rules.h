// What the rules of the player's model work with. They include this, and nobody else does.
#pragma once

#include "app/DataGame.h"
#include "player/Change.h"
#include "player/ContentsNotification.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"

inline Player& player() { return *Player::Instance; }
inline PropertyStorage& store() { return Player::Instance->Storage(); }
inline UserProperty& account() { return *store().UserProp; }  // to read; the store's operations change it
inline const CommonData& tables() { return *DataGame::Instance->CommonData(); }
inline Random& chance() { return Player::Instance->chance; }
DateTime serverTime();

// A short notice for the player.
void notice(std::string text);
template <class... Values>
void toast(std::string_view alias, const Values&... values) {
  notice(GetText(alias, values...));
}

// Whether an event or a feature is switched on by the game's rules.
bool isSwitchedOn(std::string_view rule);
// Whether the best stage has reached what the rule asks for.
bool isOpen(std::string_view stageRule);
// An amount without its fraction.
int64 whole(double value);

void auditLine(std::string line);
// An audit line, once it has happened: a kind (AD and AG gained diamonds and groceries, CD and CG spent ones,
// UQ a use), the rule, and values.
template <class... Values>
void audit(std::string_view format, const Values&... values) {
  auditLine(formatText(format, values...));
}
// The same of diamonds that were spent, and of a use: their numbers go with the line.
void auditSpent(int64 diamonds, std::string line,
                ClientLoggingType type = ClientLoggingType::CD_Consume_Dia_Check);
void auditUse(ContentQuotaType type, int32 subType, std::string line);

// The line of a reward that was given, by its kind. {0} and {1} are the value of diamonds and the balance,
// {0} to {2} the id, the value and the count of groceries; more values follow. Other kinds have no line.
template <class... Values>
void auditReward(const RewardData& reward, std::string_view diamonds, std::string_view groceries,
                 const Values&... values) {
  if (reward.ItemType == ItemType::DIAMOND)
    audit(diamonds, reward.Value, account().Diamond, values...);
  else if (reward.ItemType == ItemType::GROCERY)
    audit(groceries, reward.DataId, reward.Value, player().GetItemCount(reward.DataId), values...);
}
