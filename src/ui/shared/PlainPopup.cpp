#include "app/PopupManager.h"
#include "engine/Templates.h"

// A window that needs no code of its own.
class PlainPopup : public StackPopup {};

COMPONENT(PlainPopup)
