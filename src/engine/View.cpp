#include "engine/View.h"

#include "base/Log.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

void PartHolder::bindParts(Node& root) {
  for (PartBase* part : parts_) {
    Node* node = part->path_ ? root.child(part->path_) : root.find(part->name_);
    if (node && part->bindTo(*node)) continue;
    logError("{}: {} has no {} of the right type", placeOf(root), root.path(),
             part->path_ ? part->path_ : part->name_);
    Node& unseen = root.addChild("Missing");
    unseen.setActive(false);
    part->bindToNothing(unseen);
  }
}

void PartHolder::bindToNothing(Node& unseen) {
  for (PartBase* part : parts_) part->bindToNothing(unseen.addChild("Missing"));
}
