/*
 * Checks how the lobby moves between its pages, which pages it remembers for the back button and
 * which views it frees. The Lobby fixture starts a game and registers simple pages; the tests then
 * move by calls on lobby(), by Links or by button presses. Many compare the text from way(), which
 * lets the game settle first. Where a test reads a view directly, it has to settle the game
 * itself.
 */
#include "lobby/ExhibitionUI.h"

#include <gtest/gtest.h>

#include "data/GoalCodes.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "game/garage/GarageManager.h"
#include "game/goals/QuestManager.h"
#include "game/offers/Links.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Page.h"
#include "lobby/Pages.h"
#include "screens/kit/PopUI.h"
#include "tests/Game.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIButton2D.h"

// The lobby with the real main page and garage hub. All other pages are dummies.
namespace {

using UI = ExhibitionUI;

struct Plain : UISprite, Page {
    // Accepts and ignores whatever arguments a page is opened with, so one type can serve for
    // pages with different parameters.
    template <class... Args>
    explicit Plain(const Args&...) {
        setName("plain");
    }
};

struct Profile : Plain {
    explicit Profile(USERSTATISTICS_UI_TYPE mode) : mode(mode) {}
    std::any saveState() const override { return mode; }
    USERSTATISTICS_UI_TYPE mode;
};

struct Board : Plain {
    explicit Board(const std::optional<PrevLeaderBoardStatus>& status) : mode(status ? status->mode : 0) {}
    // The leading space separates the mode from the page's name. Only the current page shows it in
    // way(), because the earlier pages are listed by uiName.
    std::string modeForLog() const override { return " " + std::to_string(mode); }
    // Has the type that the constructor takes, so that a step back can rebuild the page with its
    // former mode, such as 16.
    std::any saveState() const override { return PrevLeaderBoardStatus{.mode = mode}; }
    uint32_t mode;
};

struct Lobby : testing::Test {
    Lobby() {
        Pages& pages = *Pages::instance();
        pages.add<Plain>(GaragePage);
        pages.add<Plain>(UpgradePage);
        pages.add<Plain>(TankExteriorPage);
        pages.add<Plain>(StorePage);
        pages.add<Plain>(MailPage);
        pages.add<Plain>(LandWarPage);
        pages.add<Plain>(InformationPanel);
        pages.add<Profile>(UserStatisticsPage);
        pages.add<Board>(LeaderBoardPage);
        game.settle();
        views().clear();
    }
    // Returns the pages that the back button leads to, then the current page.
    std::string way() {
        game.settle();
        std::string text;
        for (const BackInfo& behind : lobby().backList()) text += behind.uiName + " ";
        // The current name begins with four characters that the names in backList() lack. substr
        // cuts them off and would throw on a shorter name.
        return text + lobby().getCurrentUIName().substr(4);
    }
    std::string back() { return lobby().backUI(), way(); }
    Game game;
};

}  // namespace

TEST_F(Lobby, APageOverItselfIsRecordedOnceAndTheStatisticsPanelStaysBesideTheNext) {
    lobby().enterBottomUI();
    game.settle();
    lobby().enterGarageUI();
    game.settle();
    // Weak references don't keep the views alive, so they show whether the lobby has freed them.
    const Weak<UIView> first = lobby().view(UI::GARAGE_UI_STR),
                       information = lobby().view(UI::INFORMATION_UI_STR);
    lobby().enterGarageUI();
    EXPECT_EQ(way(), "_mainUI _bottomUI _garageUI");
    EXPECT_FALSE(first);
    lobby().enterUpgradeUI();
    EXPECT_EQ(way(), "_mainUI _bottomUI _garageUI _upgradeUI");
    EXPECT_TRUE(information && information->visible() && information->window());

    // The main page is the end of the way, so the fourth step back changes nothing.
    for (const char* expected : {"_mainUI _bottomUI _garageUI", "_mainUI _bottomUI", "_mainUI", "_mainUI"})
        EXPECT_EQ(back(), expected);
    EXPECT_FALSE(information);
    EXPECT_FALSE(lobby().has(UI::BOTTOM_UI_STR));
}

