// The text of the save file, which holds what this device remembers by a key.
#pragma once

#include <optional>
#include <string>

#include "app/ClientStoredData.h"

std::string saveText(const ClientStoredData& record);
std::optional<ClientStoredData> readSaveText(const std::string& text);  // nothing when it can't be read
