// A hand that shows what to tap next for the guide's current quest. It never blocks touches, and only points
// to things that a finger can reach.
#pragma once

#include "engine/View.h"
#include "player/Price.h"
#include "records/GameEnums.h"
#include "ui/guide/GrowthWays.h"

class StackPopup;
struct AchievementData;

class TutorialQuestPopup : public View {
 public:
  // For quests up to this one, which take about an hour, the guide also shows how to close Ella's speech and
  // where to claim the reward.
  static constexpr int32 lastLesson = 2091;

  // From now on, the hand shows the way to this quest. `tracker` is the panel where its reward is claimed.
  void Show(AchievementDataId id, Node& tracker);

  void created() override;

 private:
  // What the guide asks for after a defeat. First the player spends everything that makes the hero stronger,
  // while he hunts. Then he hunts on for a while, because with only a few levels more he would lose again,
  // and the player spends what the hunt has brought. After a night, the player only spends. A victory ends
  // it.
  enum class Recovery { None, SpendFirst, Hunt, SpendLast, Ready };

  PARTS((Node, pointer), (Node, visibleRect), (Node, arrow), (Node, patience))

  const AchievementData* quest() const;
  bool isLesson() const { return currentAchievementId_ <= lastLesson; }
  bool hasLed() const { return ledAt_ > 0; }
  bool isQuestCovered() const;
  bool hasLedAway() const;  // into a window that covers the quest
  bool closesWindows() const;
  void adjustArrowPoisition();
  Node* wayOutOf(const StackPopup& window, const Node& target) const;
  Node* findTarget();
  Node* wayToQuest();
  Node* wayPastElla() const;
  void notePrice(const Node* step);
  void begin(Recovery step);
  Node* wayToStrength();
  static Node* wayToDiamonds(const Node* step);
  bool helpsInTerritory() const;
  bool isKeptAway(const Node& target) const;
  bool bringInReach(Node& target);
  void pointAt(const Node& target);
  Node* hide();  // returns null: there is nothing to point at

  int32 currentAchievementId_ = 0;
  Weak<Node> tracker_;
  Recovery recovery_ = Recovery::None;
  double recoversUntil_ = 0;  // end of this part of the recovery; 0: hasn't begun
  GrowthRound growth_;
  bool isShort_ = false;  // too little to pay for the next step: hunt first
  Price diamondPrice_;    // the last price in diamonds on the way to this quest
  double ledAt_ = 0;  // when the player has tapped what the hand pointed at; 0: the quest is in sight again
  double looksUntil_ = 0;  // the player looks at what has just opened; 0: has left the menu since then
  Weak<Node> tapped_;      // the last widget that the hand pointed at, and the player has tapped
  Weak<Node> scrolledTo_;  // the player may scroll the list back
};
