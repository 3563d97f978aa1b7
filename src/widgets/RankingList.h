// A ranking with up to a hundred places. Only visible rows exist, so a long ranking opens and scrolls as
// quickly as a short one.
//
//   std::vector<RankingLine::Entry> entries;
//   for (const Ref<WorldBossRankingUser>& user : answer.Ranking)
//     entries.push_back({.name = user->UserName, .score = ToMoneyString(user->WeeklyDamage)});
//   list->show(std::move(entries));
//   list->tapped = [this](int index) { ... };
#pragma once

#include <functional>
#include <vector>

#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "widgets/RankingLine.h"

class RankingList : public View {
 public:
  static constexpr std::size_t longest = 100;

  // Shows the first hundred entries. The caller has sorted them, with the best one first. If the ranking is
  // the same as before, its scroll position is kept. An entry without a rank gets that of its position.
  void show(std::vector<RankingLine::Entry> entries);
  std::function<void(int index)> tapped;

  void frame() override;

 private:
  ROW(Line, (RankingLine, line, ""), (Button, button, ""))
  ROWS((Line, lines))
  PARTS((ScrollView, scroll), (Node, empty))

  void place();

  std::vector<RankingLine::Entry> entries_;
  std::vector<int> shown_;  // for each row, the entry that it shows
};

// Returns "12", or a text for players without a rank.
std::string rankText(int32 rank);

// Return the pictures for a player or a guild, or null if there is none. An unknown costume or country has a
// plain picture.
const Sprite* faceOf(const Component& screen, int32 costumeId);
const Sprite* faceFrameOf(const Component& screen, int32 frameId);
const Sprite* flagOf(const Component& screen, std::string_view countryCode);
const Sprite* guildMarkOf(const Component& screen, int32 emblemId);
