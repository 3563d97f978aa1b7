// A ranking of up to a hundred places. Only the lines in view exist, so a long one opens and scrolls as
// quickly as a short one.
//
//   std::vector<RankingLine::Entry> entries;
//   for (const RankingUser& user : ranking) entries.push_back({.name = user.UserName, .score = ...});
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

  // Best first, from the top; the same ranking once more stays where it was scrolled to. An entry without a
  // rank has that of its place.
  void show(std::vector<RankingLine::Entry> entries);
  std::function<void(int index)> tapped;

  void frame() override;

 private:
  ROW(Line, (RankingLine, line, ""), (Button, button, ""))
  ROWS((Line, lines))
  PARTS((ScrollView, scroll), (Node, empty))

  void place();

  std::vector<RankingLine::Entry> entries_;
  std::vector<int> shown_;  // by line, the entry that it shows
};

// "12", or that there is no rank.
std::string rankText(int32 rank);

// Pictures of other players and guilds; null where the tables have none.
const Sprite* faceOf(const Component& screen, int32 costumeId);
const Sprite* faceFrameOf(const Component& screen, int32 frameId);
const Sprite* flagOf(const Component& screen, std::string_view countryCode);
const Sprite* guildMarkOf(const Component& screen, int32 emblemId);
