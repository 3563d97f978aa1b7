// The games of events: all are played for the event's own currency. The player's operations for them stand in
// PlayerShop.h.
#pragma once

#include "base/Types.h"

struct MailProperty;
struct PrizeEntryResPacket;

// The box whose rewards stand on the board of the event's draw, in the order of the table.
constexpr int32 eventBoard = 5001;

int32 eventCurrency();  // a grocery
void takePrizeAnswer(const PrizeEntryResPacket& answer);
// False when the mail holds no prize of the draw, and is opened like any other.
bool givePrizeOf(const MailProperty& mail);
