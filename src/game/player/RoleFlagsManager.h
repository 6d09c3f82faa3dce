#pragma once
#include <cstdint>

#include "runtime/base/Callback.h"

// Flags for what the player has been shown or given once. The game server stores them.
struct RoleFlagsManager {
    enum Flag : uint32_t {
        ARMY_AVATAR_SHOWED = 1,
        CUSTOM_AVATAR_SHOWED = 2,
        FREE_ENERGY_COMMING = 4,
        FREE_ENERGY_GONE = 8,
        IAP_MADE = 16,
        SHOW_UNLOCK_ACHIEVEMENT = 32,
        FREE_CHANGE_NICKNAME = 64,
        IS_SHOW_TECH_GAME_STEP = 128,
        IS_SHOW_TECH_BATTLE_TIPS = 512,
        IS_SHOW_DM_TIPS = 1024,
        IS_SHOW_VIP_TIPS = 2048,
        IS_SHOW_CHAT_GUIDE = 4096,
        IS_SHOW_GLOBLE_CLASH_TIPS = 8192,
        IS_SHOW_MARKET_TIPS = 32768,
    };

    static bool hasFlag(uint32_t flags);  // true if any of these flags is set; false without a profile
    // Also sends all flags to the game server, unless `flag` is one of the three that the server sets itself.
    static void setFlag(Flag flag, bool on = true);

    static bool is_iap_made() { return hasFlag(IAP_MADE); }
    static void setIapMade(bool made = true) { setFlag(IAP_MADE, made); }
    static void setFreeChangeNickName() { setFlag(FREE_CHANGE_NICKNAME); }
    static void setShowMarketTips() { setFlag(IS_SHOW_MARKET_TIPS); }
    static void setFirstArmyFlagsTrue() { setFlag(ARMY_AVATAR_SHOWED); }
    static void setFirstCustomFlagsTrue() { setFlag(CUSTOM_AVATAR_SHOWED); }
    static void setFreeEnergyCommingFlagsTrue();
    static void setFreeEnergyCommingFlagsFalse() { setFlag(FREE_ENERGY_COMMING, false); }
    static void setFreeEnergyGoneFlagsTrue() { setFlag(FREE_ENERGY_GONE); }
    // Gives the player the one-time free refill, and calls `then` when its dialog closes. Returns false if
    // there is none.
    static bool checkGettingFreeEnergy(Callback<> then = {});
    static void setShowUnlockShowAchievement() { setFlag(SHOW_UNLOCK_ACHIEVEMENT); }
    static void setTechGameStepFlagsTrue() { setFlag(IS_SHOW_TECH_GAME_STEP); }
    static void setVipTipsFlagsTrue() { setFlag(IS_SHOW_VIP_TIPS); }
    static void setShowChatGuide() { setFlag(IS_SHOW_CHAT_GUIDE); }
};
