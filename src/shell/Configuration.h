#pragma once
#include "runtime/Json.h"

// What differs between builds, devices and moments.
struct Configuration {
    static inline Json serverSetting;  // what the game hall tunes; null until it has sent it
};
