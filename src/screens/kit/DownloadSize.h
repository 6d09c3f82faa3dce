#pragma once
#include <string>

#include "runtime/base/Strings.h"

// The size of a download: "1.50M", "500K".
inline std::string downloadSize(int64_t bytes) {
    constexpr int64_t K = 1024, M = K * K;
    return bytes >= M ? twoDecimals(static_cast<double>(bytes) / M) + "M" : std::to_string(bytes / K) + "K";
}
