// The two tabs below the map of the relic war: the buffs and the ranking of the selected relic.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

inline constexpr Color ownGuildColor = Color::rgb(0xffeb04);

// Lists the bonuses that guilds get for their places in the ranking.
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
