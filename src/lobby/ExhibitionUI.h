#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/BackInfo.h"
#include "ui/core/UISprite.h"

class ExhibitionCasement;
class ExhibitionWorld;
class Page;
class TopBar;
enum class BATTLE_PLAY_MODE : uint32_t;
enum class STORE_UI_TYPE : uint32_t;
enum class TANK_EXTERIOR_TYPE : uint32_t;
enum class USERSTATISTICS_UI_TYPE : uint32_t;
struct XMO_GameResult_200;

// The lobby: the parent of the top bar and of the current page. All pages are entered through it, and it
// keeps the history for the back button. It includes no screens: each folder of src/screens registers its own
// in `Pages` (lobby/Pages.h), and dialogs are opened through lobby/DialogOpeners.h.
//
//     if (auto* lobby = ExhibitionUI::instance()) lobby->enterStoreUI(STORE_UI_TYPE::DIAMOND);
class ExhibitionUI : public UISprite {
public:
    using Id = std::optional<uint32_t>;

    // The page that the lobby opens first.
    static constexpr uint32_t ENTER_MAIN_UI = 0, ENTER_BOTTOM_UI = 1, ENTER_RESULT_UI = 2;

    // The names of pages, tabs and panels.
    static constexpr const char *MAIN_UI_STR = "_mainUI", *OPTION_UI_STR = "_optionUI",
                                *BOTTOM_UI_STR = "_bottomUI", *GARAGE_UI_STR = "_garageUI",
                                *UPGRADE_UI_STR = "_upgradeUI", *TANK_EXTERIRO_UI_STR = "_tankExteriorUI",
                                *PATTERN_UI_STR = "_patternUI", *DECAL_UI_STR = "_decalUI",
                                *COMPOSE_PATTERN_UI_STR = "_composepatternUI",
                                *TANK_SKIN_UI_STR = "_tankskinUI", *INFORMATION_UI_STR = "_informationUI",
                                *BATTLE_UI_STR = "_battleUI", *GAMERESULTFRAME_UI_STR = "_gameResultFrameUI",
                                *TANKSHOWROOM_UI_STR = "_tankShowRoomUI",
                                *MYSHOWROOM_UI_STR = "_myShowRoomUI", *TECHNOLOGY_UI_STR = "_TechnologyUI",
                                *MAIL_UI_STR = "_MailUI", *AVATAR = "_Avatar",
                                *TC_LB_UI_STR = "_TankChampionshipsLBUIB",
                                *LEGION_COMMAND_STR = "_legionCommandMainUI",
                                *LeaderBoard_UI_STR = "_leaderboardUI", *LAND_INFO_STR = "_LandWarInfoUI",
                                *STORE_MAIN_UI_STR = "_storeTabUI",
                                *USER_STATISTICS_UI_STR = "_UserStatisticsUI",
                                *MY_LEGION_STR = "_MyLegionMainUI", *GAME_RESULT_TAB_STR = "_GameResultTabUI";

    // Creates the lobby, which exists until dispose() is called. If `world` is null, nothing is shown in 3D.
    static ExhibitionUI& createInstance(Ref<ExhibitionWorld> world);
    static ExhibitionUI* instance();  // null outside the lobby
    explicit ExhibitionUI(Ref<ExhibitionWorld> world);
    ~ExhibitionUI() override;
    void dispose() override;

    // --- Open views ---
    // These find a page, tab or dialog by its name, from its creation until it is disposed.
    bool has(std::string_view name) const { return view(name); }
    UIView* view(std::string_view name) const;
    Page* page(std::string_view name) const;
    Page* currentPage() const;
    const std::string& currentUIName() const { return _currentUIName; }
    std::string getCurrentUIName() const;  // for the operation log: " UI:_battleUI Battle_Mode:Team"
    TopBar* topBar() const;                // null before the first page is made

