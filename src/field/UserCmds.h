#pragma once
#include <span>
#include <string>
#include <vector>

#include "field/UserCmd.h"

// A tank's queued commands, oldest first.
class UserCmds {
public:
    static constexpr size_t MAX_LEN = 4000;  // a longer queue is reported as an error

    explicit UserCmds(std::string name = "TEMP") : _name(std::move(name)) {}

    void addUserCmd(UserCmd cmd);
    size_t addUserCmdsAfterAndInclude(const UserCmds& cmds, int32_t frame);  // returns how many were added
    void addUserCmdsHaveMoveState(const UserCmds& cmds);
    void clearBeforeFrame(int32_t frame);  // including the frame itself
    std::optional<UserCmd> popFirstMove();
    void clear() { _userCmds.clear(), _first = 0; }

    UserCmd* findUserCmdWithFrame(int32_t frame);  // null if there is none
    UserCmd* firstUserCmd() { return isEmpty() ? nullptr : &_userCmds[_first]; }
    UserCmd* lastUserCmd() { return isEmpty() ? nullptr : &_userCmds.back(); }
    size_t length() const { return _userCmds.size() - _first; }
    bool isEmpty() const { return length() == 0; }
    std::span<const UserCmd> userCmds() const { return std::span(_userCmds).subspan(_first); }

private:
    std::string _name;
    std::vector<UserCmd> _userCmds;  // not a deque, which would allocate memory every few frames
    size_t _first = 0;               // index of the first command; earlier ones have been removed
    bool _warned = false;
};
