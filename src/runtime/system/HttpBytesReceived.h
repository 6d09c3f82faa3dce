#pragma once
#include <atomic>
#include <cstdint>

// Number of bytes that web requests have received so far, including unfinished ones. It shows whether a
// connection is slow or silent.
inline std::atomic<uint64_t> httpBytesReceived = 0;
