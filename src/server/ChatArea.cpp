#include <algorithm>
#include <optional>

#include "base/Format.h"
#include "base/PlainText.h"
#include "records/GameLogic.h"
#include "records/GuildRules.h"
#include "records/messages/Chat.h"
#include "server/Areas.h"
#include "server/Companion.h"
#include "server/Rankings.h"
#include "server/Seeds.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

class ChatArea : public Area {
 public:
  explicit ChatArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS report (account INTEGER, reported INTEGER, PRIMARY KEY (account, "
        "reported))");
    world.requests.add(this, &ChatArea::say);
    world.requests.add(this, &ChatArea::report);
    time_ = world.timePassed.subscribe([this] { greetBack(); });
  }

 private:
  void say(Account& player, const ChatReqPacket& request) {
    if (player.name() == World::nameless || isSilent(player)) throw Refusal{ERROR};
    Chat line = lineOf(player);
    line.Type = request.Type;
    if (request.Type == ChatType::SYSTEM_BROADCAST)
      announce(line, request);
    else
      line.Content = checked(request.Message);

    switch (request.Type) {
      case ChatType::GUILD_CHAT:
        if (player.user().GuildNo < 1) throw Refusal{PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER};
        [[fallthrough]];
      case ChatType::CHAT:
      case ChatType::WHOLE_CHAT:
        expectGreeting(player, request.Type);
        [[fallthrough]];
      case ChatType::SYSTEM_BROADCAST:
        player.session->afterReply = [=, this, guild = player.user().GuildNo] { tell(line, guild); };
        return;
      case ChatType::AI_CHAT:  // the client shows its own line by itself
        player.session->afterReply = [&player, answer = partnersAnswer(player, request)] {
          player.session->send(ChatNotifyPacket{{answer}});
        };
        return;
    }
    throw Refusal{INVALID_PARAMETER};
  }

  void tell(const Chat& line, int64 guild) {
    world_.tellAll(ChatNotifyPacket{{line}}, [&](const Account& other) {
      return line.Type != ChatType::GUILD_CHAT || other.user().GuildNo == guild;
    });
  }

  // Where a player is alone, one of the seeded rulers greets him back.
  void expectGreeting(const Account& player, ChatType channel) {
    constexpr double secondsToAnswer = 6, secondsBetweenGreetings = 3 * 3600;
    const auto present =
        std::ranges::count_if(world_.accounts, [](const auto& entry) { return entry.second->session; });
    DateTime& last = greeted_[channel];
    if (present > 1 || std::abs(world_.now().secondsSince(last)) < secondsBetweenGreetings) return;
    last = world_.now();
    greeting_ = {channel, player.user().GuildNo, last.addSeconds(secondsToAnswer)};
  }

  void greetBack() {
    constexpr int32 greetings = 4;
    if (!greeting_ || world_.now() < greeting_->due) return;
    const Greeting greeting = *std::exchange(greeting_, std::nullopt);
    const bool amongFellows = greeting.channel == ChatType::GUILD_CHAT;
    std::vector<const Account*> rulers;
    for (auto& [no, account] : world_.accounts)
      if (isExtra(world_, *account) && (!amongFellows || account->user().GuildNo == greeting.guild))
        rulers.push_back(account.get());
    if (rulers.empty()) return;

    const Account& ruler =
        *rulers[static_cast<std::size_t>(world_.random.range(0, static_cast<int32>(rulers.size())))];
    Chat line = lineOf(ruler);
    line.Type = greeting.channel;
    line.Content = world_.textsFor(ruler).GetText(
        formatText(amongFellows ? "TEXT_FELLOW_GREETING_{0}" : "TEXT_RULER_GREETING_{0}",
                   world_.random.range(1, greetings + 1)));
    tell(line, greeting.guild);
  }

  // Each client makes its own text of it. The world boss speaks for itself.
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

  // For small talk she has some lines, and doesn't say the same twice.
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

  // Reports are for whoever runs the server: he blocks people from its console.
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

  struct Greeting {
    ChatType channel;
    int64 guild;
    DateTime due;
  };

  World& world_;
  int64 lastLine_ = 0;
  std::size_t lastAnswer_ = 0;
  std::optional<Greeting> greeting_;
  std::map<ChatType, DateTime> greeted_;
  Subscription time_;
};

NewArea makeChatArea(World& world) { return std::make_unique<ChatArea>(world); }
