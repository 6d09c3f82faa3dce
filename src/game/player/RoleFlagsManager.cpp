/*
 * Reads and changes the flag bits in the player's profile, sends them to the game server, and uses
 * two of them to give the free refill only once.
 */
#include "game/player/RoleFlagsManager.h"

#include "game/player/Fuel.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"

namespace {

XMO_Attribute_Info_200* profile() {
    return PlayerProfile::instance() ? me().xAttributeInfo().get() : nullptr;
}

}  // namespace

// False if no profile has been loaded.
bool RoleFlagsManager::hasFlag(uint32_t flags) { return profile() && profile()->role_flags & flags; }

void RoleFlagsManager::setFlag(Flag flag, bool on) {
    if (!profile()) return;
    uint32_t& word = profile()->role_flags;
    // With flags 1 and 4 set the word is 5, and clearing 4 leaves 1.
    word = on ? word | flag : word & ~flag;
    if (flag & (IAP_MADE | FREE_CHANGE_NICKNAME | IS_SHOW_MARKET_TIPS)) return;
    // Sends the whole word, not just the changed bit.
    ops::post(XMO_Update_Flags({.flags = word}));
}

void RoleFlagsManager::setFreeEnergyCommingFlagsTrue() {
    setFlag(FREE_ENERGY_COMMING);
    SoundController::play("energy_fill");
}

bool RoleFlagsManager::checkGettingFreeEnergy(Callback<> then) {
    if (hasFlag(FREE_ENERGY_GONE) || !hasFlag(FREE_ENERGY_COMMING)) return false;
    views().createDialog("NOTIFICATION_ERERGY_FULL", DialogModes::ALERT_MODE,
                         "NOTIFICATION_ERERGY_FULL_TITLE",
                         LTString("NOTIFICATION_ERERGY_FULL") + "\n" + LTString("FREE_ENERGY_GIFT"),
                         {.style = DialogModes::STYLE_NONE, .callback1 = std::move(then)});
    if (fuel().energyPrice) me().setEnergy(fuel().energyPrice->energy_max);
    // GONE is set before COMMING is cleared (4, 12, 8), so no state in between lacks both.
    setFreeEnergyGoneFlagsTrue();
    setFreeEnergyCommingFlagsFalse();
    return true;
}
