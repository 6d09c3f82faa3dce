/*
 * Checks the main page, the garage and the show room, and the way the player moves between them. A
 * shared fixture starts a game, puts a recording dialog in the place of the offers' dialog, and
 * clears away whatever pops up at the start. The tests then change the client's data or let the
 * hall send a message, run the game for a certain time, and look at the views. Many of them depend
 * on animations, so the waits are part of what is tested: some end in the middle of a movement on
 * purpose. The tests for phones and beginners start their own game, as they need another device or
 * role.
 */
#include <gtest/gtest.h>

#include "data/GameStep.h"
#include "data/OfferInfo.h"
#include "data/TankData.h"
#include "data/rows/PlayerRows.h"
#include "game/goals/PickUpEventManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "lobby/DialogOpeners.h"
#include "lobby/LobbyNavigator.h"
#include "lobby/Page.h"
#include "lobby/Pages.h"
#include "net/messages/EventMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/SeasonMessages.h"
#include "screens/kit/Carousel.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PopUI.h"
#include "screens/kit/TutorialLock.h"
#include "tests/Game.h"
#include "world/ExhibitionCameraController.h"
#include "world/ExhibitionWorld.h"

namespace {

// Replaces the offers' dialog, and records its parameters.
struct Offer : PopUI {
    // The third argument isn't recorded. A missing type or model is stored as 0, so the result can
    // be compared with plain numbers.
    Offer(SaleMode mode, ExhibitionUI::Id type, ExhibitionUI::Id, ExhibitionUI::Id model)
        : asked{num(mode), type.value_or(0), model.value_or(0)} {
        setName("offer");
    }
    // Holds the mode, the type and the model, in this order.
    std::array<uint32_t, 3> asked;
};

struct Home : testing::Test {
    Home() {
        // The game is a member and has therefore been built before this body runs, so the
        // replacement comes after the game's own start.
        Pages::instance()->add<Offer>(enterSaleUI);
        calm();
    }
    // Settling comes first, so that dialogs which are still on their way have appeared and are
    // cleared too.
    void calm() {
        game.settle();
        views().clear();
    }
    // Throws with the path when nothing is found, so a wrong name fails the test with a readable
    // message instead of a null pointer.
    template <class View = UIView>
    View& view(const char* path) {
        const auto found = lobby().find<View>(path);
        if (!found) throw Error(std::string("there is no ") + path);
        return *found;
    }
    Game game;
};

}  // namespace

TEST_F(Home, ThePlayerTurnsHisTankLooksAtItAloneAndComesBack) {
    for (int visit = 0; visit < 2; ++visit) {  // the second time everything is already loaded
        EXPECT_FALSE(game.sees("back_button"));
        game.press("next_button");
        game.see("battle_button");
        calm();
        ExhibitionCameraController& camera = lobby().world()->cameraController();
        // The camera has to come to rest first, or its own movement would be mixed into the values
        // compared below.
        game.wait(3000);
        const double distance = camera.distance, pitch = camera.pitch;
        game.wheel("ExhibitionCasement", 2);
        game.drag("ExhibitionCasement", {60, 40});
        EXPECT_LT(camera.distance, distance - 1);
        // A drag of 40 down changes the pitch by 40 steps. The sideways part of the drag must not
        // affect it.
        EXPECT_NEAR(camera.pitch, pitch - 40 * camera.pitchStep, 0.03);

        game.press("full_button");
        game.see("logo");
        // The bars aren't removed but slide out: the top one has to end above the window's upper
        // edge, the battle button below its lower one.
        EXPECT_LE(view("top").y() + view("top").height(), 0);
        EXPECT_GE(view("battle_button").absY(), 640);
        // There are two back buttons. The one at the bottom ends the view of the tank alone, and
        // the one at the top then leaves the garage.
        game.press("bottom/back_button");
        game.see("task_button");
        game.press("top/back_button");
        game.see("next_button");
        calm();
    }
}

