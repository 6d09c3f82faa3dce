#pragma once

// What the start-up settles for the whole 3D engine.
struct EngineSettings {
    inline static int textureMaxSize = 4096;
    inline static int defaultSamplerFormat = 0, defaultAlphaSamplerFormat = 0;
    // Whether meshes find another program when their properties change; off in battle, where only
    // Effect::setPassesChanged does that.
    inline static bool enableChangeEffect = true;
    inline static int debugLevel = 0;  // 64: the driver is asked for errors after every draw
};
