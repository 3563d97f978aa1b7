#include "ui/chat/ChatViolationReport.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/social/ChatRules.h"
#include "ui/chat/ClearOnFailure.h"
#include "ui/chat/FrameChatting.h"
#include "ui/guild/GuildTexts.h"
#include "ui/main/Navigation.h"

namespace {

class ChatViolationReport : public StackPopup {
 public:
  void SetUser(const Chat* line) {
    inputField->setText(line ? line->Name.str() : "");
    quote->node().setActive(line);
    noQuote->setActive(!line);
    if (line) quote->UpdateUI(*line);
  }

  void created() override {
    clearOnFailure(*this, *inputField);
    listen(FrameChatting::ChatReportEvent, [this](const std::string& name) { inputField->setText(name); });
    violationReportBtn->clicked = [this] { reportViolation(inputField->text()); };
    blockBtn->clicked = [this] { blockUser(inputField->text()); };
    blockUserListBtn->clicked = [] { openPopup("ChatBlockUser"); };
  }

 private:
  PARTS((FrameChatting, quote), (Node, noQuote), (TextInput, inputField), (Button, violationReportBtn),
        (Button, blockBtn), (Button, blockUserListBtn))
};

class ChatBlockUser : public StackPopup {
 protected:
  void redraw() override {
    const std::vector<std::string>& names = DataGame::Instance->clientStoredData.BlockUserList;
    title->setText(formatText("{0} ({1}/{2})", GetText("TEXT_BLOCK_LIST"), names.size(),
                              ClientStoredData::MAX_BLOCK_USER_COUNT));
    empty->setActive(names.empty());
    itemList.fill(names, [this](ItemWiget& row, const std::string& name) {
      row.userName->setText(foreignText(name));
      row.btnUnblock->clicked = [this, name] {
        DataGame::Instance->clientStoredData.RemoveBlockUser(name);
        dirty();
      };
    });
  }

 private:
  PARTS((Label, title, "Window/Title"), (Node, empty))
  ROW(ItemWiget, (Label, userName, "UserName"), (Button, btnUnblock, "Button_Unblock"))
  ROWS((ItemWiget, itemList))
};

}  // namespace

void showReportPopup(const Chat* line) {
  if (auto* popup = PopupManager::Instance->ShowPopup<ChatViolationReport>("ChatViolationReport"))
    popup->SetUser(line);
}

COMPONENT(ChatViolationReport)
COMPONENT(ChatBlockUser)
