// Returns the component that a pooled object has in the fight. It is added when the object is first used.
#pragma once

#include "app/ObjectPool.h"

template <class Part>
Part* partOf(const Lease& object) {
  if (!object) return nullptr;
  Part* part = object->get<Part>();
  return part ? part : &object->add<Part>();
}