TEST_F(Home, ADoubleClickGoesNoFurtherThanASingleOne) {
    const auto press = [&](const char* sign) {
        // Both clicks go to the place where the button was at first, even if the page has changed
        // in between.
        const glm::dvec2 place = Hands::view(sign)->absCenterPos();
        for (int click = 0; click < 2; ++click) game.pressAt(place), game.wait(50);
        game.settle();
    };
    // The second click must not press the button for a battle, which appears at the same place.
    press("next_button");
    EXPECT_TRUE(lobby().has(ExhibitionUI::BOTTOM_UI_STR));
    game.press("garage_button");
    game.settle();
    press("top/back_button");
    EXPECT_TRUE(lobby().has(ExhibitionUI::BOTTOM_UI_STR));
    game.press("task_button");
    game.settle();
    press("close");  // the second click must not press the chat's button behind it
    EXPECT_FALSE(game.sees("quest") || game.sees("ChatUI"));
    // A deliberate press does open the chat, so the check before it didn't pass merely because
    // this button is dead.
    game.press("exclamation_button");
    game.see("ChatUI");
}

TEST_F(Home, AnUnannouncedGainAppearsWithTheNextTopBar) {
    const Amount before = me().fund();
    // The player's funds change at once, but the amount on display is kept apart and must stay
    // behind for now.
    me().setFund(before + 5, {}, false, false);
    game.wait(300);
    EXPECT_EQ(me().shown().fund, before);
    // Closing the bar forces the garage to bring a new one, and this is the moment when the
    // display catches up.
    LobbyNavigator(lobby()).close(TopBarPanel.name);
    game.press("next_button");
    game.see("battle_button");
    EXPECT_EQ(me().shown().fund, before + 5);
}

// A capacity of 12 has a gauge of its own, and the others share one with ten pips. More energy
// than capacity lights no extra pips: 15 of 12 gives 12. Other capacities are scaled: 7 of 20 is
// 3.5 of ten pips and lights 4.
TEST_F(Home, TheGaugeLightsAPipForEachUnitOfFuel) {
    const struct {
        uint32_t energy, capacity, lit;
    } cases[]{{6, 10, 6}, {0, 10, 0}, {15, 12, 12}, {7, 12, 7}, {7, 20, 4}};
    for (const auto& [energy, capacity, lit] : cases) {
        fuel().energyPrice->energy_max = capacity;
        me().setEnergy(energy);
        game.wait(300);
        const UIView& gauge = view(capacity == 12 ? "energy12" : "energy10");
        EXPECT_TRUE(gauge.visible());
        // One visible child of the gauge isn't a pip, hence the subtraction.
        EXPECT_EQ(std::ranges::count_if(gauge.children(), &UIView::visible) - 1, lit)
            << energy << " of " << capacity;
    }
}

TEST_F(Home, EachLevelGainedTakesASecondOfTheBar) {
    const uint32_t level = me().playerLevel();
    const auto& levels = GameTables::ROLE_LEVEL_MAP();
    // Halfway between the two requirements means that the bar must end half full at level + 2.
    me().setExp((levels[level + 1]->require_killed + levels[level + 2]->require_killed) / 2, level + 2);
    game.wait(500);
    // The first look comes at 500 ms, in the middle of the first level's second. The later ones
    // follow at about 1540 and 2580 ms, so each falls well inside the time of its level.
    for (uint32_t shown = level; shown <= level + 2; ++shown, game.wait(1040))
        EXPECT_EQ(game.text("level_text"), "LV " + std::to_string(shown));
    EXPECT_NEAR(view<UIMask2D>("exp_bar_layout/mask").value(), 0.5, 0.01);

    me().setExp(1, 1'000'000);
    // Long enough for the levels in the table at about a second each, but far too short for a
    // million of them.
    game.wait(1040 * std::ssize(levels));
    EXPECT_EQ(game.text("level_text"), "LV 1000000") << "levels beyond the table must be skipped at once";
}

