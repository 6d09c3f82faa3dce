#pragma once
#include <string>

#include "runtime/base/Error.h"

struct SoundController {
    static void play(const std::string& /*name*/) { unbuilt("SoundController.play"); }
    static void stopAll() { unbuilt("SoundController.stopAll"); }
};
