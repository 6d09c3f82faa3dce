#pragma once
#include <atomic>
#include <cstdint>

// The bytes that web requests have received so far, those under way included. It tells a slow line from a
// silent one.
inline std::atomic<uint64_t> httpArrivals = 0;
