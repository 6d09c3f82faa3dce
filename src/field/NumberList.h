#pragma once
#include <string_view>

// The number that a text begins with, whatever follows it; NaN when it begins with none.
double leadingNumber(std::string_view text);

// Of numbers joined by ",", as the tables write positions and colours: the one at that place, or NaN.
double numberAt(std::string_view list, size_t place);
