/*
 * Runs the leaderboard screen: a type (players or legions) and a tab together select a mode, and
 * enterMode() replaces _content with the page for that mode and lets it load its data. Clicks
 * arrive through enterTab(), and the detail pages of the hall of fame through the two methods that
 * remember a step first. saveState() packs the mode, key, buttons and scroll position into a
 * PrevLeaderBoardStatus, from which afterPlace() can restore the screen. update() enters the
 * current mode again when its standings have changed.
 */
#include "screens/rankings/LeaderBoardUI.h"

#include "game/player/LobbyMemory.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/RankingMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/SelectTab.h"
#include "screens/rankings/HOFContentUI.h"
#include "screens/rankings/HOFInfoContentUI.h"
#include "screens/rankings/LeaderBoardContentUI.h"
#include "shell/QXUtility.h"

namespace {

using Status = PrevLeaderBoardStatus;

// Each tab stands for two modes, and the selected type decides between them. The first tab differs
// most, a league for players and legion against legion for legions, so selectButton() also changes
// its text.
constexpr struct Tab {
    std::string_view name;
    uint32_t personal, legion;
} Tabs[]{
    {LeaderBoardUI::SEASON_MY_BUTTON, Status::SEASON_MY_PERSON_MODE, Status::SEASON_LEGION_VS_LEGION_MODE},
    {LeaderBoardUI::SEASON_SMALL_BUTTON, Status::SEASON_PERSON_MODE, Status::SEASON_LEGION_MODE},
    {LeaderBoardUI::GLOBLE_SMALL_BUTTON, Status::GLOBAL_PERSON_MODE, Status::GLOBAL_LEGION_MODE},
    {LeaderBoardUI::HOF_SMALL_BUTTON, Status::HOF_PERSON_MODE, Status::HOF_LEGION_MODE}};

// Returns the seasons whose end changes this ranking: NONE for the all-time rankings and the hall of fame.
StandingsWatch::Seasons seasonsOf(uint32_t mode) {
    switch (mode) {
        case Status::SEASON_MY_PERSON_MODE:
        case Status::SEASON_PERSON_MODE:
        case Status::SEASON_LEGION_MODE:
            return StandingsWatch::LEAGUES;
        case Status::SEASON_LEGION_VS_LEGION_MODE:
            return StandingsWatch::CLASH;
        default:
            return StandingsWatch::NONE;
    }
}

// Opens a dialog that announces the player's league for the new season.
void announceSeason(const XMO_Group_Notice& notice) {
    // The division is added as a Roman numeral if there is one for the number: a secondary_group
    // of 3 appends " III" to the league's name. The result replaces "#{group}" in the translated
    // text.
    constexpr uint32_t NORMAL_MODE = 1;
    const std::string key = "LEAGUE_TOURNAMENT_START";
    std::string league = LTString("GAMERESULT_LEAGUE_" + std::to_string(notice.main_group));
    if (const auto division = QXUtility::getNumberToRomanNumber(notice.secondary_group))
        league += " " + *division;
    const auto adviser = views().createAvatar(
        {key, LT(replaceFirst(LTString(key), "#{group}", league), "Avatar", "COLOR_LIGHTKHAKI"),
         NORMAL_MODE});
    if (adviser) views().createThisDialog(adviser);
}

}  // namespace

const ScreenLayout LeaderBoardUI::Layout{LayoutName{"leaderboard"},
                                         {{"types", &LeaderBoardUI::_types},
                                          {"tabs", &LeaderBoardUI::_tabs},
                                          {"background_rect_text", &LeaderBoardUI::_title},
                                          {"Small_Button_1/text", &LeaderBoardUI::_firstTab},
                                          {"onTypeClicked", &LeaderBoardUI::onTypeClicked},
                                          {"onTabClicked", &LeaderBoardUI::onTabClicked}}};

LeaderBoardUI::LeaderBoardUI(std::optional<Status> status) : _status(std::move(status)) {
    Layout.load(*this, LeaderBoardContentUI::Layout.allPictures());
}

// Selects the tab here and not in the constructor, because this sets `is_season`. A previous leaderboard
// clears that flag when it is disposed, shortly before this call.
void LeaderBoardUI::afterPlace() {
    // Restores the mode directly and not through enterTab(), because the saved mode may be a
    // detail page, which no tab stands for.
    if (_status) {
        selectButton(_status->select_button, _status->select_sub_button);
        enterMode(_status->mode, _status->key, _status->scrollStatus);
    } else {
        selectButton(PERSONAL_BUTTON, SEASON_MY_BUTTON);
        enterMode(Status::SEASON_MY_PERSON_MODE);
    }
    // The exchange clears the flag, so the season is announced once. groupNotice must be set
    // whenever the flag is.
    if (std::exchange(lobbyMemory().needShowSeasonAvatar, false)) announceSeason(*lobbyMemory().groupNotice);
}

