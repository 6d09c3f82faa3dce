#pragma once
#include <random>

#include "Wave.h"
#include "runtime/base/Json.h"

// Returns the sound of a driving tank as a seamless loop. sounds.cpp explains the settings in `told`.
Wave tankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance);
