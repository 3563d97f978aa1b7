// The games of events, which are paid with the event's own currency. The functions for playing them are in
// PlayerShop.h.
#pragma once

#include "base/Types.h"

struct EventPrizeData;
struct MailProperty;
struct PrizeEntryResPacket;

// The random box whose rewards are shown on the board of the event's draw.
constexpr int32 eventBoard = 5001;

int32 eventCurrency();  // the id of a material
void takePrizeAnswer(const PrizeEntryResPacket& answer);

// Returns the prize if the mail contains one from the event's prize draw, or null for any other mail.
const EventPrizeData* prizeIn(const MailProperty& mail);
void givePrize(const EventPrizeData& prize);
