#include "engine/widgets/Slider.h"

#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"

void Slider::setValueSilently(float value) {
  if (std::isnan(value)) value = low;
  value_ = std::clamp(wholeSteps ? std::round(value) : value, low, high);
  float part = high > low ? (value_ - low) / (high - low) : 0;
  if (Node* fill = node().child("Fill"))
    if (auto* image = fill->get<Image>()) image->amount = part;
  if (Node* handle = node().child("Handle")) handle->position.x = node().box().x + part * node().size().x;
}

void Slider::setValue(float value) {
  float before = value_;
  setValueSilently(value);
  if (value_ != before && changed) changed(value_);
}

void Slider::pressed(Vec2 point) { moved(point, true); }
void Slider::moved(Vec2 point, bool) {
  Placement at = node().onCanvas();
  if (!interactable || at.determinant() == 0 || node().size().x <= 0) return;
  setValue(low + (high - low) * (at.back(point).x - node().box().x) / node().size().x);
}

void Slider::released(Vec2, bool) {
  if (interactable && chosen) chosen();
}

void Slider::bind() { setValueSilently(value_); }

bool Slider::set(std::string_view attribute, std::string_view value) {
  if (attribute == "range")
    low = pairOf(value).x, high = pairOf(value).y;
  else if (attribute == "value")
    value_ = numberOf(value);
  else if (attribute == "steps")
    wholeSteps = value == "whole";
  else if (attribute == "control")
    interactable = isOn(value);
  else
    return false;
  return true;
}

TAG("slider", Slider)
TAG("bar", Image, Slider)
