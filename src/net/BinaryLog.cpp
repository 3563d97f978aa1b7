#include "net/BinaryLog.h"

#include "app/Application.h"
#include "engine/Engine.h"
#include "net/DataServer.h"
#include "net/NetworkManager.h"

void BinaryLog::PreInit() {
  snapshots_ = std::make_unique<PropertySnapshots>(Application::settings().data,
                                                   [this](auto job) { worker_.run(std::move(job)); });
  sync_ = std::make_unique<PropertySync>(*snapshots_);
  listen(NetworkManager::ConnectionLostEvent, [this] { sync_->SendAgain(); });
  // Not after he was shut out: what he has done on another device since then is newer.
  listen(Application::OnQuit, [this] {
    if (connectSuccessReceived && NetworkManager::Instance->IsConnected()) SaveNow();
  });
}

void BinaryLog::SetStorage(Ref<PropertyStorage> storage) {
  storage_ = std::move(storage);
  changes_ = storage_->PropertyChangedEvent.subscribe([this] { sync_->Sync(*storage_); });
}

void BinaryLog::SaveNow() {
  snapshots_->Save(*storage_, DataServer::Instance->GetServerTime());
  worker_.finish();
}

void BinaryLog::frame() {
  if (connectSuccessReceived)
    snapshots_->Step(*storage_, engine().time.delta, DataServer::Instance->GetServerTime());
}
