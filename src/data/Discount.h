#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

#include "data/StoreCodes.h"
#include "runtime/base/Ref.h"

// Returns `percent` of a price or an amount, rounded up. Client and server must get the same number,
// including rounding errors: with `byFactor`, 55 % of 100 is 56, because 100 * (55 / 100.0) is slightly more
// than 55.
inline uint32_t discounted(double price, uint32_t percent, SALE_TYPE type = SALE_TYPE::TANK) {
    using enum SALE_TYPE;
    const bool byFactor =
        type == PATTERN || type == DECAL || type == ENERGY || type == FULL_ENERGY || type == UPGRADE;
    const double part = byFactor ? price * (percent / 100.0) : price * percent / 100;
    return static_cast<uint32_t>(std::clamp<double>(std::ceil(part), 0, UINT32_MAX));
}

// `sale` is the running SaleInfo or ActiveInfo, or null.
template <class Sale>
uint32_t discounted(double price, const Ref<Sale>& sale) {
    return sale ? discounted(price, sale->info->discount, SALE_TYPE{sale->info->sales_type})
                : discounted(price, 100);
}
