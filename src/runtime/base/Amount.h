#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// An amount of fund, an id of a mail: 64 bits on the wire. Its sums fail rather than wrap.
class Amount {
public:
    constexpr Amount(uint64_t value = 0) : _value(value) {}
    static std::optional<Amount> decimal(std::string_view digits);
    static std::optional<Amount> hex(std::string_view digits);  // with or without "0x"
    // Cut to a whole number. Below 0 and NaN give 0, too much gives the largest.
    static Amount fromDouble(double value);

    std::string text() const;
    constexpr uint64_t value() const { return _value; }
    constexpr uint32_t toU32() const { return static_cast<uint32_t>(_value); }
    constexpr double toDouble() const { return static_cast<double>(_value); }

    friend constexpr auto operator<=>(const Amount&, const Amount&) = default;
    friend Amount operator+(Amount a, Amount b);  // throws Error past 2^64 - 1
    friend Amount operator-(Amount a, Amount b);  // throws Error below 0

private:
    uint64_t _value;
};
