#include "app/Popup.h"

#include <algorithm>

#include "app/ConfirmPanel.h"
#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

namespace {
constexpr const char* toast = "Notify";

Node& canvasTop() { return PopupManager::Instance->canvas(PopupManager::CanvasType::Top); }
Node& canvasPopup() { return PopupManager::Instance->canvas(PopupManager::CanvasType::Popup); }

template <class T>
T* open(const char* name, Node& canvas) {
  Node* node = canvas.engine().templates->make(name, canvas, true);
  return node ? node->get<T>() : nullptr;
}

std::string withoutNumbers(std::string words) {
  std::erase_if(words, [](char c) { return c >= '0' && c <= '9'; });
  return words;
}

// Moves the other toasts down a row. If one of them has the same text, apart from numbers, the new toast
// covers it instead, so that the number seems to change.
void makeRoom(Node& shown, const std::string& words) {
  std::vector<Node*> others;
  for (Node* child : canvasTop().children()) {
    if (child->name != toast || child == &shown) continue;
    if (withoutNumbers(child->find("Text")->get<Label>()->text()) == withoutNumbers(words)) {
      shown.position = child->position;
      return;
    }
    others.push_back(child);
  }
  for (Node* other : others) other->position.y -= other->size().y;
}
// The vertical position of a new toast while no window covers that place. While one does, new toasts are at
// the upper edge of the screen, above the window's title.
constexpr float usualPlace = -50;
// The hero's menu ends below the usual place.
bool isUsualPlaceCovered() {
  const PopupManager& popups = *PopupManager::Instance;
  return popups.GetPopupCount() > (popups.IsPopupOpen("UIMainMenu") ? 1 : 0);
}
float placeAtTheEdge(const Node& shown) {
  return PopupManager::Instance->engine().canvasSize().y / 2 - shown.box().y - shown.size().y;
}

// When a window opens, moves the toasts that are already visible to the upper edge, because they would cover
// the window's text. When it closes, moves them back, because they would cover the hero's name and gold.
void makeWayForWindows() {
  const bool isCovered = isUsualPlaceCovered();
  for (Node* child : canvasTop().children()) {
    if (child->name != toast || isCovered != (child->position.y <= usualPlace)) continue;
    const float way = placeAtTheEdge(*child) - usualPlace;
    child->position.y += isCovered ? way : -way;
  }
}
}  // namespace

void Popup::Notification(std::string content, double duration, bool showEffect) {
  auto& queue = Instance->notifications_;
  constexpr std::size_t MAX_QUEUE_SIZE = 5;
  for (const NotificationInfo& waiting : queue)
    if (waiting.content == content) return;
  if (queue.size() >= MAX_QUEUE_SIZE) queue.pop_front();
  queue.push_back({std::move(content), duration, showEffect});
}

void Popup::Process() {
  makeWayForWindows();
  auto& queue = Instance->notifications_;
  double& interval = Instance->interval_;
  if (interval > 0) interval -= Instance->engine().time.realDelta;
  if (queue.empty() || interval > 0) return;
  NotificationInfo next = std::move(queue.front());
  // While three or more toasts are waiting, each one is shown for a shorter time.
  if (queue.size() >= 3)
    next.duration = std::max(next.duration / (static_cast<double>(queue.size()) * 0.5), 0.2);
  queue.pop_front();
  interval = 0.1;
  ShowNotification(next.content, next.duration, next.showEffect);
}

