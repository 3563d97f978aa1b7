// The passes of one type: a row of buttons to choose a pass, and its two tracks of rewards.
//
//   <PassTracks type="PASS_EVENT"/>
//   tracks->show(PassType::PASS_LEVEL);
#pragma once

#include "engine/View.h"
#include "player/shop/Passes.h"
#include "ui/shared/Seller.h"
#include "widgets/PriceButton.h"

// The reward for one step of a pass, on its free or its paid track.
class PassReward : public View {
 public:
  PARTS((Button, button, ""))
  void show(const PassTrack& track, const AchievementData& step);

 private:
  PARTS((Image, icon, "Image"), (Label, count, "Count"), (Node, ready, "Ready"), (Node, mask, "Mask"),
        (Node, lock, "Mask/Lock"), (Node, claimed, "GetReward"))
};

class PassTracks : public View {
 public:
  // Shows the passes of this type, and chooses the first one with a reward to claim, or else the first one of
  // all.
  void show(PassType type);
  bool canClaim() const;  // whether the chosen pass has a reward to claim

  void created() override;
  void frame() override;
  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void redraw() override;

 private:
  ROW(SubMenuWiget, (Button, actionBtn, ""), (Label, name, "Text"), (Node, chosen, "On"),
      (Node, notify, "Notify"))
  ROW(RewardWiget, (Label, name, "Name"), (Node, passed, "Passed"), (PassReward, free, "Button_FreeReward"),
      (PassReward, paid, "Button_PaidReward"))
  PARTS((Label, currentCountText), (Label, totalRewardText), (PriceButton, btnIapPurchase),
        (Node, purchaseCompleted), (Label, vipPoint, "header/Vip/Text"), (Button, btnAllReceived))
  ROWS((SubMenuWiget, subMenuList), (RewardWiget, rewardList))

  const PassData* selected() const;
  void selectSubMenu(std::size_t index);
  void drawMenu();
  void drawOffer(const PassData& pass);
  void drawSteps(const PassData& pass);
  void claim(const PassTrack& track, std::size_t steps, const Node& from);
  void getAllReward();

  Seller seller_{*this};
  PassType type_ = PassType::PASS_NORMAL;
  std::size_t selectedSubIndex_ = 0;
  bool scrolls_ = false;  // scroll to the chosen pass when its button exists
};
