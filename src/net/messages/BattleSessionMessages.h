#pragma once
#include "net/XMO_Interface.h"

// Sent as soon as the connection is open; the login itself follows when everything is loaded.
BATTLE_MESSAGE(XMO_BC_Pre_Login_BattleServer,
    (u32, role_id),
    (u32, session_id));

BATTLE_MESSAGE(XMO_BC_Login_BattleServer,
    (u32, role_id),
    (u32, session_id));

// The client is ready to fight.
BATTLE_MESSAGE(XMO_BC_PlayerStartGame);

// Map and players are complete.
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

// Ignored: the client ends the battle by its own rules.
BATTLE_MESSAGE(XMO_BC_GameOver, (u32, frame));

// No enemy is left.
BATTLE_MESSAGE(XMO_BC_Battlefield_Clash_Finish);

// The dead player pays to be back at once.
BATTLE_MESSAGE(XMO_BC_RebornPay);

BATTLE_MESSAGE(XMO_BC_PlayerRebornAck, (u32, frame));  // the local frame plus 1

// The player leaves.
BATTLE_MESSAGE(XMO_BC_Quit);

// Keeps either connection alive.
BATTLE_MESSAGE(XMO_Ping,
    (u32, session),  // the connection's id
    (u32, ping_id));

BATTLE_MESSAGE(XMO_Pong, (u32, ping_id));
