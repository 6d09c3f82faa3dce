#pragma once
#include <random>

#include "Wave.h"
#include "runtime/base/Json.h"

// A driving tank, as a loop without a seam. `sounds.cpp` says what it is told.
Wave tankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance);
