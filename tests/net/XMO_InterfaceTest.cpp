/*
 * Checks the byte layout of messages against hex text written out by hand, and how packing and
 * parsing treat the size, the type word, short input and lists that are too long. Most checks pack
 * a message without size and type through fields(), which returns the bytes as text, so that a
 * mismatch can be read directly. The other tests call packetData() and parseData() themselves
 * because they examine the flags, the buffer or a cut message.
 */
#include "net/XMO_Interface.h"

#include <gtest/gtest.h>

#include "net/messages/BattleCommandMessages.h"
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleInfoMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/LoginMessages.h"
#include "runtime/base/Error.h"

namespace {

std::string hex(Span bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        constexpr char digits[] = "0123456789ABCDEF";
        // The high half of the byte comes first, followed by a space. The space after the last
        // byte is removed below.
        text.append({digits[byte >> 4], digits[byte & 15], ' '});
    }
    if (!text.empty()) text.pop_back();
    return text;
}

// Returns the bytes of the fields only, as the battle connection sends them.
std::string fields(const XMO_Interface& message) {
    Bytes bytes;
    message.packetData(bytes, false, false, false);
    return hex(bytes);
}

// Each zero brings its space in front, so the result can be appended directly to other hex text.
std::string zeros(int count) {
    std::string text;
    while (count--) text += " 00";
    return text;
}

TEST(XMO_Interface, LaysEveryTypeOutAsTheBattleServerReadsIt) {
    XMO_BC_Battlefield_JoinWar_Succeed joined;
    // Numbers are sent with the lowest byte first, so this one becomes 04 03 02 01.
    joined.battlefield_id = 0x01020304;
    joined.role_energy = 5;
    joined.role_fund = 0x1122334455667788;
    joined.role_money = 0xFFFFFFFF;
    EXPECT_EQ(fields(joined), "04 03 02 01 05 00 00 00 88 77 66 55 44 33 22 11 FF FF FF FF");

    XMO_BC_Battlefield_JoinWar_Failed failed;
    // Negative numbers are sent in two's complement: -2 becomes FE FF FF FF.
    failed.result_type = -2;
    // The length in front counts bytes, not characters: é takes two in UTF-8, so three characters
    // give 4.
    failed.error_code = "ABé";
    EXPECT_EQ(fields(failed), "FE FF FF FF 04 00 41 42 C3 A9");

    XMO_BC_PlayerReborn reborn;
    reborn.frame = 300;
    reborn.id = 7;
    reborn.pos_x = 10.5;
    reborn.pos_y = -3.25;
    reborn.ang = 0.1;  // sent as the nearest float
    reborn.isPaid = 1;
    EXPECT_EQ(fields(reborn), "2C 01 00 00 07 00 00 00 00 00 28 41 00 00 50 C0 CD CC CC 3D 01");

    // The count before a list has 16 bits in this message, and 8 bits in the next one.
    XMO_BC_BattleSpecialEvent event;
    event.subType = 14;
    event.rewards = {{1, 50}, {2, 10}};
    EXPECT_EQ(fields(event),
              "00 00 00 00 00 00 00 00 00 00 00 00 0E 00 00 00 00 00 00 00 "
              "02 00 01 00 00 00 32 00 00 00 02 00 00 00 0A 00 00 00");

    XMO_BC_PlayerUserCmds commands;
    commands.frame = 0x10006;  // only the low 16 bits are sent
    commands.vector.resize(2);
    commands.vector[0].id = 5;
    commands.vector[0].cmdType = 255;
    // Lists inside a list have their own counts: 03 stands before these three bytes, and a 00
    // after them is the count of the empty moveVec.
    commands.vector[0].cmdVec = {{0xF4}, {0x03}, {0xF6}};
    commands.vector[1].moveVec.resize(1);
    commands.vector[1].moveVec[0].frame = 5;
    commands.vector[1].moveVec[0].turretVel = 0.5;
    EXPECT_EQ(fields(commands),
              "06 00 02 05 00 FF 03 F4 03 F6 00 00 00 00 00 01 05 00" + zeros(28) + " 00 00 00 3F");

    // A nested message has no type word.
    XMO_BC_StaticPlayerInfo player;
    player.show_infos.resize(1);
    player.show_infos[0].type = 4;
    const std::string bytes = fields(player);
    // The text has three characters per byte, less the last space: 118 bytes give 353. The nested
    // entry accounts for 8 of these bytes, and its count 01 00 is among the other 110.
    EXPECT_EQ(bytes.size(), (110u + 8) * 3 - 1);
    EXPECT_TRUE(bytes.ends_with("01 00 04 00 00 00 00 00 00 00"));

    EXPECT_EQ(fields(XMO_BC_Quit()), "");
    XMO_Login lobby;
    lobby.account_name = "x";
    EXPECT_EQ(fields(lobby), "");  // only battle messages have this format
}

