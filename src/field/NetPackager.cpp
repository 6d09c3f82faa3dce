/*
 * Packs a tank's commands into bits and restores them. A Form describes each layout, and pack()
 * and unpack() both follow it, so the two directions can't drift apart. On the way out,
 * packPlayerUserCmds() wraps the result of packUserCmds(), which writes three bytes for each
 * command and adds a move state at fixed frame intervals. On the way back, unpackUserCmds() picks
 * a form for each command, recounts the frame numbers and then attaches the move states by frame.
 */
#include "field/NetPackager.h"

#include <algorithm>
#include <array>

#include "net/messages/BattleSessionMessages.h"
#include "shell/QXUtility.h"

namespace {

using CmdByte = NetPackager::CmdByte;

// The layout of a packed command. From the lowest bit: the joystick's x and y, with an offset that makes them
// non-negative, then the buttons.
struct Form {
    // `bytes` must have room for xBits + YBits + buttons: 11 + 6 + 7 = 24 bits for NewBattle, 22
    // for External and 16 for Default.
    size_t bytes;
    int xBits, buttons;
};
constexpr Form NewBattle{3, 11, 7}, External{3, 12, 4}, Default{2, 6, 4};
constexpr int YBits = 6;
// The position in this array is the button's bit position, and a form with four buttons stores the
// first four. Reordering it changes the packed format for both directions.
constexpr std::array Buttons{&UserCmd::fireButton,  &UserCmd::mineButton,   &UserCmd::n2oButton,
                             &UserCmd::scopeMode,   &UserCmd::skillButton1, &UserCmd::skillButton2,
                             &UserCmd::skillButton3};

uint32_t packStick(int32_t value, int bits) {
    // Example with 6 bits: `half` is 32, so -32 to 31 becomes 0 to 63. A value of 40 is clamped to
    // 31 and stored as 63, so it can't spill into the next field.
    const int32_t half = 1 << (bits - 1);
    return static_cast<uint32_t>(std::clamp(value, -half, half - 1) + half);
}
int32_t unpackStick(uint32_t value, int bits) {
    // The mask drops the fields above this one, so callers only need to shift the value down.
    return static_cast<int32_t>(value & ((1u << bits) - 1)) - (1 << (bits - 1));
}

void pack(Form form, std::span<CmdByte> bytes, const UserCmd& cmd) {
    uint32_t value = packStick(cmd.joystickX, form.xBits) | packStick(cmd.joystickY, YBits) << form.xBits;
    for (int i = 0; i < form.buttons; ++i) {
        value |= static_cast<uint32_t>(cmd.*Buttons[i]) << (form.xBits + YBits + i);
    }
    // The lowest byte comes first. Example: a NewBattle command with a centred stick and no
    // buttons is 1024 + (32 << 11) = 0x10400, stored as 00, 04, 01.
    for (size_t i = 0; i < bytes.size(); ++i) bytes[i].cmdByte = value >> 8 * i & 0xFF;
}

UserCmd unpack(Form form, std::span<const CmdByte> bytes) {
    uint32_t value = 0;
    for (size_t i = 0; i < bytes.size(); ++i) value |= bytes[i].cmdByte << 8 * i;
    UserCmd cmd;
    cmd.joystickX = unpackStick(value, form.xBits);
    cmd.joystickY = unpackStick(value >> form.xBits, YBits);
    for (int i = 0; i < form.buttons; ++i) cmd.*Buttons[i] = value >> (form.xBits + YBits + i) & 1;
    return cmd;
}

}  // namespace

void NetPackager::packUserCmdNewBattle(std::span<CmdByte, 3> bytes, const UserCmd& cmd) {
    pack(NewBattle, bytes, cmd);
}
UserCmd NetPackager::unpackUserCmdNewBattle(std::span<const CmdByte, 3> bytes) {
    return unpack(NewBattle, bytes);
}
void NetPackager::packUserCmdExternal(std::span<CmdByte, 3> bytes, const UserCmd& cmd) {
    pack(External, bytes, cmd);
}
UserCmd NetPackager::unpackUserCmdExternal(std::span<const CmdByte, 3> bytes) {
    return unpack(External, bytes);
}
void NetPackager::packUserCmd(std::span<CmdByte, 2> bytes, const UserCmd& cmd) { pack(Default, bytes, cmd); }
UserCmd NetPackager::unpackUserCmd(std::span<const CmdByte, 2> bytes) { return unpack(Default, bytes); }

void NetPackager::packUserMove(Move& move, const UserCmd& cmd) {
    move.frame = static_cast<uint32_t>(cmd.frame);
    // value() throws if the command has no move state, so callers must check first.
    packMoveState(move, cmd.moveState.value());
}

Ref<XMO_BC_PlayerUserCmds> NetPackager::packPlayerUserCmds(uint32_t playerID, const UserCmds& cmds) {
    auto message = make<XMO_BC_PlayerUserCmds>();
    packPlayerUserCmds(*message, playerID, cmds);
    return message;
}

