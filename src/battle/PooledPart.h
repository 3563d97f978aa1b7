// Returns the object's component of type `Part`, and adds it if the object has none yet. Returns null if
// there is no object.
#pragma once

#include "app/ObjectPool.h"

template <class Part>
Part* partOf(const Lease& object) {
  if (!object) return nullptr;
  Part* part = object->get<Part>();
  return part ? part : &object->add<Part>();
}
