#pragma once
#include "runtime/display/Clip.h"

// Rotating and pulsing lights, from the artwork with their name in assets/clips/. Their origin is the centre.
class LightClip : public Clip {
protected:
    explicit LightClip(const std::string& name, const std::string& colour = "");
    // Turns a layer in each frame, also while the clip is stopped.
    void turn(const char* layer, double degrees);
    void pause(int frame, int64_t ms);  // stops for `ms` each time the clip reaches this frame
};

// Shown behind a reward: flashes once, while two layers rotate in opposite directions.
class RewardLight : public LightClip {
protected:
    explicit RewardLight(const std::string& colour);
};
struct DiamondLight : RewardLight {
    DiamondLight() : RewardLight("_Diamond") {}
};
struct EnergyLight : RewardLight {
    EnergyLight() : RewardLight("_Energy") {}
};
struct FundLight : RewardLight {
    FundLight() : RewardLight("_Fund") {}
};
struct RankLight : RewardLight {
    RankLight() : RewardLight("_Rank") {}
};
struct XpLight : RewardLight {
    XpLight() : RewardLight("_Xp") {}
};
struct TankHL : LightClip {  // shown behind a new tank
    TankHL() : LightClip("TankHL") {}
};
struct VictoryLight : LightClip {  // shines once over the emblem of a victory or new level, then drops sparks
    VictoryLight();
};

struct NextHighLight : LightClip {  // shown around the battle button
    NextHighLight() : LightClip("NextHighLight") { pause(20, 3000); }
};
struct StoreButtonHL : LightClip {
    StoreButtonHL() : LightClip("StoreButtonHL") { pause(27, 5000); }
};

struct EnergyHighLight : LightClip {  // shown for a gain of fuel; runs once each time it is played
    EnergyHighLight() : LightClip("EnergyHighLight") {
        stop();
        onFrame(frames(), [this] { stop(); });
    }
};
struct Waiting : LightClip {  // the waiting indicator
    explicit Waiting(bool onWhite = false) : LightClip(onWhite ? "WaitingOnWhite" : "Waiting") {
        turn("movieClip_1", 5);
    }
};
struct Loop : LightClip {  // turns around the fuel display; faster shortly before fuel is added
    Loop();
    static inline double rat = 1;  // degrees per frame, for all instances
};
