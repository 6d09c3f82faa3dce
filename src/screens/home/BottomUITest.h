#pragma once
#include "screens/home/BottomUI.h"

// The garage hub of the build for artists (Configuration::EDIT_MODE): it puts the composed patterns' effects
// at typed places, and shows any tank.
class BottomUITest : public BottomUI {
public:
    BottomUITest();
    const TankData* tankOnShow() const override;
    uint32_t tank = 0;  // its model; 0: the one in use
};
