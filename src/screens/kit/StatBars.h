#pragma once
#include <array>

#include "ui/core/UIViewContainer2D.h"

// Four attributes of a tank, in the order of ATTR_TYPE. Movement and fire speed are stored in tenths.
using TankStats = std::array<double, 4>;
struct DB_TANK_MODEL;
TankStats statsOf(const DB_TANK_MODEL& tank);
// Returns the total attributes of the tank in use. If `id` is given, calculates them as if the item `id` were
// in the slot `position` (TOTAL_ATTR_TYPE_TYPE).
TankStats totalStats(int32_t id = -1, int32_t position = -1);

// Four bars that compare one tank with another: <statbars name="bars"/>.
class StatBars : public UIViewContainer2D {
public:
    static constexpr double MIN_DIFFERENCE = 0.03;  // the smallest drawn gain or loss, as a part of the bar
    // If the game server sends no maximum, a full bar stands for this many times the value of the last tank
    // in the table.
    static constexpr double GENERAL_MAX_RATIO = 3;

    void infoCompare(const TankStats& selectedInfos, const TankStats& defaultInfos);

    // Each attribute has a bar `base` and a bar `change`. Both start at the left, and their widths are from 0
    // to 1. `base` covers most of `change`, so only the end of `change` stays visible: the gain or the loss.
    struct Widths {
        double base, change;
    };
    static Widths setbar(double selected, double baseline, double maximum);

    void process() override;

private:
    TankStats _max{};
};
