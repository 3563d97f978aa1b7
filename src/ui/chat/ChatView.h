// The lines of one tab of the chat, with the newest at the bottom. It scrolls to new lines if the reader is
// at the bottom.
#pragma once

#include <deque>

#include "engine/View.h"
#include "engine/widgets/ScrollView.h"
#include "records/messages/Chat.h"

class AreaScript;

class ChatView : public View {
 public:
  static constexpr std::size_t mostLines = 15;
  inline static Event<const Chat&> ChatReportEvent;

  void AddMessage(const Chat& chat);
  void AddSystemMessage(const Chat& chat);

  void frame() override;

 private:
  PARTS((ScrollView, scroll), (Node, empty))

  Node* addArea(const char* name);
  void makeRoom();

  std::deque<Node*> areas_;  // the chat lines, without the dates between them
  Weak<AreaScript> lastArea_;
  bool following_ = false;
};

// Returns what a chat line says, ready for a label: formatting tags that a player has typed are removed, and
// the server's news is in the player's language.
std::string chatText(const Chat& chat);
