/*
 * Checks the byte forms of joystick commands and of the messages that carry them. Commands are
 * packed into two or three bytes, compared with bytes written out by hand, and unpacked again to
 * show that nothing is lost. Whole messages add move states, and the type stored with a player's
 * bytes decides how they are split into commands.
 */
#include "field/NetPackager.h"

#include <gtest/gtest.h>

namespace {

using CmdByte = NetPackager::CmdByte;

std::vector<CmdByte> cmdBytes(std::initializer_list<uint32_t> values) {
    std::vector<CmdByte> bytes;
    for (const uint32_t value : values) bytes.push_back({value});
    return bytes;
}

std::vector<uint32_t> numbers(std::span<const CmdByte> bytes) {
    std::vector<uint32_t> numbers;
    for (const CmdByte byte : bytes) numbers.push_back(byte.cmdByte);
    return numbers;
}

// Builds a command in which one flag sets all six buttons other than fire.
UserCmd stick(int32_t x, int32_t y, bool fire = false, bool others = false) {
    UserCmd cmd;
    cmd.setJoystickState(x, y, fire, others, others, others, others, others, others);
    return cmd;
}

void expectEqual(const UserCmd& a, const UserCmd& b) {
    EXPECT_EQ(std::tie(a.joystickX, a.joystickY, a.fireButton, a.mineButton, a.n2oButton, a.scopeMode,
                       a.skillButton1, a.skillButton2, a.skillButton3),
              std::tie(b.joystickX, b.joystickY, b.fireButton, b.mineButton, b.n2oButton, b.scopeMode,
                       b.skillButton1, b.skillButton2, b.skillButton3));
}

TEST(NetPackager, PacksACommandIntoThreeBytes) {
    // The bytes form one number, lowest byte first: 11 bits of x + 1024, 6 bits of y + 32, then
    // fire and the six other buttons. For (-1000, 30) with fire this is 24 + (62 << 11) + (1 <<
    // 17) = 0x03F018, sent as 18 F0 03.
    const std::pair<UserCmd, std::vector<uint32_t>> cases[] = {
        {stick(-1000, 30, true), {0x18, 0xF0, 0x03}},
        {stick(0, 0), {0x00, 0x04, 0x01}},
        {stick(1023, 31, true, true), {0xFF, 0xFF, 0xFF}},
        {stick(-1024, -32), {0x00, 0x00, 0x00}}};
    for (const auto& [cmd, expected] : cases) {
        std::array<CmdByte, 3> bytes;
        NetPackager::packUserCmdNewBattle(bytes, cmd);
        EXPECT_EQ(numbers(bytes), expected);
        expectEqual(NetPackager::unpackUserCmdNewBattle(bytes), cmd);
    }
}

TEST(NetPackager, KnowsTheOlderForms) {
    std::array<CmdByte, 3> three;
    NetPackager::packUserCmdExternal(three, stick(-2000, 30, true));
    // Here x takes 12 bits and is offset by 2048: 48 + (62 << 12) + (1 << 18) = 0x07E030.
    EXPECT_EQ(numbers(three), (std::vector<uint32_t>{0x30, 0xE0, 0x07}));
    expectEqual(NetPackager::unpackUserCmdExternal(three), stick(-2000, 30, true));

    std::array<CmdByte, 2> two;
    NetPackager::packUserCmd(two, stick(-30, 30, true));
    // Here x takes 6 bits and is offset by 32: 2 + (62 << 6) + (1 << 12) = 0x1F82.
    EXPECT_EQ(numbers(two), (std::vector<uint32_t>{0x82, 0x1F}));
    expectEqual(NetPackager::unpackUserCmd(two), stick(-30, 30, true));
}

TEST(NetPackager, SendsTheMoveStateOfEverySixthFrame) {
    UserCmds cmds;
    for (int32_t frame = 3; frame <= 5; ++frame) {
        UserCmd cmd = stick(frame == 4 ? -10 : 0, frame == 5 ? 0 : 30, frame == 3);
        cmd.frame = frame;
        // All three commands get a move state, but just the one of frame 5 is written to the
        // message.
        cmd.createMoveState();
        cmd.moveState->pos = {10.5, -3.25};
        cmd.moveState->ang = 0.5;
        cmds.addUserCmd(cmd);
    }
    const auto message = NetPackager::packPlayerUserCmds(5, cmds);
    // After 0xFF and the count 9 come three bytes for each command. The position and angle follow
    // as floats, lowest byte first, so 10.5, which is 0x41280000, appears as 00 00 28 41.
    Bytes bytes, expected{6, 0, 1, 5, 0, 0xFF, 9,    0, 0xF4, 3,    0xF6, 0xF3, 1, 0, 4,   1,
                          1, 5, 0, 0, 0, 0x28, 0x41, 0, 0,    0x50, 0xC0, 0,    0, 0, 0x3F};
    // The rest of the message is zeros.
    expected.resize(51);
    message->packetData(bytes, false, false, false);
    EXPECT_EQ(bytes, expected);

    // Given 6, one past the last frame, the first of the three commands gets its frame number 3
    // back.
    UserCmds read = NetPackager::unpackUserCmds(message->vector[0], 6);
    ASSERT_EQ(read.length(), 3u);
    EXPECT_EQ(read.firstUserCmd()->frame, 3);
    EXPECT_FALSE(read.firstUserCmd()->moveState);
    ASSERT_TRUE(read.lastUserCmd()->moveState);
    EXPECT_EQ(read.lastUserCmd()->moveState->pos, glm::dvec2(10.5, -3.25));
}

TEST(NetPackager, TellsTheFormsOfReceivedCommandsByTheirType) {
    // Holds a two-byte, a three-byte and another two-byte command, so a fixed size would misread
    // it.
    const std::vector<CmdByte> older = cmdBytes({0x82, 0x1F, 0x30, 0xE0, 0x07, 0x82, 0x1F});
    // Ends with an incomplete command, which is ignored.
    const std::vector<CmdByte> fresh = cmdBytes({0x18, 0xF0, 0x03, 0x00, 0x04, 0x01, 0x18, 0xF0});
    const struct {
        uint32_t type;
        std::vector<CmdByte> bytes;
        std::vector<int32_t> sticks;
    } cases[] = {{2, older, {-30, -2000, -30}}, {255, fresh, {-1000, 0}}};
    for (const auto& [type, bytes, sticks] : cases) {
        NetPackager::Player player;
        player.cmdType = type;
        player.cmdVec = bytes;
        std::vector<int32_t> read;
        const UserCmds cmds = NetPackager::unpackUserCmds(player, 9);
        for (const UserCmd& cmd : cmds.userCmds()) read.push_back(cmd.joystickX);
        EXPECT_EQ(read, sticks);
    }
}

}  // namespace
