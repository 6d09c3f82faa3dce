#pragma once
#include "shell/Single.h"

// Settings of the whole 3D engine, chosen at start-up.
struct EngineSettings : OnDemand<EngineSettings> {
    int textureMaxSize = 4096;
    int defaultSamplerFormat = 0, defaultAlphaSamplerFormat = 0;
    double SEC2FRAME = 30;  // frames per second of timelines that count in frames
    // Whether meshes select their shader program again when their properties change. Off in battle, where
    // only Effect::setPassesChanged does that.
    bool enableChangeEffect = true;
};

inline EngineSettings& engineSettings() { return *EngineSettings::instance(); }
