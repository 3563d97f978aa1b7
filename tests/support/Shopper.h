// Functions for tests in which the player buys or receives something.
#pragma once

#include "net/Messages.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "player/shop/IAPManager.h"
#include "player/shop/Products.h"
#include "records/messages/Ranking.h"
#include "support/RunningGame.h"

inline int64 countOf(std::string_view grocery) { return whole(groceries(grocery, 0).owned()); }

// Waits until the server has answered all requests, and those that followed from the answers.
inline void settle(RunningGame& game) {
  constexpr int quietFrames = 3;
  auto becomesQuiet = [&, quiet = 0]() mutable {
    quiet = isConnected() && !NetworkManager::Instance->IsWaiting() ? quiet + 1 : 0;
    return quiet > quietFrames;
  };
  ASSERT_TRUE(game->comes(becomesQuiet, 600));
  // Messages that follow an answer, such as a new mail, have arrived once the server has answered another
  // request.
  send(StageRankingReqPacket{});
  ASSERT_TRUE(game->comes(becomesQuiet, 600));
}

inline void emptyMailbox(RunningGame& game) {
  settle(game);
  PostOffice::Instance->claim(store().GetAllMail());
  settle(game);
  ASSERT_EQ(store().GetMailCount(), 0);
}

// Returns how much of this item is in the mailbox.
inline double inMailbox(ItemType type, int32 id = 0) {
  double sum = 0;
  for (const auto& mail : store().GetAllMail())
    if (mail->AttachItemType == type && mail->AttachItemId == id) sum += mail->Value;
  return sum;
}
