// A line of a ranking. The first three places have medals, the player's own line a golden frame.
//
//   ROW(Line, (RankingLine, line, ""))
//   lines.fill(ranking, [&](Line& row, const RankingUser& user) {
//     row.line->show({.rank = ++rank, .name = user.UserName, .score = ToMoneyString(user.Score)});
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
    std::string name = {}, score = {}, guild = {};  // names as their owners wrote them
    const Sprite *face = nullptr, *frame = nullptr, *flag = nullptr, *guildMark = nullptr;
    bool mine = false;
    Color guildColor = Color::rgb(0xaeb8e8);
    std::string prefix = {};  // before the name; it may be markup

    bool operator==(const Entry&) const = default;
  };
  // What an entry hasn't got leaves no gap.
  void show(const Entry& entry);

 private:
  PARTS((Node, own, "Mine"), (Label, rank, "Text_Rank"), (Image, medal, "Icon_Medal"),
        (Node, portrait, "Face"), (Image, face, "Face/FaceImg"), (Image, faceFrame, "Face/FaceFrame"),
        (Image, flag, "NationFlag"), (Label, name, "Text_Name"), (Image, guildMark, "Icon_GuildMark"),
        (Label, guildName, "Text_GuildName"), (Label, score, "Text_Score"))
};
