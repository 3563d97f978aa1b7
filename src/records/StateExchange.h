// How the two copies of a player's state, the client's and the server's, become one again. The state table
// says whose copy of a part counts.
#pragma once

#include <functional>

#include "records/PropertyStorage.h"

// What a client uploads: always the account row and the mail, and the parts that have changed. All else is
// absent, which stands for unchanged. The copy shares the records.
Ref<PropertyStorage> makeUpload(const PropertyStorage& state,
                                const std::function<bool(PropertySyncType)>& changed);

// Puts the parts that are there into another upload.
void takeParts(PropertyStorage& upload, const PropertyStorage& more);

// Puts an upload into the server's copy, without what the server alone decides.
void takeUpload(PropertyStorage& state, const PropertyStorage& upload);

// Puts what the server decides into a client's copy that is newer than the server's.
void takeServerParts(PropertyStorage& state, const PropertyStorage& server);

// Fills in from the server's copy the parts that a client's copy has lost. They may be older than the others,
// so decks forget the skills and jewels that aren't there.
void takeLostParts(PropertyStorage& state, const PropertyStorage& server,
                   const std::function<bool(PropertySyncType)>& lost);
