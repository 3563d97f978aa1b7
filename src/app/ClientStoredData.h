// What this device remembers apart from the player's state: the account key, settings, and what has been
// seen. After a change, save it at once: DataGame::Instance->SaveClientStoredData().
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "records/GameEnums.h"
#include "records/Record.h"

using ReservedBools = std::array<bool, 20>;
using ReservedInts = std::array<int32, 20>;
using ReservedFloats = std::array<float, 20>;

// The used indices of ReservedBoolValues and ReservedIntValues.
namespace Reserved {
enum Bool {
  SkillEffects,
  DungeonSweepByQuota,
  BattleEffects,
  LanguageChosen,  // the chat uses it, too: if unset, it first shows the companion's tab
  SummonerGreeted,
  PrologueTalkOver,
  ChatTranslation,
  AutoLeagueBattle,
  RankerChallenge,
  SkipMonsterRace,
  HuntingGroundTalkOver,
  RouletteAtOnce,
};
// ReinforcementStep and StatPointStep are 0, 1 or 2 if one tap buys 1, 10 or 100 levels. The others are the
// results at which automatic draws of fates stop, as digits after a leading 1, read from the right: 1000101
// means the first or the third ability, 1010000 means the fifth item class or a better one.
enum Int {
  ReinforcementStep,
  StatPointStep,
  FateAbilityMask = 3,
  FateClass,
  AdvancedFateAbilityMask,
  AdvancedFateClass,
};
}  // namespace Reserved

RECORD(ClientStoredFields,                                       //
       (std::string, Guid),                                      // empty: no account yet
       (int32, PropertyStorageVer),                              // STORAGE_VERSION of the saved state
       (float, BGMVolume, 0.5f), (float, SFXVolume, 0.5f),       //
       (std::string, Platform, "Linux"),                         //
       (::Language, Language, ::Language::NONE),                 // NONE: the device's language
       (int32, ReviewShowingCount), (bool, ReviewOk),            //
       (std::string, PurchaseProductId),                         // a product that is being paid for
       (bool, Push, true),                                       //
       (bool, AutoEquipped, true), (bool, AutoSynthesis, true),  //
       (bool, AutoEnhancement, true), (bool, AutoSkill, true),   //
       (int32, HeroSpeechIndex), (int32, BossSpeechIndex),       //
       (std::vector<std::string>, BlockUserList),                // players whose chat isn't shown
       (std::vector<int32>, CostumeMountList),  // costumes that are shown without their mount
       (bool, FirstOpen),                       // whether the prologue has been shown
       (ReservedBools, ReservedBoolValues, true, true, true, false, false, false, true, true, true),  //
       (ReservedInts, ReservedIntValues, 0, 0, 0, 1111111, 1010000, 1111111, 1010000),                //
       (ReservedFloats, ReservedFloatValues));

class ClientStoredData : public ClientStoredFields {
 public:
  // DataGame sets ReviewShowingCount to this value and ReviewOk to true when it loads a copy from the cloud,
  // so that the game doesn't ask for a rating again.
  static constexpr int32 MAX_REVIEW_SHOWING_COUNT = 2;
  static constexpr std::size_t MAX_BLOCK_USER_COUNT = 30;
  static constexpr int32 FIXED_FATE_MOTIFICATION_ABILITY = 1111111;
  static constexpr int32 FIXED_FATE_MOTIFICATION_GRADE = 1010000;

  // Resets everything except ReviewShowingCount and ReviewOk.
  void Init();
  // If no language was chosen, uses the device's, such as "pt-BR" or "zh-Hant", or English if the game
  // doesn't have that language.
  void SetLanguage(std::string_view device);
  std::string ToString() const;  // as JSON
  // Reads a record from JSON. Throws if that fails.
  static ClientStoredData fromString(std::string_view json);

  // Adding or removing an entry saves the record. Adding returns false if the entry already exists, or if the
  // list of blocked players is full.
  bool AddBlockUser(const std::string& name);
  bool IsBlockUser(std::string_view name) const;
  void RemoveBlockUser(std::string_view name);
  bool AddCostumeMountInfo(int32 costume);
  bool IsCostumeMountInfo(int32 costume) const;
  void RemoveCostumeMountInfo(int32 costume);
};
