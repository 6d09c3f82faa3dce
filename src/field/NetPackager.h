#pragma once
#include <span>

#include "field/UserCmds.h"
#include "net/messages/BattleCommandMessages.h"

struct XMO_BC_Login_BattleServer;
struct XMO_BC_PlayerRebornAck;
struct XMO_BC_PlayerStartGame;
struct XMO_BC_Pre_Login_BattleServer;

// Converts a tank's commands to and from their packed form, and builds the small messages that the client
// sends in a battle. Sends nothing itself.
class NetPackager {
public:
    using Player = XMO_BC_PlayerUserCmds_vector_player;
    using CmdByte = XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd;
    using Move = XMO_BC_PlayerUserCmds_vector_player_moveVec_moveState;

    static constexpr int32_t USER_SYNC_FRAME_INTERVAL = 6;  // every 6th command is sent with its move state

    NetPackager() = delete;

    // packMoveState() and unpackMoveState() accept any message that has the eight fields of a move state.
    template <class Record>
    static void packMoveState(Record& record, const MoveState& state) {
        record.pos_x = state.pos.x;
        record.pos_y = state.pos.y;
        record.ang = state.ang;
        record.turretAng = state.turretAng;
        record.lineVel_x = state.lineVel.x;
        record.lineVel_y = state.lineVel.y;
        record.angVel = state.angVel;
        record.turretVel = state.turretVel;
    }
    template <class Record>
    static MoveState unpackMoveState(const Record& record) {
        return {{record.pos_x, record.pos_y},
                record.ang,
                {record.lineVel_x, record.lineVel_y},
                record.angVel,
                record.turretAng,
                record.turretVel};
    }
    static void packUserMove(Move& move, const UserCmd& cmd);

    // There are three packed forms. All store the joystick's y from -32 to 31. Its x ranges from -1024 to
    // 1023 (NewBattle), from -2048 to 2047 (External), or from -32 to 31 (packUserCmd). Only NewBattle stores
    // the skill buttons. The unpacked commands have no frame or move state yet.
    static void packUserCmdNewBattle(std::span<CmdByte, 3> bytes, const UserCmd& cmd);
    static UserCmd unpackUserCmdNewBattle(std::span<const CmdByte, 3> bytes);
    static void packUserCmdExternal(std::span<CmdByte, 3> bytes, const UserCmd& cmd);
    static UserCmd unpackUserCmdExternal(std::span<const CmdByte, 3> bytes);
    static void packUserCmd(std::span<CmdByte, 2> bytes, const UserCmd& cmd);
    static UserCmd unpackUserCmd(std::span<const CmdByte, 2> bytes);

    static Ref<XMO_BC_PlayerUserCmds> packPlayerUserCmds(uint32_t playerID,
                                                         const UserCmds& cmds);  // `cmds` must not be empty
    // These two functions write into an earlier `message` or `player`, whose memory they reuse.
    static void packPlayerUserCmds(XMO_BC_PlayerUserCmds& message, uint32_t playerID, const UserCmds& cmds);
    static Player packUserCmds(uint32_t playerID, const UserCmds& cmds, Player player = {});
    // `frame` is the number of the frame after the last command, as in XMO_BC_PlayerUserCmds.
    static UserCmds unpackUserCmds(const Player& player, int32_t frame);

    static Ref<XMO_BC_FrameSync> packFrameSync(int32_t frame, int32_t lag);
    static Ref<XMO_BC_PlayerMoveCorrectAck> packPlayerMoveCorrectAck(uint32_t frame);
    static Ref<XMO_BC_PlayerRebornAck> packPlayerRebornAck(uint32_t frame);
    static Ref<XMO_BC_PlayerStartGame> packPlayerGameStart();
    static Ref<XMO_BC_Login_BattleServer> packLoginBattleServer(uint32_t roleID, uint32_t sessionID);
    static Ref<XMO_BC_Pre_Login_BattleServer> packPreLoginBattleServer(uint32_t roleID, uint32_t sessionID);
};