TEST_F(Home, GoOpensTheActivityInViewHoweverItCameThere) {
    XMO_Active_Promotion_List list;
    for (const auto& running : sales().activeMessageOfPromotions()) list.active_map.push_back(running->info);
    ASSERT_GE(list.active_map.size(), 2u);
    game.role().send(list);
    game.wait(1500);  // the old billboard slides out and the new one in
    for (size_t turn = 1; turn <= 3; ++turn) {
        // The first two turns wait for the billboard to move on by itself, and the third pulls it
        // on by hand. One step is made per turn, so the activity in view is turn modulo the number
        // of activities: with two of them, 1, 0, 1.
        turn < 3 ? game.wait(turn == 1 ? 5000 : 10'000) : game.drag("billboard/scrollbar", {-90, 0});
        EXPECT_FALSE(lobby().has(enterSaleUI.name));  // a drag must not count as a press
        game.wait(600);
        game.press("billboard/go_button");
        const auto& activities = sales().activeMessageOfPromotions();
        const auto& inView = *activities[turn % activities.size()]->info;
        EXPECT_EQ(dynamic_cast<Offer&>(*lobby().view(enterSaleUI.name)).asked,
                  (std::array{2u, inView.sales_type, inView.sales_model_id}));
        // Removes the recorded dialog, because the next turn first checks that none is open.
        views().clear();
    }
    // An activity is taken away while the billboard is on screen, and the page is left before its
    // movement ends. The billboard must not turn up on the next page.
    sales().delActives(SALE_TYPE(list.active_map[0]->sales_type), list.active_map[0]->sales_model_id);
    game.wait(100);  // the page is closed while the billboard slides out
    game.press("next_button");
    game.wait(1000);
    EXPECT_FALSE(game.sees("billboard"));
}

TEST_F(Home, TheSeasonStripBearsNoBoardAndTooManyEntries) {
    // A list without boards must make the strip disappear.
    lobbyMemory().mainSeasonList = make<XMO_Thumbnail_List>();
    game.waitUntilGone("main_season");

    const auto boards = make<XMO_Thumbnail_List>();
    auto& board =
        *boards->individual_list.emplace_back(make<XMO_Thumbnail_List_individual_list_individual_info>());
    // Sends one entry more than the strip has room for, so the fifth must be seen and the sixth
    // not.
    for (uint32_t id = 1; id <= 6; ++id) {
        auto& entry = *board.rank_info.emplace_back(
            make<XMO_Thumbnail_List_individual_list_individual_info_rank_info_rank_list>());
        entry.role_id = id;
        // The nickname looks like markup but has to appear exactly as written, and the odd
        // nationality must not keep the entry from showing.
        entry.role_nickname = "#{n" + std::to_string(id) + "}";
        entry.role_nationality = "../x";
    }
    lobbyMemory().mainSeasonList = boards;
    game.see("#{n5}");
    EXPECT_FALSE(game.sees("#{n6}"));
}

TEST_F(Home, TheShowRoomPutsATankToUse) {
    const uint32_t before = OwnedTanks::defaultTankId();
    game.press("showroom_button");
    game.see("tank_button_1");
    // Either of the two tanks may be the one in use. The focus tells which, and the other card is
    // pressed so that there is a change to observe.
    const bool isFirst = dynamic_cast<UIButton2D&>(*Hands::view("tank_button_0")).isFocused();
    game.press(isFirst ? "tank_button_1" : "tank_button_0");
    game.see("battle_button");
    EXPECT_NE(OwnedTanks::defaultTankId(), before);
    // The tank in the 3D scene must follow the choice, not just the player's data.
    EXPECT_EQ(lobby().world()->lastTank(), OwnedTanks::defaultTankId());
}

TEST_F(Home, TheShowRoomShowsATankInThePatternThatItWears) {
    const Ref<TankData> tank = OwnedTanks::defaultTank();
    ASSERT_EQ(tank->defaultPatternID(), 5) << "the tank must wear the green pattern";
    // Measures how green the photo on the focused card is: the mean, over its pixels, of green
    // less the average of red and blue. A pixel of red 10, green 40 and blue 20 counts 25. Greys
    // count 0, so brightness alone doesn't matter.
    const auto green = [] {
        std::string card = "tank_button_0";
        // Counts the last digit of the card's name up until a focused card is found, so one of the
        // first ten cards must have the focus.
        for (char& place = card.back(); !dynamic_cast<UIButton2D&>(*Hands::view(card)).isFocused();) ++place;
        const UIView& photo = *Hands::view(card + "/tank_photo");
        const Image picture = *photo.getResourceOwner(dynamic_cast<const UIImage2D&>(photo).imagename());
        double sum = 0;
        for (int i = 0; i < picture.width() * picture.height(); ++i) {
            const uint8_t* pixel = picture.pixels() + 4 * i;
            sum += pixel[1] - (pixel[0] + pixel[2]) / 2.;
        }
        return sum / picture.width() / picture.height();
    };
    game.press("showroom_button");
    game.see("tank_button_1");
    game.wait(1000);
    const double worn = green();
    // Taking the pattern off must lead to a new photo. The one before has to be more than half as
    // green again: a value of 30 would require less than 20 now.
    tank->setTankShow(TANK_SHOW_TYPE::PATTERN, false);
    game.wait(1000);
    EXPECT_GT(worn, 1.5 * green());
}

TEST_F(Home, ATankThatIsGainedMeanwhileTakesAFreeBayOfTheShowRoom) {
    constexpr uint32_t Apus = 7;
    game.press("showroom_button");
    game.see("tank_button_1");
    EXPECT_FALSE(game.sees("showroom/Apus"));
    // The hall adds the tank and sends the change while the show room is open, so the room has to
    // take it in without being entered again.
    game.role().push({game.role().change(REWARD_TYPE::TANK, Apus, 1)});
    game.see("highlight");
    game.hold(Key::Escape);
    game.see("Apus");
}

TEST_F(Home, ALockLeavesOneButtonUntilItIsReleased) {
    lobby().currentPage()->lockExceptBy("next_button");
    // The locked button is pressed by its place and must do nothing.
    game.pressAt(view("showroom_button").absCenterPos());
    game.press("next_button");
    game.see("battle_button");
    // A single step back proves that just the permitted button has led anywhere.
    EXPECT_EQ(lobby().backList().size(), 1u);
    TutorialLock::release();
    game.press("top/back_button");
    game.see("next_button");
}

TEST_F(Home, AnEventsNewStageBringsItsEntranceAnewOnceTheLockIsOff) {
    game.press("next_button");
    game.see("bottom_event_entrance");
    // The new entrance has the same name as the old one, so only the id can tell whether it was
    // replaced.
    const uint32_t before = view("bottom_event_entrance").id();
    lobby().currentPage()->lockExceptBy("battle_button");
    pickUpEvent().stage()->active_stage = num(PICKUP_EVENT_STAGE::END);
    game.wait(2000);
    EXPECT_EQ(view("bottom_event_entrance").id(), before);  // a new button would ignore the tutorial's lock
    TutorialLock::release();
    game.wait(2000);
    EXPECT_NE(view("bottom_event_entrance").id(), before);
}

TEST(HomeOnAPhone, TheBackKeyClosesTheOverlayThenLeavesTheCameraThenThePageThenAsksToQuit) {
    Game game({.device = DeviceKind::Android, .width = 1280, .height = 720});
    // Dialogs are cleared first, or the key would close one of them instead of acting on the page.
    const auto pressBack = [&] {
        game.settle();
        views().clear();
        game.hold(Key::Back);
        game.settle();
    };
    game.settle();
    views().clear();
    game.press("next_button");
    game.press("exclamation_button");
    game.see("chat_button");
    pressBack();
    EXPECT_FALSE(game.sees("chat_button"));
    game.press("full_button");
    pressBack();
    // The key has ended the camera view but must not have left the garage as well.
    EXPECT_FALSE(lobby().topBar()->isCamera);
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::BOTTOM_UI_STR);
    pressBack();
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::MAIN_UI_STR);
    pressBack();
    game.see("dialog");
}

