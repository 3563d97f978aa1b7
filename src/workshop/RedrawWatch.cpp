#include <algorithm>

#include "engine/Engine.h"
#include "engine/View.h"
#include "engine/motion/Figure.h"
#include "engine/text/Markup.h"
#include "engine/widgets/Arranger.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "widgets/LockCover.h"
#include "workshop/Watchers.h"

namespace {

constexpr double patience = 0.3;  // seconds of game time in which a screen must have noticed a change

constexpr int longestWait = 10;  // frames until everything that has opened is drawn

// These views show values that change by themselves, such as measurements of the fight or remaining hours.
constexpr std::string_view moving[] = {"CharacterBattleParameter", "SoldierPlayInfoPopup", "Applied"};

// Returns the text without times, because these change by themselves.
std::string withoutClocks(const std::string& text) {
  constexpr std::string_view signs = "0123456789:";
  std::string rest;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t end = std::min(text.find_first_not_of(signs, at), text.size());
    const std::string_view word = std::string_view(text).substr(at, std::max<std::size_t>(end - at, 1));
    if (word.size() == 1 || word.find(':') == word.npos) rest += word;
    at += word.size();
  }
  return rest;
}

void collectViews(const Node& node, std::vector<Weak<View>>& views) {
  if (!node.shown()) return;
  for (const auto& component : node.components())
    if (auto* view = dynamic_cast<View*>(component.get())) views.emplace_back(view);
  for (const Node* child : node.children()) collectViews(*child, views);
}

std::size_t motionsIn(const Engine& engine) { return engine.tweens.count() + engine.routines.count(); }

void redrawAll(Engine& engine) {
  std::vector<Weak<View>> views;
  collectViews(engine.root(), views);
  for (const Weak<View>& view : views)
    if (view) view->dirty();
  for (int round = 0; round < 2; ++round)  // a view may call dirty() of one that was already redrawn
    for (const Weak<View>& view : views) {
      if (!view || !view->isShown()) continue;
      const std::size_t motions = motionsIn(engine);
      view->settle();
      if (view && motionsIn(engine) > motions) logError("a redraw starts a motion: {}", view->node().path());
    }
  Arranger::arrangeAll(engine.root());
}

std::string lookOf(const Node& node) {
  std::string look =
      fmt::format("at {:.1f},{:.1f}, scale {:.2f},{:.2f}, turned {:.1f}, opacity {:.2f}", node.position.x,
                  node.position.y, node.scale.x, node.scale.y, node.rotation, node.opacity);
  if (const auto* image = node.get<Image>())
    look += fmt::format(", picture {}", static_cast<const void*>(image->sprite()));
  if (auto* figure = node.get<Figure>())
    look += fmt::format(", {} since {:.2f}", figure->skeleton().current(), figure->skeleton().played());
  return look;
}

}  // namespace

void RedrawWatch::collect(const Node& node, std::vector<Seen>& seen) {
  if (!node.shown() || node.opacity <= 0 || std::ranges::count(moving, node.name)) return;
  std::string state;
  for (const auto& component : node.components()) {
    if (const auto* label = dynamic_cast<const Label*>(component.get()))
      state = withoutClocks(label->text());
    else if (const auto* button = dynamic_cast<const Button*>(component.get()))
      state = button->interactable() ? "can be pressed" : "can't be pressed";
    else if (dynamic_cast<const LockCover*>(component.get()))
      state = "locked";
  }
  seen.push_back({&node, std::move(state), lookOf(node)});
  for (const Node* child : node.children()) collect(*child, seen);
}

std::vector<RedrawWatch::Seen> RedrawWatch::see() const {
  std::vector<Seen> seen;
  collect(engine_.root(), seen);
  return seen;
}

RedrawWatch::RedrawWatch(Engine& engine)
    : engine_(engine),
      touched_(engine.input.touched.subscribe([this](Vec2) {
        if (due_ == 0) due_ = engine_.time.now + patience;
      })),
      beginnings_(engine.beforeSteps.subscribe([this] { beginFrame(); })),
      drawings_(engine.beforeDrawing.subscribe([this] { endFrame(); })) {}

void RedrawWatch::look() { due_ = engine_.time.now; }

// Stops the game's time when a check is due. It really stands still from the next frame on.
void RedrawWatch::beginFrame() {
  if (time_ == Stops) time_ = StandsStill;
  if (time_ != Runs || due_ == 0 || engine_.time.now < due_) return;
  time_ = Stops;
  scale_ = std::exchange(engine_.time.scale, 0);
}

// When two frames in a row are the same, checks whether redrawing everything changes the screen. Until then,
// views may still open others, which are drawn a frame later.
void RedrawWatch::endFrame() {
  const bool onlyListened = std::exchange(lastFrame_, engine_.time.realNow) == engine_.time.realNow;
  if (time_ != StandsStill || onlyListened) return;
  std::vector<Seen> seen = see();
  const bool settled = std::ranges::equal(seen, seen_, {}, &Seen::state, &Seen::state);
  seen_ = std::move(seen);
  if (!settled && ++frames_ < longestWait) return;
  if (settled) compare(seen_);  // otherwise, something is animated all the time
  seen_.clear();
  frames_ = 0;
  time_ = Runs;
  due_ = 0;
  if (engine_.time.scale == 0) engine_.time.scale = scale_;
}

void RedrawWatch::compare(const std::vector<Seen>& before) const {
  redrawAll(engine_);
  const std::vector<Seen> after = see();
  auto tell = [&](std::string Seen::*what) {
    const auto [was, is] = std::ranges::mismatch(before, after, {}, what, what);
    if (was == before.end() && is == after.end()) return false;
    const Node* node = is != after.end() ? is->node.get() : was->node.get();
    logError("{} was out of date: redrawing changes \"{}\" to \"{}\"",
             node ? node->path() : "a node that no longer exists", was == before.end() ? "" : (*was).*what,
             is == after.end() ? "" : (*is).*what);
    return true;
  };
  if (!tell(&Seen::state)) tell(&Seen::look);
}
