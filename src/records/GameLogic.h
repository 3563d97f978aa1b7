// The rules for player names, which server and client share.
#pragma once

#include <string>
#include <string_view>

namespace GameLogic {

std::string RemoveWhiteSpace(std::string_view name);

// Two to eight letters, digits and a few signs of the languages that the game speaks. "<" and ">" are among
// them: a name is never put into marked-up text as it stands.
bool IsValidName(std::string_view name);

}  // namespace GameLogic
