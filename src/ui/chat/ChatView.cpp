#include "ui/chat/ChatView.h"

#include "app/Items.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/chat/BroadcastText.h"
#include "ui/guild/GuildTexts.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/RankingList.h"
#include "widgets/StandOut.h"

namespace {

constexpr int32 keeperOfTheCastle = 1, plainFrame = 1;

std::string nameLine(const Chat& chat) {
  const std::string name = foreignText(chat.Name);
  if (chat.ServerNo == 0 || chat.Type == ChatType::AI_CHAT) return name;
  const std::string league = chat.League >= 1 ? leagueRankText(chat.League) : "";
  return formatText("[{0}] {1}", league.empty() ? GetText("NAME_LEAGUE_1") : league, name);
}

std::string timeOfDay(DateTime time) {
  constexpr int noon = 12;
  const bool korean = account().LanguageCode == static_cast<uint8>(Language::KOREAN);
  const char* half = time.hour() < noon ? (korean ? "오전" : "AM") : (korean ? "오후" : "PM");
  return formatText("{0} {1}:{2:D2}", half, (time.hour() + noon - 1) % noon + 1, time.minute());
}

std::string dateText(DateTime time) {
  constexpr const char* weekdays[] = {"TEXT_SUNDAY",   "TEXT_MONDAY", "TEXT_TUESDAY", "TEXT_WEDNESDAY",
                                      "TEXT_THURSDAY", "TEXT_FRIDAY", "TEXT_SATURDAY"};
  return GetText("TEXT_DATE", time.year(), time.month(), time.day()) + " " +
         GetText(weekdays[static_cast<std::size_t>(time.weekday())]);
}

}  // namespace

std::string chatText(const Chat& chat) {
  if (chat.Type == ChatType::SYSTEM_BROADCAST) return broadcastText(chat);
  // Only lines that the game itself has written may contain formatting tags.
  return chat.UserNo == 0 ? chat.Content.str() : foreignText(chat.Content);
}

// A speech bubble. If somebody writes several lines in a row within the same minute, only the first one shows
// the face and only the last one the time.
class AreaScript : public View {
 public:
  DateTime Time;
  std::string User;

  void show(const Chat& chat, const std::string& words, AreaScript* before) {
    Time = chat.ChatTime;
    User = nameLine(chat);
    auto minuteOf = [](DateTime time) { return time.ticks() / DateTime::ticksPerMinute; };
    const bool grouped = before && before->User == User && minuteOf(before->Time) == minuteOf(Time);
    if (grouped) before->timeText->setText("");

    timeText->setText(timeOfDay(Time));
    text->setText(words);
    const bool own = chat.UserNo == player().UserNo();
    box->tint = tail->tint = Color::rgb(own ? 0xffe9a8 : 0xffffff);
    speaker->setActive(!grouped);
    if (!grouped) showSpeaker(chat);
    fit(grouped);
  }

 private:
  PARTS((Node, speaker), (Image, tail), (Label, userText), (Image, face), (Image, faceFrame),
        (Image, rankFrame), (Button, reportBtn), (Node, speech), (Image, box), (Label, text),
        (Label, timeText))

  void showSpeaker(const Chat& chat) {
    constexpr int32 medals = 3;
    const bool companion = chat.Type == ChatType::AI_CHAT;
    const bool nobody = !companion && chat.UserNo == 0 && chat.CostumeId == 0;
    userText->setText(nobody ? "" : User);
    if (!companion && chat.UserNo > 0 && chat.StageRanking >= 0 && chat.StageRanking < medals)
      rankFrame->setSprite("UI_Kit", formatText("Medal_{0}", chat.StageRanking + 1));

    const int32 building = nobody ? keeperOfTheCastle : companion ? chat.DataId : 0;
    if (const TerritoryData* home = tables().GetTerritoryData(building, 1))
      face->setSprite("UI_BuildingNpc", home->NpcPortraits);
    else if (const Sprite* costume = faceOf(*this, chat.CostumeId))
      face->setSprite(costume);
    if (const Sprite* frame = faceFrameOf(*this, building ? plainFrame : chat.CostumeFrameId))
      faceFrame->setSprite(frame);

    reportBtn->node().setActive(chat.UserNo > 0 && chat.UserNo != player().UserNo());
    reportBtn->clicked = [chat] { ChatView::ChatReportEvent(chat); };
  }

  void fit(bool grouped) {
    constexpr Vec2 margin{48, 30};
    constexpr float nameHeight = 44, faceHeight = 108, timeGap = 12;
    const Vec2 size = text->preferredSize() + margin;
    const float top = grouped ? 0 : nameHeight;
    box->node().resize(size);
    timeText->node().position = {size.x + timeGap, -size.y};
    speech->position.y -= top;
    node().resize({node().size().x, std::max(top + size.y, grouped ? 0 : faceHeight)});
  }
};

void ChatView::makeRoom() {
  while (areas_.size() >= mostLines) {
    areas_.front()->destroy();
    areas_.pop_front();
  }
  // Removes a date once all lines below it are gone.
  Node& content = scroll->content();
  while (content.children().size() > 1 && content.children()[0]->name == "DateArea" &&
         content.children()[1]->name == "DateArea")
    content.children()[0]->destroy();
}

Node* ChatView::addArea(const char* name) {
  constexpr float nearlyAtTheEnd = 0.01f;
  following_ |= scroll->content().size().y <= scroll->node().size().y || scroll->position() <= nearlyAtTheEnd;
  empty->setActive(false);
  return engine().templates->make(name, scroll->content());
}

void ChatView::AddMessage(const Chat& chat) {
  makeRoom();
  const std::string words = chatText(chat);
  if (words.empty()) return;
  if (lastArea_ && lastArea_->Time.date() != chat.ChatTime.date())
    addArea("DateArea")->below<Label>()->setText(dateText(chat.ChatTime));
  AreaScript* area = areas_.emplace_back(addArea("WhiteArea"))->get<AreaScript>();
  area->show(chat, words, lastArea_.get());
  lastArea_ = area;
}

void ChatView::AddSystemMessage(const Chat& chat) {
  constexpr float margin = 28;
  makeRoom();
  const std::string words = chatText(chat);
  if (words.empty()) return;
  Node& area = *areas_.emplace_back(addArea("SystemArea"));
  Label& text = *area.below<Label>();
  text.setText(words);
  standOut(text, GetGradeColor(chat.ItemGrade));
  area.resize({area.size().x, text.preferredSize().y + margin});
}

void ChatView::frame() {
  if (std::exchange(following_, false)) scroll->setPosition(0);
}

COMPONENT(AreaScript)
COMPONENT(ChatView)
