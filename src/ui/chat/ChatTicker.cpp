// The newest chat line on the main screen. If it is too long, its end is cut off.
#include "base/PlainText.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "player/PlayerAccess.h"
#include "player/social/ChatRules.h"
#include "ui/chat/ChatView.h"

namespace {

class ChatTicker : public View {
 public:
  void created() override {
    listen(Player::OnChatChanged, &ChatTicker::findNewest);
    findNewest();
  }

 protected:
  void redraw() override {
    if (newest_ && !mayBeShown(*newest_)) {  // the player has left the guild, or blocked the writer
      newest_.reset();
      lastChat->setAlias("TEXT_MAIN_CHAT_HINT");
      findNewest();
    }
    if (!newest_ || !std::exchange(changed_, false)) return;  // measuring text is slow
    constexpr int64 longestName = 12;
    const bool news = newest_->Type == ChatType::SYSTEM_BROADCAST;
    const std::string name =
        news ? "" : "<color=yellow>" + literal(plainText(newest_->Name, longestName)) + "</color> ";
    const std::string words = Markup(chatText(*newest_)).text;
    const float room = lastChat->node().size().x;

    lastChat->setText(name + literal(words));
    int64 length = utf16Length(words);
    for (float width; length > 0 && (width = lastChat->preferredSize().x) > room;) {
      length = std::min(length - 1, static_cast<int64>(static_cast<float>(length) * room / width));
      lastChat->setText(name + literal(plainText(words, length)) + "…");
    }
  }

 private:
  PARTS((Label, lastChat, ""))

  static bool mayBeShown(const Chat& line) { return isChannelOpen(line.Type) && isWelcome(line); }

  void findNewest() {
    // Treats lines whose time is a day or more in the future as the oldest. They were sent while the clock
    // was set wrong, and no new line could replace them.
    auto age = [tomorrow = serverTime().addDays(1)](const Chat& line) {
      return std::pair(line.ChatTime < tomorrow ? line.ChatTime : DateTime(), line.Index);
    };
    for (const auto& [type, name] : members<ChatType>()) {
      const std::vector<Chat>* lines = player().GetChatList(static_cast<ChatType>(type));
      if (!lines || lines->empty() || !mayBeShown(lines->back())) continue;
      if (!newest_ || age(lines->back()) >= age(*newest_)) newest_ = lines->back();
    }
    changed_ = true;
  }

  std::optional<Chat> newest_;
  bool changed_ = false;  // newest_ may have changed since the last drawing
};

}  // namespace

COMPONENT(ChatTicker)
