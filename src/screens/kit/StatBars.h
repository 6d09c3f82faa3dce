#pragma once
#include <array>

#include "ui/core/UIViewContainer2D.h"

// A tank's attributes by ATTR_TYPE, as in the table: movement and fire speed in tenths.
using TankStats = std::array<double, 4>;
struct DB_TANK_MODEL;
TankStats statsOf(const DB_TANK_MODEL& tank);
// The totals of the tank in use, as it is or with `id` in the slot `position` (TOTAL_ATTR_TYPE_TYPE).
TankStats totalStats(int32_t id = -1, int32_t position = -1);

// Four bars that compare one tank with another: <statbars name="bars"/>.
class StatBars : public UIViewContainer2D {
public:
    static constexpr double MIN_DIFFERENCE = 0.03;  // the smallest drawn gain or loss, as a part of the bar
    // The maximum in multiples of the last tank's value, if the hall sends none.
    static constexpr double GENERAL_MAX_RATIO = 3;

    void infoCompare(const TankStats& selectedInfos, const TankStats& defaultInfos);

    // Parts of the bar, 0 to 1. The base covers the change, which is a gain or a loss.
    struct Widths {
        double base, change;
    };
    static Widths setbar(double selected, double baseline, double maximum);

    void process() override;

private:
    TankStats _max{};
};
