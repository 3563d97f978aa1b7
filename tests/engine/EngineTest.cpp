/*
 * Steps an Engine by hand, frame by frame, and checks what its nodes, components, routines,
 * tweens, events and templates did. A Witness writes each hook it gets into a list, so whole
 * sequences can be compared, and its callbacks let a test act from within a hook. Its routines are
 * started by the tests and go on as frames() passes time. The template tests bind a small View to
 * XML and redraw it through dirty().
 */
#include <gtest/gtest.h>

#include "base/Event.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"

namespace {

// Three frames make 0.1 s, the wait and the tween length used by most tests below.
constexpr double frameTime = 1.0 / 30;

using Lines = std::vector<std::string>;

void frames(Engine& engine, int count = 1) {
  for (int i = 0; i < count; ++i) {
    engine.update(frameTime);
    engine.finish(nullptr);
  }
}

// Logs the hooks that run.
class Witness : public Component {
 public:
  // Keeps a reference to the list, which must outlive the component because hiding and destroying
  // write to it too.
  Witness(Lines& lines, std::string name) : lines_(lines), name_(std::move(name)) {}
  void created() override {
    say("created");
    if (onCreated) onCreated();
  }
  void shown() override {
    say("shown");
    if (onShown) onShown();
  }
  void started() override { say("started"); }
  void frame() override {
    say("frame");
    if (onFrame) onFrame();
  }
  void hidden() override { say("hidden"); }
  void destroyed() override { say("destroyed"); }
  // Each is called after its hook has been logged, so whatever the callback causes comes later in
  // the list.
  std::function<void()> onCreated, onShown, onFrame;

  // Takes the counter by reference: it must live until the routine has ended or been stopped.
  Routine counting(int& count) {
    for (;;) {
      ++count;
      co_await nextFrame();
    }
  }
  Routine waiting(Lines& lines) {
    lines.push_back("begin");
    co_await seconds(0.1);
    lines.push_back("later");
    co_await counted(lines);
    lines.push_back("end");
  }
  Routine counted(Lines& lines) {
    lines.push_back("inner");
    co_await nextFrame();
    lines.push_back("inner end");
  }
  // Waits a frame first, so the error is thrown when the routine is resumed and not while it is
  // being started.
  Routine failing() {
    co_await nextFrame();
    throw std::runtime_error("broken");
  }
  Routine catching(Lines& lines) {
    try {
      co_await failing();
    } catch (const std::exception& error) {
      lines.push_back(error.what());
    }
  }
  Routine replacingItself(int& before, int& after) {
    co_await nextFrame();
    // Stops this routine as well. The new one is started afterwards, or it would be stopped with
    // the rest.
    stopRoutines();
    start(counting(after));
    ++before;  // the current step runs to its end
    co_await nextFrame();
    ++before;
  }