void Popup::ShowNotification(const std::string& content, double duration, bool showEffect) {
  // A dialog has its title as its name. A toast with the same text isn't shown beside it.
  for (const Node* child : canvasTop().children())
    if (child->name == content) return;
  Lease shown = ObjectPool::Instance->GetObject(toast, canvasTop());
  if (!shown) return;
  shown->position = {0, isUsualPlaceCovered() ? placeAtTheEdge(*shown) : usualPlace};
  makeRoom(*shown, content);
  shown->scale = {1, 1};
  constexpr double fade = 0.1;
  shown->opacity = 0;
  Instance->engine()
      .tweens.play(fadeTo(*shown, 1, fade))
      .interval(std::max(duration - 2.5 * fade, 0.0))
      .append(fadeTo(*shown, 0, fade));
  if (Node* text = shown->find("Text")) {
    // Makes the toast as wide as its text, so that it covers little of the screen.
    constexpr float margin = 40;
    text->get<Label>()->setText(content);
    shown->resize({text->get<Label>()->preferredSize().x + 2 * margin, shown->size().y});
  }
  if (showEffect)
    if (Lease light = ObjectPool::Instance->GetObject("UIEffect/MagicCircleBlastYellow", *shown, true)) {
      light->setSibling(0);  // behind the toast, so that the text stays readable
      light->position.y = shown->box().center().y;
      light.endAfter(2.1);
    }
  shown.endAfter(duration);
}

void Popup::ClearNotifications() {
  Instance->notifications_.clear();
  Instance->interval_ = 0;
  for (Node* child : std::vector(canvasTop().children()))
    if (child->name.find(toast) != std::string::npos) ObjectPool::Instance->ReleaseObject(child);
}

Node& Popup::canvasNearest() {
  Weak<Node>& nearest = Instance->nearest_;
  if (!nearest) nearest = Instance->engine().findShown("Canvas Nearest");
  return nearest ? *nearest : canvasTop();
}

class UICommonPopup : public StackPopup {
  PARTS((Node, background, "BG"), (Label, title, "BG/Top/Text"), (Label, content, "BG/Content"),
        (Button, ok, "BG/OK"), (Label, okText, "BG/OK/Text"), (Button, cancel, "BG/Cancel"),
        (Label, cancelText, "BG/Cancel/Text"))

 public:
  void SetData(Dialog dialog) {
    node().name = dialog.title;
    background->resize(dialog.size);
    title->setText(dialog.title);
    content->setText(dialog.content);
    content->style().align.x = dialog.align;
    okText->setText(GetText(dialog.okAlias));
    cancelText->setText(GetText(dialog.cancelAlias));
    bool mayCancel = dialog.cancel || dialog.onCancel;
    cancel->node().setActive(mayCancel);
    ok->node().position.x = mayCancel ? 110 : 0;
    if (dialog.onlyOK) onClosed_ = std::exchange(dialog.onOK, {});
    ok->clicked = [this, call = std::move(dialog.onOK)] { answer(call); };
    cancel->clicked = [this, call = std::move(dialog.onCancel)] { answer(call); };
  }
  void Hide() override {
    if (auto call = std::exchange(onClosed_, {})) call();
    node().destroy();
  }

 private:
  void answer(const std::function<void()>& call) {
    if (call) call();
    Hide();
  }

  std::function<void()> onClosed_;
};
COMPONENT(UICommonPopup)

StackPopup* Popup::ShowOKCancel(Dialog dialog) {
  auto* popup = open<UICommonPopup>("CommonPopup", canvasTop());
  if (!popup) return nullptr;
  popup->SetData(std::move(dialog));
  popup->node().setActive(true);
  return popup;
}

void Popup::Confirm(const std::string& content, std::function<void()> onConfirm) {
  if (!onConfirm) return;
  if (auto* panel = open<ConfirmPanel>("ConfirmPanel", canvasPopup()))
    panel->ask(content, std::move(onConfirm));
}
void Popup::Announce(const std::string& content, std::function<void()> onClosed, std::string_view picture) {
  auto* panel = open<ConfirmPanel>(picture.empty() ? "ConfirmPanel" : "UnlockPanel", canvasPopup());
  if (!panel) return;
  panel->node().name = "ConfirmPanel";
  if (Node* image = panel->node().find("picture")) image->get<Image>()->setSprite(picture);
  panel->announce(content, std::move(onClosed));
}
