/*
 * Arranges a tree of nodes from the inside out, and places children in columns, rows and grids.
 * Layout::arrange() treats all three as lines of children: it collects the active ones, has
 * measure() add up the lines, fits the node to the result and then sets positions from the top
 * down. Sizes have to be final before measuring, because both the node's size and the positions
 * come from those sums.
 */
#include "engine/widgets/Layout.h"

#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Templates.h"

// Skips a hidden node with everything below it. Children go first because arranging may resize
// them, and the node's own arranger may read their sizes.
void Arranger::arrangeAll(Node& node) {
  if (!node.shown()) return;
  for (Node* child : node.children()) arrangeAll(*child);
  if (node.arranger) node.arranger->arrange();
}

namespace {

// A mirrored node has a negative scale but still takes up room.
Vec2 spaceOf(const Node& node) { return node.size() * Vec2{std::abs(node.scale.x), std::abs(node.scale.y)}; }

struct Lines {
  std::vector<float> widths, heights;
  Vec2 whole;  // the size of all lines together
};
// Gaps count only between neighbours. Widths of 50, 30 and 40, two per line with a gap of 10, give
// lines of 90 and 40, and a whole width of 90.
Lines measure(const std::vector<Node*>& nodes, std::size_t perLine, Vec2 gap) {
  Lines lines;
  for (std::size_t first = 0; first < nodes.size(); first += perLine) {
    float width = 0, height = 0;
    for (std::size_t i = first; i < std::min(first + perLine, nodes.size()); ++i) {
      Vec2 size = spaceOf(*nodes[i]);
      width += size.x + (i > first ? gap.x : 0);
      height = std::max(height, size.y);
    }
    lines.widths.push_back(width);
    lines.heights.push_back(height);
    lines.whole.x = std::max(lines.whole.x, width);
    lines.whole.y += height + (first ? gap.y : 0);
  }
  return lines;
}

}  // namespace

// Places children from the top left corner. A line is one child in a column, all children in a row, and
// `columns` children in a grid.
void Layout::arrange() {
  std::vector<Node*> all;
  for (Node* child : node().children())
    if (child->active()) all.push_back(child);
  if (shares && !all.empty()) {
    float count = static_cast<float>(all.size());
    // For example, a width of 320 with a pad of 10, a gap of 15 and three children gives (320 - 20
    // - 30) / 3 = 90 each.
    float width = (node().size().x - 2 * pad.x - gap.x * (count - 1)) / count;
    for (Node* child : all) child->resize({width, child->size().y});
  }
  // At least 1 in each case: measure() steps by this number and would never end with 0.
  std::size_t perLine = kind_ == Kind::Column ? 1
                        : kind_ == Kind::Row  ? std::max<std::size_t>(all.size(), 1)
                                              : static_cast<std::size_t>(std::max(columns, 1));
  const auto [widths, heights, used] = measure(all, perLine, gap);

  Vec2 size = node().size();
  if (fits && !shares) {
    // A column always fits its height, a row its width and a grid both; `fitsAcross` adds the
    // remaining side.
    if (kind_ != Kind::Column || fitsAcross) size.x = used.x + 2 * pad.x;
    if (kind_ != Kind::Row || fitsAcross) size.y = used.y + 2 * pad.y;
    node().resize(size);
  }
  // Read only now, since resizing changes the rectangle.
  Rect box = node().box();
  float top = box.y + box.h - pad.y - (kind_ == Kind::Row ? (size.y - 2 * pad.y - used.y) * align : 0);
  for (std::size_t line = 0; line < heights.size(); ++line) {
    // The last line of a grid may be shorter than the others, but begins at the same distance from the edge.
    float width = kind_ == Kind::Grid ? widths[0] : widths[line];
    // A row that doesn't fit its node starts at the left, because its `align` already acts
    // vertically.
    float left = box.x + pad.x + (size.x - 2 * pad.x - width) * (kind_ == Kind::Row && !fits ? 0 : align);
    for (std::size_t i = line * perLine; i < std::min((line + 1) * perLine, all.size()); ++i) {
      Node& child = *all[i];
      Vec2 taken = spaceOf(child);
      float low = top - heights[line] + (heights[line] - taken.y) * (1 - align);
      // The position is that of the pivot: a child 80 wide with its pivot at 0.5 is set 40 to the
      // right of its left edge.
      child.position = {left + taken.x * child.pivot.x, low + taken.y * child.pivot.y};
      left += taken.x + gap.x;
    }
    top -= heights[line] + gap.y;
  }
}

bool Layout::set(std::string_view attribute, std::string_view value) {
  if (attribute == "gap")
    gap = pairOf(value);
  else if (attribute == "pad")
    pad = pairOf(value);
  else if (attribute == "align")
    align = value == "start" ? 0.f : value == "end" ? 1.f : 0.5f;
  else if (attribute == "columns")
    columns = static_cast<int>(numberOf(value));
  else if (attribute == "share")
    shares = isOn(value);
  else if (attribute == "fits")
    fits = value != "no", fitsAcross = value == "all";
  else
    return false;
  return true;
}

TAG("column", LayoutOf<Layout::Kind::Column>)
TAG("row", LayoutOf<Layout::Kind::Row>)
TAG("grid", LayoutOf<Layout::Kind::Grid>)
