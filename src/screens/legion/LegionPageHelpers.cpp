/*
 * Supplies the page height, adviser texts and land colour that the legion's pages share. Values
 * come from the window, server settings, profile and legion at each call, so a later call can give
 * a different result.
 */
#include "screens/legion/LegionPageHelpers.h"

#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/AvatarUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIWindow.h"

uint32_t legionPageHeight() { return static_cast<uint32_t>(uiWindow().windowSize().y) - 170; }

LTPieces advice(const std::string& key, const LTValues& values) {
    return LT(LTString(key), "Avatar", "COLOR_LIGHTKHAKI", values);
}

// Stays silent if the joining bonus was already received, if founding is set to `Never`, or if the
// player's rank suffices.
void showFirstJoinArmyAvatar(const std::string& key) {
    const auto& profile = *me().xAttributeInfo();
    const uint32_t rank = Configuration::serverSetting.create_army_rank_level;
    if (profile.has_join_army_bonus || rank == ServerSetting::Never || profile.rank_level >= rank) return;
    advise(key, advice(key, firstLegionValues()), AvatarUI::NORMAL_MODE);
}

LTValues firstLegionValues() {
    const ServerSetting& setting = Configuration::serverSetting;
    const std::string rank = LTString("RANK_" + std::to_string(setting.create_army_rank_level));
    return {{"diamond", {setting.first_army_diamond, "number.diamond"}},
            {"rank", {rank, "Avatar", LTOptions{"COLOR_LIGHTYELLOW"}}}};
}

// Falls back to 1 both without a legion and for a legion without a colour.
uint32_t ownLandColor() {
    const auto& info = corps().info;
    return info && info->army_color ? info->army_color->id : 1;
}
