#pragma once
#include "runtime/display/Clip.h"

// Lights that turn and pulse, from the artwork of their name in assets/clips/. They hang by their middle.
class LightClip : public Clip {
protected:
    explicit LightClip(const std::string& name, const std::string& colour = "");
    void turn(const char* layer, double degrees);  // each frame, whether the clip plays or not
    void pause(int frame, int64_t ms);             // each time it comes there
};

// Behind a reward: it bursts out, and two layers turn against each other.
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
struct TankHL : LightClip {  // behind a new tank
    TankHL() : LightClip("TankHL") {}
};
struct VictoryLight : LightClip {  // once over the emblem, and then sparks fall from it
    VictoryLight();
};

struct NextHighLight : LightClip {  // round the way into battle
    NextHighLight() : LightClip("NextHighLight") { pause(20, 3000); }
};
struct StoreButtonHL : LightClip {
    StoreButtonHL() : LightClip("StoreButtonHL") { pause(27, 5000); }
};

struct EnergyHighLight : LightClip {  // the fuel has grown; it rests until it is played, once
    EnergyHighLight() : LightClip("EnergyHighLight") {
        stop();
        onFrame(frames(), [this] { stop(); });
    }
};
struct Waiting : LightClip {  // for an answer or a file
    explicit Waiting(bool onWhite = false) : LightClip(onWhite ? "WaitingOnWhite" : "Waiting") {
        turn("movieClip_1", 5);
    }
};
struct Loop : LightClip {  // round the fuel, the faster the nearer the next unit is
    Loop();
    static inline double rat = 1;  // degrees a frame, of all
};
