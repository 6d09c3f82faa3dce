#pragma once
#include <algorithm>
#include <ranges>

// Returns the first item whose member `part` equals `value`, or null. In a list of smart pointers, returns
// the smart pointer itself; else a plain pointer to the item.
//
//     const Ref<Member> own = findBy(members, &Member::role_id, id);
template <std::ranges::borrowed_range List, class Part, class Value>
auto findBy(List&& list, Part part, const Value& value) {
    const auto found = std::ranges::find(list, value, part);
    using Thing = std::ranges::range_value_t<List>;
    if constexpr (requires { typename Thing::element_type; }) {
        return found == std::ranges::end(list) ? Thing() : *found;
    } else {
        return found == std::ranges::end(list) ? nullptr : &*found;
    }
}
