// Merges the two copies of a player's state, the client's and the server's. For each part, the state table
// says whose copy counts.
#pragma once

#include <functional>

#include "records/PropertyStorage.h"

// Returns an upload: the account row, the mail, and all parts that have changed. Everything else is absent,
// which means unchanged. The upload shares its records with the state, so they aren't copied.
Ref<PropertyStorage> makeUpload(const PropertyStorage& state,
                                const std::function<bool(PropertySyncType)>& changed);

// Adds all parts that `more` contains to an upload.
void takeParts(PropertyStorage& upload, const PropertyStorage& more);

// Applies an upload to the server's copy, except for what only the server decides.
void takeUpload(PropertyStorage& state, const PropertyStorage& upload);

// Applies what the server decides to a client's copy that is newer than the server's.
void takeServerParts(PropertyStorage& state, const PropertyStorage& server);

// Replaces parts that the client has lost by the server's copy. That may be older than the other parts, so
// skills and jewels that are missing now are removed from the decks.
void takeLostParts(PropertyStorage& state, const PropertyStorage& server,
                   const std::function<bool(PropertySyncType)>& lost);
