#pragma once
#include "net/XMO_Interface.h"

BATTLE_MESSAGE(XMO_BC_Pre_Login_BattleServer,
    (u32, role_id),
    (u32, session_id));

BATTLE_MESSAGE(XMO_BC_Login_BattleServer,
    (u32, role_id),
    (u32, session_id));

BATTLE_MESSAGE(XMO_BC_PlayerStartGame);
BATTLE_MESSAGE(XMO_BC_StaticGameInfoOver);

BATTLE_MESSAGE(XMO_BC_Battlefield_JoinWar_Succeed,
    (u32, battlefield_id),
    (u32, role_energy),
    (u64, role_fund),
    (u32, role_money));

BATTLE_MESSAGE(XMO_BC_Battlefield_JoinWar_Failed,
    (i32, result_type),
    (text, error_code));

BATTLE_MESSAGE(XMO_BC_Disconnected, (text, failed_description));
BATTLE_MESSAGE(XMO_BC_GameOver, (u32, frame));
BATTLE_MESSAGE(XMO_BC_Battlefield_Clash_Finish);
BATTLE_MESSAGE(XMO_BC_RebornPay);
BATTLE_MESSAGE(XMO_BC_PlayerRebornAck, (u32, frame));
BATTLE_MESSAGE(XMO_BC_Quit);

BATTLE_MESSAGE(XMO_Ping,
    (u32, session),
    (u32, ping_id));

BATTLE_MESSAGE(XMO_Pong, (u32, ping_id));
