/*
 * Answers the loading screen from the state that BattleManager has at each call, and returns
 * nothing while there is no manager.
 */
#include "screens/matching/NextBattle.h"

#include "game/matching/BattleManager.h"
#include "net/messages/SeasonMessages.h"
#include "screens/results/ShowVSUI.h"

std::optional<uint32_t> NextBattle::battle_type() const {
    const auto* battles = BattleManager::instance();
    if (!battles || !battles->battleServerInfo) return {};
    return battles->battleServerInfo->battle_type;
}

Ref<UIView> NextBattle::takeVS() {
    auto* battles = BattleManager::instance();
    if (!battles || !battles->needShowFightInfo ||
        battles->legionArenaFightInfo->battle_type != BATTLE_TYPE::LEGION_VS_LEGION_TYPE)
        return nullptr;
    // Clearing the flag hands the view out once: further calls return null until it is set again.
    battles->needShowFightInfo = false;
    return make<ShowVSUI>(battles->legionArenaFightInfo);
}