TEST_F(Lobby, ThePageBeforeIsFreedWithItsPictures) {
    const Weak<UIView> before = lobby().view(UI::MAIN_UI_STR);
    ASSERT_TRUE(before);
    lobby().enterMailUI();
    game.settle();
    EXPECT_FALSE(before);
}

TEST_F(Lobby, AStepBackInsideAPageLosesNoLaterPage) {
    lobby().enterLeaderBoardUI(PrevLeaderBoardStatus{.mode = 16});
    game.settle();
    // Another status makes the same page a step of its own, unlike the garage opened over itself
    // above.
    lobby().enterLeaderBoardUI(PrevLeaderBoardStatus{.mode = 18});
    EXPECT_EQ(way(), "_mainUI _leaderboardUI _leaderboardUI 18");
    EXPECT_EQ(back(), "_mainUI _leaderboardUI 16");
    lobby().enterLandWarUI();
    EXPECT_EQ(way(), "_mainUI _leaderboardUI _legionCommandMainUI");

    lobby().enterMailUI();
    game.settle();
    lobby().enterLandWarUI();  // goes back, since this page is one of the earlier pages
    EXPECT_EQ(way(), "_mainUI _leaderboardUI _legionCommandMainUI");
    EXPECT_EQ(back(), "_mainUI _leaderboardUI 16");

    Links::setSales(num(SALE_TYPE::TANK), 3);  // a link replaces the list of earlier pages
    EXPECT_EQ(way(), "_mainUI _bottomUI _garageUI");
    for (const char* expected : {"_mainUI _bottomUI", "_mainUI"}) EXPECT_EQ(back(), expected);
    lobby().enterLeaderBoardUI();
    EXPECT_EQ(way(), "_mainUI _leaderboardUI 0");
    EXPECT_EQ(back(), "_mainUI");
}

TEST_F(Lobby, ThePlayerButtonStepsBackOnlyWhenTheProfileLiesBehind) {
    game.press("top_user_button");
    game.press("store_button");
    // The way is now main, profile, store, so this press returns to the profile and drops the
    // store instead of adding a second profile.
    game.press("top_user_button");
    EXPECT_EQ(way(), "_mainUI _UserStatisticsUI");
    game.press("back_button");
    game.press("store_button");
    // Now only the main page and the store lie behind, so the profile is added as a new step.
    game.press("top_user_button");
    EXPECT_EQ(way(), "_mainUI _storeTabUI _UserStatisticsUI");
    game.press("store_button");
    game.press("vip_icon_button");
    game.settle();
    EXPECT_EQ(std::any_cast<USERSTATISTICS_UI_TYPE>(lobby().currentPage()->saveState()),
              USERSTATISTICS_UI_TYPE::VIP_LEVEL);  // the page must not open with the tab that was open before
}

TEST_F(Lobby, ALinkLeadsToItsPageWithTheWayHomeBehindIt) {
    const std::pair<SALE_TYPE, const char*> links[]{
        {SALE_TYPE::FAK, "_mainUI"},
        {SALE_TYPE::UPGRADE, "_mainUI _upgradeUI"},
        {SALE_TYPE::TANK, "_mainUI _bottomUI _garageUI"},
        {SALE_TYPE::PATTERN, "_mainUI _bottomUI _tankExteriorUI"}};
    // Each link starts from where the one before ended, so the expected ways also show that
    // nothing of the former way remains.
    for (const auto& [type, expected] : links) {
        Links::setSales(num(type), 3);
        EXPECT_EQ(way(), expected);
    }
    EXPECT_EQ(garage().prevSelected, 3u);
}

TEST_F(Lobby, TheQuestsWaitForTheirListAndOpenOnceOnTheTabAskedFor) {
    const auto& dialogs = views().dialogViews();
    enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
    quests().getQuest();
    // Asks a second time while the list is still on its way. The two requests must end in one
    // dialog, on the tab of the later one.
    enterQuestUI(QUESTUI_TYPE::ACHIEVEMENT_MODE);
    EXPECT_TRUE(views().haveWaitingView());
    game.settle();
    ASSERT_EQ(dialogs.size(), 1u);
    EXPECT_TRUE(dialogs[0]->find<UIButton2D>("AchievementButton")->isDisabled())
        << "the open tab's button must be disabled";
}
