#pragma once
#include <algorithm>
#include <array>
#include <string_view>

#include "data/Code.h"

// Returns whether the enum has an enumerator with this value.
template <auto Value>
consteval bool isNamed() {
    return std::string_view(__PRETTY_FUNCTION__).find("= (") == std::string_view::npos;
}

// All enumerators of an enum with values up to 255, in order. A test can check that a table has a row for
// each:
//
//     for (const REWARD_TYPE type : Named<REWARD_TYPE>) EXPECT_NE(GoodKind::of(type), nullptr);
template <Code E>
inline constexpr auto Named = [] {
    constexpr auto named = []<uint32_t... N>(std::integer_sequence<uint32_t, N...>) {
        return std::array{isNamed<E{N}>()...};
    }(std::make_integer_sequence<uint32_t, 256>());
    std::array<E, std::ranges::count(named, true)> codes{};
    for (uint32_t number = 0, place = 0; number < named.size(); ++number) {
        if (named[number]) codes[place++] = E{number};
    }
    return codes;
}();
