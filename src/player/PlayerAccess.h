// Shortcuts for everything that works with the player's state: player(), store(), account(), tables(),
// chance().
#pragma once

#include "app/DataGame.h"
#include "player/Change.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"

inline Player& player() { return *Player::Instance; }
inline PropertyStorage& store() { return Player::Instance->Storage(); }
// Only use account() for reading. To change the account, call the functions of the store.
inline UserProperty& account() { return *store().UserProp; }
inline const CommonData& tables() { return *DataGame::Instance->CommonData(); }
inline Random& chance() { return Player::Instance->chance; }
DateTime serverTime();

// Shows a toast.
void notice(std::string text);
template <class... Values>
void toast(std::string_view alias, const Values&... values) {
  notice(GetText(alias, values...));
}

// Whether the event or feature that belongs to this rule is switched on.
bool isSwitchedOn(std::string_view rule);
// Whether the player's best stage has reached the stage that this rule requires.
bool isOpen(std::string_view stageRule);
// Returns the amount without its fraction.
int64 whole(double value);

void auditLine(std::string line);
// Writes an audit line. `format` begins with the kind of the line (AD and AG: gained diamonds and materials,
// CD and CG: spent ones, UQ: a used quota), followed by the rule and its values.
template <class... Values>
void audit(std::string_view format, const Values&... values) {
  auditLine(formatText(format, values...));
}
// These write audit lines for spent diamonds and for a used quota, and add the amount and what is left.
void auditSpent(int64 diamonds, std::string line,
                ClientLoggingType type = ClientLoggingType::CD_Consume_Dia_Check);
void auditUse(ContentQuotaType type, int32 subType, std::string line);

// Writes the audit line for a reward that was given. For diamonds, `diamonds` is the format, and {0} and {1}
// are the amount given and what the player has now. For materials, `groceries` is the format, and {0} to {2}
// are the id, the amount given and what the player has now. `values` follow. Other rewards have no line.
template <class... Values>
void auditReward(const RewardData& reward, std::string_view diamonds, std::string_view groceries,
                 const Values&... values) {
  if (reward.ItemType == ItemType::DIAMOND)
    audit(diamonds, reward.Value, account().Diamond, values...);
  else if (reward.ItemType == ItemType::GROCERY)
    audit(groceries, reward.DataId, reward.Value, player().GetItemCount(reward.DataId), values...);
}
