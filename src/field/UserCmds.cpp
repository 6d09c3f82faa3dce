/*
 * Queues commands in a vector whose removed front entries are merely skipped by an index, so
 * taking the oldest command shifts no others.
 */
#include "field/UserCmds.h"

#include "shell/QXUtility.h"

void UserCmds::addUserCmd(UserCmd cmd) {
    // Once the skipped entries are at least as many as the queued ones, as with 3 of 5, they are
    // erased together. This and the append can move commands, so pointers from the find methods
    // must not be kept across an add.
    if (_first >= length()) _userCmds.erase(_userCmds.begin(), _userCmds.begin() + std::exchange(_first, 0));
    _userCmds.push_back(std::move(cmd));
    if (length() <= MAX_LEN || _warned) return;
    _warned = true;
    QXUtility::Assert(false, "[UserCmds][addUserCmd] name:" + _name + ", _userCmds.length:" +
                                 std::to_string(length()) + " is beyond MAX_LEN:" + std::to_string(MAX_LEN));
}

size_t UserCmds::addUserCmdsAfterAndInclude(const UserCmds& cmds, int32_t frame) {
    size_t added = 0;
    for (const UserCmd& cmd : cmds.userCmds()) {
        if (cmd.frame < frame) continue;
        addUserCmd(cmd);
        ++added;
    }
    return added;
}

void UserCmds::addUserCmdsHaveMoveState(const UserCmds& cmds) {
    for (const UserCmd& cmd : cmds.userCmds()) {
        if (cmd.moveState) addUserCmd(cmd);
    }
}

// Stops at the first later frame, so the frames must ascend.
void UserCmds::clearBeforeFrame(int32_t frame) {
    while (!isEmpty() && _userCmds[_first].frame <= frame) ++_first;
}

std::optional<UserCmd> UserCmds::popFirstMove() {
    if (isEmpty()) return std::nullopt;
    return std::move(_userCmds[_first++]);
}

UserCmd* UserCmds::findUserCmdWithFrame(int32_t frame) {
    for (UserCmd& cmd : std::span(_userCmds).subspan(_first)) {
        if (cmd.frame == frame) return &cmd;
    }
    return nullptr;
}
