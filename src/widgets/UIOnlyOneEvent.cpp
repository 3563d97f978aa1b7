#include "widgets/UIOnlyOneEvent.h"

#include "engine/Templates.h"
#include "widgets/UIPointerEvent.h"

void UIOnlyOneEvent::release() {
  for (Weak<Node>& node : blocked_)
    if (node) node->touchable = true;
  blocked_.clear();
}

void UIOnlyOneEvent::Init(Node* ui) {
  std::vector<Node*> way;  // from `ui` up to a child of this node
  for (Node* inner = ui; inner && inner != &node(); inner = inner->parent()) way.push_back(inner);
  if (way.empty() || way.back()->parent() != &node()) return;
  release();
  for (Node* inner : way)
    for (Node* sibling : inner->parent()->children())
      if (sibling != inner && std::exchange(sibling->touchable, false)) blocked_.push_back(sibling);
}

COMPONENT(UIOnlyOneEvent)
COMPONENT(UIPointerEvent)
