#pragma once
#include "screens/home/BottomUI.h"

// The garage hub of the artists' build (Configuration::EDIT_MODE). It shows the effects of composed patterns
// at typed positions, and any tank.
class BottomUITest : public BottomUI {
public:
    BottomUITest();
    const TankData* tankOnShow() const override;
    uint32_t tank = 0;  // its model; 0: the one in use
};
