#include "ui/guild/GuildTexts.h"

#include "app/Items.h"
#include "app/Popup.h"
#include "base/PlainText.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "records/messages/Guild.h"

std::string foreignText(std::string_view typed) {
  return literal(plainText(typed, GuildRules::longestNotice));
}

std::string gradeText(uint8 grade) {
  const bool known = grade < static_cast<uint8>(GuildMemberGrade::MAX);
  return GetText("TEXT_GUILD_MEMBER_GRADE_" + nameOf(static_cast<GuildMemberGrade>(known ? grade : 0)));
}

Color gradeColor(uint8 grade) {
  constexpr int lowest = static_cast<int>(GuildMemberGrade::MEMBER);
  return GetGradeColorByClass(static_cast<ItemClass>(lowest - std::clamp<int>(grade, 1, lowest)));
}

std::string memberCountText(std::size_t members, int32 guildLevel) {
  const GuildLevelData* level = tables().GetGuildLevelData(guildLevel);
  return level ? GetText("TEXT_GUILD_MEMBER_COUNT", members, level->MaxMember) : "";
}

std::string buffName(int32 buffId) {
  const GuildBuffData* buff = tables().GetGuildBuffData(buffId);
  return buff ? GetText("TEXT_ABILITY_" + nameOf(buff->BuffAbility)) : "";
}

std::string namedText(std::string_view alias, std::string_view value) {
  return GetText("TEXT_NAMED_VALUE", GetText(alias), value);
}

void confirmLeaving() {
  Popup::ShowOKCancel({.title = GetText("TEXT_GUILD_LEAVE_TITLE"),
                       .content = GetText("TEXT_GUILD_LEAVE_DESC"),
                       .onOK = [] { send(LeaveGuildReqPacket{}); },
                       .cancel = true});
}
