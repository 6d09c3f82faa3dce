/*
 * Holds the table that tells LobbyNavigator how to enter each page, and the lookup by page name. A
 * row's back function turns the state from the page's saveState() into arguments for one of the
 * lobby's enter functions. Its canStepBack function, if set, lets mustEnter() go back to the
 * previous page instead of entering it anew. States travel as std::any, so a row must read exactly
 * the type that its page saved.
 */
#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "lobby/LobbyNavigator.h"
#include "runtime/base/Error.h"

namespace {

// Gives nullopt when the state is empty, as for a page whose needSaveStatus is false, and also
// when the type differs at all: a saved int isn't found as uint32_t.
template <class Status>
std::optional<Status> as(const std::any& saved) {
    const auto* status = std::any_cast<Status>(&saved);
    return status ? std::optional(*status) : std::nullopt;
}

void backToTankSeason(ExhibitionUI& ui, const std::any& saved) {
    const auto status = as<PrevTankSeasonLBStatus>(saved);
    ui.enterTankChampionshipsLBUI(status ? status->mode : PrevTankSeasonLBStatus::ABOUT_MODE, status);
}

// The tabs need a result package to show, so without a saved one Back leads to the bottom page.
void backToResultTabs(ExhibitionUI& ui, const std::any& saved) {
    const auto result = as<Ref<XMO_GameResult_200>>(saved);
    result ? ui.enterGameResultTabUI(*result) : ui.enterBottomUI();
}

// These functions return true if the previous state already shows the requested tab.
bool isAskedProfile(const std::any& saved, const std::any& asked) {
    // With nothing saved, a requested mode compares unequal to nullopt, and the page is entered
    // anew.
    return as<USERSTATISTICS_UI_TYPE>(saved) == as<USERSTATISTICS_UI_TYPE>(asked);
}
bool isAskedLegion(const std::any& saved, const std::any& asked) {
    // Unlike as(), this cast throws if the type differs, so the page's key must take exactly
    // std::optional<PrevLegionStatus>.
    const auto& status = std::any_cast<const std::optional<PrevLegionStatus>&>(asked);
    const auto behind = as<PrevLegionStatus>(saved);
    // The tab for founding a legion counts as the "my legion" tab: players without a legion see it instead.
    const auto tab = [](const PrevLegionStatus& of) {
        using enum MY_LEGION_MAIN_UI_TYPE;
        // For example, a saved LEGION_CREATE_MODE and a requested LEGION_MYLEGION_MODE both become
        // LEGION_MYLEGION_MODE, so the lobby steps back.
        return of.mode == num(LEGION_CREATE_MODE) ? num(LEGION_MYLEGION_MODE) : of.mode;
    };
    // A request without a status accepts whatever tab is behind; a missing saved state also counts
    // as a match.
    return !status || !behind || tab(*behind) == tab(*status);
}
bool anyTab(const std::any&, const std::any&) { return true; }

using enum PageKind::IfCurrent;
using enum PageKind::World;
using UI = ExhibitionUI;
using Saved = const std::any&;

// Left: the statistics; right: what can be bought; top: the top bar; bottom: the strip of cards.
constexpr PageKind::Panels HangarPanels{.left = 292, .top = 80, .right = 296, .bottom = 150};

// The rows must stay in static storage: placeWhenLoaded() keeps a reference to one until the
// pictures have loaded. Fields that a row omits keep their defaults, such as no panels and no
// stepping back.
const PageKind Kinds[]{
    {MainPage.name, Ignore, Remove, [](UI& ui, Saved) { ui.enterMainUI(); }},
    {OptionPage.name, Ignore, Keep,
     [](UI& ui, Saved saved) { ui.enterOptionUI(as<uint32_t>(saved).value_or(0)); }},
    {BottomPage.name, Ignore, Show, [](UI& ui, Saved) { ui.enterBottomUI(); }},
    {.name = GaragePage.name,
     .ifCurrent = Rebuild,
     .world = Show,
     .back = [](UI& ui, Saved) { ui.enterGarageUI(); },
     .panels = HangarPanels,
     .withInformation = true},
    {.name = UpgradePage.name,
     .ifCurrent = Ignore,
     .world = Show,
     .back = [](UI& ui, Saved) { ui.enterUpgradeUI(); },
     .panels = HangarPanels,
     .worldFirst = true,
     .withInformation = true},
    {.name = TankExteriorPage.name,
     .ifCurrent = Rebuild,
     .world = Dress,
     .back = [](UI& ui, Saved) { ui.enterTankExteriroUI(TANK_EXTERIOR_TYPE::DEFAULT); },
     .panels = HangarPanels,
     .keepsExclamation = true},
    {TechnologyPage.name, Ignore, Remove, [](UI& ui, Saved) { ui.enterTechnologyUI(); }},
    {BattlePage.name, Rebuild, Remove, [](UI& ui, Saved) { ui.enterBattleUI(); }},
    {.name = GameResultPage.name,
     .ifCurrent = Ignore,
     .world = Photo,
     .back = [](UI& ui, Saved) { ui.enterGameResultFrameUI(); },
     .worldFirst = true},
    {MyShowRoomPage.name, Ignore, Remove,
     [](UI& ui, Saved saved) { ui.enterMyShowRoomUI(as<uint32_t>(saved).value_or(0)); }},
    {MailPage.name, Rebuild, Remove, [](UI& ui, Saved) { ui.enterMailUI(); }},
    {TankSeasonLBPage.name, Rebuild, Remove, backToTankSeason},
    {.name = LeaderBoardPage.name,
     .ifCurrent = Rebuild,
     .world = Remove,
     .back = [](UI& ui, Saved saved) { ui.enterLeaderBoardUI(as<PrevLeaderBoardStatus>(saved)); },
     .hasSteps = true},
    {.name = LandWarPage.name,
     .ifCurrent = Ignore,
     .world = Keep,
     .back = [](UI& ui, Saved saved) { ui.enterLandWarUI(as<uint32_t>(saved).value_or(1)); },
     .canStepBack = anyTab},
    {LandWarInfoPage.name, Ignore, Keep, [](UI& ui, Saved) { ui.enterLandInfoUI(); }},
    {StorePage.name, Rebuild, Remove,
     [](UI& ui, Saved) {
         // The tab comes from the top bar, not from the saved state; BOX serves while there is no
         // bar.
         ui.enterStoreUI(ui.topBar() ? ui.topBar()->getStroeEntertMode() : STORE_UI_TYPE::BOX);
     }},
    {.name = UserStatisticsPage.name,
     .ifCurrent = Rebuild,
     .world = Keep,
     .back =
         [](UI& ui, Saved saved) {
             using enum USERSTATISTICS_UI_TYPE;
             ui.enterUserStatisticsUI(as<USERSTATISTICS_UI_TYPE>(saved).value_or(USER_STATISTICS_MODE));
         },
     .canStepBack = isAskedProfile},
    {.name = MyLegionPage.name,
     .ifCurrent = Rebuild,
     .world = Keep,
     .back = [](UI& ui, Saved saved) { ui.enterMyLegionUI(as<PrevLegionStatus>(saved)); },
     .canStepBack = isAskedLegion,
     .hasSteps = true},
    {.name = GameResultTabPage.name,
     .ifCurrent = Rebuild,
     .world = Keep,
     .back = backToResultTabs,
     .canStepBack = anyTab},
};

}  // namespace

// The returned reference stays valid for the whole run. enterPage() calls this first, so a page
// without a row throws before any view is made.
const PageKind& LobbyNavigator::kind(std::string_view name) {
    const auto* found = std::ranges::find(Kinds, name, &PageKind::name);
    if (found == std::end(Kinds))
        throw Error("[ExhibitionUI] PageKinds.cpp has no row for " + std::string(name));
    return *found;
}
