#pragma once
#include <deque>
#include <string>

#include "net/UserCmd.h"

// The commands of a tank that wait, the oldest first.
class UserCmds {
public:
    static constexpr size_t MAX_LEN = 4000;  // beyond it something has stalled

    explicit UserCmds(std::string name = "TEMP") : _name(std::move(name)) {}

    void addUserCmd(UserCmd cmd);
    void addUserCmds(const UserCmds& cmds);
    size_t addUserCmdsAfterAndInclude(const UserCmds& cmds, int32_t frame);  // gives how many
    void addUserCmdsHaveMoveState(const UserCmds& cmds);
    void clearBeforeFrame(int32_t frame);  // up to the first one above the frame
    std::optional<UserCmd> popFirstMove();
    void clear() { _userCmds.clear(); }

    UserCmd* findUserCmdWithFrame(int32_t frame);  // null without one, as below
    UserCmd* firstUserCmd() { return isEmpty() ? nullptr : &_userCmds.front(); }
    UserCmd* lastUserCmd() { return isEmpty() ? nullptr : &_userCmds.back(); }
    size_t length() const { return _userCmds.size(); }
    bool isEmpty() const { return _userCmds.empty(); }
    const std::deque<UserCmd>& userCmds() const { return _userCmds; }

private:
    std::string _name;
    std::deque<UserCmd> _userCmds;
    bool _warned = false;
};
