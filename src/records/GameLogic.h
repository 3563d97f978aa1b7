// The rules for player names, which server and client share.
#pragma once

#include <string>
#include <string_view>

namespace GameLogic {

std::string RemoveWhiteSpace(std::string_view name);

// Whether the name has two to eight characters, all of them letters, digits or certain punctuation marks. "<"
// and ">" are allowed, so a name must pass through literal() before it is put into a text with tags.
bool IsValidName(std::string_view name);

}  // namespace GameLogic
