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

// The lobby: the parent of the top bar and of the page on screen. Every page is entered through it, and it
// knows the way back. It includes no screen: each room files its own in `Pages` (lobby/Pages.h), and dialogs
// have doors (lobby/Doors.h).
//
//     if (auto* lobby = ExhibitionUI::instance()) lobby->enterStoreUI(STORE_UI_TYPE::DIAMOND);
class ExhibitionUI : public UISprite {
public:
    using Id = std::optional<uint32_t>;

    // The page with which the lobby opens.
    static constexpr uint32_t ENTER_MAIN_UI = 0, ENTER_BOTTOM_UI = 1, ENTER_RESULT_UI = 2;

    // The names of the pages, and of the places that a link can jump to.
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

    // It stays until it is disposed; nobody else needs to hold it. Without a world nothing is shown in 3D.
    static ExhibitionUI& createInstance(Ref<ExhibitionWorld> world);
    static ExhibitionUI* instance();  // null outside the lobby
    explicit ExhibitionUI(Ref<ExhibitionWorld> world);
    ~ExhibitionUI() override;
    void dispose() override;

    // --- What there is ---
    // A page, tab or dialog by the name of its key, from its making to its end.
    bool has(std::string_view name) const { return view(name); }
    UIView* view(std::string_view name) const;
    Page* page(std::string_view name) const;
    Page* currentPage() const;
    const std::string& currentUIName() const { return _currentUIName; }
    std::string getCurrentUIName() const;  // for the operation log: " UI:_battleUI Battle_Mode:Team"
    TopBar* topBar() const;                // null before the first page is made

    // --- Pages ---
    void loadMainUI();  // each load makes its page ahead, so that the pictures come behind the loading screen
    void loadBottomUI();
    void loadGameResultFrameUI();
    void enterMainUI();
    void enterBottomUI();
    void enterGarageUI();
    void enterUpgradeUI();
    void enterOptionUI(uint32_t viewMode = 0);
    // Opens on that look, with that duration; else on what was looked at last, or on an offer.
    void enterTankExteriroUI(TANK_EXTERIOR_TYPE show_type, Id look = {}, Id timeMode = {});
    void enterTechnologyUI();
    // On that tab and with that event's card in sight; else on the tab that he left.
    void enterBattleUI(std::optional<BATTLE_PLAY_MODE> mode = {}, Id activity = {});
    void enterGameResultFrameUI();
    void enterMyShowRoomUI(uint32_t mode);
    void enterMailUI();
    void enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::Mode mode,
                                    std::optional<PrevTankSeasonLBStatus> status = {});
    void enterLeaderBoardUI(std::optional<PrevLeaderBoardStatus> status = {});
    void enterLandWarUI(uint32_t mode = 1);
    void enterLandInfoUI();
    void enterStoreUI(STORE_UI_TYPE mode = {}, Id sub_model_id = {});  // else on the market
    void enterStoreSpecialUI(STORE_UI_TYPE mode, Id sub_model_id = {});
    void enterUserStatisticsUI(USERSTATISTICS_UI_TYPE mode);
    void enterMyLegionUI(std::optional<PrevLegionStatus> status = {});
    void enterGameResultTabUI(Ref<XMO_GameResult_200> resultPackage);
    void removeUIinDictionary(const std::vector<std::string>& excludeUI = {});

    // --- What stands in or over a page ---
    void enterLandWarRankUI(uint32_t mode, uint32_t top_list_type);
    void enterExclamationUI(uint32_t mode, Id sub_mode = {});

    // --- The way back ---
    void backUI();
    void pushBackList(std::string_view ui, std::any left = {});  // the page before it is as `left` says
    void rememberStep();  // the present page goes on to something inside, and Back leads to what it shows now
    void forgetSteps();   // Back leaves the present page
    // The pages that lie behind that one, before a jump to it.
    void pushBackListByJumpUI(std::string_view ui);
    const std::vector<BackInfo>& backList() const { return _backList; }
    bool isBehind(std::string_view ui) const;  // the next step back leaves the present page for that one
    std::string prevUI;                        // the page recorded last; empty before the first

    // What the garage's pages open on in place of their own choice; the hub and the show room forget it.
    struct Selected {
        Id part, technology;  // by their types
        Id tank;              // he has chosen it, or a link has led to it: it comes before those on offer
    } prevSelected;
    uint32_t prevSelectedStore = 0;  // the serial number of the product that the store opens on; 0: none

    // --- The tank on show ---
    ExhibitionWorld* world() const { return _world.get(); }
    ExhibitionCasement* exhibitionCasement() const { return _exhibitionCasement.get(); }
    void addWorldToScene();
    void addPhotoWorldToScene();
    void refresh() override;
    void dressTank();  // at once, for whoever then waits for its files
    // What the exterior's tabs have selected, shown in place of what is in use. A tab clears its own at its
    // end.
    struct Looks {
        Id skin, pattern, decal, composedPattern;
    } triedOn;

    // --- Small services ---
    void showExclamationButton();  // except during the tutorial
    void removeExclamationButton();
    void showBackbutton();
    void hideBackbutton();
    void showTips() { showBackbutton(); }
    void hideTips() { hideBackbutton(); }
    void enableUserbutton();
    void unableUserbutton();

private:
    friend class Lobby;  // the steps of entering, which only this room's sources need to know
    void removeWorldFromScene();

    Ref<ExhibitionWorld> _world;
    Ref<ExhibitionCasement> _exhibitionCasement;
    std::multimap<std::string, Ref<UIView>, std::less<>> _made;  // by key, the newest last
    std::map<std::string, Weak<UIView>, std::less<>> _uiDictionary;
    std::string _currentUIName;
    std::vector<BackInfo> _backList;
    bool _isBack = false;
};

// For the lobby's own screens, which end with it.
inline ExhibitionUI& lobby() { return *ExhibitionUI::instance(); }
