#include "app/PopupManager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"

void StackPopup::shown() {
  if (auto* manager = PopupManager::Instance) manager->stack_.push_back(this);
  OnActivated();
}
void StackPopup::hidden() {
  if (auto* manager = PopupManager::Instance) std::erase(manager->stack_, this);
  OnDeactivated();
}

void PopupManager::PreInit() {
  canvases_[0] = &node().addLayer("Canvas Popup");
  canvases_[1] = &node().addLayer("Canvas Top");
  canvases_[1]->runsInRealTime = true;  // messages continue while game time stands still
}

Node* PopupManager::made(std::string_view name) const {
  auto found = popups_.find(name);
  return found == popups_.end() ? nullptr : found->second.get();
}

Node* PopupManager::popup(const std::string& name, CanvasType type, Component* (*find)(const Node&)) {
  if (name.empty()) return nullptr;
  if (Node* node = made(name)) return node;
  Node* node = engine().templates->make(name, canvas(type), true);
  if (!node) throw std::runtime_error("there is no popup " + name);
  node->name = name;
  if (!find(*node)) {
    node->destroy();
    return nullptr;
  }
  popups_[name] = node;
  return node;
}

bool PopupManager::IsPopupOpen(std::string_view name) const {
  Node* node = made(name);
  return node && node->active();
}

void PopupManager::HidePopup(std::string_view name) {
  Node* node = made(name);
  if (!node || !node->active()) return;
  if (auto* popup = node->get<StackPopup>())
    popup->Hide();
  else
    node->setActive(false);
}

void PopupManager::ClosePopup() {
  if (!stack_.empty()) stack_.back()->Hide();
}

void PopupManager::HideAllPopups() {
  // Closes the popups from the last opened to the first. Closing one may also close others, so checks each
  // time whether the next one is still open.
  for (std::vector<StackPopup*> open = stack_; !open.empty(); open.pop_back())
    if (std::ranges::count(stack_, open.back())) open.back()->Hide();
  for (auto& [name, node] : popups_)
    if (auto* popup = node ? node->get<NonStackPopup>() : nullptr) popup->Hide();
}

// Makes its button close the popup that contains it.
class ClosePopup : public Component {
  void created() override {
    node().get<Button>()->clicked = [this] {
      if (auto* popup = node().above<StackPopup>())
        popup->Hide();
      else if (auto* other = node().above<NonStackPopup>())
        other->Hide();
    };
  }
};
COMPONENT(ClosePopup)
COMPONENT(StackPopup)  // for a window without code of its own
