#include "widgets/WorldBossParticipantWidget.h"

#include "engine/Templates.h"
#include "engine/motion/Figure.h"
#include "engine/text/Markup.h"

void WorldBossParticipantWidget::SetData(const WorldBossParticipantInfo& info) {
  userNo_ = info.UserNo;
  nameLabel->setText(literal(info.UserName));
  guildLabel->setText(info.GuildName.empty() ? "" : "[" + literal(info.GuildName) + "]");
}

void WorldBossParticipantWidget::PlayAttackMotion() {
  Figure* figure = node().below<Figure>();
  if (figure && figure->skeleton().play("attack1", false)) figure->skeleton().queue("idle", true);
}

COMPONENT(WorldBossParticipantWidget)
