/*
 * Resets a command or overwrites all its controls in one call; an argument left out counts as
 * released, and an absent move state stays absent.
 */
#include "field/UserCmd.h"

void UserCmd::setZero() {
    frame = 0;
    setJoystickState();
    if (moveState) moveState->setZero();
}

void UserCmd::setJoystickState(int32_t x, int32_t y, bool fire, bool mine, bool n2o, bool scope, bool skill1,
                               bool skill2, bool skill3) {
    joystickX = x;
    joystickY = y;
    fireButton = fire;
    mineButton = mine;
    n2oButton = n2o;
    scopeMode = scope;
    skillButton1 = skill1;
    skillButton2 = skill2;
    skillButton3 = skill3;
}
