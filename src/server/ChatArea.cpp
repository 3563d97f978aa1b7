#include "base/Format.h"
#include "base/PlainText.h"
#include "records/GameLogic.h"
#include "records/GuildRules.h"
#include "records/messages/Chat.h"
#include "server/Areas.h"
#include "server/Companion.h"
#include "server/Rankings.h"
#include "server/RateLimit.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

class ChatArea : public Area {
 public:
  explicit ChatArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS report (account INTEGER, reported INTEGER, PRIMARY KEY (account, "
        "reported))");
    world.requests.addUrgent(this, &ChatArea::say);
    world.requests.addUrgent(this, &ChatArea::report);
  }

 private:
  void say(Account& player, const ChatReqPacket& request) {
    const bool isNews = request.Type == ChatType::SYSTEM_BROADCAST;  // sent by the client itself
    if (player.name() == World::nameless || (isSilent(player) && !isNews)) throw Refusal{ERROR};
    Voice& voice = voices_[player.no()];
    Chat line = lineOf(player);
    line.Type = request.Type;
    if (isNews) {
      announce(line, request);
      if (isSilent(player) || !voice.news.admits(world_.now())) return;
    } else {
      line.Content = checked(request.Message);
      if (!voice.lines.admits(world_.now())) throw Refusal{ERROR};
    }

    auto tell = [&](const Chat& said, auto isFor) {
      player.session->afterReply = [=, this] { world_.tellAll(ChatNotifyPacket{{said}}, isFor); };
    };
    const int64 guild = player.user().GuildNo;
    switch (request.Type) {
      case ChatType::CHAT:
      case ChatType::WHOLE_CHAT:
      case ChatType::SYSTEM_BROADCAST:
        return tell(line, [](const Account&) { return true; });
      case ChatType::GUILD_CHAT:
        if (guild < 1) throw Refusal{PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER};
        return tell(line, [=](const Account& other) { return other.user().GuildNo == guild; });
      case ChatType::AI_CHAT:  // the client shows the player's own message itself
        return tell(partnersAnswer(player, request),
                    [no = player.no()](const Account& other) { return other.no() == no; });
    }
    throw Refusal{INVALID_PARAMETER};
  }

  // Turns a chat line into an announcement, which each client shows in its own language. Players can't
  // announce news of the world boss: only the server does that.
  static void announce(Chat& line, const ChatReqPacket& request) {
    using enum SystemMsgType;
    SystemMsgType type = request.SystemMsgType;
    if (type <= NONE || type >= SystemMsgType_End ||
        (type >= WORLD_BOSS_SPAWN && type <= WORLD_BOSS_TOP_DAMAGE))
      throw Refusal{INVALID_PARAMETER};
    line.Content = line.Name;
    line.SystemMsgType = type;
    line.ItemGrade = request.ItemGrade;
    line.DataId = request.DataId;
    line.Value = request.Value;
  }

  Text checked(const Text& message) {
    std::string line = plainText(message, GuildRules::longestChatLine);
    if (line.empty() || utf16Length(message) > GuildRules::longestChatLine ||
        world_.tables().IsInsultText(line))
      throw Refusal{INVALID_PARAMETER};
    return line;
  }

  bool isSilent(const Account& player) const {
    return player.user().BlockReason == static_cast<uint8>(BlockReasonType::CHATBAN) &&
           world_.now() < player.user().BlockTime;
  }

  Chat lineOf(const Account& player) {
    const UserProperty& user = player.user();
    Chat line;
    line.UserNo = user.UserNo;
    line.Name = user.UserName;
    line.ServerLevel = World::serverLevel;
    line.ServerNo = World::serverNo;
    line.Language = user.LanguageCode;
    line.League = user.MaxStageNo;
    int32 rank = rankIn(ranking(world_, byStage), player);
    line.StageRanking = (rank ? rank : static_cast<int32>(world_.accounts.size())) - 1;
    line.CostumeId = player.state.GetEquippedCostumeId(CostumeType::COSTUME);
    line.CostumeFrameId = player.state.GetEquippedCostumeId(CostumeType::COSTUME_FRAME);
    line.Index = ++lastLine_;
    line.ChatTime = world_.now();
    return line;
  }

  // Returns Ella's answer in the chat. If she has nothing to explain, she says the next of her greetings.
  Chat partnersAnswer(const Account& player, const ChatReqPacket& request) {
    constexpr int32 partner = 1;
    const NpcPresetData* npc = world_.tables().GetNpcPreset(partner);
    if (!npc || npc->GreetingList.empty()) throw Refusal{ERROR};
    const DataText& texts = world_.textsFor(player);
    Chat line;
    line.Type = ChatType::AI_CHAT;
    line.DataId = partner;
    line.Name = texts.GetText(npc->Name);
    line.Content = companionsAnswer(world_, player, request);
    if (line.Content.empty())
      line.Content = texts.GetText(npc->GreetingList[++lastAnswer_ % npc->GreetingList.size()]);
    line.ServerLevel = World::serverLevel;
    line.ServerNo = World::serverNo;
    line.Language = player.user().LanguageCode;
    line.ChatTime = world_.now();
    return line;
  }

  // Logs the report for the operator, who can block the reported player in the console.
  void report(Account& player, const ReportChatViolationReq& request) {
    int32 from = world_.tables().ruleInt("CONTENTS_LIMIT_FOR_CHAT_VIOLATION_REPORT");
    if (player.user().MaxStageNo < from) throw Refusal{REPORT_CHAT_VIOLATION_FAIL_LEVEL_LIMIT};
    Account* reported = world_.findName(GameLogic::RemoveWhiteSpace(request.UserName));
    if (!reported) throw Refusal{REPORT_CHAT_VIOLATION_FAIL_INVALID_USER_NAME};
    if (reported == &player) throw Refusal{REPORT_CHAT_VIOLATION_FAIL_SELF_REPORT};
    world_.database.each(
        "SELECT 1 FROM report WHERE account = ? AND reported = ?",
        [](int32) { throw Refusal{REPORT_CHAT_VIOLATION_FAIL_ALREADY_REQUESTED}; }, player.no(),
        reported->no());
    world_.database.run("INSERT INTO report VALUES (?, ?)", player.no(), reported->no());
    logWarning("{} reports {}", player.name(), reported->name());
  }

  // Limits how often a player may write chat lines, and how often their client may send announcements.
  struct Voice {
    // Messages can arrive closer together than they were sent, so the server uses a period that is a second
    // shorter than the client's.
    RateLimit lines{GuildRules::TOO_MANY_CHAT_CHECK_COUNT, GuildRules::TOO_MANY_CHAT_CHECK_TIME - 1};
    RateLimit news{15, 10};  // clients keep only the last 15 lines
  };

  World& world_;
  std::map<int64, Voice> voices_;  // by account number
  int64 lastLine_ = 0;
  std::size_t lastAnswer_ = 0;
};

NewArea makeChatArea(World& world) { return std::make_unique<ChatArea>(world); }
