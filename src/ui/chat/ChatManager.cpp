// The chat window. New lines wait in PlayerChat until the tab of their channel is open. The server sends the
// player's own lines back like all others, except lines to the companion: this window adds those itself.
#include "app/Popup.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "net/NetworkManager.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/social/ChatRules.h"
#include "ui/chat/ChatOrder.h"
#include "ui/chat/ChatView.h"
#include "ui/chat/ChatViolationReport.h"
#include "ui/chat/ClearOnFailure.h"
#include "ui/guide/DialoguePopup.h"
#include "ui/main/Navigation.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/TabStrip.h"

namespace {

// The channels in the order of their tabs.
constexpr ChatType channels[] = {ChatType::CHAT, ChatType::SYSTEM_BROADCAST, ChatType::AI_CHAT,
                                 ChatType::GUILD_CHAT, ChatType::WHOLE_CHAT};
int tabOf(ChatType channel) { return static_cast<int>(std::ranges::find(channels, channel) - channels); }

ReservedBools& flags() { return DataGame::Instance->clientStoredData.ReservedBoolValues; }

void setFlag(Reserved::Bool flag, bool on) {
  flags()[flag] = on;
  DataGame::Instance->SaveClientStoredData();
}

// Returns whether the player can use the channel. If not, a toast shows the reason.
bool channelAdmitsOrToast(ChatType channel) {
  if (isChannelOpen(channel)) return true;
  if (channel == ChatType::GUILD_CHAT)
    toast("COMMON_GUILD_FAIL_NOT_GUILD_MEMBER");
  else
    toastOpenCondition("CONTENTS_LIMIT_FOR_WHOLE_CHAT");
  return false;
}

void showChannelPopup() {
  const ServerProperty& server = *player().ServerProp;
  Popup::ShowOKCancel({.title = GetText("TEXT_DIMENSION_CURRENT_INFO_TITLE"),
                       .content = GetText("TEXT_DIMENSION_CURRENT_INFO_DESC", server.ServerLevel,
                                          server.ServerLevel, server.ServerNo, server.Created.text()),
                       .cancel = true,
                       .size = Popup::ExpandedSize,
                       .align = 0});
}

class ChatManager : public StackPopup {
 public:
  void created() override {
    order_ = ChatOrder(player().UserNo());
    menuList->mayChoose = [](int tab) { return channelAdmitsOrToast(channels[tab]); };
    menuList->chosen = [this](int) { dirty(); };
    confirmBtn->clicked = inputField->entered = [this] { confirmAction(); };
    reportBtn->clicked = [] { showReportPopup(nullptr); };
    noticeBtn->clicked = [] { openPopup("NoticePopup"); };
    channelBtn->clicked = showChannelPopup;
    autoTranslation->setOnSilently(flags()[Reserved::ChatTranslation]);
    autoTranslation->changed = [](bool on) { setFlag(Reserved::ChatTranslation, on); };

    listen(ChatView::ChatReportEvent, [](const Chat& line) { showReportPopup(&line); });
    listen(reply<PROTOCOL::CHAT_RES>(), [this] {
      if (sender_.confirmed()) inputField->setText("");
    });
    clearOnFailure(*this, *inputField);
    // If the connection breaks, stops waiting for the answer, so that the player can send the line again.
    listen(NetworkManager::ConnectionLostEvent, [this] { sender_.confirmed(); });
  }

  void started() override {
    if (flags()[Reserved::LanguageChosen]) return;
    ChangeMenu(ChatType::AI_CHAT);
    setFlag(Reserved::LanguageChosen, true);
  }

  // During the tutorial, opens the companion's tab if it has new lines, so that the player sees her first
  // words.
  void OnActivated() override {
    if (isTutorialRunning() && !player().GetChatList(ChatType::AI_CHAT)->empty())
      ChangeMenu(ChatType::AI_CHAT);
  }

  void Hide() override {
    if (isShown() && isTutorialRunning()) DialoguePopup::Show(DialogueType::HUNTING_GROUND);
    StackPopup::Hide();
  }

