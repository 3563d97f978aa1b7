#include "server/Companion.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "base/NumberText.h"
#include "base/PlainText.h"
#include "records/messages/Chat.h"
#include "tables/CommonData.h"

namespace {

// Whether a message has a word that begins with `word`; both must be in capitals. A Chinese, Japanese or
// Korean `word` may be anywhere in the message.
bool hasWord(const std::u32string& said, const std::u32string& word) {
  constexpr char32_t accented = 0xC0, withoutBlanks = 0x3000;
  auto isLetter = [](char32_t sign) { return (sign >= 'A' && sign <= 'Z') || sign >= accented; };
  for (auto at = said.find(word); at != said.npos; at = said.find(word, at + 1))
    if (at == 0 || word.front() >= withoutBlanks || !isLetter(said[at - 1])) return true;
  return false;
}

// Returns the number after `name` in a text like "hp:1,200, dmg:80, ...", in which clients send the hero's
// values.
double numberOf(std::string_view numbers, std::string_view name) {
  std::string digits;
  const std::size_t at = numbers.find(name);
  if (at != numbers.npos)
    for (char sign : numbers.substr(at + name.size())) {
      if (sign >= '0' && sign <= '9')
        digits += sign;
      else if (sign != ',')
        break;
    }
  return std::strtod(digits.c_str(), nullptr);
}

std::string comparison(const DataText& texts, const BattleParameter& rival, std::string_view hero) {
  const double hp = numberOf(hero, "hp:"), damage = numberOf(hero, "dmg:");
  if (hp <= 0 || damage <= 0) return "";
  auto written = [&](double value) {
    return ToUnitString(value,
                        texts.language == Language::KOREAN ? NumberUnits::Korean : NumberUnits::Letters);
  };
  return texts.GetTextValue("TEXT_NPC_TALK_RIVAL", written(rival.Hp), written(rival.Damage), written(hp),
                            written(damage));
}

}  // namespace

std::string companionsAnswer(World& world, const Account& player, const ChatReqPacket& said) {
  const DataText& texts = world.textsFor(player);
  const std::u32string words = capitals(said.Message);
  for (const NpcTalkData& topic : world.tables().GetNpcTalks()) {
    std::istringstream names(texts.GetText(topic.Words));
    for (std::string name; names >> name;)
      if (hasWord(words, capitals(name))) return texts.GetText(topic.Answer);
  }
  const bool question = words.find_first_of(U"?？") != words.npos;
  const int32 next = std::min(player.user().MaxStageNo + 1, world.tables().MaxStageNo());
  return question
             ? comparison(texts, world.tables().GetBattleContentsData(next).BattleParam, said.BattleParam)
             : "";
}
