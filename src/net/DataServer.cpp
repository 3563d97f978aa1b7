#include "net/DataServer.h"

#include "app/Application.h"
#include "net/Messages.h"
#include "records/messages/Connection.h"

void DataServer::PreInit() {
  auto synchronise = [this](const auto& answer) { SetServerTime(answer.ServerTime); };
  listen(received<ConnectSuccessResPacket>(), synchronise);
  listen(received<ReconnectSuccessResPacket>(), synchronise);
}

void DataServer::SetServerTime(DateTime server) {
  serverTime_ = server;
  clientTime_ = Application::clock().localTime();
  clientUtc_ = Application::clock().utcTime();
}

DateTime DataServer::GetSteadyTime() const {
  return serverTime_.addTicks(Application::clock().utcTime().ticks() - clientUtc_.ticks());
}

DateTime DataServer::GetServerTime() const {
  return serverTime_.addTicks(Application::clock().localTime().ticks() - clientTime_.ticks());
}
