// Chooses the texts that the player sees when the server refuses something.
#include <sys/utsname.h>

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/Popup.h"
#include "base/Files.h"
#include "engine/Engine.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/NetworkManager.h"

using enum PACKET_RESULT;

namespace {

constexpr double toastSeconds = 1.3;

// Reasons for which several guild requests have the same text. All other refusals of guild requests have a
// text of their own.
constexpr std::string_view sharedAliases[] = {
    "COMMON_GUILD_FAIL_GUILD_ALREADY_JOINED",   "COMMON_GUILD_FAIL_REJOINED_TIME_LIMIT",
    "COMMON_GUILD_FAIL_INVALID_NOTICE",         "COMMON_GUILD_FAIL_GUILD_MEMBER_FULL",
    "COMMON_GUILD_FAIL_NOT_GUILD_MEMBER",       "COMMON_GUILD_FAIL_NOT_IN_WAITING_LIST",
    "COMMON_GUILD_FAIL_NO_AUTHORITY",           "COMMON_GUILD_FAIL_NO_GUILD",
    "APPLY_GUILD_FAIL_ALREADY_IN_WAITING_LIST", "CREATE_GUILD_FAIL_INVALID_GUILD_NAME",
    "CREATE_GUILD_FAIL_DUPLICATED_GUILD_NAME",  "PURCHASE_GUILD_BUFF_FAIL_NOT_ENOUGHT_ITEM",
};

std::string_view reason(std::string_view name) {
  return name.substr(std::min(name.find("_FAIL"), name.size()));
}

std::string escaped(std::string_view text) {
  std::string address;
  for (char sign : text) {
    if (std::isalnum(static_cast<unsigned char>(sign)) || std::string_view("-_.~").find(sign) != text.npos)
      address += sign;
    else
      address += fmt::format("%{:02X}", static_cast<unsigned char>(sign));
  }
  return address;
}

}  // namespace

std::string failureAlias(PACKET_RESULT result) {
  std::string name = nameOf(result);
  if (result == ERROR || result == DB_ERROR) return "TEXT_NOTIFICATION_ERROR";
  if (result == REPORT_CHAT_VIOLATION_FAIL_LIST_IS_FULL ||
      result == REPORT_CHAT_VIOLATION_FAIL_ALREADY_REQUESTED)
    return "TEXT_REPORT_CHAT_VIOLATION_OK";
  auto from = [&](PACKET_RESULT first, PACKET_RESULT last) { return result >= first && result <= last; };
  if (result == INVALID_PARAMETER || from(CREATE_USER_CONFLICT_NAME, CREATE_USER_WRONG_NAME) ||
      from(INSTANTCOUPON_INVALID_DATA, INSTANTCOUPON_TOO_EARLY) ||
      from(REPORT_CHAT_VIOLATION_FAIL_INVALID_USER_NAME, RANKING_REWARD_FAIL_ALREADY_GET_REWARD))
    return "TEXT_NOTIFICATION_" + name;
  if (!from(CREATE_GUILD_FAIL_GUILD_ALREADY_JOINED, GET_GUILD_MEMBER_FAIL_NO_GUILD)) return "";
  if (result != CHANGE_GUILD_NOTCIE_FAIL_INVALID_NOTICE && result != SEARCH_GUILD_FAIL_NO_GUILD)
    for (std::string_view shared : sharedAliases)
      if (reason(shared) == reason(name)) return std::string(shared);
  return name;
}

void DataPlay::OnPacketFail(PACKET_RESULT result) {
  auto quit = [] { Application::Quit(); };
  auto blocked = [&](const std::string& alias) {
    engine().time.scale = 0;
    Popup::ShowOKCancel({.title = GetText(alias + "_TITLE"),
                         .content = GetText(alias + "_DESC"),
                         .onOK = quit,
                         .onlyOK = true});
  };
  switch (result) {
    case REQUEST_LEAGUE_BATTLE_FAIL_NO_USER:
      return;
    case CONNECT_BANNED:
      return blocked("TEXT_NOTIFICATION_CONNECT_BANNED");
    case CONNECT_BANNED_TEMP:
      return blocked("TEXT_NOTIFICATION_CONNECT_BANNED_TEMP");
    case CONNECT_DUPLICATED:
      Popup::ShowOKCancel({.title = GetText("TEXT_NOTIFICATION_CONNECT_DUPLICATED_TITLE"),
                           .content = GetText("TEXT_NOTIFICATION_CONNECT_DUPLICATED_DESC"),
                           .onOK = quit,
                           .size = Popup::ExpandedSize,
                           .align = 0,
                           .onlyOK = true});
      return;
    case CONNECT_INVALID_GUID: {
      const bool hasSupport = !Application::addresses().supportMail.empty();
      // A guest may have reached another game than usual: the first one on this computer gets the port.
      const bool isGuest = NetworkManager::Instance->settings().gamePort == 0;
      accountIsUnknown_ =
          Popup::ShowOKCancel({.title = GetText("TEXT_INVALID_USER_ID_TITLE"),
                               .content = GetText(isGuest      ? "TEXT_INVALID_USER_ID_DESC_GUEST"
                                                  : hasSupport ? "TEXT_INVALID_USER_ID_DESC"
                                                               : "TEXT_INVALID_USER_ID_DESC_NO_SUPPORT"),
                               .onOK =
                                   [] {
                                     WriteToSupport();
                                     Application::Quit();
                                   },
                               .onCancel = [this] { startNewAccount(); },
                               .okAlias = hasSupport ? "TEXT_CC_QUESTION" : "TEXT_QUIT",
                               .cancelAlias = "TEXT_CREATE_NEW_CHARACTER"});
      return;
    }
    default:
      std::string alias = failureAlias(result);
      Popup::ShowNotification(
          alias.empty() ? fmt::format("ErrorCode:{}", static_cast<int32>(result)) : GetText(alias),
          toastSeconds);
  }
}

void DataPlay::startNewAccount() {
  // Another server may know this account, so its key isn't given up while it can't be kept.
  if (!DataGame::Instance->KeepKey()) {
    accountIsUnknown_ = Popup::ShowOKCancel({.title = GetText("TEXT_DISK_FULL_TITLE"),
                                             .content = GetText("TEXT_DISK_FULL_DESC"),
                                             .onOK = [this] { OnPacketFail(CONNECT_INVALID_GUID); },
                                             .size = Popup::ExpandedSize,
                                             .onlyOK = true});
    return;
  }
  ClientStoredData& stored = DataGame::Instance->clientStoredData;
  stored.Init();
  stored.SetLanguage(Application::deviceLanguage());
  DataGame::Instance->SaveClientStoredData();
  ConnectToServer();
}

void DataPlay::WriteToSupport() {
  const std::string& support = Application::addresses().supportMail;
  if (support.empty()) return;
  utsname system{};
  uname(&system);
  std::string model = readFile("/sys/devices/virtual/dmi/id/product_name").value_or(system.machine);
  while (model.ends_with('\n')) model.pop_back();
  const auto& player = BinaryLog::Instance->storage();
  std::string body = fmt::format(
      "{}\n\n\n\n________\nGame : Vorn\n\nUserNo : {}\n\nNickname : {}\n\nDevice Model : {}\n\n"
      "Device OS : {} {}\n\n________\n",
      GetText("TEXT_REPORT_BODY"), player ? player->UserNo() : 0, player ? player->UserName().str() : "",
      model, system.sysname, system.release);
  Application::OpenURL("mailto:" + support + "?subject=" + escaped(GetText("TEXT_REPORT_TITLE")) +
                       "&body=" + escaped(body));
}
