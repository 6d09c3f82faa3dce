#pragma once
#include <string_view>

// Returns the number at the start of a text, ignoring what follows it; NaN if there is none.
double leadingNumber(std::string_view text);

// Returns number `place` (counted from 0) of a comma-separated list; NaN if it is missing.
double numberAt(std::string_view list, size_t place);
