#include "start/InitScene.h"

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/ResourceManager.h"
#include "app/SocialManager.h"
#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/DataServer.h"
#include "net/NetworkManager.h"
#include "player/ContentsNotification.h"
#include "player/Player.h"
#include "player/social/Guild.h"

void InitScene::started() { start(ProcPreload()); }

Routine InitScene::ProcPreload() {
  const Manager* managers[] = {ResourceManager::Instance, FirebaseCrashInit::Instance,
                               AdMobManager::Instance,    SocialManager::Instance,
                               FaceBookInit::Instance,    SoundManager::Instance,
                               DataGame::Instance,        BinaryLog::Instance,
                               DataPlay::Instance,        ContentsNotification::Instance,
                               DataServer::Instance,      Guild::Instance,
                               ObjectPool::Instance,      Player::Instance,
                               NetworkManager::Instance};
  for (const Manager* manager : managers) co_await until([manager] { return manager->IsInitialized.load(); });

  co_await nextFrame();  // so that the scene is drawn before the long work
  // Other threads load the images while this one reads the tables.
  ResourceManager::Instance->LoadGroup("start");
  std::string failure;
  try {
    DataGame::Instance->Load();
    SoundManager::Instance->LoadSFX();
    if (!DataGame::Instance->HasClientStoredData()) failure = "1";
  } catch (const std::exception& error) {
    failure = error.what();
  }
  co_await until([] { return ResourceManager::Instance->GetLoadingProgressAll() >= 1; });
  if (!failure.empty()) {
    showErrorPopup(failure);
    co_return;
  }
  ObjectPool::Instance->CreatePool("Notify", 20);
  NetworkManager::Instance->ConnectToServer();
}

void InitScene::showErrorPopup(const std::string& what) {
  logError("the game can't start: {}", what);
  Popup::ShowOKCancel({.title = GetText("UI_TEXT_LOCAL_DATA_SAVE_ERROR_TITLE"),
                       .content = GetText("UI_TEXT_LOCAL_DATA_SAVE_ERROR_DESC", what),
                       .onOK = &Application::Quit});
}

COMPONENT(InitScene)
