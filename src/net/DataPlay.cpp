#include "net/DataPlay.h"

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/SceneUtil.h"
#include "app/SocialManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "net/BinaryLog.h"
#include "net/NetworkManager.h"

namespace {

ClientStoredData& stored() { return DataGame::Instance->clientStoredData; }

// Returns "BR" for "pt-BR".
std::string region(const std::string& language) {
  std::size_t dash = language.rfind('-');
  return dash != std::string::npos && language.size() - dash == 3 ? language.substr(dash + 1) : "";
}

// Whether the server has refused because of a problem of its own. Then a later try may succeed.
bool isServerFault(PACKET_RESULT why) {
  return why == PACKET_RESULT::ERROR || why == PACKET_RESULT::DB_ERROR;
}

void showCloudFailure() {
  Popup::ShowOKCancel(
      {.title = GetText("TEXT_CLOUD_LOAD"), .content = GetText("TEXT_CLOUD_LOAD_FAIL"), .cancel = true});
}

}  // namespace

void DataPlay::PreInit() {
  listen(received<VersionSuccessResPacket>(), &DataPlay::takeVersions);
  listen(received<VersionFailResPacket>(), &DataPlay::versionRefused);
  listen(received<DownloadDataSuccessResPacket>(), &DataPlay::takeTable);
  listen(received<CreateUserSuccessResPacket>(), &DataPlay::accountMade);
  listen(received<CreateUserFailResPacket>(), &DataPlay::accountRefused);
  listen(received<ConnectFailResPacket>(), [this](const ConnectFailResPacket& answer) {
    if (isServerFault(answer.Result)) nextTry_ = start(askAgain());
  });
  listen(NetworkManager::ConnectionLostEvent, [this] {
    // The login starts again, and shows the dialog again if the server still doesn't know the account. If the
    // message about a full disk is open instead, closing it brings the dialog back, so both are closed.
    nextTry_.stop();
    while (accountIsUnknown_) accountIsUnknown_->Hide();
  });
  listen(received<ReconnectFailResPacket>(), &DataPlay::resumeRefused);
  listen(received<PROTOCOL::DELETE_USER_RES>(), &DataPlay::accountDeleted);
  listen(received<PROTOCOL::REPORT_CHAT_VIOLATION_RES>(),
         [] { Popup::Notification(GetText("TEXT_REPORT_CHAT_VIOLATION_OK")); });
}

// The steps of the login, in their order. When the connection is open, the network manager starts with a
// request for the versions of all tables, or resumes an earlier login.

void DataPlay::takeVersions(const VersionSuccessResPacket& answer) {
  for (const auto& [version, table] : answer.CommonDataVersions)
    DataGame::Instance->store().setServerVersion(table, version);
  checkTables();
}

void DataPlay::RefreshTables() {
  send(VersionReqPacket{gameVersion, static_cast<int32>(CommonDataType::COUNT), stored().Guid});
}

// Requests the next outdated table. If all tables are up to date, loads them and continues the login.
void DataPlay::checkTables() {
  auto outdated = DataGame::Instance->store().firstOutdated();
  NetworkManager::Instance->SetVisibleDownloadText(outdated.has_value());
  if (outdated) {
    send(DownloadDataReqPacket{*outdated});
    return;
  }
  DataGame::Instance->Load();
  NetworkManager::Instance->Loading(false);
  if (NetworkManager::Instance->HasLoggedIn()) return OnTablesChecked();
  ConnectToServer();
}

void DataPlay::takeTable(const DownloadDataSuccessResPacket& answer) {
  TableStore& tables = DataGame::Instance->store();
  const auto wanted = tables.firstOutdated();
  if (!wanted) return;
  tables.update(answer.Type, {reinterpret_cast<const char*>(answer.Data.data()), answer.Data.size()});
  // The server has sent a table that is still outdated. Requesting it again would go on for ever.
  if (tables.firstOutdated() == wanted)
    return NetworkManager::Instance->GiveUp(fmt::format("the table {} can't be had", nameOf(*wanted)));
  checkTables();
}

CreateUserReqPacket DataPlay::newAccount(const std::string& name) {
  return {name, MarketType::MARKET_GOOGLE, stored().Language, region(Application::deviceLanguage()), 0};
}

void DataPlay::ConnectToServer() {
  if (stored().Guid.empty())
    send(newAccount(""));
  else
    send(ConnectReqPacket{stored().Guid, stored().Language});
}

void DataPlay::accountMade(const CreateUserSuccessResPacket& answer) {
  if (answer.Guid.empty() || !stored().Guid.empty())
    return NetworkManager::Instance->GiveUp("the new account has no key, or wasn't asked for");
  // Nothing from an earlier account may get into the new one.
  BinaryLog::Instance->snapshots().PutAside();
  if (realmIsFull_) realmIsFull_->Hide();
  stored().Guid = answer.Guid;
  DataGame::Instance->SaveClientStoredData();
  ConnectToServer();
}