 private:
  void say(const char* what) { lines_.push_back(name_ + " " + what); }
  Lines& lines_;
  std::string name_;
};

TEST(Engine, hooksRunInOrderForAWholeSubtree) {
  Lines lines;
  Engine engine;
  Node& parent = engine.scene().addChild("parent");
  // Hidden before anything is added, so that no hook runs while the subtree is put together.
  parent.setActive(false);
  Node& child = parent.addChild("child");
  parent.add<Witness>(lines, "parent");
  Witness& inner = child.add<Witness>(lines, "child");
  EXPECT_TRUE(lines.empty());

  // Runs `created` and `shown` before it returns, parents first, which is why "caller" comes after
  // them. `started` waits for the next frame.
  parent.setActive(true);
  lines.push_back("caller");
  frames(engine);
  parent.setActive(false);
  frames(engine);
  parent.setActive(true);
  inner.onFrame = [&] {
    // Destroys the node whose hook is running. `alive()` turns false at once, but the component
    // can still be asked until the hook returns.
    parent.destroy();
    EXPECT_FALSE(inner.alive());
  };
  frames(engine);
  // Showing it a second time repeats neither `created` nor `started`. Hiding and destroying go the
  // other way round, from the child up to the parent.
  EXPECT_EQ(lines, (Lines{"parent created", "child created", "parent shown", "child shown", "caller",
                          "parent started", "child started", "parent frame", "child frame", "child hidden",
                          "parent hidden", "parent shown", "child shown", "parent frame", "child frame",
                          "child hidden", "parent hidden", "child destroyed", "parent destroyed"}));
}

TEST(Engine, aNodeOpenedHiddenIsCreatedAloneAndStaysSilent) {
  Lines lines;
  Engine engine;
  Node& popup = engine.scene().addChild("popup");
  popup.setActive(false);
  popup.add<Witness>(lines, "popup");
  popup.addChild("row").add<Witness>(lines, "row");
  // Creates this node's own components but leaves its children alone: "row" is created when the
  // popup is shown. The frame that follows adds nothing.
  popup.create();
  frames(engine);
  EXPECT_EQ(lines, (Lines{"popup created"}));
  popup.setActive(true);
  EXPECT_EQ(lines, (Lines{"popup created", "row created", "popup shown", "row shown"}));
}

TEST(Engine, routinesWaitNestAndEnd) {
  Lines hooks, lines;
  Engine engine;
  Node& node = engine.scene().addChild("host");
  Witness& host = node.add<Witness>(hooks, "host");

  // The routine runs up to its first wait inside start(), so "begin" is there before any frame.
  RoutineHandle handle = host.start(host.waiting(lines));
  EXPECT_EQ(lines, (Lines{"begin"}));
  // Room for the 0.1 s, about three frames, and for the one frame that the inner routine waits.
  frames(engine, 6);
  EXPECT_EQ(lines, (Lines{"begin", "later", "inner", "inner end", "end"}));
  EXPECT_FALSE(handle.running());

  lines.clear();
  // The error leaves the inner routine at its co_await, where the outer one catches it like that
  // of a plain call.
  host.start(host.catching(lines));
  frames(engine, 2);
  EXPECT_EQ(lines, (Lines{"broken"}));

  int before = 0, after = 0;
  host.start(host.replacingItself(before, after));
  // Frame 1 stops the old routine and starts the new one, which counts 1 at once; frames 2 and 3
  // bring `after` to 3. `before` stays at 1, as the stopped routine isn't resumed.
  frames(engine, 3);
  EXPECT_EQ(before, 1);
  EXPECT_EQ(after, 3);

  // Hiding a node ends its routines for good, and starting one on a hidden node doesn't even run
  // its first step.
  node.setActive(false);
  frames(engine, 2);
  EXPECT_EQ(after, 3);
  EXPECT_EQ(engine.routines.count(), 0u);
  EXPECT_FALSE(host.start(host.counting(after)).running());
  EXPECT_EQ(after, 3);
}

TEST(Engine, aRoutineThatAHookStartsHasOneStepInThatFrame) {
  struct Starter : Component {
    // The first step runs within start(). If the same frame resumed the routine again, three
    // frames would give four steps.
    void started() override { start(count()); }
    Routine count() {
      for (;;) {
        ++steps;
        co_await nextFrame();
      }
    }
    int steps = 0;
  };
  Engine engine;
  Starter& starter = engine.scene().addChild().add<Starter>();
  frames(engine, 3);
  EXPECT_EQ(starter.steps, 3);
}

TEST(Engine, gameTimeStandsStillWhileTheTopGoesOn) {
  Lines hooks, scene, top;
  Engine engine;
  Witness& below = engine.scene().addChild("a").add<Witness>(hooks, "a");
  Node& dialogs = engine.lasting().addChild("dialogs");
  // Holds for the whole subtree: the component and the tween below belong to the child "b".
  dialogs.runsInRealTime = true;
  Witness& above = dialogs.addChild("b").add<Witness>(hooks, "b");
  // Scaled time adds nothing from here on, so in the scene neither the wait of 0.1 s nor the tween
  // gets anywhere.
  engine.time.scale = 0;
  below.start(below.waiting(scene));
  above.start(above.waiting(top));
  engine.tweens.play(moveX(below.node(), 10, 0.1));
  engine.tweens.play(moveX(above.node(), 10, 0.1));
  frames(engine, 10);
  EXPECT_EQ(scene.back(), "begin");
  EXPECT_EQ(top.back(), "end");
  EXPECT_EQ(below.node().position.x, 0);
  EXPECT_EQ(above.node().position.x, 10);
}

TEST(Engine, eventsReachTheHiddenButNotTheDestroyed) {
  Engine engine;
  Event<int> event;
  std::vector<int> heard;
  Lines hooks;
  Node& first = engine.scene().addChild("first");
  Node& second = engine.scene().addChild("second");
  Witness& one = first.add<Witness>(hooks, "one");
  // Subscribes before `one` does, and handlers are called in that order: 21 is heard before 1.
  second.add<Witness>(hooks, "two").listen(event, [&](int value) { heard.push_back(20 + value); });
  one.listen(event, [&](int value) {
    heard.push_back(value);
    if (value == 2) second.destroy();  // destroyed while the event is raised
  });
  first.setActive(false);
  event(1);
  // `second` subscribed first.
  EXPECT_EQ(heard, (std::vector<int>{21, 1}));
  // `two` hears 22, then `one` hears 2 and destroys the other node. So the 3 reaches `one` alone,
  // although its node is hidden.
  event(2);
  event(3);
  EXPECT_EQ(heard, (std::vector<int>{21, 1, 22, 2, 3}));
  // The subscriptions go with their components, so the event needs no unsubscribing by hand.
  engine.replaceScene("next");
  EXPECT_FALSE(event.hasListeners());
}

TEST(Engine, referencesToTheDestroyedReadAsEmptyAndPostedCallsAreDropped) {
  Engine engine;
  Node& node = engine.scene().addChild("gone");
  Weak<Node> reference(&node);
  int calls = 0;
  // The call is tied to the node and due later. The node is destroyed before the next frame, so
  // only the call posted for the scene is made.
  engine.post(reference, [&] { ++calls; });
  engine.post(&engine.scene(), [&] { ++calls; });
  node.destroy();
  // Empty as soon as destroy() returns, without waiting for a frame.
  EXPECT_FALSE(reference);
  EXPECT_EQ(engine.scene().child("gone"), nullptr);
  frames(engine);
  EXPECT_EQ(calls, 1);
}

TEST(Engine, tweensReadTheirStartWhenAStepStarts) {
  Engine engine;
  Node& node = engine.scene().addChild("moving");
  int rounds = 0, done = 0;
  // One round is 0.1 s up to 100 and 0.1 s back. The way back starts from the 100 reached by then,
  // not from the 0 at the time of play(). call() belongs to the round and runs twice, then()
  // follows the last round and runs once.
  engine.tweens.play(moveX(node, 100, 0.1, Ease::Linear))
      .append(moveX(node, 0, 0.1, Ease::Linear))
      .call([&] { ++rounds; })
      .loop(2)
      .then([&] { ++done; });
  frames(engine, 3);
  EXPECT_NEAR(node.position.x, 100, 0.01);
  // Two rounds take 0.4 s, 12 frames; with the three above this makes 13.
  frames(engine, 10);
  EXPECT_NEAR(node.position.x, 0, 0.01);
  EXPECT_EQ(rounds, 2);
  EXPECT_EQ(done, 1);
  engine.tweens.play(moveX(node, 100, 1));
  node.destroy();
  // A tween whose node is gone is dropped, though most of its second is still to come.
  frames(engine, 2);
  EXPECT_EQ(engine.tweens.count(), 0u);
}

class Shelf : public View {
 public:
  // A part is looked up by its own name unless a path is given: the title lies inside the cover.
  ROW(Book, (Node, cover), (Node, title, "cover/title"))
  PARTS((Node, lamp))
  ROWS((Book, books))
  void created() override { redraws = 0; }
  void redraw() override {
    ++redraws;
    books.fill(wanted, [](Book& book, int i) { book.node().position.x = static_cast<float>(i); });
  }
  // The -1 shows whether created() ran, as that sets it to 0. `wanted` is the number of rows that
  // the next redraw asks for.
  int redraws = -1, wanted = 3;
};
COMPONENT(Shelf)

TEST(Templates, partsParametersAndRowsAreBoundBeforeAnyHook) {
  Engine engine;
  Templates templates;
  // The Cover names one of its groups by its parameter: "none" by default, "red" for the one in
  // the book. The single book in the column is the pattern for all rows.
  templates.read(R"(<templates>
    <template name="Cover" size="10,20"><default label="none"/><group name="title"/><group name="$label"/></template>
    <template name="Shelf" class="Shelf">
      <group name="lamp"/>
      <column name="books" gap="5"><group name="book" size="10,20"><Cover name="cover" label="red" at="3,4"/></group></column>
    </template></templates>)",
                 "test.xml");
  Node* node = templates.make("Shelf", engine.scene());
  Shelf& shelf = *node->get<Shelf>();
  EXPECT_EQ(shelf.redraws, 0);
  shelf.dirty();
  // Two frames but one redraw: drawing uses up the mark that dirty() left.
  frames(engine, 2);
  EXPECT_EQ(shelf.redraws, 1);
  ASSERT_EQ(shelf.books.size(), 3u);
  EXPECT_NE(shelf.books[2].cover->child("red"), nullptr);
  EXPECT_EQ(shelf.books[2].cover->position, (Vec2{3, 4}));
  // Three books of 20 and two gaps of 5 make 70.
  EXPECT_EQ(shelf.books.node().size().y, 3 * 20 + 2 * 5);
  shelf.wanted = 1;
  shelf.dirty();
  frames(engine);
  // A row too many is hidden and kept, so it can still be reached by its index. It takes up
  // neither height nor gap.
  EXPECT_FALSE(shelf.books[1].node().active());
  EXPECT_EQ(shelf.books.node().size().y, 20);
}

