// The way from an open connection to the running game, and what the player is told when the server refuses
// something.
#pragma once

#include <string>

#include "app/PopupManager.h"
#include "records/messages/Connection.h"

class DataPlay : public SingletonObject<DataPlay> {
 public:
  // Logs the account in, or makes one when this device has none.
  void ConnectToServer();
  static CreateUserReqPacket newAccount(const std::string& name);
  // Lets the player choose his language, unless he has, and then connects.
  void CheckLanguageSelection();
  // Brings an account back from the cloud and logs it in.
  void LoadDataFromCloud();
  // The account is there and set up: the game begins with the loading scene.
  void GameStart();

  // Fills the pools of the whole game, once a run.
  void CreateObjectPool();
  float CreatePoolProgress() const {
    return poolsWanted_ > 0 ? static_cast<float>(poolsMade_) / static_cast<float>(poolsWanted_) : 0;
  }
  bool IsCreatePool() const { return CreatePoolProgress() == 1; }

  void OnPacketFail(PACKET_RESULT result);
  // Begins a mail about the player's account.
  static void WriteToSupport();
  void VersionNotMatched();

  void PreInit() override;

 private:
  void takeVersions(const VersionSuccessResPacket& answer);
  void versionRefused(const VersionFailResPacket& answer);
  void checkTables();
  void takeTable(const DownloadDataSuccessResPacket& answer);
  void accountMade(const CreateUserSuccessResPacket& answer);
  void accountRefused(const CreateUserFailResPacket& answer);
  Routine askAgain();
  void resumeRefused(const ReconnectFailResPacket& answer);
  void loginRefused(PACKET_RESULT why);
  void accountDeleted();
  void startAnew();

  int poolsWanted_ = 0, poolsMade_ = 0;
  Weak<StackPopup> realmIsFull_;
};

// The text that tells of a refusal; empty when none does.
std::string failureAlias(PACKET_RESULT result);
