#include <gtest/gtest.h>

#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "support/SmallGame.h"

namespace {

using Canvas = PopupManager::CanvasType;

class TestPopup : public StackPopup {
 public:
  void OnActivated() override { ++opened; }
  int opened = 0;
};
class TestResult : public NonStackPopup {};
COMPONENT(TestPopup)
COMPONENT(TestResult)

struct PopupGame : SmallGame {
  PopupGame()
      : SmallGame(R"(
          <template name="A" class="TestPopup" active="no"><button name="close" class="ClosePopup"/></template>
          <template name="B" class="TestPopup"/>
          <template name="Result" class="TestResult"/>
          <template name="Notify"><text name="Text"/></template>
          <template name="CommonPopup" class="UICommonPopup"><group name="BG" size="10,10">
            <group name="Top"><text name="Text"/></group><text name="Content"/>
            <button name="OK" at="0,72"><text name="Text"/></button>
            <button name="Cancel"><text name="Text"/></button></group></template>
          <template name="ConfirmPanel" class="ConfirmPanel"><text name="descText"/>
            <button name="btnConfrim" size="40,40" doubleTap="own"/><button name="btnCancel" at="-90,0"/></template>
          <template name="Buy" is="button" at="90,0" size="40,40"/>)") {
    add<DataGame>();
    add<ObjectPool>();
    add<Popup>();
    frames();
    ObjectPool::Instance->CreatePool("Notify", 20);
    frames(20);
  }
  Node* top(std::string_view path) { return popups.canvas(Canvas::Top).child(path); }
  std::vector<std::string> toasts() {
    std::vector<std::string> texts;
    for (Node* child : popups.canvas(Canvas::Top).children())
      if (child->name == "Notify") texts.push_back(child->child("Text")->get<Label>()->text());
    return texts;
  }
  static void tap(Node* button) { button->get<Button>()->click(); }

  PopupManager& popups = add<PopupManager>();
};

TEST(PopupManager, keepsTheOpenOnesInTheOrderOfOpening) {
  PopupGame game;
  auto* a = game.popups.ShowPopup<TestPopup>("A");
  auto* b = game.popups.ShowPopup<TestPopup>("B");
  EXPECT_EQ(game.popups.ShowPopup<TestPopup>("A"), a);  // already open: moves to the front
  EXPECT_EQ(a->opened, 1);
  EXPECT_EQ(a->node().sibling(), 1);
  EXPECT_EQ(game.popups.GetPopupCount(), 2);

  a->Hide();
  a->Hide();  // already closed: B stays open
  EXPECT_EQ(game.popups.GetPopupCount(), 1);
  game.popups.ClosePopup();
  EXPECT_FALSE(b->node().active());
  game.popups.ClosePopup();
  EXPECT_EQ(game.popups.GetPopupCount(), 0);
}

TEST(PopupManager, opensHiddenAndAnewAndClosesAll) {
  PopupGame game;
  auto* a = game.popups.ShowPopup<TestPopup>("A", false);
  EXPECT_FALSE(game.popups.IsPopupOpen("A"));
  EXPECT_EQ(game.popups.GetPopupCount(), 0);
  EXPECT_EQ(game.popups.GetPopup<TestResult>("A"), nullptr);
  a->node().destroy();
  EXPECT_EQ(game.popups.GetPopup<TestPopup>("A"), nullptr);

  game.popups.ShowPopup<TestPopup>("A");
  game.popups.ShowPopup<TestResult>("Result");
  EXPECT_EQ(game.popups.GetPopupCount(), 1);
  game.popups.HideAllPopups();
  EXPECT_FALSE(game.popups.IsPopupOpen("A") || game.popups.IsPopupOpen("Result"));

  game.popups.ShowPopup<TestPopup>("A");
  PopupGame::tap(game.popups.canvas(Canvas::Popup).child("A/close"));
  EXPECT_EQ(game.popups.GetPopupCount(), 0);
}

