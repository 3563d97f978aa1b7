/*
 * Runs the frame in two halves: update() lets the game act, and finish() settles, lays out and
 * draws what came of it. Components wait in one list per hook, which list() fills and run() goes
 * through and thins out. The lists hold plain pointers, so free() removes dead components from
 * them before it deletes their nodes. Exceptions from hooks and posted calls are caught by
 * guard(), so one failure doesn't end the frame.
 */
#include "engine/Engine.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/widgets/Arranger.h"

Engine::Engine() : root_(new Node(*this, nullptr, "Root")) {
  root_->shown_ = true;
  root_->resize({1080, 1920});
  scene_ = &root_->addLayer("Scene");
  lasting_ = &root_->addLayer("Lasting");
}

Engine::~Engine() {
  scene_->destroy();
  lasting_->destroy();
  free();
}

Node& Engine::replaceScene(std::string name) {
  scene_->clear();
  scene_->name = std::move(name);
  return *scene_;
}

Node* Engine::findShown(std::string_view name) const {
  std::function<Node*(const Node&)> search = [&](const Node& node) -> Node* {
    for (Node* child : node.children()) {
      if (!child->shown()) continue;
      if (child->name == name) return child;
      if (Node* found = search(*child)) return found;
    }
    return nullptr;
  };
  return search(*root_);
}

void Engine::guard(const char* what, const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    logError("{}: {}", what, failure.what());
  }
}

void Engine::post(Weak<Living> owner, std::function<void()> call) {
  std::lock_guard lock(postedMutex_);
  posted_.push_back({std::move(owner), std::move(call)});
}

void Engine::update(double seconds) {
  time.advance(seconds);

  // The calls run without the lock, so they may post again; what they post waits for the next
  // frame.
  std::vector<Posted> posted;
  {
    std::lock_guard lock(postedMutex_);
    posted.swap(posted_);
  }
  for (Posted& call : posted)
    if (call.owner) guard("posted call", call.call);
  beforeSteps();

  // At most three steps are owed: after a pause of 0.5 s, three run and the rest is dropped. The
  // factor 0.999 lets a step run when rounding has left the debt a trace too small.
  fixedDebt_ = std::min(fixedDebt_ + time.delta, 3 * Time::fixedStep);
  while (fixedDebt_ > Time::fixedStep * 0.999) {
    fixedDebt_ -= Time::fixedStep;
    run(fixedSteps_, Component::FixedStep, &Component::fixedStep, "fixed step");
  }

  startNew();
  run(frames_, Component::Frame, &Component::frame, "frame");
  routines.resumeDue();
  tweens.update();
  run(lateFrames_, Component::LateFrame, &Component::lateFrame, "late frame");
}

void Engine::finish(Painter* painter) {
  startNew();
  run(settles_, Component::Settle, &Component::settle, "redraw");
  // settle() may have shown new components, which must start before layout.
  startNew();
  Arranger::arrangeAll(*root_);
  beforeDrawing();
  if (painter) root_->draw(*painter, {}, 1);
  free();
}

void Engine::startNew() {
  // started() can show further components, so this repeats until none are waiting. The list is
  // swapped out first, because it may grow during the calls.
  while (!starting_.empty()) {
    std::vector<Weak<Component>> starting;
    starting.swap(starting_);
    for (Weak<Component>& component : starting) {
      if (!component || !component->shown_ || component->started_) continue;
      component->started_ = true;
      guard("start", [&] { component->started(); });
    }
  }
}

void Engine::list(Component& component) {
  auto enter = [&](std::vector<Component*>& components, uint8 flag) {
    if (!(component.hooks_ & flag) || (component.listed_ & flag)) return;
    component.listed_ |= flag;
    components.push_back(&component);
  };
  enter(frames_, Component::Frame);
  enter(fixedSteps_, Component::FixedStep);
  enter(lateFrames_, Component::LateFrame);
  enter(settles_, Component::Settle);
  if (!component.started_) starting_.push_back(&component);
}

void Engine::run(std::vector<Component*>& components, uint8 flag, Hook hook, const char* name) {
  // A hook may add components and so move the vector's memory, hence the index. The count is taken
  // beforehand, so additions wait for the next run.
  for (std::size_t i = 0, count = components.size(); i < count; ++i) {
    Component& component = *components[i];
    if (!component.shown_ || !component.started_) continue;
    guard(name, [&] { (component.*hook)(); });
  }
  // Clearing the flag in `listed_` lets list() enter the component again later.
  std::erase_if(components, [flag](Component* component) {
    if (component->shown_ && (component->hooks_ & flag)) return false;
    component->listed_ &= static_cast<uint8>(~flag);
    return true;
  });
}

void Engine::free() {
  if (gone_.empty()) return;
  auto dead = [](Component* component) { return !component->alive(); };
  for (auto* components : {&frames_, &fixedSteps_, &lateFrames_, &settles_}) std::erase_if(*components, dead);
  std::vector<std::unique_ptr<Node>> gone;
  gone.swap(gone_);
}
