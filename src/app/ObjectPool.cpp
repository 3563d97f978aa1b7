#include "app/ObjectPool.h"

#include "engine/Engine.h"
#include "engine/Templates.h"

// Marks an object that belongs to a pool.
class ObjectPoolTag : public Component {
 public:
  ObjectPoolTag(std::string label, const Node& node)
      : label(std::move(label)),
        position_(node.position),
        scale_(node.scale),
        depth_(node.depth),
        rotation_(node.rotation),
        opacity_(node.opacity) {}

  void hidden() override {
    if (endsWhenHidden && ObjectPool::Instance) ObjectPool::Instance->ReleaseObject(&node());
  }
  void restorePlace() {
    node().position = position_;
    node().scale = scale_;
    node().depth = depth_;
    node().rotation = rotation_;
    node().opacity = opacity_;
  }

  const std::string label;  // the name of its pool
  uint32 use = 0;           // how often it was handed out
  bool inUse = false;
  bool endsWhenHidden = false;

 private:
  Vec2 position_, scale_;
  float depth_, rotation_, opacity_;
};

Lease::Lease(ObjectPoolTag& tag) : tag_(&tag), use_(tag.use) {}

Node* Lease::get() const { return tag_ && tag_->inUse && tag_->use == use_ ? &tag_->node() : nullptr; }
void Lease::end() {
  if (Node* object = get()) ObjectPool::Instance->ReleaseObject(object);
}
Lease& Lease::endAfter(double seconds) {
  if (Node* object = get()) ObjectPool::Instance->ReleaseObject(object, seconds);
  return *this;
}
Lease& Lease::endWhenHidden() {
  if (get()) tag_->endsWhenHidden = true;
  return *this;
}

void ObjectPool::Init() {
  home_ = &node().addChild("Idle");
  home_->setActive(false);
  IsInitialized = true;
}
void ObjectPool::Release() { pools_.clear(); }

void ObjectPool::CreatePool(const std::string& address, int capacity, std::function<void()> createCompleted,
                            int perFrame) {
  int missing = capacity - GetPoolCount(address);
  pools_[address];
  start(fill(address, missing, perFrame, std::move(createCompleted)));
}

Routine ObjectPool::fill(std::string address, int count, int perFrame, std::function<void()> completed) {
  if (!engine().templates || !engine().templates->has(address)) {
    logError("there is no template {}, so its pool is empty", address);
    count = 0;
  }
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % perFrame == 0) co_await nextFrame();
    Node* object = engine().templates->make(address, *home_, true);
    auto pool = pools_.find(address);
    if (pool == pools_.end())
      object->destroy();
    else
      pool->second.push_back(&object->add<ObjectPoolTag>(address, *object));
  }
  if (completed) completed();
}

void ObjectPool::DeletePool(std::string_view address) {
  auto pool = pools_.find(address);
  if (pool == pools_.end()) return;
  for (Weak<ObjectPoolTag>& tag : pool->second)
    if (tag) tag->node().destroy();
  pools_.erase(pool);
}

int ObjectPool::GetPoolCount(std::string_view address) const {
  auto pool = pools_.find(address);
  return pool == pools_.end() ? 0 : static_cast<int>(pool->second.size());
}

Lease ObjectPool::GetObject(std::string_view address, Node& parent, bool autoSetZeroScale) {
  auto pool = pools_.find(address);
  if (pool == pools_.end()) {
    logError("there is no pool of {}", address);
    return {};
  }
  if (pool->second.empty()) return {};
  Weak<ObjectPoolTag> tag = pool->second.front();
  pool->second.pop_front();
  if (!tag) return {};

  Node& object = tag->node();
  object.setParent(parent);
  tag->restorePlace();
  if (autoSetZeroScale) {
    auto upright = [](float scale) { return scale == 0 ? 1 : std::abs(scale); };
    object.scale = {upright(object.scale.x), upright(object.scale.y)};
  }
  ++tag->use;
  tag->inUse = true;
  tag->endsWhenHidden = false;
  object.keeper = [](Node& kept) {
    if (Instance) Instance->ReleaseObject(&kept);
  };
  object.setActive(true);
  return Lease(*tag);
}

void ObjectPool::ReleaseObject(Node* object) {
  auto* tag = object ? object->get<ObjectPoolTag>() : nullptr;
  if (!tag || !tag->inUse) return;
  tag->inUse = false;
  object->keeper = nullptr;
  object->setActive(false);
  engine().tweens.killOf(*object);
  object->setParent(*home_);
  auto pool = pools_.find(tag->label);
  if (pool != pools_.end())
    pool->second.push_back(tag);
  else
    object->destroy();
}

void ObjectPool::ReleaseObject(Node* object, double delay) {
  auto* tag = object ? object->get<ObjectPoolTag>() : nullptr;
  if (tag && tag->inUse) due_.push_back({Lease(*tag), delay, engine().time.realNow});
}

void ObjectPool::frame() {
  // Uses an index, because code that runs when a lease ends may add entries to `due_`.
  for (std::size_t i = 0; i < due_.size(); ++i) {
    Due& due = due_[i];
    if (!due.lease || due.since == engine().time.realNow) continue;
    due.seconds -= due.lease.tag_->delta();
    if (due.seconds <= 0) Lease(due.lease).end();
  }
  std::erase_if(due_, [](const Due& due) { return !due.lease; });
}
