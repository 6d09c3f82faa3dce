/*
 * Parses, converts and adds unsigned 64-bit numbers so that a value out of range is refused or
 * clamped, never wrapped.
 */
#include "runtime/base/Amount.h"

#include <charconv>
#include <limits>

#include "runtime/base/Error.h"

namespace {
std::optional<Amount> parse(std::string_view digits, int base) {
    uint64_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, base);
    // The whole text must be digits: "12a", "-1", an empty text and 2^64 all give nothing.
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    return Amount(value);
}
}  // namespace

std::optional<Amount> Amount::decimal(std::string_view digits) { return parse(digits, 10); }

std::optional<Amount> Amount::hex(std::string_view digits) {
    if (digits.starts_with("0x") || digits.starts_with("0X")) digits.remove_prefix(2);
    return parse(digits, 16);
}

Amount Amount::fromDouble(double value) {
    // Written as a negation so that NaN, which fails every comparison, also gives 0.
    if (!(value > 0)) return 0;
    // The limit is 2^64, as a double can't hold 2^64 - 1; casting from there up would be
    // undefined.
    if (value >= 18446744073709551616.0) return std::numeric_limits<uint64_t>::max();
    return static_cast<uint64_t>(value);
}

std::string Amount::text() const { return std::to_string(_value); }

Amount operator+(Amount a, Amount b) {
    uint64_t sum;
    if (__builtin_add_overflow(a._value, b._value, &sum)) throw Error("[Amount] the sum is too large");
    return sum;
}

Amount operator-(Amount a, Amount b) {
    if (a < b) throw Error("[Amount] the difference is below zero");
    return a._value - b._value;
}
