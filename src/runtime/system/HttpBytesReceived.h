#pragma once
#include <atomic>
#include <cstdint>

// Number of bytes that web requests have received so far, including unfinished ones. Tells a slow connection
// from a silent one.
inline std::atomic<uint64_t> httpBytesReceived = 0;
