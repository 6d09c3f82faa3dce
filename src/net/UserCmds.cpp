/*
 * Keeps a tank's commands in the order in which they were added: new ones go to the back, while
 * clearBeforeFrame and popFirstMove remove from the front.
 */
#include "net/UserCmds.h"

#include "shell/QXUtility.h"

void UserCmds::addUserCmd(UserCmd cmd) {
    _userCmds.push_back(std::move(cmd));
    if (length() <= MAX_LEN || _warned) return;
    // Never reset, so only the first excess is reported, at the 4001st command. That command is
    // kept all the same.
    _warned = true;
    QXUtility::Assert(false, "[UserCmds][addUserCmd] name:" + _name + ", _userCmds.length:" +
                                 std::to_string(length()) + " is beyond MAX_LEN:" + std::to_string(MAX_LEN));
}

void UserCmds::addUserCmds(const UserCmds& cmds) {
    for (const UserCmd& cmd : cmds._userCmds) addUserCmd(cmd);
}

size_t UserCmds::addUserCmdsAfterAndInclude(const UserCmds& cmds, int32_t frame) {
    size_t added = 0;
    for (const UserCmd& cmd : cmds._userCmds) {
        if (cmd.frame < frame) continue;
        addUserCmd(cmd);
        ++added;
    }
    return added;
}

void UserCmds::addUserCmdsHaveMoveState(const UserCmds& cmds) {
    for (const UserCmd& cmd : cmds._userCmds) {
        if (cmd.moveState) addUserCmd(cmd);
    }
}

// Frames 5, 6 and 7 with 6 given leave 7. It stops at the first later frame, so it relies on
// ascending order.
void UserCmds::clearBeforeFrame(int32_t frame) {
    while (!isEmpty() && _userCmds.front().frame <= frame) _userCmds.pop_front();
}

std::optional<UserCmd> UserCmds::popFirstMove() {
    if (isEmpty()) return std::nullopt;
    std::optional<UserCmd> first(std::move(_userCmds.front()));
    _userCmds.pop_front();
    return first;
}

// The first match wins if a frame occurs twice.
UserCmd* UserCmds::findUserCmdWithFrame(int32_t frame) {
    for (UserCmd& cmd : _userCmds) {
        if (cmd.frame == frame) return &cmd;
    }
    return nullptr;
}
