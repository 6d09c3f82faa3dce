#pragma once
#include "shell/Single.h"

// What the start-up settles for the whole 3D engine.
struct EngineSettings : OnDemand<EngineSettings> {
    int textureMaxSize = 4096;
    int defaultSamplerFormat = 0, defaultAlphaSamplerFormat = 0;
    double SEC2FRAME = 30;  // the frames a second of the timelines that count in frames
    // Whether meshes find another program when their properties change; off in battle, where only
    // Effect::setPassesChanged does that.
    bool enableChangeEffect = true;
};

inline EngineSettings& engineSettings() { return *EngineSettings::instance(); }
