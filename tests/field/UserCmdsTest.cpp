/*
 * Checks how a queue of commands is filled from other queues and emptied from its front, following
 * the frame numbers it holds.
 */
#include "field/UserCmds.h"

#include <gtest/gtest.h>

namespace {

std::string frames(const UserCmds& cmds) {
    std::string text;
    for (const UserCmd& cmd : cmds.userCmds()) text += std::to_string(cmd.frame) + " ";
    return text;
}

UserCmds from(int32_t first, int32_t last) {
    UserCmds cmds;
    for (int32_t frame = first; frame <= last; ++frame) {
        UserCmd cmd;
        cmd.frame = frame;
        // Gives a move state to frames 5, 11, 17 and so on.
        if (frame % 6 == 5) cmd.moveState.emplace();
        cmds.addUserCmd(cmd);
    }
    return cmds;
}

TEST(UserCmds, TakeInWhatIsStillToComeAndGiveUpWhatIsPast) {
    UserCmds waiting = from(3, 5);
    // Frames 3 to 5 of the other queue are passed over, so they do not appear twice.
    EXPECT_EQ(waiting.addUserCmdsAfterAndInclude(from(3, 8), 6), 3u);
    EXPECT_EQ(frames(waiting), "3 4 5 6 7 8 ");
    EXPECT_EQ(waiting.popFirstMove()->frame, 3);
    waiting.clearBeforeFrame(5);  // removes frame 5 as well
    EXPECT_EQ(frames(waiting), "6 7 8 ");
    // Of frames 9 to 17, just 11 and 17 have a move state.
    waiting.addUserCmdsHaveMoveState(from(9, 17));
    EXPECT_EQ(frames(waiting), "6 7 8 11 17 ");
    waiting.clearBeforeFrame(99);
    EXPECT_EQ(waiting.popFirstMove(), std::nullopt);
    EXPECT_EQ(waiting.firstUserCmd(), nullptr);
}

}  // namespace
