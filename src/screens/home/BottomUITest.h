#pragma once
#include "screens/home/BottomUI.h"

// The garage hub of the artists' build (Configuration::EDIT_MODE). Its text fields choose the tank and
// the positions of the composed patterns' effects.
class BottomUITest : public BottomUI {
public:
    BottomUITest();
    const TankData* tankOnShow() const override;
    uint32_t tank = 0;  // the model of the tank to show; 0: the tank in use
};
