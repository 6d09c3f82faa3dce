// The pages whose entering needs the managers, and the lobby's small services.
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TechManager.h"
#include "game/player/BattleResults.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/rankings/TopListManager.h"
#include "lobby/Lobby.h"
#include "net/messages/PurchaseMessages.h"
#include "ui/core/UIViewManager.h"

// --- Pages ---

void ExhibitionUI::enterMainUI() {
    Lobby(*this).enterPage(MainPage);
    // `std::exchange` clears the flag while reading it, so the season list is requested on the
    // next entry only and not on each return to the main page.
    if (std::exchange(lobbyMemory().needSendMainSeasonList, false)) TopListManager::requestMainSeasonList();
}

// A null argument keeps the result stored earlier. A new one is stored before the page is loaded,
// so that the page can find it there.
void ExhibitionUI::loadGameResultFrameUI(Ref<GameResultInfo> gameResultInfo) {
    if (gameResultInfo) battleResults().gameResultInfo = std::move(gameResultInfo);
    Lobby(*this).load(GameResultPage);
}

void ExhibitionUI::enterGameResultFrameUI(Ref<GameResultInfo> gameResultInfo) {
    if (gameResultInfo) battleResults().gameResultInfo = std::move(gameResultInfo);
    Lobby(*this).enterPage(GameResultPage);
}

void ExhibitionUI::enterMyShowRoomUI(uint32_t mode) {
    // Both remembered selections are dropped before the page is entered. With the lobby's own one
    // empty, `upgradeButtonNumber` works out its answer afresh.
    prevSelected.reset();
    GarageManager::instance()->prevSelected.reset();
    Lobby(*this).enterPage(MyShowRoomPage, mode);
}

void ExhibitionUI::enterStoreUI(uint32_t mode, Id sub_model_id) {
    constexpr uint32_t SpecialTab = 1;
    // Every mode except 1 opens the store at once. Mode 1 does so too if `isSendGetCanBuyTechPart`
    // returns false; otherwise the request below has to answer first.
    if (mode != SpecialTab || !TechManager::isSendGetCanBuyTechPart())
        return enterStoreSpecialUI(mode, sub_model_id);
    // The lambda copies `mode` and `sub_model_id`, because this call has returned by the time a
    // reply from the server can run it.
    TechManager::instance()->requestCanBuyTechPart(
        {this, [=, this] { enterStoreSpecialUI(mode, sub_model_id); }});
}

void Lobby::placeTab(std::string_view name, UIView& tab) {
    _ui.showExclamationButton();
    _ui.addWorldToScene(true);
    // The cast to a reference throws `std::bad_cast` if the view isn't also a `Page`, so only such
    // views may be passed as tabs.
    Page& steps = dynamic_cast<Page&>(tab);
    // A tab that already has a parent skips `beforePlace` and isn't added again, but the panels,
    // the bar and `afterPlace` below are still brought up to date.
    if (!tab.parent()) {
        steps.beforePlace();
        // `beforePlace` may dispose of the tab. Then nothing more may be done with it, and
        // `afterPlace` is skipped too.
        if (tab.disposed()) return;
        tab.addToParent(&_ui);
    }
    makeIfAbsent(InformationPanel);  // the page before may have taken it along
    placeInformation();
    raiseBar();
    // The first-time dialog belongs to the tabs other than skins. Its callback sets the flags, so
    // it can come up again on another tab until that has run.
    if (name != TankSkinTab.name && !RoleFlagsManager::hasFlag(RoleFlagsManager::CUSTOM_AVATAR_SHOWED))
        UIViewManager::instance()->createThisDialog(
            GameStepManager::getAvatar("AVATAR_FIRST_CUSTOM", &RoleFlagsManager::setFirstCustomFlagsTrue));
    steps.afterPlace();
}

void ExhibitionUI::enterExclamationUI(uint32_t mode, Id sub_mode) {
    for (const char* name : {MAIN_UI_STR, BOTTOM_UI_STR, BATTLE_UI_STR}) {
        if (Page* pointing = page(name)) pointing->removeHand();
    }
    // An open overlay is switched to the requested mode instead of being covered by a second one.
    if (auto* open = dynamic_cast<ExclamationOverlay*>(view(ExclamationPanel.name)))
        return open->replaceMode(mode, sub_mode);
    const auto overlay = Lobby(*this).make(ExclamationPanel, mode, sub_mode);
    if (!overlay) return;
    // The button is removed in the callback, together with the adding of the overlay, so it stays
    // in place while the resources load. The capture refers to the overlay itself and not to the
    // local `overlay`, which may be gone by then.
    UIViewManager::instance()->createWaitingResource({overlay.get(), [this, &overlay = *overlay] {
                                                          removeExclamationButton();
                                                          overlay.addToParent(this);
                                                      }});
}

// --- Small services ---

uint32_t ExhibitionUI::upgradeButtonNumber() const {
    // The result is an index into the tank's upgrades. The first rule that applies wins: the
    // player's selection, a running upgrade, an affordable one, the first unfinished one in the
    // order of the type table, the first part of the first type, and finally 0.
    if (prevSelected) return *prevSelected;
    const auto tank = OwnedTanks::defaultTank();
    if (!tank) return 0;
    const auto& parts = tank->upgrades();
    // Returns the index of the first matching part, or an empty `Id`. Index 0 is a valid hit, so
    // callers test whether there is a value and not whether it is zero.
    const auto first = [&](const auto& holds) -> Id {
        const auto found = std::ranges::find_if(parts, [&](const auto& part) { return holds(*part); });
        return found == parts.end() ? Id() : static_cast<uint32_t>(found - parts.begin());
    };
    if (const Id running = first([](const UpgradeInfo& part) { return part.is_started(); })) return *running;
    if (ownedTanks().canShowFundsEnough && ownedTanks().fundsEnoughUpgradeID)
        return *ownedTanks().fundsEnoughUpgradeID;
    const auto& types = GameTables::UPGRADE_TYPE();
    // The type table decides before the order of the parts. With types A, B and unfinished parts
    // [B, A], A is looked for first and the result is 1.
    for (const auto& type : types) {
        const Id open = first([&](const UpgradeInfo& part) {
            return part.type == type->type_id && part.level() != tank->getUpgradesCount(part.type);
        });
        if (open) return *open;
    }
    return first([&](const UpgradeInfo& part) { return !types.empty() && part.type == types[0]->type_id; })
        .value_or(0);
}

void ExhibitionUI::checkGettingFreeEnergy() {
    using Flags = RoleFlagsManager;
    // The notice needs the second flag set and the first one unset. Both are reversed at the end,
    // so the next call returns here.
    if (Flags::hasFlag(Flags::FREE_ENERGY_GONE) || !Flags::hasFlag(Flags::FREE_ENERGY_COMMING)) return;
    UIViewManager::instance()->createDialog("NOTIFICATION_ERERGY_FULL", DialogModes::ALERT_MODE,
                                            "NOTIFICATION_ERERGY_FULL_TITLE", "NOTIFICATION_ERERGY_FULL",
                                            {.style = DialogModes::STYLE_NONE});
    // Without a known price entry the energy stays as it is, but the dialog is still shown and the
    // flags still change.
    if (fuel().energyPrice) me().setEnergy(fuel().energyPrice->energy_max);
    Flags::setFreeEnergyGoneFlagsTrue();
    Flags::setFreeEnergyCommingFlagsFalse();
}

void ExhibitionUI::showExclamationButton() {
    if (auto* bar = topBar()) bar->setExclamationButtonVisible(GameStepManager::isOutOfGamestep());
}
