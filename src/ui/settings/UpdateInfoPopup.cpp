// Shown once after the game was updated. Its content is in the template.
#include "app/PopupManager.h"
#include "engine/Templates.h"

namespace {
class UpdateInfoPopup : public StackPopup {};
}  // namespace

COMPONENT(UpdateInfoPopup)
