// Tells once that the game has been updated. All of it stands in the template.
#include "app/PopupManager.h"
#include "engine/Templates.h"

namespace {
class UpdateInfoPopup : public StackPopup {};
}  // namespace

COMPONENT(UpdateInfoPopup)
