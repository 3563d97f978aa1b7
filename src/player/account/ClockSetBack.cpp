#include "player/account/ClockSetBack.h"

#include "player/PlayerAccess.h"
#include "player/growth/TrainingLine.h"
#include "tables/CommonData.h"

void correctFutureTimes() {
  const DateTime now = serverTime();
  UserProperty& user = *store().UserProp;
  for (DateTime* past : {&user.AttendanceUpdated, &user.WeeklyAttendanceUpdated, &user.FollowerQuestUpdated,
                         &user.TerritoryTaxUpdated})
    *past = std::min(*past, now);

  for (const auto& [type, items] : store().ItemList)
    for (const auto& [id, item] : items) {
      const int64 ahead = item->Created.ticks() - now.ticks();
      if (ahead <= 0) continue;
      item->Created = now;
      store().UpdateItemExpiredTime(type, id, item->Expired.addTicks(-ahead));
    }

  for (const auto& [id, training] : store().TrainingList) {
    if (!training->Progress) continue;  // a training that isn't running has no duration
    const DateTime latest = now.addSeconds(TrainingLine(tables().GetTrainingInfoData(id)).duration());
    if (training->Finished > latest) store().UpdateTraining(id, training->Level, latest, training->Progress);
  }
  for (const auto& quest : store().FollowerQuestList) {
    const FollowerQuestData* row = tables().GetFollowerQuestData(quest->DataId);
    const DateTime latest = now.addMinutes(row ? row->RequiredTime : 0);
    if (quest->Finished > latest)
      store().UpdateFollowerQuest(quest->QuestIndex, quest->DataId, latest, quest->Progress);
  }
}
