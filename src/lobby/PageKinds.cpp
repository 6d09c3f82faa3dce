#include "data/BattleInfo.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/GameManager.h"
#include "lobby/Lobby.h"
#include "runtime/base/Error.h"

namespace {

template <class Status>
std::optional<Status> pop(std::vector<Status>& stack) {
    if (stack.empty()) return {};
    Status top = std::move(stack.back());
    stack.pop_back();
    return top;
}

void backToTankSeason(ExhibitionUI& ui) {
    const auto status = pop(ui.prevTankSeasonLBList);
    ui.enterTankChampionshipsLBUI(status ? status->mode : 1, status);
}

void backToLandWar(ExhibitionUI& ui) {
    pop(ui.prevLandWarStatusList);
    ui.enterLandWarUI(LandWarManager::instance()->landWarButtonMode);
}

void backToProfile(ExhibitionUI& ui) {
    const auto status = pop(ui.prevUserStatisticsStatusList);
    ui.enterUserStatisticsUI(status ? status->mode : 1);
}

void backToResultTabs(ExhibitionUI& ui) {
    const auto& result = hub().gameResultInfo;
    result ? ui.enterGameResultTabUI(result->gameResultPackage) : ui.enterBottomUI();
}

using enum PageKind::Again;
using enum PageKind::World;
using UI = ExhibitionUI;

constexpr uint32_t FirstKindOnSale = 5;

const PageKind Kinds[]{
    {MainPage.name, Ignore, Remove, [](UI& ui) { ui.enterMainUI(); }},
    {OptionPage.name, Ignore, Keep, [](UI& ui) { ui.enterOptionUI(ui.prevSelectedOption.value_or(0)); }},
    {BottomPage.name, Ignore, ShowOwn, [](UI& ui) { ui.enterBottomUI(); }},
    {.name = GaragePage.name,
     .again = Rebuild,
     .world = Show,
     .back = [](UI& ui) { ui.enterGarageUI(); },
     .withInformation = true},
    {.name = UpgradePage.name,
     .again = Ignore,
     .world = ShowOwn,
     .back = [](UI& ui) { ui.enterUpgradeUI(); },
     .worldFirst = true,
     .withInformation = true},
    {.name = TankExteriorPage.name,
     .again = Rebuild,
     .world = Keep,
     .back = [](UI& ui) { ui.enterTankExteriroUI(FirstKindOnSale); },
     .keepsExclamation = true},
    {TechnologyPage.name, Ignore, Remove, [](UI& ui) { ui.enterTechnologyUI(); }},
    {BattlePage.name, Rebuild, Remove, [](UI& ui) { ui.enterBattleUI(); }},
    {.name = GameResultPage.name,
     .again = Ignore,
     .world = Photo,
     .back = [](UI& ui) { ui.enterGameResultFrameUI(); },
     .worldFirst = true},
    {MyShowRoomPage.name, Ignore, Remove, [](UI& ui) { ui.enterMyShowRoomUI(ui.lastMyRoomMode); }},
    {MailPage.name, Rebuild, Remove, [](UI& ui) { ui.enterMailUI(); }},
    {TankSeasonLBPage.name, Rebuild, Remove, backToTankSeason},
    {LeaderBoardPage.name, Rebuild, Remove,
     [](UI& ui) { ui.enterLeaderBoardUI(pop(ui.prevLeaderBoardList)); }},
    {.name = LandWarPage.name, .again = Ignore, .world = Keep, .back = backToLandWar, .backIfBehind = true},
    {LandWarInfoPage.name, Ignore, Keep, [](UI& ui) { ui.enterLandInfoUI(); }},
    {StorePage.name, Rebuild, Remove,
     [](UI& ui) { ui.enterStoreUI(ui.topBar() ? ui.topBar()->getStroeEntertMode() : 0); }},
    {.name = UserStatisticsPage.name,
     .again = Rebuild,
     .world = Keep,
     .back = backToProfile,
     .backIfBehind = true},
    {.name = MyLegionPage.name,
     .again = Rebuild,
     .world = Keep,
     .back = [](UI& ui) { ui.enterMyLegionUI(pop(ui.prevLegionList)); },
     .backIfBehind = true},
    {.name = GameResultTabPage.name,
     .again = Rebuild,
     .world = Keep,
     .back = backToResultTabs,
     .backIfBehind = true},
};

}  // namespace

const PageKind& Lobby::kind(std::string_view name) {
    const auto* found = std::ranges::find(Kinds, name, &PageKind::name);
    if (found == std::end(Kinds)) throw Error("[ExhibitionUI] no such page: " + std::string(name));
    return *found;
}
