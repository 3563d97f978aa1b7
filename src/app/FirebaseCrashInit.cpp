#include "app/FirebaseCrashInit.h"

#include <fstream>

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/SocialManager.h"

void FirebaseCrashInit::Init() {
  // The game goes on with or without it.
  if (Application::refuses("analytics"))
    logError("Could not resolve all Firebase dependencies: {}", "UnavailableDisabled");
  IsInitialized = true;
}

void FirebaseEvent::FireBaseEventLog(std::string_view name) {
  if (Application::refuses("analytics")) return;
  std::ofstream file(Application::settings().data / "events.log", std::ios::app);
  file << Application::clock().localTime().text() << ' ' << name << '\n';
}

void FaceBookInit::frame() {
  if (FirebaseCrashInit::Instance->IsInitialized && AdMobManager::Instance->IsInitialized &&
      SocialManager::Instance->IsInitialized)
    IsInitialized = true;
}
