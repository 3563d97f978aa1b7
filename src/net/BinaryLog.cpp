#include "net/BinaryLog.h"

#include <cmath>

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/Popup.h"
#include "engine/Engine.h"
#include "net/DataServer.h"
#include "net/NetworkManager.h"
#include "records/messages/Connection.h"

namespace {
constexpr double longestPause = 30;  // seconds between two frames; a longer pause counts as time away
bool isFar(DateTime a, DateTime b) { return std::abs(a.secondsSince(b)) > longestPause; }
}  // namespace

void BinaryLog::PreInit() {
  snapshots_ = std::make_unique<PropertySnapshots>(Application::settings().data,
                                                   [this](auto job) { worker_.run(std::move(job)); });
  sync_ = std::make_unique<PropertySync>(*snapshots_);
  listen(NetworkManager::ConnectionLostEvent, [this] {
    resuming_ = true;
    sync_->SendAgain();
  });
  listen(received<ConnectSuccessResPacket>(), [this] { resuming_ = false; });
  listen(received<ReconnectSuccessResPacket>(), [this](const auto& answer) {
    DataServer::Instance->SetServerTime(answer.ServerTime);
    goOn();
  });
}

void BinaryLog::SetStorage(Ref<PropertyStorage> storage) {
  storage_ = std::move(storage);
  changes_ = storage_->PropertyChangedEvent.subscribe([this] { uploadWanted_ = true; });
}

void BinaryLog::SaveNow() {
  snapshots_->Save(*storage_, ranUntil_);
  snapshots_->AwaitDisk();
}

void BinaryLog::Upload() {
  snapshots_->Save(*storage_, ranUntil_);
  if (std::exchange(urgent_, false)) snapshots_->AwaitDisk();
  sync_->Sync(*storage_);
}

void BinaryLog::SaveIfUrgent() {
  if (connectSuccessReceived && std::exchange(urgent_, false)) SaveNow();
}

bool BinaryLog::Leave() {
  if (!connectSuccessReceived) return true;
  NetworkManager& network = *NetworkManager::Instance;
  network.AwaitAnswers();  // they may deliver what has been paid for
  Application::OnQuit();
  if (!std::exchange(connectSuccessReceived, false)) return true;  // the server has deleted the account
  SaveNow();
  if (!resuming_) {
    sync_->Sync(*storage_);
    network.AwaitDelivery();
  }
  return !snapshots_->IsDiskRefusing();
}

// Whether the device's clock or its time zone has jumped since the last frame: the computer slept, somebody
// has set the clock, or summer time has begun. The game then has to log in again to get the server's time.
bool BinaryLog::hasTimeJumped() const {
  const DateTime steady = DataServer::Instance->GetSteadyTime();
  return ranUntil_ != DateTime() &&
         (isFar(steady, ranUntil_) || isFar(DataServer::Instance->GetServerTime(), steady));
}

void BinaryLog::goOn() {
  resuming_ = false;
  if (connectSuccessReceived && hasTimeJumped())
    OnTimeAway(std::exchange(ranUntil_, DataServer::Instance->GetSteadyTime()));
}

void BinaryLog::frame() {
  if (!connectSuccessReceived) return;
  tellOfDisk();
  if (engine().time.delta <= 0 && ranUntil_ != DateTime()) return;
  // After a pause, the game first logs in again. Until then it saves nothing and gives no reward for the time
  // away, because the player may have played on another device meanwhile.
  if (hasTimeJumped() && NetworkManager::Instance->HasLoggedIn()) {
    if (!std::exchange(resuming_, true)) NetworkManager::Instance->Disconnect();
    return;
  }
  ranUntil_ = DataServer::Instance->GetSteadyTime();
}

void BinaryLog::lateFrame() {
  if (!connectSuccessReceived) return;
  if (std::exchange(uploadWanted_, false) && isConnected()) return Upload();
  if (!hasTimeJumped()) snapshots_->Step(*storage_, engine().time.delta, ranUntil_);
}

void BinaryLog::tellOfDisk() {
  if (toldOfDisk_ == snapshots_->IsDiskRefusing()) return;
  toldOfDisk_ = !toldOfDisk_;
  if (!toldOfDisk_) {
    DataGame::Instance->SaveClientStoredData();  // the account's key and the settings
    return Popup::Notification(GetText("TEXT_SAVING_WORKS_AGAIN"));
  }
  Popup::ShowOKCancel({.title = GetText("TEXT_DISK_FULL_TITLE"),
                       .content = GetText("TEXT_DISK_FULL_DESC"),
                       .size = Popup::ExpandedSize});
}
