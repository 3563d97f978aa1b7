#include "player/social/ChatRules.h"

#include <algorithm>

#include "app/Application.h"
#include "base/PlainText.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/account/Quota.h"
#include "records/GameLogic.h"
#include "records/GuildRules.h"
#include "records/messages/Account.h"

namespace {

constexpr std::string_view couponCommand = "/coupon";
constexpr int32 companion = 1;
constexpr Quota companionTalks{ContentQuotaType::NPC_AI_TALK_LIMIT};

// Returns the code after the command /coupon, or an empty text if it has none. Returns nothing for any other
// text.
std::optional<std::string> couponCodeIn(const std::string& text) {
  if (!text.starts_with(couponCommand) || std::ranges::count(text, ' ') > 1) return std::nullopt;
  const std::size_t blank = text.find(' ');
  return blank == text.npos ? "" : text.substr(blank + 1);
}

bool isSilenced() { return account().BlockReason == static_cast<uint8>(BlockReasonType::CHATBAN); }

void tellSilence() {
  const int64 left = whole(account().BlockTime.secondsSince(serverTime()));
  if (left < 0)
    toast("TEXT_CHATTING_BLOCKED_RELEASED");
  else
    toast("TEXT_CHATTING_BLOCKED", left);
}

bool sendLine(ChatType channel, const std::string& text, const std::string& battleParam) {
  ChatReqPacket request{channel, SystemMsgType::NONE, ItemGrade::GRADE_None, 0, 0, text, ""};
  if (channel != ChatType::AI_CHAT) return send(request);
  if (!isConnected()) return false;
  Change change;
  if (!change.use(companionTalks.type, companionTalks.subType)) {
    toast("TEXT_NOTIFICATION_NPC_DIALOGUE_LIMIT", companionTalks.full());
    return false;
  }
  request.DataId = companion;
  request.BattleParam = battleParam;
  return send(request, change.receipt());
}

bool admitsUserName(const std::string& name) {
  if (name.empty()) return false;
  if (GameLogic::IsValidName(GameLogic::RemoveWhiteSpace(name))) return true;
  toast("TEXT_NOTIFICATION_CREATE_USER_WRONG_NAME");
  return false;
}

}  // namespace

ChatSender::Outcome ChatSender::say(ChatType channel, const std::string& text,
                                    const std::string& battleParam) {
  using enum Outcome;
  auto refuse = [](std::string_view why, Outcome outcome) {
    toast(why);
    return outcome;
  };
  if (channel == ChatType::SYSTEM_BROADCAST) return refuse("TEXT_CANNOT_INPUT_SYSTEM_CHAT", Kept);
  if (plainText(text, GuildRules::longestChatLine).empty()) return Kept;  // others would see an empty line
  if (player().UserName() == Player::defaultName) return refuse("TEXT_PLEASE_CHANGE_USER_NAME", NeedsName);
  if (utf16Length(text) > GuildRules::longestChatLine) return refuse("TEXT_CHAT_MESSAGE_LENGHT_EXCEED", Kept);
  if (text == lastChatMsg_) return Kept;
  if (const auto code = couponCodeIn(text)) {
    if (code->empty()) return WantsCoupon;
    send(InstantCouponUseReqPacket{*code});
    return Kept;
  }
  if (isSilenced()) {
    tellSilence();
    return Dropped;
  }
  const DateTime now = serverTime();
  if (isFlooding(now)) return Kept;
  if (tables().IsInsultText(text)) return refuse("TEXT_PROFANITY_CANNOT_BE_USED", Dropped);
  if (!sendLine(channel, text, battleParam)) return Kept;
  lastChatMsg_ = text;
  prevChatTimes_.push_back(now);
  return Sent;
}

bool ChatSender::isFlooding(DateTime now) {
  const bool clockWentBack = chatBlockTime_ > now.addSeconds(TOO_MANY_CHAT_BLOCK_TIME);
  if (now < chatBlockTime_ && !clockWentBack) {
    toast("TEXT_CHAT_TOO_MANY", whole(chatBlockTime_.secondsSince(now)));
    return true;
  }
  if (prevChatTimes_.size() < GuildRules::TOO_MANY_CHAT_CHECK_COUNT) return false;
  if (now.secondsSince(prevChatTimes_.front()) >= GuildRules::TOO_MANY_CHAT_CHECK_TIME ||
      DataGame::Instance->IsTestMode) {
    prevChatTimes_.pop_front();
    return false;
  }
  chatBlockTime_ = now.addSeconds(TOO_MANY_CHAT_BLOCK_TIME);
  prevChatTimes_.clear();
  toast("TEXT_CHAT_TOO_MANY", TOO_MANY_CHAT_BLOCK_TIME);
  return true;
}

bool isChannelOpen(ChatType channel) {
  if (channel == ChatType::GUILD_CHAT) return account().GuildNo >= 1;
  return channel != ChatType::WHOLE_CHAT || isOpen("CONTENTS_LIMIT_FOR_WHOLE_CHAT");
}

bool isWelcome(const Chat& line) {
  return line.UserNo == player().UserNo() || !DataGame::Instance->clientStoredData.IsBlockUser(line.Name);
}

Chat ownLineToCompanion(const std::string& text) {
  const UserProperty& user = account();
  return {.UserNo = user.UserNo,
          .Name = user.UserName,
          .Content = text,
          .ServerLevel = user.ServerLevel,
          .ServerNo = user.ServerNo,
          .Language = user.LanguageCode,
          .League = user.MaxStageNo,
          .CostumeId = store().GetEquippedCostumeId(CostumeType::COSTUME),
          .CostumeFrameId = store().GetEquippedCostumeId(CostumeType::COSTUME_FRAME),
          .ChatTime = Application::clock().localTime(),
          .Type = ChatType::AI_CHAT,
          .ItemGrade = ItemGrade::GRADE_None};
}

void reportViolation(const std::string& userName) {
  constexpr const char* stageRule = "CONTENTS_LIMIT_FOR_CHAT_VIOLATION_REPORT";
  if (!admitsUserName(userName)) return;
  if (userName == player().UserName())
    return toast("TEXT_NOTIFICATION_REPORT_CHAT_VIOLATION_FAIL_SELF_REPORT");
  if (!isOpen(stageRule))
    return toast("TEXT_NOTIFICATION_REPORT_CHAT_VIOLATION_FAIL_LEVEL_LIMIT", tables().ruleInt(stageRule));
  if (!isSilenced()) send(ReportChatViolationReq{userName});
}

void blockUser(const std::string& userName) {
  ClientStoredData& stored = DataGame::Instance->clientStoredData;
  if (!admitsUserName(userName)) return;
  if (userName == player().UserName()) return toast("TEXT_CHATTING_BLOCK_FAIL_DO_NOT_BLOCK_SELF");
  if (stored.IsBlockUser(userName)) return toast("TEXT_CHATTING_BLOCK_FAIL_ALREADY_BLOCKED");
  if (stored.BlockUserList.size() >= ClientStoredData::MAX_BLOCK_USER_COUNT)
    return toast("TEXT_CHATTING_BLOCK_FAIL_BLOCK_LIMIT_EXCEEDED");
  toast(stored.AddBlockUser(userName) ? "TEXT_CHATTING_BLOCK_SUCCESS" : "TEXT_CHATTING_BLOCK_FAIL");
}
