#include "ui/games/FollowerRecruitmentPopup.h"

#include <algorithm>
#include <set>

#include "app/Items.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "widgets/StandOut.h"

namespace {

// Returns a random portrait that isn't in `taken` yet, and adds it there. There are ten portraits each for
// low, middle and high grades.
int32 anyPortrait(ItemGrade grade, std::set<int32>& taken, Random& show) {
  constexpr int32 ofAKind = 10;
  const int32 kind = grade <= ItemGrade::GRADE_5 ? 0 : grade <= ItemGrade::GRADE_13 ? 1 : 2;
  for (;;) {
    const int32 portrait = kind * ofAKind + show.range(0, ofAKind) + 1;
    if (taken.insert(portrait).second) return portrait;
  }
}

}  // namespace

void FollowerRecruitmentPopup::Show(bool free, const Receipt& paid) {
  hiring_.place(paid, [this] { hireFollower(); });
  chosen_ = ItemGrade::GRADE_1;
  std::set<int32> portraits;
  for (ItemWiget& slot : objList) {
    const ItemGrade grade = player().pickRandomFollower();
    chosen_ = std::max(chosen_, grade);
    drawCandidate(slot, grade, anyPortrait(grade, portraits, engine().visualRandom));
  }
  const Quota recruitments{ContentQuotaType::FOLLOWER_RECRUITMENT,
                           free ? Player::freeRecruitment : Player::paidRecruitment};
  leftQuota->setText(
      recruitments.text(free ? "TEXT_FREE_RECRUIT_LEFT_QUOTA" : "TEXT_PAID_RECRUIT_LEFT_QUOTA"));
}

void FollowerRecruitmentPopup::drawCandidate(ItemWiget& slot, ItemGrade grade, int32 portrait) {
  slot.frame->setSprite("UI_Common", GetItemFrameName(grade));
  slot.icon->setSprite("UI_Follower", formatText("follower_{0}", portrait));
  slot.grade->setText(GetItemClassText(grade));
  standOut(*slot.grade, GetGradeColor(grade));
  slot.btnRecruitment->clicked = [this, grade] {
    chosen_ = grade;
    Hide();
  };
}

void FollowerRecruitmentPopup::hireFollower() {
  player().HireFollower(chosen_);
  toast("TEXT_HAVE_HIRED_FOLLOWER", GetItemClassText(chosen_));
}

COMPONENT(FollowerRecruitmentPopup)