// Called if the server hasn't created an account. The result is ERROR if too many new players have come
// within an hour.
void DataPlay::accountRefused(const CreateUserFailResPacket& answer) {
  if (answer.Result != PACKET_RESULT::ERROR)
    OnPacketFail(answer.Result);
  else if (!realmIsFull_)
    realmIsFull_ = Popup::ShowOKCancel(
        {.title = GetText("TEXT_REALM_FULL_TITLE"), .content = GetText("TEXT_REALM_FULL_BODY")});
  if (isServerFault(answer.Result)) nextTry_ = start(askAgain());
  failed()(answer.Result);
}

Routine DataPlay::askAgain() {
  co_await seconds(10);
  if (!NetworkManager::Instance->HasLoggedIn()) ConnectToServer();
}

// The server sends the account next. The player's model then ends the login with GameStart.

void DataPlay::GameStart() {
  if (Node* canvas = engine().findShown("TempCanvas")) canvas->setActive(false);
  SceneUtil::Loading("Loading", false);
}

// Failed logins

void DataPlay::versionRefused(const VersionFailResPacket& answer) {
  if (answer.Result == PACKET_RESULT::QA_MODE) return NetworkManager::Instance->ConnectedStatePopup(false);
  loginRefused(answer.Result);
}

void DataPlay::resumeRefused(const ReconnectFailResPacket& answer) {
  const bool isOver = answer.Result == PACKET_RESULT::RECONNECT_NO_PLAYER ||
                      answer.Result == PACKET_RESULT::RECONNECT_EXPIRED;
  if (isOver)
    Application::Quit();
  else
    loginRefused(answer.Result);
  // Closes the connection, because the game then connects again and tries to resume. After a few failed
  // tries, it shows that there is no connection.
  if (isServerFault(answer.Result)) NetworkManager::Instance->Disconnect();
}

void DataPlay::loginRefused(PACKET_RESULT why) {
  switch (why) {
    case PACKET_RESULT::VERSION_CHANGED:
      return VersionNotMatched();
    case PACKET_RESULT::SERVER_MAINTENANCE:
      return NetworkManager::Instance->ConnectedStatePopup(true);
    default:
      return OnPacketFail(why);
  }
}

void DataPlay::VersionNotMatched() {
  Popup::ShowOKCancel({.title = GetText("TEXT_NOTMATCH_VERSION_TITLE"),
                       .content = GetText("TEXT_NOTMATCH_VERSION_CONTENT_1"),
                       .onOK =
                           [] {
                             Application::OpenURL(Application::addresses().storePage);
                             Application::Quit();
                           },
                       .onlyOK = true});
}

// The account, the language, and what the game loads before the main screen

void DataPlay::accountDeleted() {
  BinaryLog::Instance->connectSuccessReceived = false;
  BinaryLog::Instance->snapshots().DeleteAllProperty();
  stored().Guid.clear();
  DataGame::Instance->SaveClientStoredData();
  SocialManager::Instance->SaveDataIntoPlatformCloud(
      [] {
        Popup::ShowOKCancel({.title = GetText("TEXT_NOTIFICATION_DELETE_CHARACTER_TITLE"),
                             .content = GetText("TEXT_NOTIFICATION_DELETE_CHARACTER_DESC"),
                             .onOK = [] { Application::Quit(); },
                             .onlyOK = true});
      },
      [] { Application::Quit(); });
}

void DataPlay::CheckLanguageSelection() {
  if (stored().ReservedBoolValues[Reserved::LanguageChosen])
    return NetworkManager::Instance->ConnectToServer();
  PopupManager::Instance->ShowPopup<NonStackPopup>("SelectLanguage", true, PopupManager::CanvasType::Top);
}

void DataPlay::CreateObjectPool() {
  if (poolsWanted_ > 0) return;
  constexpr int perFrame = 25;  // objects; slow frames are acceptable while loading
  const auto& pools = engine().templates->pools();
  poolsWanted_ = static_cast<int>(pools.size());
  for (const auto& [address, count] : pools)
    ObjectPool::Instance->CreatePool(
        address, count, [this] { ++poolsMade_; }, perFrame);
}

void DataPlay::LoadDataFromCloud() {
  NetworkManager::Instance->Loading(true);
  SocialManager::Instance->SignInPlatform([this](bool signedIn) {
    stored().SetLanguage(Application::deviceLanguage());
    NetworkManager::Instance->Loading(false);
    if (!signedIn) return showCloudFailure();
    SocialManager::Instance->LoadDataFromPlatformCloud([this] { ConnectToServer(); }, showCloudFailure);
  });
}
