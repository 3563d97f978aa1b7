#include "ui/chat/FrameChatting.h"

#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/chat/ChatView.h"
#include "ui/guild/GuildTexts.h"
#include "widgets/RankingList.h"

void FrameChatting::created() {
  btnReport->clicked = [this] { ChatReportEvent(nickname_); };
}

void FrameChatting::UpdateUI(const Chat& chat) {
  constexpr int32 ranked = 100;
  nickname_ = chat.Name.str();
  const LeagueData* league = chat.League >= 1 ? tables().GetLeague(chat.League) : nullptr;
  const std::string leagueName = GetText(league ? league->NameAlias : "TEXT_TRAINEE");
  const std::string rank =
      chat.StageRanking < ranked ? GetText("TEXT_RANK", chat.StageRanking + 1) : GetText("TEXT_NEWBIE");
  textUserNickname->setText(formatText("[{0}/{1}] {2}", leagueName, rank, foreignText(chat.Name)));
  imgIconProfile->setSprite(faceOf(*this, chat.CostumeId));
  textContent->setText(chatText(chat));
  UpdateSize();
}

// Fits the speech bubble to its text. The template limits the width.
void FrameChatting::UpdateSize() {
  const Vec2 words = textContent->preferredSize();
  const float aboveWords = node().size().y / 2 - frameTalkBoxRt->position.y;
  frameTalkBoxRt->resize(words);
  node().resize({node().size().x, aboveWords + words.y});
}

COMPONENT(FrameChatting)
