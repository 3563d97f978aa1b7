// A quest for each day of the event. Only today's quest counts the time played.
#include "engine/Templates.h"
#include "player/quests/QuestState.h"
#include "ui/rewards/QuestList.h"

namespace {

constexpr auto firstDay = static_cast<int32>(AchievementDataId::SPECIAL_EVENT_PLAY_TIME);

// Returns the number of the current day of the event. The attendance record already has the number of the
// next day.
int32 today() {
  auto days = store().GetAchievement(static_cast<int32>(AchievementDataId::SPECIAL_EVENT_ATTENDANCE));
  return days ? days->SubId - 1 : 0;
}

class PlayTimeList : public QuestList {
  static int32 dayOf(const Quest& quest) { return quest.data->Id - firstDay + 1; }

  // Returns the quest's place in the list: quests to claim, today's quest, future days, missed days, claimed
  // quests.
  int rank(const Quest& quest) const override {
    if (quest.state != REWARD_STATE::NOT_YET) return quest.state == REWARD_STATE::COMPLETED ? 0 : 4;
    return dayOf(quest) == today() ? 1 : dayOf(quest) > today() ? 2 : 3;
  }

  void drawRow(ItemWiget& row, const Quest& quest) override {
    QuestList::drawRow(row, quest);
    const int32 day = dayOf(quest);
    const bool rewarded = quest.state == REWARD_STATE::FINISHED;
    row.name->setText(GetText("TEXT_NAMED_VALUE", GetText("TEXT_DAY", day), row.name->text()));
    row.mask->setActive(rewarded || (quest.state == REWARD_STATE::NOT_YET && day != today()));
    row.check->setActive(rewarded);
    row.completedText->color = Color::rgb(rewarded ? 0x7dffa0 : 0xff7a80);
    row.completedText->setText(rewarded        ? GetText("TEXT_QUEST_FINISHED")
                               : day < today() ? GetText("TEXT_ACHIEVEMENT_FAILED")
                                               : "");
  }
};

class EventPopupPlayTime : public View {
  PARTS((Label, dayText))

  void redraw() override { dayText->setText(GetText("TEXT_DAY", today())); }
};

}  // namespace

COMPONENT(PlayTimeList)
COMPONENT(EventPopupPlayTime)
