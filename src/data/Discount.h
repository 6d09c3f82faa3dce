#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

#include "runtime/base/Ref.h"

// What `percent` of a price or an amount come to, rounded up. Client and hall must agree on it to the last
// diamond, so the product comes first: 20 * 0.55 is a little more than 11, and would cost 12.
inline uint32_t discounted(double price, uint32_t percent) {
    return static_cast<uint32_t>(std::clamp<double>(std::ceil(price * percent / 100), 0, UINT32_MAX));
}

// `sale` is what runs for it, or null: a SaleInfo or an ActiveInfo.
template <class Sale>
uint32_t discounted(double price, const Ref<Sale>& sale) {
    return discounted(price, sale ? sale->info->discount : 100);
}
