// The two tabs below the map. Both are about the relic whose ranking has arrived last.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

inline constexpr Color ownGuildColor = Color::rgb(0xffeb04);

// The bonuses for a guild, by its place in the ranking.
class RelicBuffInfo : public View {
 public:
  void SetData(int32 regionId);

 protected:
  void redraw() override;

 private:
  ROW(ItemWiget, (Node, own, "Mine"), (Label, rank, "Text_Rank"), (Label, buffName, "Text_BuffName"),
      (Label, buffValue, "Text_BuffValue"))
  ROWS((ItemWiget, itemList))

  int32 regionId_ = 0;
};

class RelicRanking : public View {
 protected:
  void redraw() override;

 private:
  PARTS((Node, noRankingData))
  ROW(ItemWiget, (Node, own, "Mine"), (Label, rank, "Text_Rank"), (Image, guildMark, "Icon_GuildMark"),
      (Label, guildName, "Text_GuildName"), (Label, guildScore, "Text_GuildScore"))
  ROWS((ItemWiget, itemList))
};
