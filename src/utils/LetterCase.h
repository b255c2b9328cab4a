#pragma once
#include <string>
#include <string_view>

// A UTF-8 text in lower case, letters of all alphabets included, whatever the language of the system.
std::string ToLowerCase(std::string_view text);