TEST(Popup, shortensToastsThatOthersWaitBehind) {
  PopupGame game;
  game.engine.time.scale = 0;  // toasts run in real time
  for (const char* text : {"1", "2", "2", "3", "4", "5", "6", "7"}) Popup::Notification(text, 0.85);
  std::vector<std::string> order;
  // Only the last five toasts are kept, so "3" is shown first. This counts the frames in which it is visible.
  int first = 0;
  for (int frame = 0; frame < 60; ++frame) {
    Popup::Process();
    game.frames();
    auto seen = game.toasts();
    for (const std::string& text : seen)
      if (!std::ranges::count(order, text)) order.push_back(text);
    first += std::ranges::count(seen, "3") > 0;
  }
  EXPECT_EQ(order, (std::vector<std::string>{"3", "4", "5", "6", "7"}));
  EXPECT_NEAR(first / 30.0, 0.85 / 2.5, 0.07);
  EXPECT_TRUE(game.toasts().empty());
  EXPECT_EQ(ObjectPool::Instance->GetPoolCount("Notify"), 20);
}

TEST(Popup, aToastThatIsStillReadMakesRoomForTheNext) {
  PopupGame game;
  Popup::ShowNotification("500 diamonds", 0.85, false);
  Popup::ShowNotification("Quest (9/10)", 0.85, false);
  Popup::ShowNotification("Quest (10/10)", 0.85, false);
  game.frames();
  std::vector<float> heights;
  for (Node* child : game.popups.canvas(Canvas::Top).children()) heights.push_back(child->position.y);
  ASSERT_EQ(heights.size(), 3);
  EXPECT_GE(heights[1] - heights[0], game.top("Notify")->size().y);
  EXPECT_EQ(heights[2], heights[1]) << "what counts on doesn't fill the screen";
}

TEST(Popup, toastsLeaveThePlaceOfAWindowAndReturnWhenItCloses) {
  PopupGame game;
  Popup::ShowNotification("500 diamonds", 5, false);
  const float usual = game.top("Notify")->position.y;
  auto* window = game.popups.ShowPopup<TestPopup>("A");
  Popup::Process();
  EXPECT_GT(game.top("Notify")->position.y, usual);
  window->Hide();
  Popup::Process();
  EXPECT_EQ(game.top("Notify")->position.y, usual);
}

TEST(Popup, dialogsAnswerOnceAndGo) {
  PopupGame game;
  int accepted = 0, refused = 0;
  Popup::ShowOKCancel({.title = "Leave?", .onOK = [&] { ++accepted; }});
  EXPECT_FALSE(game.top("Leave?/BG/Cancel")->active());
  EXPECT_EQ(game.top("Leave?/BG/OK")->position, (Vec2{0, 72}));
  PopupGame::tap(game.top("Leave?/BG/OK"));
  EXPECT_EQ(game.top("Leave?"), nullptr);

  Dialog both{.title = "Both", .onOK = [&] { ++accepted; }, .onCancel = [&] { ++refused; }};
  Popup::ShowOKCancel(both);
  EXPECT_EQ(game.top("Both/BG/OK")->position, (Vec2{110, 72}));
  PopupGame::tap(game.top("Both/BG/Cancel"));
  Popup::ShowOKCancel(both);
  game.popups.ClosePopup();  // the back key calls neither function
  EXPECT_EQ(accepted, 1);
  EXPECT_EQ(refused, 1);
  EXPECT_EQ(game.popups.GetPopupCount(), 0);
}

TEST(Popup, onlyTheOkButtonConfirms) {
  PopupGame game;
  Node& canvas = game.popups.canvas(Canvas::Popup);
  int confirmed = 0, closed = 0;
  auto confirm = [&] {
    EXPECT_EQ(canvas.child("ConfirmPanel"), nullptr);  // the panel is closed before the call
    ++confirmed;
  };
  Popup::Confirm("Buy?", confirm);
  EXPECT_EQ(canvas.child("ConfirmPanel/btnConfrim")->position.x, 90);
  PopupGame::tap(canvas.child("ConfirmPanel/btnCancel"));
  Popup::Confirm("Buy?", confirm);
  game.popups.ClosePopup();
  EXPECT_EQ(confirmed, 0);
  Node& buy = *canvas.engine().templates->make("Buy", canvas);
  buy.get<Button>()->clicked = [&] { Popup::Confirm("Buy?", confirm); };
  for (int tap = 0; tap < 2; ++tap) canvas.engine().input.tap(buy);
  EXPECT_EQ(confirmed, 0) << "a double tap must not answer the question that it opens";
  game.frames(20);
  canvas.engine().input.tap(buy);
  EXPECT_EQ(confirmed, 1);

  Popup::Announce("The tower is open", [&] { ++closed; });
  EXPECT_FALSE(canvas.child("ConfirmPanel/btnCancel")->active());
  game.popups.ClosePopup();
  EXPECT_EQ(closed, 1);
}

}  // namespace
