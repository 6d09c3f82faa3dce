#pragma once
#include <span>
#include <string>
#include <vector>

#include "field/UserCmd.h"

// The commands of a tank that wait, the oldest first.
class UserCmds {
public:
    static constexpr size_t MAX_LEN = 4000;  // beyond it something has stalled

    explicit UserCmds(std::string name = "TEMP") : _name(std::move(name)) {}

    void addUserCmd(UserCmd cmd);
    size_t addUserCmdsAfterAndInclude(const UserCmds& cmds, int32_t frame);  // gives how many
    void addUserCmdsHaveMoveState(const UserCmds& cmds);
    void clearBeforeFrame(int32_t frame);  // up to the first one above the frame
    std::optional<UserCmd> popFirstMove();
    void clear() { _userCmds.clear(), _first = 0; }

    UserCmd* findUserCmdWithFrame(int32_t frame);  // null without one, as below
    UserCmd* firstUserCmd() { return isEmpty() ? nullptr : &_userCmds[_first]; }
    UserCmd* lastUserCmd() { return isEmpty() ? nullptr : &_userCmds.back(); }
    size_t length() const { return _userCmds.size() - _first; }
    bool isEmpty() const { return length() == 0; }
    std::span<const UserCmd> userCmds() const { return std::span(_userCmds).subspan(_first); }

private:
    std::string _name;
    std::vector<UserCmd> _userCmds;  // keeps its memory, which a deque would give up every few ticks
    size_t _first = 0;               // those before it have left
    bool _warned = false;
};
