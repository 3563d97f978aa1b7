/*
 * Tweens the node to its target, whose canvas position is first converted into the coordinates of
 * the node's parent.
 */
#include "widgets/CameraMover.h"

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

void CameraMover::StartMove() {
  Node* there = engine().findShown(target);
  Placement outer = node().parent()->onCanvas();
  // A determinant of 0, as with a scale of 0, can't be inverted for that conversion.
  if (isMoving_ || !there || outer.determinant() == 0) return;
  isMoving_ = true;
  engine()
      .tweens.play(moveTo(node(), outer.back(there->canvasPosition()), moveTime, Ease::Linear))
      .then([this] { isMoving_ = false; });
}

bool CameraMover::set(std::string_view attribute, std::string_view value) {
  if (attribute == "target")
    target = value;
  else if (attribute == "seconds")
    moveTime = numberOf(value);
  else
    return false;
  return true;
}

COMPONENT(CameraMover)
