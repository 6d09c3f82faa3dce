#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>

// A tank's position and motion after a frame, in world units and radians; velocities are per second.
struct MoveState {
    glm::dvec2 pos{0, 0};
    double ang = 0;
    glm::dvec2 lineVel{0, 0};
    double angVel = 0;
    double turretAng = 0;  // relative to the hull
    double turretVel = 0;

    void setZero() { *this = {}; }
};

// A tank's controls for one battle frame.
struct UserCmd {
    // In messages, `cmdType` tells in which of NetPackager's three forms the commands are packed. It is
    // NEWBATTLE for all commands, or else contains one bit for each command: DEFAULT or EXTERNAL.
    static constexpr uint32_t CMD_TYPE_DEFAULT = 0, CMD_TYPE_EXTERNAL = 1, CMD_TYPE_NEWBATTLE = 255;

    int32_t frame = 0;
    int32_t joystickX = 0, joystickY = 0;
    bool fireButton = false, mineButton = false, n2oButton = false;
    bool scopeMode = false;
    bool skillButton1 = false, skillButton2 = false, skillButton3 = false;
    std::optional<MoveState> moveState;  // after the frame, if known

    explicit UserCmd(int32_t frame = 0) : frame(frame) {}
    void setZero();
    void setJoystickState(int32_t x = 0, int32_t y = 0, bool fire = false, bool mine = false,
                          bool n2o = false, bool scope = false, bool skill1 = false, bool skill2 = false,
                          bool skill3 = false);
    void createMoveState() { moveState.emplace(); }
};
