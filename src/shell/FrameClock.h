#pragma once
#include <cstdint>

// Milliseconds since the program's start, sampled at the start of each frame: every reading within a frame is
// the same. Set by StateController, or by a test.
namespace frame {
inline int64_t clock = 0;
}
inline int64_t frameClock() { return frame::clock; }
inline void setFrameClock(int64_t ms) { frame::clock = ms; }