TEST(XMO_Interface, PutsSizeAndTypeInFrontWhereAsked) {
    XMO_BC_Login_BattleServer login;
    login.role_id = 1;
    login.session_id = 2;
    Bytes bytes{9};
    // The flags ask for the size, for the type, and for clearing the buffer first. Without
    // clearing, the 09 stays in front. The size 0C counts itself: 2 bytes of size, 2 of type and 8
    // of fields make 12.
    login.packetData(bytes, true, true, false);
    EXPECT_EQ(hex(bytes), "09 0C 00 7B 00 01 00 00 00 02 00 00 00");
    // By default the type is written and the old content is replaced.
    login.packetData(bytes, false);
    EXPECT_EQ(hex(bytes), "7B 00 01 00 00 00 02 00 00 00");

    XMO_BC_Login_BattleServer read;
    EXPECT_EQ(read.parseData(bytes, 0, false, true), bytes.size());
    EXPECT_EQ(show(read), show(login));
}

TEST(XMO_Interface, KeepsWhatAShortMessageHolds) {
    XMO_BC_BattleSpecialEvent event;
    event.id = 3;
    event.rewards = {{1, 50}, {2, 10}};
    Bytes bytes;
    event.packetData(bytes, false, false, false);
    // The cuts fall at chosen places: 21 ends inside the count, which takes bytes 20 and 21, so no
    // entry appears. 22 holds the count 2 but no entry, and reading stops after one entry of
    // zeros. 28 ends inside the first value, which stays 0 rather than half read.
    const struct {
        size_t size;
        uint32_t id;
        std::vector<std::pair<uint32_t, uint32_t>> rewards;
    } cases[] = {{7, 0, {}},  // ends within the id
                 {21, 3, {}},
                 {22, 3, {{0, 0}}},
                 {28, 3, {{1, 0}}},
                 {30, 3, {{1, 50}, {0, 0}}},
                 {38, 3, {{1, 50}, {2, 10}}}};
    for (const auto& [size, id, rewards] : cases) {
        XMO_BC_BattleSpecialEvent read;
        read.parseData(Span(bytes).first(size), 0, false, false);
        EXPECT_EQ(read.id, id) << size;
        ASSERT_EQ(read.rewards.size(), rewards.size()) << size;
        for (size_t i = 0; i < rewards.size(); ++i) {
            EXPECT_EQ(std::pair(read.rewards[i].reward_type, read.rewards[i].reward_value), rewards[i])
                << size;
        }
    }
}

TEST(XMO_Interface, RefusesAListThatItsCountCannotExpress) {
    XMO_BC_DynamicGameInfo info;
    // 256 entries are one more than a count of 8 bits can express.
    info.infos.resize(256);
    Bytes bytes{1, 2};
    EXPECT_THROW(info.packetData(bytes), Error);
    // A refused message must leave the caller's buffer as it was, although a successful call would
    // have replaced its content.
    EXPECT_EQ(bytes, (Bytes{1, 2}));
}

}  // namespace
