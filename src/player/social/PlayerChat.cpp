#include "player/social/PlayerChat.h"

#include <algorithm>

#include "app/Application.h"
#include "app/Items.h"
#include "base/NumberText.h"
#include "engine/text/Markup.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "records/messages/Lottery.h"
#include "tables/CommonData.h"

namespace {

constexpr std::size_t longestList = 15;
constexpr std::size_t longestAfterNews = 14;

void keepLast(std::vector<Chat>& lines, std::size_t count) {
  if (lines.size() > count) lines.erase(lines.begin(), lines.end() - static_cast<std::ptrdiff_t>(count));
}

std::string joined(const List<Text>& names) {
  std::string all;
  for (const Text& name : names) all += (all.empty() ? "" : ", ") + name.str();
  return all;
}

}  // namespace

const std::vector<Chat>* PlayerChat::GetChatList(ChatType type) const {
  auto place = static_cast<std::size_t>(type);
  return place < std::size(lists_) ? &lists_[place] : nullptr;
}

void PlayerChat::ClearChatList(ChatType type) {
  Change change;
  if (GetChatList(type)) lists_[static_cast<std::size_t>(type)].clear();
}

void PlayerChat::takeChat(const ChatNotifyPacket& message) {
  for (const Chat& line : message.ChatList) {
    if (line.ServerNo != account().ServerNo || !GetChatList(line.Type)) continue;
    // Only shows announcements that are rare enough for this player's league.
    if (line.Type == ChatType::SYSTEM_BROADCAST &&
        line.ItemGrade < tables().GetSystemMsgItemGrade(line.SystemMsgType, player().GetCurrentLeague()))
      continue;
    lists_[static_cast<std::size_t>(line.Type)].push_back(line);
  }
  for (auto& lines : lists_) keepLast(lines, longestList);
  ContentsNotification::Instance->UpdateNotification(NotificationType::NEW_CHATTING);
  Change().raise(Player::OnChatChanged);
}

// Adds the game's own announcements to the public chat, as lines of the administrator.
void PlayerChat::announce(std::vector<std::string> lines, int32 costumeOfLast) {
  auto& list = lists_[static_cast<std::size_t>(ChatType::CHAT)];
  for (std::string& line : lines) {
    Chat chat;
    chat.Name = formatText("[{0}]", GetText("TEXT_ADMIN"));
    chat.Content = std::move(line);
    chat.ChatTime = serverTime();
    list.push_back(chat);
  }
  list.back().CostumeId = costumeOfLast;
  keepLast(list, longestAfterNews);
  ContentsNotification::Instance->UpdateNotification(NotificationType::NEW_CHATTING);
  Change().raise(Player::OnChatChanged);
}

void PlayerChat::takeLotteryDraw(const LotteryDrawResultsNotifyPacket& message) {
  LotteryWinnings = message.NextLotteryWinnings;
  store().UpdateLotteryNumbers(0);
  if (!player().IsContentQuotaOpen(ContentQuotaType::LOTTERY, 1)) return;
  std::string numbers = GetText("TEXT_TODAY_LOTTERY_NUMBERS", message.LotteryNumbers);
  if (message.WinnerList.empty())
    announce({numbers, GetText("TEXT_NO_LOTTERY_WINNERS")});
  else
    announce({numbers, GetText("TEXT_LOTTERY_WINNERS", literal(joined(message.WinnerList)),
                               ToMoneyString(message.WinnerLotteryWinnings))},
             1);
}

void PlayerChat::takeLotteryInfo(const LotteryInfoNotifyPacket& message) {
  LotteryWinnings = message.LotteryWinnings;
  PrevLotteryWinnings = message.PrevLotteryWinnings;
  PrevLotteryNumber = message.PrevLotteryNumber;
  PrevLotteryWinnersCount = static_cast<int32>(message.PrevWinnerList.size());
  if (!message.PrevWinnerList.absent()) LotteryWinner = joined(message.PrevWinnerList);
}

void PlayerChat::takePrizeEntry(const PrizeEntryResultsNotifyPacket& message) {
  EventPrizeInfo.PrizeDay = message.PrizeDay;
  auto& winners = EventPrizeInfo.PrizeWinnerList;
  if (message.RewardNo >= 1 && message.RewardNo <= std::ssize(winners))
    winners[static_cast<std::size_t>(message.RewardNo - 1)] = message.Winner;
  const EventPrizeData* prize = tables().GetEventPrizeData(message.PrizeDay, message.RewardNo);
  std::string name = prize ? GetItemName(prize->Reward.ItemType, prize->Reward.DataId) : "";
  announce({GetText("TEXT_EVENT_PRIZE_WINNING_CHAT"),
            GetText("TEXT_EVENT_PRIZE_WINNER_CHAT", literal(message.Winner), name)});
}

void PlayerChat::takePrizeDraw(const PrizeDrawInfoNotifyPacket& message) {
  EventPrizeInfo = {message.PrizeDay,
                    {message.PrizeWinningNumber1, message.PrizeWinningNumber2, message.PrizeWinningNumber3},
                    {message.PrizeWinner1, message.PrizeWinner2, message.PrizeWinner3}};
  Player::OnEventPrizeChanged();
}

// Adds a line from the companion to the chat. The line is never sent anywhere.
void PlayerChat::npcSays(std::string content) {
  const UserProperty& user = account();
  Chat line;
  line.Name = tables().GetText("TEXT_NPC_1_NAME", static_cast<Language>(user.LanguageCode));
  line.Content = std::move(content);
  line.ServerLevel = user.ServerLevel;
  line.ServerNo = user.ServerNo;
  line.Language = user.LanguageCode;
  line.ChatTime = Application::clock().localTime();
  line.Type = ChatType::AI_CHAT;
  line.ItemGrade = ItemGrade::GRADE_None;
  line.DataId = 1;
  lists_[static_cast<std::size_t>(ChatType::AI_CHAT)].push_back(line);
  Change().raise(Player::OnChatChanged);
}

void PlayerChat::ShowTutorialChat() {
  Change change;
  npcSays(tables().GetText("TEXT_NPC_CHAT_TAKL_1", static_cast<Language>(account().LanguageCode)));
  change.raise(Player::OnChattingOpenChanged);
}

void PlayerChat::SendGreetingsChat() {
  const NpcPresetData* npc = tables().GetNpcPreset(1);
  if (!npc || npc->GreetingList.empty()) return;
  npcSays(GetText(chance().oneOf(npc->GreetingList)));
}
