// Shown once if the saved files are from a newer version of the game. Its content is in the template.
#include "app/PopupManager.h"
#include "engine/Templates.h"

namespace {
class UpdateInfoPopup : public StackPopup {};
}  // namespace

COMPONENT(UpdateInfoPopup)
