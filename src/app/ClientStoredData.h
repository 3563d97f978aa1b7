// What this device remembers apart from the player's state: the account key, settings, and marks of what has
// been seen. Whoever changes something saves it at once: DataGame::Instance->SaveClientStoredData().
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

// The places of ReservedBoolValues and ReservedIntValues that have a meaning.
namespace Reserved {
enum Bool {
  SkillEffects,
  DungeonSweepByQuota,
  BattleEffects,
  LanguageChosen,  // the chat window sets it, too, when it is first opened
  SummonerGreeted,
  PrologueTalkOver,
  ChatTranslation,
  AutoLeagueBattle,
  RankerChallenge,
  SkipMonsterRace,
  HuntingGroundTalkOver,
  RouletteAtOnce,
};
// Steps are 0, 1, 2 for x1, x10, x100. A mask is 1,000,000 and a decimal digit for each row that is wanted,
// from the last digit on; a class has the one digit of the lowest wanted item class.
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
       (int32, PropertyStorageVer),                              // of the last snapshots; 54 now
       (float, BGMVolume, 0.5f), (float, SFXVolume, 0.5f),       //
       (std::string, Platform, "Linux"),                         //
       (::Language, Language, ::Language::NONE),                 // the device's, then
       (int32, ReviewShowingCount), (bool, ReviewOk),            //
       (std::string, PurchaseProductId),                         // being paid with game money
       (bool, Push, true),                                       //
       (bool, AutoEquipped, true), (bool, AutoSynthesis, true),  //
       (bool, AutoEnhancement, true), (bool, AutoSkill, true),   //
       (int32, HeroSpeechIndex), (int32, BossSpeechIndex),       //
       (std::vector<std::string>, BlockUserList),                // whose chat isn't shown
       (std::vector<int32>, CostumeMountList),                   // costumes that go on foot
       (bool, FirstOpen),                                        // the prologue has been shown
       (ReservedBools, ReservedBoolValues, true, true, true, false, false, false, true, true, true),  //
       (ReservedInts, ReservedIntValues, 0, 0, 0, 1111111, 1010000, 1111111, 1010000),                //
       (ReservedFloats, ReservedFloatValues));

class ClientStoredData : public ClientStoredFields {
 public:
  static constexpr int32 MAX_REVIEW_SHOWING_COUNT = 2;  // nobody is asked any more
  static constexpr std::size_t MAX_BLOCK_USER_COUNT = 30;
  static constexpr int32 FIXED_FATE_MOTIFICATION_ABILITY = 1111111;
  static constexpr int32 FIXED_FATE_MOTIFICATION_GRADE = 1010000;

  // Everything as in a new record, but for what the player has said to a review.
  void Init();
  // Where none was chosen, takes the device's, such as "pt-BR" or "zh-Hant".
  void SetLanguage(std::string_view device);
  std::string ToString() const;  // as JSON
  // Throws when the text is no such record.
  static ClientStoredData fromString(std::string_view json);

  // These save the record when they change it. False when it is there already, or no more fit in.
  bool AddBlockUser(const std::string& name);
  bool IsBlockUser(std::string_view name) const;
  void RemoveBlockUser(std::string_view name);
  bool AddCostumeMountInfo(int32 costume);
  bool IsCostumeMountInfo(int32 costume) const;
  void RemoveCostumeMountInfo(int32 costume);
};