  void frame() override {
    if (!isChannelOpen(channel())) {
      ChangeMenu(ChatType::CHAT);
      inputField->setText("");  // it was meant for the old channel, such as the guild's
    }
    updateList();
    for (ChatType each : channels) {
      const bool locked = !isChannelOpen(each);
      menuList->setLocked(tabOf(each), locked);
      if (locked) take(each);  // drops the lines, so that they cause no red dot
    }
    ContentsNotification::Instance->RemoveNotification(NotificationType::NEW_CHATTING);
  }

 protected:
  void redraw() override {
    inputField->readOnly = channel() == ChatType::SYSTEM_BROADCAST;
    confirmBtn->setInteractable(!inputField->readOnly);
    inputField->node().child("Hint")->get<Label>()->setAlias(
        inputField->readOnly ? "TEXT_CANNOT_INPUT_SYSTEM_CHAT" : "TEXT_INPUT_MESSAGE");
  }

 private:
  PARTS((TabStrip, menuList), (TextInput, inputField), (Button, confirmBtn), (Button, reportBtn),
        (Button, noticeBtn), (Button, channelBtn), (Toggle, autoTranslation))
  ROW(Page, (ChatView, view, ""))
  ROWS((Page, chatViewList))

  static bool isTutorialRunning() {
    return flags()[Reserved::PrologueTalkOver] && !flags()[Reserved::HuntingGroundTalkOver];
  }

  ChatType channel() const { return channels[menuList->current()]; }
  ChatView& viewOf(ChatType type) { return *chatViewList[static_cast<std::size_t>(tabOf(type))].view; }

  void ChangeMenu(ChatType type) {
    menuList->choose(tabOf(type));
    dirty();
  }

  static std::vector<Chat> take(ChatType type) {
    std::vector<Chat> lines = *player().GetChatList(type);
    if (!lines.empty()) player().ClearChatList(type);
    return lines;
  }

  void updateList() {
    for (const Chat& line : take(channel()))
      if (isWelcome(line)) addMessage(line);
    for (const Chat& line : order_.takeReady(engine().time.realNow)) viewOf(line.Type).AddMessage(line);
  }

  void addMessage(const Chat& line) {
    if (line.Type == ChatType::SYSTEM_BROADCAST) return viewOf(line.Type).AddSystemMessage(line);
    if (line.Type == ChatType::AI_CHAT) return viewOf(line.Type).AddMessage(line);
    const bool foreign =
        line.UserNo > 0 && line.UserNo != player().UserNo() && line.Language != account().LanguageCode;
    if (foreign && flags()[Reserved::ChatTranslation]) return translateMsg(line);
    order_.add(line);
  }

  void translateMsg(const Chat& line) {
    const auto question =
        order_.addForeign(line, DataGame::Instance->clientStoredData.Language, engine().time.realNow);
    if (!question) return;
    NetworkManager& net = *NetworkManager::Instance;
    net.network().ask(net.settings().host, net.settings().translationPort, question->text,
                      [this, id = question->id, &engine = engine(), self = Weak<Living>(this)](auto reply) {
                        engine.post(self, [this, id, reply] { order_.answer(id, reply); });
                      });
  }

  void confirmAction() {
    const std::string text = inputField->text();
    const Soldier* hero = Battle::Instance->GetCharacter();
    switch (sender_.say(channel(), text, hero ? hero->BattleParam().ToString() : "")) {
      case ChatSender::Outcome::Sent:
        if (channel() == ChatType::AI_CHAT) addMessage(ownLineToCompanion(text));
        return;
      case ChatSender::Outcome::Kept:
        return;
      case ChatSender::Outcome::Dropped:
        return inputField->setText("");
      case ChatSender::Outcome::NeedsName:
        return openOnTop("ChangeUserName");
      case ChatSender::Outcome::WantsCoupon:
        openPopup("CouponPopup");
        inputField->setText("");
        return Hide();
    }
  }

  ChatSender sender_;
  ChatOrder order_;
};

}  // namespace

COMPONENT(ChatManager)
