// The icon of a buff that was bought, was a gift, or is the buff of the day. It shows the time left. A tap
// shows what the buff does.
//
//   <BuffMark name="hottimeBuffItem" BuffType="HOT_TIME"/>
#pragma once

#include "base/DateTime.h"
#include "base/Enum.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

ENUM(BuffItemType, int32, PREMIUM_BUFF, LIMITED_1, LIMITED_2, HOT_TIME, LIMITED_3, DAILY_BUFF, RAPID_GROWTH)

class PremiumBuffItem : public View {
 public:
  bool runs(DateTime now) const { return now < expiry(now); }

  void created() override;
  void frame() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  PARTS((Button, btnNotice, ""), (Label, leftTimeText, "Text"))

  DateTime expiry(DateTime now) const;  // `now` or earlier if the buff isn't running
  std::string info() const;             // empty if there is nothing to explain

  BuffItemType type_ = BuffItemType::PREMIUM_BUFF;
  double prevTime_ = -1;  // the time left that is shown, in minutes or hours
};
