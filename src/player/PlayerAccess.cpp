#include "player/PlayerAccess.h"

#include "app/Popup.h"
#include "net/ClientLogging.h"
#include "net/DataServer.h"
#include "tables/CommonData.h"

DateTime serverTime() { return DataServer::Instance->GetServerTime(); }

void notice(std::string text) { Popup::Notification(std::move(text)); }

bool isSwitchedOn(std::string_view rule) { return tables().ruleInt(rule) > 0; }
bool isOpen(std::string_view stageRule) { return account().MaxStageNo >= tables().ruleInt(stageRule); }

int64 whole(double value) {
  constexpr double limit = 9.2e18;
  if (!(std::abs(value) < limit)) return value > 0 ? INT64_MAX : value < 0 ? INT64_MIN : 0;
  return static_cast<int64>(value);
}

void auditLine(std::string line) { ClientLogging::Send(std::move(line)); }

void auditSpent(int64 diamonds, std::string line, ClientLoggingType type) {
  int64 balance = account().Diamond;
  ClientLogging::Send(std::move(line), type, -diamonds, balance + diamonds, balance);
}

void auditUse(ContentQuotaType type, int32 subType, std::string line) {
  ClientLogging::Send(std::move(line), ClientLoggingType::UQ_Content_Quota, static_cast<int64>(type), subType,
                      player().GetQuotaLeft(type, subType));
}
