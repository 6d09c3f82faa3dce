#pragma once
#include <concepts>
#include <cstdint>
#include <type_traits>
#include <utility>

// Codes are enums whose values are plain numbers in messages and tables:
//
//     if (info.battle_type == BATTLE_TYPE::DOMINATION) ...
//     message.type = num(REWARD_TYPE::FUND);
//     switch (REWARD_TYPE(change.type)) ...

template <class E>
concept Code = std::is_enum_v<E> && std::same_as<std::underlying_type_t<E>, uint32_t>;

template <class E>
    requires std::is_enum_v<E>
constexpr auto num(E code) {
    return static_cast<std::underlying_type_t<E>>(code);
}

template <std::integral N, Code E>
constexpr bool operator==(N number, E code) {
    return std::cmp_equal(number, num(code));
}