void NetPackager::packPlayerUserCmds(XMO_BC_PlayerUserCmds& message, uint32_t playerID,
                                     const UserCmds& cmds) {
    // back() needs at least one command. For commands 10 to 12 the message's frame is 13, from
    // which unpackUserCmds() counts back to 10.
    message.frame = static_cast<uint32_t>(cmds.userCmds().back().frame + 1);
    message.vector.resize(1);
    // Moving the old player in and the new one out keeps the capacity of its vectors.
    message.vector[0] = packUserCmds(playerID, cmds, std::move(message.vector[0]));
}

NetPackager::Player NetPackager::packUserCmds(uint32_t playerID, const UserCmds& cmds, Player player) {
    // Move states are appended below, so old ones must go first. The command bytes are resized and
    // overwritten instead.
    player.moveVec.clear();
    player.id = playerID;
    player.cmdType = UserCmd::CMD_TYPE_NEWBATTLE;
    player.cmdVec.resize(3 * cmds.length());
    // Taken after the resize, which may move the bytes.
    CmdByte* bytes = player.cmdVec.data();
    for (const UserCmd& cmd : cmds.userCmds()) {
        packUserCmdNewBattle(std::span<CmdByte, 3>(bytes, 3), cmd);
        bytes += 3;
        if (!cmd.moveState) QXUtility::Assert(false, "[NetPackager][packUserCmds] uc.moveState is NULL.");
        // With an interval of 6, frames 5, 11 and 17 carry a move state. The first condition keeps
        // packUserMove() from throwing.
        if (cmd.moveState && (cmd.frame + 1) % USER_SYNC_FRAME_INTERVAL == 0) {
            packUserMove(player.moveVec.emplace_back(), cmd);
        }
    }
    return player;
}

UserCmds NetPackager::unpackUserCmds(const Player& player, int32_t frame) {
    std::vector<UserCmd> list;
    std::span<const CmdByte> bytes = player.cmdVec;
    const auto nextForm = [&] {
        if (player.cmdType == UserCmd::CMD_TYPE_NEWBATTLE) return NewBattle;
        // The type has one bit for each of the first eight commands; later ones can't have the External form.
        const bool external = list.size() < 8 && player.cmdType >> list.size() & UserCmd::CMD_TYPE_EXTERNAL;
        return external ? External : Default;
    };
    // The form depends on how many commands are already in `list`, so it is chosen again after
    // each push_back(). Bytes too few for a whole command are ignored: in the Default form, 5
    // bytes give two commands.
    for (Form form = nextForm(); bytes.size() >= form.bytes; form = nextForm()) {
        list.push_back(unpack(form, bytes.first(form.bytes)));
        bytes = bytes.subspan(form.bytes);
    }
    UserCmds cmds;
    int32_t next = frame - static_cast<int32_t>(list.size());
    for (UserCmd& cmd : list) {
        cmd.frame = next++;
        cmds.addUserCmd(cmd);
    }
    for (const Move& move : player.moveVec) {
        // The lookup needs the frame numbers assigned above. A move state whose frame matches no
        // command is dropped.
        UserCmd* cmd = cmds.findUserCmdWithFrame(static_cast<int32_t>(move.frame));
        if (cmd) cmd->moveState = unpackMoveState(move);
    }
    return cmds;
}

Ref<XMO_BC_FrameSync> NetPackager::packFrameSync(int32_t frame, int32_t lag) {
    // Without the clamp, a lag of -1 would become 4294967295 when made unsigned.
    return make<XMO_BC_FrameSync>(
        {.lag = static_cast<uint32_t>(std::max(lag, 0)), .frame = static_cast<uint32_t>(frame)});
}

Ref<XMO_BC_PlayerMoveCorrectAck> NetPackager::packPlayerMoveCorrectAck(uint32_t frame) {
    return make<XMO_BC_PlayerMoveCorrectAck>({.frame = frame});
}

Ref<XMO_BC_PlayerRebornAck> NetPackager::packPlayerRebornAck(uint32_t frame) {
    return make<XMO_BC_PlayerRebornAck>({.frame = frame});
}

Ref<XMO_BC_PlayerStartGame> NetPackager::packPlayerGameStart() { return make<XMO_BC_PlayerStartGame>(); }

Ref<XMO_BC_Login_BattleServer> NetPackager::packLoginBattleServer(uint32_t roleID, uint32_t sessionID) {
    return make<XMO_BC_Login_BattleServer>({.role_id = roleID, .session_id = sessionID});
}

Ref<XMO_BC_Pre_Login_BattleServer> NetPackager::packPreLoginBattleServer(uint32_t roleID,
                                                                         uint32_t sessionID) {
    return make<XMO_BC_Pre_Login_BattleServer>({.role_id = roleID, .session_id = sessionID});
}
