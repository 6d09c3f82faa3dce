#pragma once
#include "net/XMO_Interface.h"

// Sent as soon as the connection is open. XMO_BC_Login_BattleServer follows when the battle is loaded.
BATTLE_MESSAGE(XMO_BC_Pre_Login_BattleServer,
    (u32, role_id),
    (u32, session_id));

BATTLE_MESSAGE(XMO_BC_Login_BattleServer,
    (u32, role_id),
    (u32, session_id));

// The client is ready, and the player's tank may enter the battle.
BATTLE_MESSAGE(XMO_BC_PlayerStartGame);

// The server has sent all information about the map and the players.
BATTLE_MESSAGE(XMO_BC_StaticGameInfoOver);

BATTLE_MESSAGE(XMO_BC_Battlefield_JoinWar_Succeed,
    (u32, battlefield_id),
    (u32, role_energy),
    (u64, role_fund),
    (u32, role_money));

BATTLE_MESSAGE(XMO_BC_Battlefield_JoinWar_Failed,
    (i32, result_type),
    (text, error_code));  // a localisation key

// The server ends the player's battle.
BATTLE_MESSAGE(XMO_BC_Disconnected, (text, failed_description));  // a localisation key

// Ignored: the client itself determines the end of the battle.
BATTLE_MESSAGE(XMO_BC_GameOver, (u32, frame));

// No enemy is left, so the battle ends.
BATTLE_MESSAGE(XMO_BC_Battlefield_Clash_Finish);

// The player of a destroyed tank pays to return at once.
BATTLE_MESSAGE(XMO_BC_RebornPay);

// Sent when the player's own tank has returned to the field. `frame` is the client's local frame plus 1.
BATTLE_MESSAGE(XMO_BC_PlayerRebornAck, (u32, frame));

// The player leaves the battle.
BATTLE_MESSAGE(XMO_BC_Quit);

// Sent by either side when the connection is idle; the other side answers with XMO_Pong.
BATTLE_MESSAGE(XMO_Ping,
    (u32, session),  // the connection's id
    (u32, ping_id));

BATTLE_MESSAGE(XMO_Pong, (u32, ping_id));
