// A second player on the server of a running game. The test sends this player's messages.
//
//   OtherPlayer kim("Kim");
//   kim.ask(ChatReqPacket{.Message = "hello"});
//   EXPECT_TRUE(shows(game, "lastChat", "hello"));
#pragma once

#include "engine/text/Markup.h"
#include "engine/widgets/Label.h"
#include "net/NetworkManager.h"
#include "records/messages/Connection.h"
#include "support/RunningGame.h"
#include "support/Waiting.h"
#include "support/WireClient.h"

class OtherPlayer : public Client {
 public:
  explicit OtherPlayer(const std::string& name, Language language = Language::ENGLISH)
      : Client(NetworkManager::Instance->settings().gamePort) {
    const auto account =
        ask<CreateUserSuccessResPacket>(CreateUserReqPacket{.Name = name, .Language = language});
    EXPECT_EQ(ask(ConnectReqPacket{account.Guid}), SUCCESS);
  }
};

// Runs frames until the condition is true, however long the other player's message takes.
template <class Condition>
bool happens(RunningGame& game, Condition condition) {
  return eventually([&] { return game->comes(condition, 0.1); });
}

// Returns all visible text below a widget, one line for each label.
inline std::string readable(RunningGame& game, std::string_view path) {
  std::string lines;
  if (const Node* node = game->find(path))
    node->eachBelow<Label>([&](const Label& label) {
      if (label.isShown() && !label.text().empty()) lines += Markup(label.text()).text + "\n";
    });
  return lines;
}

inline testing::AssertionResult shows(RunningGame& game, std::string_view path, std::string_view words) {
  if (happens(game, [&] { return readable(game, path).find(words) != std::string::npos; }))
    return testing::AssertionSuccess();
  return testing::AssertionFailure() << path << " shows no \"" << words << "\", but:\n"
                                     << readable(game, path);
}
