#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// An unsigned 64-bit number from the protocol, such as an amount of money or a mail's id. Addition and
// subtraction throw instead of overflowing.
class Amount {
public:
    constexpr Amount(uint64_t value = 0) : _value(value) {}
    static std::optional<Amount> decimal(std::string_view digits);
    static std::optional<Amount> hex(std::string_view digits);  // with or without "0x"
    // Truncates. Negative numbers and NaN give 0, too large ones the maximum.
    static Amount fromDouble(double value);

    std::string text() const;
    constexpr uint64_t value() const { return _value; }
    constexpr uint32_t toU32() const { return static_cast<uint32_t>(_value); }
    constexpr double toDouble() const { return static_cast<double>(_value); }

    friend constexpr auto operator<=>(const Amount&, const Amount&) = default;
    friend Amount operator+(Amount a, Amount b);  // throws Error above 2^64 - 1
    friend Amount operator-(Amount a, Amount b);  // throws Error below 0

private:
    uint64_t _value;
};
