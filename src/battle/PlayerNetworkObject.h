/*
 * Declares the static functions that apply the server's messages about a tank. The struct holds no
 * data: a function gets the tank as a mutable reference and the message as a read-only one, so the
 * caller has to find the tank before it calls.
 */
#pragma once
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleInfoMessages.h"
#include "net/messages/BattleSkillMessages.h"

namespace battle {
class Player;
}

// Handlers for the server's messages about a single tank.
struct PlayerNetworkObject {
    using Player = battle::Player;

    static void enter(Player& tank, const XMO_BC_DynamicPlayerInfo& info);
    // Takes the same message type as gettingShotHandler(), but the tank that fired instead of the
    // tank that was hit. Both are plain Player references, so the compiler won't notice if they
    // are swapped.
    static void gettingShotHitRedPoint(Player& shooter, const XMO_BC_PlayerGettingShot& hit);
    static void gettingShotHandler(Player& victim, const XMO_BC_PlayerGettingShot& hit);
    static void rebornHandler(Player& tank, const XMO_BC_PlayerReborn& birth);
    static void effectHandler(Player& tank, const XMO_BC_PlayerEffect& effect);
    static void itemHandler(Player& tank, const XMO_BC_PlayerItem& item);
    static void rewardHandler(Player& tank, const XMO_BC_PlayerReward& reward);
    static void resourceHandler(Player& tank, const XMO_BC_PlayerResourceInfo& gain);
    static void battleResourceHandler(Player& tank, const XMO_BC_BattleResourceEvent& gain);
    static void specialEventHandler(Player& tank, const XMO_BC_BattleSpecialEvent& event);
    static void explosionHandler(Player& shooter, const XMO_BC_Explosion& explosion);
    static void dismissHandler(Player& tank, const XMO_BC_PlayerDismiss&);
    static void skillTriggedHandler(Player& tank, const XMO_BC_SkillTrigged& skill);
    static void skillOverHandler(Player& tank, const XMO_BC_Skill_Over& skill);
};