    // --- Pages ---
    // The load functions create a page in advance, so that its pictures load behind the loading screen.
    void loadMainUI();
    void loadBottomUI();
    void loadGameResultFrameUI();
    void enterMainUI();
    void enterBottomUI();
    void enterGarageUI();
    void enterUpgradeUI();
    void enterOptionUI(uint32_t viewMode = 0);
    // Selects this pattern, decal or skin (`look`) and its duration. By default, selects the last one that
    // the player selected, or one on offer.
    void enterTankExteriroUI(TANK_EXTERIOR_TYPE show_type, Id look = {}, Id timeMode = {});
    void enterTechnologyUI();
    // Opens the tab `mode` and scrolls to the card of the event `activity`. By default, opens the tab used
    // last.
    void enterBattleUI(std::optional<BATTLE_PLAY_MODE> mode = {}, Id activity = {});
    void enterGameResultFrameUI();
    void enterMyShowRoomUI(uint32_t mode);
    void enterMailUI();
    void enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::Mode mode,
                                    std::optional<PrevTankSeasonLBStatus> status = {});
    void enterLeaderBoardUI(std::optional<PrevLeaderBoardStatus> status = {});
    void enterLandWarUI(uint32_t mode = 1);
    void enterLandInfoUI();
    void enterStoreUI(STORE_UI_TYPE mode = {}, Id sub_model_id = {});  // opens the market by default
    void enterStoreSpecialUI(STORE_UI_TYPE mode, Id sub_model_id = {});
    void enterUserStatisticsUI(USERSTATISTICS_UI_TYPE mode);
    void enterMyLegionUI(std::optional<PrevLegionStatus> status = {});
    void enterGameResultTabUI(Ref<XMO_GameResult_200> resultPackage);
    void removeUIinDictionary(const std::vector<std::string>& excludeUI = {});

    // --- Panels in or over a page ---
    void enterLandWarRankUI(uint32_t mode, uint32_t top_list_type);
    void enterExclamationUI(uint32_t mode, Id sub_mode = {});

    // --- Back button ---
    void backUI();
    // `saved` is the state of the previous page, used when returning to it.
    void pushBackList(std::string_view ui, std::any saved = {});
    // Call before showing something inside the current page, so that Back returns to its present state.
    void rememberStep();
    void forgetSteps();  // makes Back leave the current page
    // Call this before a link opens page `ui`: sets the history to the pages that normally lead there.
    void pushBackListByJumpUI(std::string_view ui);
    const std::vector<BackInfo>& backList() const { return _backList; }
    bool isBehind(std::string_view ui) const;  // whether Back leads from the current page to this one
    std::string prevUI;                        // the last recorded page; empty before the first

    // Initial selection of the garage's pages, instead of their defaults. The garage hub and the show room
    // reset it.
    struct Selected {
        Id part, technology;  // type ids
        Id tank;              // chosen by the player or by a link; takes precedence over offered tanks
    } prevSelected;
    uint32_t prevSelectedStore = 0;  // serial number of the product at which the store opens; 0 for none

    // --- The tank in the hangar ---
    ExhibitionWorld* world() const { return _world.get(); }
    ExhibitionCasement* exhibitionCasement() const { return _exhibitionCasement.get(); }
    void addWorldToScene();
    void addPhotoWorldToScene();
    void refresh() override;
    void dressTank();  // applies the current tank, patterns, decals and skin to the 3D world
    // Patterns, decals and skins that are selected in the exterior page's tabs, shown instead of those in
    // use. Each tab clears its own when it closes.
    struct Looks {
        Id skin, pattern, decal, composedPattern;
    } previewedLooks;

    // --- Top bar buttons ---
    void showExclamationButton();  // except during the tutorial
    void removeExclamationButton();
    void showBackbutton();
    void hideBackbutton();
    void showTips() { showBackbutton(); }
    void hideTips() { hideBackbutton(); }
    void enableUserbutton();
    void unableUserbutton();

private:
    friend class LobbyNavigator;  // implements entering pages; used only in this folder
    void removeWorldFromScene();

    Ref<ExhibitionWorld> _world;
    Ref<ExhibitionCasement> _exhibitionCasement;
    std::multimap<std::string, Ref<UIView>, std::less<>> _made;  // by name; for equal names the newest last
    std::map<std::string, Weak<UIView>, std::less<>> _uiDictionary;
    std::string _currentUIName;
    std::vector<BackInfo> _backList;
    bool _isBack = false;
};

// Only for the lobby's own screens, which never outlive it.
inline ExhibitionUI& lobby() { return *ExhibitionUI::instance(); }
