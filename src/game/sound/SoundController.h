/*
 * Holds one static entry point for sound, which hands its own name to unbuilt().
 */
#pragma once
#include "runtime/Error.h"

struct SoundController {
    static void stopAll() { unbuilt("SoundController.stopAll"); }
};
