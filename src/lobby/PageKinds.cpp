#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "lobby/Lobby.h"
#include "runtime/base/Error.h"

namespace {

template <class Status>
std::optional<Status> as(const std::any& left) {
    const auto* status = std::any_cast<Status>(&left);
    return status ? std::optional(*status) : std::nullopt;
}

void backToTankSeason(ExhibitionUI& ui, const std::any& left) {
    const auto status = as<PrevTankSeasonLBStatus>(left);
    ui.enterTankChampionshipsLBUI(status ? status->mode : PrevTankSeasonLBStatus::ABOUT_MODE, status);
}

void backToResultTabs(ExhibitionUI& ui, const std::any& left) {
    const auto result = as<Ref<XMO_GameResult_200>>(left);
    result ? ui.enterGameResultTabUI(*result) : ui.enterBottomUI();
}

// Steps back only if the previous state shows the requested tab.
bool isAskedProfile(const std::any& left, const std::any& asked) {
    return as<USERSTATISTICS_UI_TYPE>(left) == as<USERSTATISTICS_UI_TYPE>(asked);
}
bool isAskedLegion(const std::any& left, const std::any& asked) {
    const auto& status = std::any_cast<const std::optional<PrevLegionStatus>&>(asked);
    const auto behind = as<PrevLegionStatus>(left);
    // Players without a legion see the founding tab instead.
    const auto tab = [](const PrevLegionStatus& of) {
        using enum MY_LEGION_MAIN_UI_TYPE;
        return of.mode == num(LEGION_CREATE_MODE) ? num(LEGION_MYLEGION_MODE) : of.mode;
    };
    return !status || !behind || tab(*behind) == tab(*status);
}
bool anyTab(const std::any&, const std::any&) { return true; }

using enum PageKind::Again;
using enum PageKind::World;
using UI = ExhibitionUI;
using Left = const std::any&;

// Left: the statistics; right: what can be bought; top: the top bar; bottom: the strip of cards.
constexpr PageKind::Panels HangarPanels{.left = 292, .top = 80, .right = 296, .bottom = 150};

const PageKind Kinds[]{
    {MainPage.name, Ignore, Remove, [](UI& ui, Left) { ui.enterMainUI(); }},
    {OptionPage.name, Ignore, Keep,
     [](UI& ui, Left left) { ui.enterOptionUI(as<uint32_t>(left).value_or(0)); }},
    {BottomPage.name, Ignore, Show, [](UI& ui, Left) { ui.enterBottomUI(); }},
    {.name = GaragePage.name,
     .again = Rebuild,
     .world = Show,
     .back = [](UI& ui, Left) { ui.enterGarageUI(); },
     .panels = HangarPanels,
     .withInformation = true},
    {.name = UpgradePage.name,
     .again = Ignore,
     .world = Show,
     .back = [](UI& ui, Left) { ui.enterUpgradeUI(); },
     .panels = HangarPanels,
     .worldFirst = true,
     .withInformation = true},
    {.name = TankExteriorPage.name,
     .again = Rebuild,
     .world = Dress,
     .back = [](UI& ui, Left) { ui.enterTankExteriroUI(TANK_EXTERIOR_TYPE::DEFAULT); },
     .panels = HangarPanels,
     .keepsExclamation = true},
    {TechnologyPage.name, Ignore, Remove, [](UI& ui, Left) { ui.enterTechnologyUI(); }},
    {BattlePage.name, Rebuild, Remove, [](UI& ui, Left) { ui.enterBattleUI(); }},
    {.name = GameResultPage.name,
     .again = Ignore,
     .world = Photo,
     .back = [](UI& ui, Left) { ui.enterGameResultFrameUI(); },
     .worldFirst = true},
    {MyShowRoomPage.name, Ignore, Remove,
     [](UI& ui, Left left) { ui.enterMyShowRoomUI(as<uint32_t>(left).value_or(0)); }},
    {MailPage.name, Rebuild, Remove, [](UI& ui, Left) { ui.enterMailUI(); }},
    {TankSeasonLBPage.name, Rebuild, Remove, backToTankSeason},
    {.name = LeaderBoardPage.name,
     .again = Rebuild,
     .world = Remove,
     .back = [](UI& ui, Left left) { ui.enterLeaderBoardUI(as<PrevLeaderBoardStatus>(left)); },
     .hasSteps = true},
    {.name = LandWarPage.name,
     .again = Ignore,
     .world = Keep,
     .back = [](UI& ui, Left left) { ui.enterLandWarUI(as<uint32_t>(left).value_or(1)); },
     .backIfBehind = anyTab},
    {LandWarInfoPage.name, Ignore, Keep, [](UI& ui, Left) { ui.enterLandInfoUI(); }},
    {StorePage.name, Rebuild, Remove,
     [](UI& ui, Left) {
         ui.enterStoreUI(ui.topBar() ? ui.topBar()->getStroeEntertMode() : STORE_UI_TYPE::BOX);
     }},
    {.name = UserStatisticsPage.name,
     .again = Rebuild,
     .world = Keep,
     .back =
         [](UI& ui, Left left) {
             using enum USERSTATISTICS_UI_TYPE;
             ui.enterUserStatisticsUI(as<USERSTATISTICS_UI_TYPE>(left).value_or(USER_STATISTICS_MODE));
         },
     .backIfBehind = isAskedProfile},
    {.name = MyLegionPage.name,
     .again = Rebuild,
     .world = Keep,
     .back = [](UI& ui, Left left) { ui.enterMyLegionUI(as<PrevLegionStatus>(left)); },
     .backIfBehind = isAskedLegion,
     .hasSteps = true},
    {.name = GameResultTabPage.name,
     .again = Rebuild,
     .world = Keep,
     .back = backToResultTabs,
     .backIfBehind = anyTab},
};

}  // namespace

const PageKind& Lobby::kind(std::string_view name) {
    const auto* found = std::ranges::find(Kinds, name, &PageKind::name);
    if (found == std::end(Kinds))
        throw Error("[ExhibitionUI] PageKinds.cpp has no row for " + std::string(name));
    return *found;
}
