// The games of events, which are paid with the event's own currency. The functions for playing them are in
// PlayerShop.h.
#pragma once

#include "base/Types.h"

struct MailProperty;
struct PrizeEntryResPacket;

// The random box whose rewards are shown on the board of the event's draw.
constexpr int32 eventBoard = 5001;

int32 eventCurrency();  // the id of a material
void takePrizeAnswer(const PrizeEntryResPacket& answer);
// Returns false if the mail doesn't contain a prize of the draw. Then it is opened like any other mail.
bool givePrizeOf(const MailProperty& mail);
