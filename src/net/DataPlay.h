// The login: everything between the open connection and the running game. This class also shows the player
// why the server has refused a request.
#pragma once

#include <string>

#include "app/PopupManager.h"
#include "records/messages/Connection.h"

class DataPlay : public SingletonObject<DataPlay> {
 public:
  // Logs in, or creates an account if this device has none.
  void ConnectToServer();
  static CreateUserReqPacket newAccount(const std::string& name);
  // Lets the player choose a language if none was chosen yet, and then connects.
  void CheckLanguageSelection();
  // Loads an account from the cloud and logs in.
  void LoadDataFromCloud();
  // Starts the game with the loading scene. The account's state is complete at this point.
  void GameStart();

  // Fills all object pools, once in each run of the program.
  void CreateObjectPool();
  float CreatePoolProgress() const {
    return poolsWanted_ > 0 ? static_cast<float>(poolsMade_) / static_cast<float>(poolsWanted_) : 0;
  }
  bool IsCreatePool() const { return CreatePoolProgress() == 1; }

  // Fetches newer tables while the game runs; OnTablesChecked follows. A season can begin at midnight.
  static void RefreshTables();
  inline static Event<> OnTablesChecked;

  void OnPacketFail(PACKET_RESULT result);
  // Opens an e-mail to the support with the data of the player's account. Does nothing without a support
  // address.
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
  void startNewAccount();

  int poolsWanted_ = 0, poolsMade_ = 0;
  Weak<StackPopup> realmIsFull_, accountIsUnknown_;
  RoutineHandle nextTry_;
};

// Returns the alias of the text for this refusal, or an empty text if there is none.
std::string failureAlias(PACKET_RESULT result);