// Reloads a ranking when its season changes, and a ranking of legions also when the player's own legion
// changes.
void LeaderBoardUI::update(double dt) {
    UISprite::update(dt);
    // The cast excludes the pages of the hall of fame, which don't depend on the player's own
    // legion.
    const bool ofLegions =
        _select_button == LEGION_BUTTON && dynamic_cast<LeaderBoardContentUI*>(_content.get());
    if (_standings.haveChanged(seasonsOf(_mode), ofLegions) && _content) enterMode(_mode, _key);
}

// LobbyMemory may be gone already, hence the test of instance(). Dropping _content also makes a
// later saveState() fall back to the status given to the constructor.
void LeaderBoardUI::dispose() {
    if (auto* memory = LobbyMemory::instance(); memory && _content) memory->is_season = false;
    _content = nullptr;
    UISprite::dispose();
}

std::string LeaderBoardUI::modeForLog() const {
    static constexpr const char* Words[]{
        "Global_Legion", "Global_Person", "Season_Legion", "Season_Person",   "Legion_Vs_Legion",
        "League",        "HOF_Legion",    "HOF_Person",    "HOF_Legion_Info", "HOF_Person_Info"};
    // The words follow the order of the modes, starting at GLOBAL_LEGION_MODE. A smaller mode
    // wraps around to a huge unsigned index, so the one comparison below catches both ends and
    // gives an empty word.
    const uint32_t index = _mode - Status::GLOBAL_LEGION_MODE;
    return std::string(" LeaderBoard_Type:") + (index < std::size(Words) ? Words[index] : "");
}

// Only updates the buttons, texts and remembered selection, and leaves loading to enterMode(). The
// tab is stored per type, so that onTypeClicked() can return to it.
void LeaderBoardUI::selectButton(const std::string& type, const std::string& tab) {
    lobbyMemory().is_season = tab == SEASON_MY_BUTTON || tab == SEASON_SMALL_BUTTON;
    _select_button = type;
    _lastTab[type] = _select_sub_button = tab;
    selectTab(*_types, type);
    selectTab(*_tabs, tab);
    _title->show(LTString(type == LEGION_BUTTON ? "BOTTOM_LEGION" : "MAIN_REGISTER"));
    _firstTab->show(LTString(type == LEGION_BUTTON ? "LEGION_VS_LEGION" : "ARMY_LEAGUE"));
}

// `tab` must be one of the names in Tabs, because the result of the search is used directly.
// Choosing a tab starts afresh, so the remembered steps are dropped.
void LeaderBoardUI::enterTab(const std::string& type, const std::string& tab) {
    selectButton(type, tab);
    const Tab& modes = *std::ranges::find(Tabs, tab, &Tab::name);
    enterMode(type == LEGION_BUTTON ? modes.legion : modes.personal);
    lobby().forgetSteps();
}

void LeaderBoardUI::onTypeClicked(UIButton2D& button) {
    enterTab(button.name(), std::string(_lastTab[button.name()]));
}
void LeaderBoardUI::onTabClicked(UIButton2D& button) { enterTab(_select_button, button.name()); }

// The step is remembered before enterMode(), while _mode, _key and _content still describe the
// page that is being left.
void LeaderBoardUI::enterHofLegionInfoMode(uint32_t army_id) {
    lobby().rememberStep();
    enterMode(Status::HOF_LEGION_INFO_MODE, army_id);
}
void LeaderBoardUI::enterHofPersonInfoMode(uint32_t role_id) {
    lobby().rememberStep();
    enterMode(Status::HOF_PERSON_INFO_MODE, role_id);
}

// Only the hall of fame restores its scroll position, since the rankings may have changed.
void LeaderBoardUI::enterMode(uint32_t mode, std::optional<uint32_t> key,
                              std::optional<PrevScrollStatus> scrollStatus) {
    if (_content) _content->removeFromParent(true);
    _mode = mode;
    _key = key;
    // Generic, because each page class declares its own getTopListData(), so the call needs the
    // concrete type. The page is made a child before it requests its data.
    const auto open = [this](const auto& content) {
        addChild(_content = content);
        content->getTopListData();
    };
    switch (mode) {
        case Status::HOF_LEGION_MODE:
        case Status::HOF_PERSON_MODE:
            return open(make<HOFContentUI>(*this, mode == Status::HOF_LEGION_MODE, scrollStatus));
        case Status::HOF_LEGION_INFO_MODE:
            return open(make<HOFLegionInfoContentUI>(key.value_or(0)));
        case Status::HOF_PERSON_INFO_MODE:
            return open(make<HOFPersonInfoContentUI>(key.value_or(0)));
        default:
            return open(make<LeaderBoardContentUI>(mode));
    }
}

// Without content, as before afterPlace(), the status from the constructor is passed on unchanged,
// or nothing if there was none.
std::any LeaderBoardUI::saveState() const {
    if (!_content) return _status ? std::any(*_status) : std::any();
    Status status{_mode, _key, _select_button, _select_sub_button, {}};
    // Only pages with a list have a scroll position; the detail pages are saved without one.
    if (const auto* list = dynamic_cast<const Scroll2DUI*>(_content.get()))
        status.scrollStatus = list->getCurrentScrollStatus();
    return status;
}
