#pragma once
#include <random>

#include "Wave.h"
#include "runtime/base/Json.h"

// A driving tank, as a loop without a seam. It begins with a push, since whoever drives off is heard from
// there. Each part is as loud as its name in `told` says; `sounds.cpp` tells of the rest.
Wave tankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance);
