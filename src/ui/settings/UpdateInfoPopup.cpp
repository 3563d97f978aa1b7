// Shown once after an update that can't read the older saved files. Its content is in the template.
#include "app/PopupManager.h"
#include "engine/Templates.h"

namespace {
class UpdateInfoPopup : public StackPopup {};
}  // namespace

COMPONENT(UpdateInfoPopup)
