// A row of a ranking. The first three places have medals, and the player's own row has a golden frame.
//
//   ROW(Line, (RankingLine, line, ""))
//   lines.fill(answer.Ranking, [&](Line& row, const Ref<WorldBossRankingUser>& user) {
//     row.line->show({.rank = ++rank, .name = user->UserName, .score = ToMoneyString(user->WeeklyDamage)});
//   });
#pragma once

#include <string>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

class RankingLine : public View {
 public:
  struct Entry {
    int rank = 0;
    std::string name = {}, score = {}, guild = {};  // names as the players wrote them, not as markup
    const Sprite *face = nullptr, *frame = nullptr, *flag = nullptr, *guildMark = nullptr;
    bool mine = false;
    Color guildColor = Color::rgb(0xaeb8e8);
    std::string prefix = {};  // text before the name, which may have tags

    bool operator==(const Entry&) const = default;
  };
  // Fills the row. Pictures that the entry doesn't have leave no gap.
  void show(const Entry& entry);

 private:
  PARTS((Node, own, "Mine"), (Label, rank, "Text_Rank"), (Image, medal, "Icon_Medal"),
        (Node, portrait, "Face"), (Image, face, "Face/FaceImg"), (Image, faceFrame, "Face/FaceFrame"),
        (Image, flag, "NationFlag"), (Label, name, "Text_Name"), (Image, guildMark, "Icon_GuildMark"),
        (Label, guildName, "Text_GuildName"), (Label, score, "Text_Score"))
};