TEST(Templates, whatIsMissingIsNamedAndReplaced) {
  Lines lines;
  LogCapture capture([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  Engine engine;
  Templates templates;
  templates.read("<templates>\n<template name='Shelf' class='Shelf' colour='3'/>\n</templates>", "shelf.xml");
  templates.read("<templates>\n<template name='Broken'>\n</templates>", "broken.xml");
  Node* node = templates.make("Shelf", engine.scene());
  // A missing part is replaced by another node, so code that uses it needs no check for null.
  node->get<Shelf>()->lamp->setActive(true);
  frames(engine);
  ASSERT_EQ(lines.size(), 4u) << lines.back();
  // A file that can't be parsed is reported while it is read, an unknown attribute when the
  // template is made. So the file read last comes first.
  EXPECT_EQ(lines[0].substr(0, 12), "broken.xml:3");
  EXPECT_EQ(lines[1], "shelf.xml:2: <group> has no attribute colour");
  EXPECT_EQ(lines[2], "shelf.xml:2: Scene/Shelf has no lamp of the right type");
}

TEST(Templates, sayHowManyOfThemArePooled) {
  Lines lines;
  LogCapture capture([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  Engine engine;
  Templates templates;
  templates.read(
      "<templates><template name='Coin' pool='30'/><template name='Gold' is='Coin'/>"
      "<template name='Purse'><Coin pool='3'/></template><template name='Gem' pool='many'/></templates>",
      "coins.xml");
  // Coin alone counts: Gold doesn't inherit the pool of the template it is made from, and "many"
  // is refused.
  EXPECT_EQ(templates.pools().size(), 1u);
  EXPECT_EQ(templates.pools().at("Coin"), 30);
  templates.make("Gold", engine.scene());
  templates.make("Purse", engine.scene());
  EXPECT_EQ(lines, (Lines{"coins.xml:1: many isn't a number of objects for a pool",
                          "coins.xml:1: <group> has no attribute pool"}));
}

}  // namespace
