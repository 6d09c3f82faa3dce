/*
 * Reads numbers from text without throwing, giving NaN where none can be read.
 */
#include "field/NumberList.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>

double leadingNumber(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    const bool negative = text.starts_with('-');
    // from_chars accepts no plus sign, so both signs are handled here.
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    // from_chars would also accept "inf" and "nan".
    if (text.empty() || !(std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.')) return NAN;
    double value = NAN;
    // On failure, as for "." or an out-of-range number, `value` stays NaN.
    std::from_chars(text.data(), text.data() + text.size(), value);
    return negative ? -value : value;
}

double numberAt(std::string_view list, size_t place) {
    for (; place > 0; --place) {
        // For place 2, "4,5,6" is cut to "6".
        const size_t comma = list.find(',');
        if (comma == list.npos) return NAN;
        list.remove_prefix(comma + 1);
    }
    return leadingNumber(list);
}
