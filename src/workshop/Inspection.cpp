#include "workshop/Inspection.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/text/Markup.h"
#include "engine/widgets/TextInput.h"
#include "widgets/LockCover.h"
#include "widgets/UIButton.h"

namespace {

constexpr float smallestLegible = 17;  // canvas units; in a phone's window, half as many pixels
constexpr float slack = 2;             // how much wider than its box a text may be
// Share of the font size: the empty part of a line, which may be outside the box.
constexpr float leading = 0.45f;

Vec2 pointOf(const Node& node, float x, float y) {
  const Rect box = node.box();
  return node.onCanvas()({box.x + x * box.w, box.y + y * box.h});
}

bool holds(const Node& node, Vec2 point) { return node.box().contains(node.onCanvas().back(point)); }

template <class Test>
bool isOrLiesIn(const Node* node, Test test) {
  while (node && !test(*node)) node = node->parent();
  return node != nullptr;
}

bool isSeen(const Node& node) {
  return node.shown() && node.onCanvas().determinant() != 0 &&
         !isOrLiesIn(&node, [](const Node& outer) { return outer.opacity <= 0; });
}

// Whether a list or a map has scrolled the node out of view.
bool isScrolledAway(const Node& node) {
  const Vec2 middle = pointOf(node, 0.5f, 0.5f);
  return isOrLiesIn(node.parent(), [&](const Node& outer) {
    return (outer.clips || outer.get<DragArea>()) && !holds(outer, middle);
  });
}

// Whether the node covers widgets to stop touches.
bool isCover(const Node& node) {
  constexpr std::string_view names[] = {"Mask", "Shade", "Cover", "Disabled"};
  return node.get<LockCover>() || std::ranges::count(names, node.name) > 0;
}

bool isAlias(std::string_view text) {
  auto isCapital = [](char sign) { return sign >= 'A' && sign <= 'Z'; };
  for (std::size_t at = 2; at + 1 < text.size(); ++at)
    if (text[at] == '_' && isCapital(text[at - 2]) && isCapital(text[at - 1]) && isCapital(text[at + 1]))
      return true;
  return text.find("@0") != text.npos || text.find("{0") != text.npos;
}

std::string faultOf(Label& label) {
  const Node& node = label.node();
  const std::string text = Markup(label.text()).text;
  if (text.empty()) return "";
  if (isAlias(text)) return "is an alias instead of a text";

  const Vec2 needed = label.preferredSize(), room = node.size();
  const float size = label.shownFontSize() * std::sqrt(std::abs(node.onCanvas().determinant()));
  if (size < smallestLegible - 0.1f) return fmt::format("is too small to read ({:.0f})", size);

  const bool tooWide = room.x > 0 && needed.x > room.x + slack;
  const bool tooHigh = room.y > 0 && needed.y > room.y + leading * label.shownFontSize();
  // Tickers and text fields scroll their text, so it may be longer than its place.
  const bool moves = node.parent()->clips || node.above<TextInput>();
  if ((tooWide || tooHigh) && !moves)
    return fmt::format("is cut: it needs {:.0f} x {:.0f} and has {:.0f} x {:.0f}", needed.x, needed.y, room.x,
                       room.y);
  return "";
}

std::string faultOf(const Button& button, const Node& screen) {
  const Node& node = button.node();
  const bool isPicture = isOrLiesIn(&node, [](const Node& outer) { return !outer.touchable; });
  if (!button.interactable() || isPicture || isScrolledAway(node)) return "";

  if (placeToTouch(button)) {
    const auto* held = dynamic_cast<const UIButton*>(&button);
    return button.clicked || (held && held->hasAction()) ? "" : "a tap does nothing";
  }
  if (node.size().x <= 0 || node.size().y <= 0) return "";  // the widget is only visible in a taller window
  const Node* above = node.engine().input.hit(pointOf(node, 0.5f, 0.5f));
  if (!above) return "it can't be tapped: it is outside the window";
  const bool isOfScreen = isOrLiesIn(above, [&](const Node& outer) { return &outer == &screen; });
  const bool hasCover = isOrLiesIn(above, [&](const Node& outer) {
    return isCover(outer) ||
           (outer.child("Shade") && !isOrLiesIn(&node, [&](const Node& own) { return &own == &outer; }));
  });
  return !isOfScreen || hasCover ? "" : "it can't be tapped: " + above->name + " covers it";
}

std::string pathFrom(const Node& screen, const Node& node) {
  return node.path().substr(std::min(screen.path().size() + 1, node.path().size()));
}

}  // namespace

std::optional<Vec2> placeToTouch(const TouchArea& widget) {
  constexpr float parts[] = {0.5f, 0.25f, 0.75f, 0.05f, 0.95f};
  const Node& node = widget.node();
  const Engine& engine = node.engine();
  for (float y : parts)
    for (float x : parts) {
      const Vec2 point = pointOf(node, x, y), half = engine.canvasSize() / 2;
      const bool inWindow = std::abs(point.x) <= half.x && std::abs(point.y) <= half.y;
      if (inWindow && engine.input.answering(point) == &widget) return point;
    }
  return std::nullopt;
}

std::vector<std::string> faultsOf(Node& screen) {
  constexpr std::size_t quoted = 60;
  std::vector<std::string> faults;
  auto add = [&](std::string fault) {
    if (!std::ranges::count(faults, fault)) faults.push_back(std::move(fault));
  };
  screen.eachBelow<Label>([&](Label& label) {
    const std::string fault = isSeen(label.node()) ? faultOf(label) : "";
    if (fault.empty()) return;
    std::string text = Markup(label.text()).text;
    std::ranges::replace(text, '\n', ' ');
    add(fmt::format("{}: \"{:.{}}\" {}", pathFrom(screen, label.node()), text, quoted, fault));
  });
  screen.eachBelow<Button>([&](const Button& button) {
    const std::string fault = isSeen(button.node()) ? faultOf(button, screen) : "";
    if (!fault.empty()) add(fmt::format("{}: {}", pathFrom(screen, button.node()), fault));
  });
  return faults;
}
