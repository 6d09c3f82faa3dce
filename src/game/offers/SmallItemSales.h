#pragma once
#include <algorithm>

#include "data/StoreCodes.h"

// Returns true for sales that the lobby shows as a small item. Other types need a layout of their own.
inline bool isSmallItemSalesType(uint32_t sales_type) {
    using enum SALE_TYPE;
    constexpr SALE_TYPE Small[]{TANK,
                                PATTERN,
                                DECAL,
                                MERCHANDISE,
                                PAKEAGE,
                                COMPOSE_PATTERN_ALL,
                                CARD_ACTIVITY,
                                COMPOSE_PATTERN_DIAMOND,
                                COMPOSE_PATTERN_PICEC,
                                LIMIT_TIME_MARKET_BOX};
    return std::ranges::count(Small, static_cast<SALE_TYPE>(sales_type));
}
