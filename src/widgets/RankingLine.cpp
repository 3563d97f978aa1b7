#include "widgets/RankingLine.h"

#include "base/Format.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "widgets/StandOut.h"

void RankingLine::show(const Entry& entry) {
  bool first = entry.rank >= 1 && entry.rank <= 3;
  medal->node().setActive(first);
  if (first) medal->setSprite("UI_Kit", formatText("Medal_{0}", entry.rank));
  rank->setText(first ? "" : numberText(entry.rank));

  // A row shows from left to right: the face, then flag and name above the guild's banner and name.
  auto place = [](Node& node, float& left, float width) {
    node.position.x = left + width / 2;
    left += width + 12;
  };
  float half = node().size().x / 2, left = 118 - half, end = half - 380;
  portrait->setActive(entry.face);
  if (entry.face) place(*portrait, left, 96);
  face->setSprite(entry.face);
  if (entry.frame)
    faceFrame->setSprite(entry.frame);
  else
    faceFrame->setSprite("UI_Kit/FaceFrame");

  bool alone = entry.guild.empty();
  auto line = [&](Image& picture, const Sprite* sprite, Label& text, const std::string& words, float y) {
    float from = left;
    picture.setSprite(sprite);
    if (sprite) place(picture.node(), from, picture.node().size().x);
    picture.node().position.y = text.node().position.y = y;
    text.setText(words);
    text.node().resize({end - from, text.node().size().y});
    text.node().position.x = (from + end) / 2;
  };
  line(*flag, entry.flag, *name, entry.prefix + literal(entry.name), alone ? 4 : 24);
  line(*guildMark, entry.guildMark, *guildName, literal(entry.guild), -20);
  guildName->color = entry.guildColor;
  if (entry.guildColor != Entry().guildColor) standOut(*guildName, entry.guildColor);
  score->setText(entry.score);
  own->setActive(entry.mine);
}

COMPONENT(RankingLine)