TEST(HomeOfABeginner, TheTutorialHandDisappearsWithItsPage) {
    Game game({.role = hall::Role::Newcomer, .prepare = [](Game& game) {
                   game.role().new_status = GAMESTEP::NEW_FINISHED;
                   game.role().profile.total_war_count = 7;
               }});
    game.see("tutorial_hand");
    me().syncAttributeInfo(8, 0);  // simulates the result of a battle whose connection was lost
    game.press("next_button");
    game.settle();
    game.press("store_button");
    game.settle();
    // The hand was seen on the first page. After two changes of page, nothing of it may remain.
    EXPECT_FALSE(game.sees("tutorial_hand"));
}

TEST_F(Home, EliteTimeThatEndsBetweenTwoFramesIsShownAsOver) {
    vip().setVipInfo(4, vip().exp(), 30);
    game.see("29s");
    // An answer now takes far longer than the 100 ms waited below, so the client has to decide by
    // itself what to show.
    game.setup.delayMs = 2000;  // the hall knows of more elite time, but hasn't answered yet
    // The clock jumps by 40 seconds with about 29 left, so the end is passed without a frame at
    // zero. The text must not count on into negative numbers.
    game.runtime().clock.advance(40'000);
    game.wait(100);
    EXPECT_EQ(game.text("vip_time"), "INACTIVE");
}
