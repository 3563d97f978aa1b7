// The part that an object from a pool plays in the fight. It gets it when it is first taken.
#pragma once

#include "app/ObjectPool.h"

template <class Part>
Part* partOf(const Lease& object) {
  if (!object) return nullptr;
  Part* part = object->get<Part>();
  return part ? part : &object->add<Part>();
}
