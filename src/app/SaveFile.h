// Converts what this device remembers to the text of the save file, and back.
#pragma once

#include <optional>
#include <string>

#include "app/ClientStoredData.h"

std::string saveText(const ClientStoredData& record);
std::optional<ClientStoredData> readSaveText(const std::string& text);  // returns nothing if it can't be read
