/*
 * Plays a simulated lobby to check how the battle page lets a player into a battle: fuel and
 * tickets, locked cards, the queue, teams, timed events, land war and map downloads. A test builds
 * a Game, whose prepare hook changes the hall's side, then opens the page, presses views by name
 * and waits for texts or states. Results are read from the screen, from the requests that the
 * client has made or from the client's own managers. The hall and the client hold separate counts
 * of the same things, such as fuel, so a number changed on one side must be sent, refetched or
 * loaded by a restart before the other side has it. The TeamPlaces test at the end needs no Game
 * and feeds its class directly.
 */
#include <gtest/gtest.h>

#include "game/garage/TankManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/RoleFlagsManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "peers/hall/LandWar.h"
#include "peers/hall/LandWarFeature.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Schedule.h"
#include "screens/matching/BattleUI.h"
#include "screens/matching/TeamPlaces.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "tests/Game.h"
#include "tests/fixture/BattlePage.h"
#include "tests/fixture/Happenings.h"
#include "tests/fixture/LegionPage.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace {

using enum BATTLE_PLAY_MODE;
// Both are in milliseconds, the unit of the hall's nowMs(), so a Day is 86,400,000.
constexpr int64_t Minute = 60'000, Day = 24 * 60 * Minute;

// Ten minutes without a match leave a test time to look at the queue and to stop it. The signature
// fits the prepare hook, so the function can be passed there as it is.
void slowMatching(Game& game) { game.hall().part<hall::Matching>().matchMs = 600'000; }
bool isAsked() { return views().haveDialog(); }
bool isQueued() { return battles().onMatching; }

// Opens the page of events, moves the card of this activity to the front, and returns the card's name.
std::string openEvent(Game& game, uint32_t activity) {
    openBattlePage(game, EVENT);
    const auto& slots = BattleActivityManager::instance()->battleActivitys();
    // The index of the activity's first slot. The activity has to be in the list: otherwise the
    // index equals the size of the list and names a card beyond the last one.
    const auto place = std::ranges::find(slots, activity, &BattleActivityInfo::activityID) - slots.begin();
    dragToCard(game, static_cast<int>(place));
    // The first card has no number in its name: place 0 gives "entry", place 2 gives "entry2".
    return place ? "entry" + std::to_string(place) : "entry";
}

// One "yes" must be enough: the join request follows the purchase without another press on the
// map, is made once, and still carries the map that was chosen before the question.
TEST(BattlePage, TooLittleFuelIsBoughtAndThePressRepeated) {
    Game game({.prepare = [](Game& game) { game.role().profile.energy = 0; }});
    game.press("next_button");
    game.press("battle_button");
    game.press("MAP_HARROW");
    game.settle();
    EXPECT_TRUE(game.requestsOf<XMO_Join_Battlefield>().empty());
    game.press("yes");
    game.see("energy_animation_num");
    game.awaitState(StateType::GameplayState);
    ASSERT_EQ(game.requestsOf<XMO_Join_Battlefield>().size(), 1u);
    EXPECT_EQ(game.requestsOf<XMO_Join_Battlefield>()[0]->map_id, 2u);
}

TEST(BattlePage, FuelThatTheProfileBringsIsSpentBeforeAnyIsSold) {
    Game game({.prepare = [](Game& game) { game.role().profile.energy = 0; }});
    openBattlePage(game, FFA);
    game.role().profile.energy = 1;
    // The page was opened while the client knew of no fuel, and the line above changes the hall's
    // number alone. The refetch brings the 1 to the client before the press.
    Purchases::refetchProfile();  // as the client does after the purchase of a package
    game.settle();
    game.press("battle_button");
    game.awaitState(StateType::GameplayState);
    EXPECT_TRUE(game.requestsOf<XMO_Energy_Buy>().empty());
}

// A battle costs one fuel here. The first fight goes from 1 to 0 and brings the gift, the second
// goes from full to full - 1, and the third goes from 1 to 0 again but must bring no gift.
TEST(BattlePage, TheFirstEmptyTankIsFilledForFreeAndFightsOn) {
    Game game({.prepare = [](Game& game) { game.role().profile.energy = 1; }});
    // A whole round: into the battle, out of it through the game-over notice, and back to the
    // lobby, where the dialog about the empty tank would appear.
    const auto fight = [&] {
        openBattlePage(game, FFA);
        game.press("battle_button");
        game.awaitState(StateType::GameplayState);
        NotifyCenter::instance()->notifyGameOver();
        game.press("continue_button");
        game.settle();
    };
    fight();
    game.see("dialog/~gift");
    game.press("yes");
    const uint32_t full = game.role().profile.energy_max;
    EXPECT_EQ(me().xAttributeInfo()->energy, full);
    fight();
    EXPECT_EQ(me().xAttributeInfo()->energy, full - 1);
    EXPECT_EQ(game.role().profile.energy, full - 1);

    game.role().profile.energy = 1;  // only the first refill is a gift
    // The client still counts from full - 1, as the hall's number was set behind its back. After
    // the restart it begins with the 1.
    game.restart();
    fight();
    EXPECT_FALSE(game.sees("dialog/~gift"));
    EXPECT_EQ(game.role().profile.energy, 0u);
}

TEST(BattlePage, NoFuelIsSoldWhileAFreeTankfulWaits) {
    Game game;
    openBattlePage(game, FFA);
    RoleFlagsManager::setFreeEnergyCommingFlagsTrue();
    // Client and hall count fuel separately, so both are emptied. The press must then offer the
    // gift instead of a purchase, and "yes" must lead into the battle without a second press.
    me().setEnergy(0);
    game.role().profile.energy = 0;
    game.press("battle_button");
    game.see("dialog/~gift");
    game.press("yes");
    game.awaitState(StateType::GameplayState);
    EXPECT_TRUE(game.requestsOf<XMO_Energy_Buy>().empty());
}

// The player lacks both fuel and tickets, so the order of the checks decides what he sees. The
// missing ticket has to be reported first, or he would pay for fuel that he can't use there. A
// knockout is entered by the card's button, a final by a place in the team.
TEST(BattlePage, NoFuelIsSoldForALandWithoutTickets) {
    using enum LAND_WAR_STAGE_TYPE;
    for (const auto& [stage, place] : {std::pair(KNOCKOUT, "battle_button"), {FINAL, "left/members_1"}}) {
        Game game({.prepare = [stage](Game& game) {
            hall::startLandWar(game.hall(), stage, 1000);
            game.role().profile.energy = 0;
            game.role().savedNumber(hall::war::FinalsFought) = 3;
        }});
        // Only the land is filled in; the other fields of the ticket keep their defaults.
        XMO_Land_War_Ticket ticket;
        ticket.land_id = landWar().battleInfo().at(0)->land_id;
        game.role().send(ticket);
        game.settle();
        openLandWar(game);
        game.press(place);
        game.see("SERVER_ERROR_LAND_WAR_NO_TICKET");
    }
}

TEST(BattlePage, ALandWithoutAFreePlaceIsRefusedBeforeATankIsChosen) {
    Game game({.prepare = [](Game& game) {
        hall::startLandWar(game.hall(), LAND_WAR_STAGE_TYPE::KNOCKOUT, 1000);
    }});
    // A copy is changed, so the client learns that the land is full through the message. Setting
    // the limit to the present number of leaders leaves no place free, however many there are.
    // This is land 1, hence the card "entry1" below.
    auto land = *landWar().battleInfo().at(1);
    land.leader_max = static_cast<uint32_t>(land.leaders.size());
    game.role().send(land);
    game.settle();
    openLandWar(game);
    dragToCard(game, 1);
    game.press("entry1/battle_button");
    game.see("SERVER_ERROR_LAND_WAR_FULL");
}

// The land's tank may replace the one in use only when the battle is really entered. The first
// press ends at the fuel dialog and must leave the player's choice alone; the second, with fuel,
// must switch to the locked tank.
TEST(BattlePage, ALandIsEnteredWithTheTankThatIsLockedToIt) {
    Game game({.prepare = [](Game& game) {
        hall::startLandWar(game.hall(), LAND_WAR_STAGE_TYPE::KNOCKOUT, 1000);
        game.role().profile.energy = 0;
    }});
    const uint32_t locked = OwnedTanks::defaultTankId();
    // Picks a tank that differs from the locked one: 6 if that is 8, otherwise 8. The assertion
    // below makes sure that the switch has happened, since the later comparisons would mean
    // nothing without it.
    TankManager::instance()->useTank(locked == 8 ? 6 : 8);
    game.settle();
    ASSERT_NE(OwnedTanks::defaultTankId(), locked);
    openLandWar(game);
    game.press("battle_button");
    game.press("dialog/close");  // the player buys no fuel, so he can't fight
    game.settle();
    EXPECT_NE(OwnedTanks::defaultTankId(), locked);
    game.role().push({game.role().change(REWARD_TYPE::FUEL, 0, 5)});
    game.settle();
    game.press("battle_button");
    game.see("team_join_battle");
    EXPECT_EQ(OwnedTanks::defaultTankId(), locked);
}

// The page is opened with the cheaper tank and the tank is changed afterwards, so a card that kept
// the cost from its opening would let the player through.
TEST(BattlePage, ACardAsksForTheFuelOfTheTankInUse) {
    Game game;
    Configuration::serverSetting.energy_cost_mul = 1;
    TankManager& tanks = *TankManager::instance();
    tanks.useTank(8);
    game.settle();
    openBattlePage(game, FFA);
    const uint32_t lighter = fuel().energyCost(0);
    tanks.useTank(6);
    game.settle();
    ASSERT_GT(fuel().energyCost(0), lighter);
    // Just enough for tank 8 and too little for tank 6, so the press has to end in a question and
    // not in a join request.
    fuel().energyPrice->energy_current = lighter;
    game.press("battle_button");
    game.see("yes");
    EXPECT_TRUE(game.requestsOf<XMO_Join_Battlefield>().empty());
}

// At level 3 the third card is still locked. Neither the drag that brings it into view nor the
// press on it may send a join request or leave a dialog open.
TEST(BattlePage, NeitherADragNorALockedCardStartsABattle) {
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(3, 1); }});
    openBattlePage(game, FFA);
    dragToCard(game, 2);
    game.see("Opens at level 6");
    game.pressAt({800, 300});
    game.settle();
    EXPECT_TRUE(game.requestsOf<XMO_Join_Battlefield>().empty());
    EXPECT_FALSE(isAsked());
}

TEST(BattlePage, ACardOpensOnceItsLevelIsReached) {
    for (const auto& [mode, level] : {std::pair(FFA, 6u), {EVENT, 8u}}) {
        // Starts one level short, at 5 for FFA and 7 for EVENT, so that a single new level opens
        // the card. The lock has to vanish from the page that is already open.
        Game game({.prepare = [level](Game& game) { game.role().setLevelAndRank(level - 1, 1); }});
        openBattlePage(game, mode);
        const std::string lock = "Opens at level " + std::to_string(level);
        game.see(lock);
        std::ranges::find(Happenings, std::string_view("a new level"), &Happening::name)->happen(game);
        game.press("level_up/bottom_btn");
        game.waitUntilGone(lock);
    }
}

// The stop button ends the queue at once, while changing to another mode asks first. "no" keeps
// both the queue and its display; "yes" ends the queue and completes the change to the other mode.
TEST(BattlePage, TheQueueIsStoppedByItsButtonOrAfterAQuestion) {
    Game game({.prepare = slowMatching});
    openBattlePage(game, TEAM);
    game.press("battle_button");
    game.see("2s");
    game.press("matching_stop_button");
    game.waitUntilGone("matching");
    EXPECT_FALSE(isQueued());

    game.press("battle_button");
    game.see("matching");
    game.press("BATTLE_FFA");
    game.press("no");
    EXPECT_TRUE(isQueued() && game.sees("matching"));
    game.press("BATTLE_FFA");
    game.press("yes");
    game.see("HELP_FFA");
    EXPECT_FALSE(isQueued());
}

TEST(BattlePage, TheQueueStaysInSightWhenALegionTakesThePlayerIn) {
    Game game({.prepare = [](Game& game) { slowMatching(game), withoutLegion(game); }});
    openBattlePage(game, TEAM);
    game.press("battle_button");
    game.see("matching");
    // The hall takes the player in while he is queued, and the client hears of it later, so the
    // test waits until Corps::id() is set. The stop button must still be there to press after
    // that.
    legions(game).admit(*legions(game).find(hall::Legions::VeteransLegion), game.role());
    game.until([] { return Corps::id() != 0; });
    game.settle();
    game.press("matching_stop_button");
    EXPECT_FALSE(isQueued());
}

TEST(BattlePage, TheNameOnTheTanksPlateLeadsToTheLoadout) {
    Game game;
    openBattlePage(game, FFA);
    // Presses the point at the centre of the name instead of a named button, so the click has to
    // reach whatever handles it on the plate.
    game.pressAt(Hands::view("tech_list/tank/name")->absCenterPos());
    game.see("PREBATTLE_TITLE");
}

// Each way out gets a fresh game. Opening the team's card alone creates no team at the hall; that
// happens after the invitation. Leaving must ask once, and after "yes" neither the question, the
// team nor its card may remain.
TEST(BattlePage, ATeamGathersStartsStopsAndIsLeftWithOneQuestion) {
    for (const char* wayOut : {"store_button", "tech_list/tank", "legion_team_button"}) {
        SCOPED_TRACE(wayOut);
        Game game({.prepare = slowMatching});
        openLegionTeam(game);
        game.see("BATTLE_TEAM_NEEDS_MORE");
        EXPECT_TRUE(game.requestsOf<XMO_Team_Base_Create>().empty());
        game.press("invite_button");
        game.see("~has joined");
        // The player himself is member 0, and the views count from 1, so member 1 is shown in
        // "team_member_2".
        const std::string newcomer = teams().team->members.at(1)->role_nickname;
        EXPECT_EQ(game.text("message_text"), newcomer + " has joined the team.");
        EXPECT_EQ(game.text("team_member_2/name"), newcomer);

        // The point is taken once, before the search starts, so both clicks land on the same spot
        // whatever button is there by then.
        const glm::dvec2 place = Hands::view("team_join_battle")->absCenterPos();
        // The second click must not stop the search that the first one has started.
        for (int click = 0; click < 2; ++click) game.pressAt(place);
        game.press("LEGION_ARENA_STOP");
        game.see("team_join_battle");
        game.waitUntilGone("message_text");
        game.press(wayOut);
        game.see("BATTLE_OUT_TEAM");
        game.press("yes");
        game.settle();
        EXPECT_FALSE(teams().team);
        EXPECT_FALSE(game.sees("BATTLE_OUT_TEAM") || game.sees("legion_team"));
    }
}

TEST(BattlePage, ATeamsCardComesIntoSightWholeAndStaysThere) {
    Game game;
    openBattlePage(game, TEAM);
    // The team is made without a press on the page, so the page has to bring the card into sight
    // by itself.
    teams().createTeam(0, 0, num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE), 0);
    const auto expectInSight = [&](const char* when) {
        game.see("team_join_battle");
        // Measures after a second, so that the card's resting place is judged and not a position
        // it passes through. The button's right edge must not lie beyond the window's.
        game.wait(1000);
        const UIView& start = *Hands::view("team_join_battle");
        EXPECT_LE(start.absX() + start.width(), uiWindow().width()) << when;
    };
    expectInSight("it comes");
    openBattlePage(game, TEAM);
    expectInSight("the page is entered anew, as by an invitation");
    XMO_Notice notice;
    notice.title = notice.description = "NOTICE";
    game.role().send(notice);
    game.wait(1000);
    expectInSight("the hall has news for everybody");
}

TEST(BattlePage, AMemberWhoLeavesTheQueueCanFormATeamOfHisOwn) {
    Game game({.prepare = slowMatching});
    // Takes a role of the player's own army as leader, for whom the hall then founds the team that
    // the player joins by its id.
    hall::Role& leader = **std::ranges::find(game.hall().roles(), game.role().profile.army_id,
                                             [](hall::Role* role) { return role->profile.army_id; });
    XMO_Team_Base_Create request;
    request.battle_type = num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE);
    // No press chooses a mode in this test, so the remembered one is set beforehand.
    lobbyMemory().last_select_battle_play_mode = num(TEAM);
    teams().joinTeam(game.hall().part<hall::Matching>().found(leader, request).id);
    game.see("matching");  // the leader is already looking for a battle, so the client opens the battle page
    dragToCard(game, 1);
    game.press("BATTLE_LEAVE_THE_TEAM");
    game.press("yes");
    game.waitUntilGone("legion_team");
    game.press("legion_team_button");
    game.see("invite_button");
}

TEST(BattlePage, AnEventOpensWhileWatchedAndItsLastTicketBringsTheNextSlot) {
    Game game;
    // Goes to the start of the next day by the hall's clock and 29 minutes on. At 10:00 that is 14
    // hours plus 29 minutes, giving 00:29. The skip of one minute further down reaches 00:30, when
    // the event opens.
    game.hall().advance(Day - game.hall().nowMs() % Day + 29 * Minute);
    game.restart();
    for (int gains = 0; gains < 2; ++gains) game.press("highlight");  // closes the rewards of the new day
    game.settle();
    const std::string card = openEvent(game, hall::DiamondHunt);
    EXPECT_TRUE(game.text(card + "/event_text").starts_with("Opens in"));
    EXPECT_EQ(game.text(card + "/type_text"), "TREASURE HUNT ( 1 / 1 )");
    game.skip(Minute);
    EXPECT_TRUE(game.text(card + "/countdown_text").starts_with("Ends in 29m"));
    game.press(card + "/battle_button");
    game.awaitState(StateType::GameplayState);
    EXPECT_EQ(game.requestsOf<XMO_Join_Battlefield>().at(0)->activity_id, hall::DiamondHunt);
    const auto next = BattleActivityManager::instance()->getBattleActivityInfo(hall::DiamondHunt);
    // The single ticket is spent, so the running slot must no longer be offered. Having no further
    // slot is as good as having one that still waits.
    EXPECT_TRUE(!next || next->eventState() == BATTLE_ACTIVE_EVENT_TYPE::WAITING);
}

TEST(BattlePage, ATeamEndsWithItsEventAndHoldsNobody) {
    Game game;
    // Stops at 00:44, one minute before the event ends; the skip below carries the team past that
    // end.
    game.hall().advance(Day - game.hall().nowMs() % Day + 44 * Minute);
    game.restart();
    for (int gains = 0; gains < 2; ++gains) game.press("highlight");  // closes the rewards of the new day
    game.settle();
    game.press(openEvent(game, hall::TeamDrill) + "/legion_team_button");
    game.press("invite_button");
    game.see("~has joined");
    game.skip(Minute);
    game.waitUntilGone("legion_team");
    // No "yes" follows this press: with the team gone, the change of mode must go through without
    // a question.
    game.press("BATTLE_FFA");
    game.see("HELP_FFA");
}

TEST(BattlePage, ARebuiltListShowsTheQueueOnTheOpenSlot) {
    Game game({.prepare = slowMatching});
    BattleActivityManager& schedule = *BattleActivityManager::instance();
    // With two slots to a group the list can hold more than one card for an activity. The second
    // rebuild comes while the player is queued, and the queue must still be shown, and be
    // stoppable, on the card where it was started.
    for (const auto& group : schedule.battleActivityData()->show_infos) group->show_count = 2;
    schedule.rebuild();
    const std::string card = openEvent(game, hall::TankSeason);
    game.press(card + "/battle_button");
    game.see(card + "/matching");
    schedule.rebuild();
    game.settle();
    game.press(card + "/matching_stop_button");
    game.see(card + "/countdown_text");
    EXPECT_FALSE(isQueued());
}

TEST(BattlePage, AnEventsTeamNeedsATankOfItsTiers) {
    Game game;
    const std::string card = openEvent(game, hall::LegionClash);
    // A reference into the activity's own data, so the exchange changes the list that the client
    // checks, and the assignment after the refusal puts the old one back.
    std::string& tiers =
        BattleActivityManager::instance()->getBattleActivityInfo(hall::LegionClash)->date->tank_group;
    // The client must compare whole numbers: "1" is not in this list, although "11" contains it.
    const std::string allowed = std::exchange(tiers, "11,12,13,14");
    game.press(card + "/battle_button");
    game.see("~This event is for tanks");
    game.press("yes");
    tiers = allowed;
    game.press(card + "/battle_button");
    game.press("invite_button");
    game.see("~has joined");
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Create>().at(0)->activity_id, hall::LegionClash);
}

// The first partner comes without an invitation and the second by one, which makes three with the
// player. The message ending in 4 is the news that the team is full, as in the TeamPlaces test,
// and the button for inviting must then be gone.
TEST(BattlePage, AKnockoutTeamHasThreePlaces) {
    Game game({.prepare = [](Game& game) {
        hall::startLandWar(game.hall(), LAND_WAR_STAGE_TYPE::KNOCKOUT, 1000);
    }});
    openBattlePage(game, LAND_WAR);
    game.press("battle_button");
    game.see("~has joined");
    game.press("invite_3v3v3_button");
    game.see("LEGION_ARENA_FLOAT_INFO_4");
    EXPECT_FALSE(game.sees("invite_3v3v3_button") || game.sees("team_member_4"));
    game.press("team_join_battle");
    game.awaitState(StateType::GameplayState);
}

// The first "no" must not be final: the card of the third map keeps a download button, and a "yes"
// there fetches the map. FFA shows success by the map's name, the land war by the loss of its text
// about a missing map.
TEST(BattlePage, AMapIsFetchedOnceThePlayerAllowsIt) {
    for (const BATTLE_PLAY_MODE mode : {FFA, LAND_WAR}) {
        Game game({.device = DeviceKind::Android});
        Configuration::serverSetting.land_avai_map = {"1", "2", "3"};
        offerThirdMap(game);
        openBattlePage(game, mode);
        game.see("~3.34M");
        game.press("no");
        dragToCard(game, 2);
        game.see("MENU_DOWNLOAD_LATER_TIPS");
        game.press("download");
        game.press("yes");
        game.waitUntilGone("download");
        mode == FFA ? game.see("MAP_TARNBRIDGE") : game.waitUntilGone("TW_BENTER_NOMAP");
    }
}

TEST(BattlePage, TheStripOpensTheLoadoutOnceAPreviewIsClosed) {
    // The opener is a plain function pointer, as the + before the lambda shows, so it can't
    // capture and needs a static to write to. A static outlives one run of the test, hence the
    // clear().
    static std::string opened;
    opened.clear();
    Game game;
    Pages::instance()->addOpener(
        enterFightReady, +[](uint32_t tab, uint32_t look, std::string slot, uint32_t kind) {
            opened += std::to_string(tab) + std::to_string(look) + slot + std::to_string(kind) + " ";
        });
    openLegionTeam(game);
    game.press("decal");
    game.press("no");
    EXPECT_TRUE(game.sees("legion_team") && opened.empty());
    game.press("decal");
    game.press("yes");
    game.waitUntilGone("legion_team");
    game.press("unactive_2");
    // Two calls, each written as tab, look, slot and kind. "220" is tab 2, look 2, an empty slot
    // and kind 0, from the decal; "30unactive_22" is tab 3, look 0, slot "unactive_2" and kind 2.
    // The "no" before them must have added nothing.
    EXPECT_EQ(opened, "220 30unactive_22 ");
}

TEST(BattlePage, TheTutorialLeavesOnlyTheFirstCard) {
    Game game;
    openBattlePage(game, FFA);
    game.wait(1000);  // the page has opened without a press, so it ignores presses at first
    struct Step : Tracked {
        int completed = 0;
    } step;
    gameSteps().show_hl_completed = {&step, [&] { ++step.completed; }};
    BattleUI::instance()->lockExceptBy("battle_button");
    // These three points lie outside the one place that the lock leaves open, so none of them may
    // complete the step.
    for (const glm::dvec2 elsewhere : {glm::dvec2{800, 300}, {250, 125}, {60, 550}}) game.pressAt(elsewhere);
    EXPECT_EQ(step.completed, 0);
    game.pressAt({200, 300});
    game.settle();
    EXPECT_EQ(step.completed, 1);
    // The press on the first card counts for the tutorial's step alone; the page stays and no
    // battle is joined.
    EXPECT_TRUE(game.sees("HELP_FFA") && game.requestsOf<XMO_Join_Battlefield>().empty());
}

// Those who stay keep their order, whatever order the hall sends, and newcomers go to the end:
// after "abc", the team "dAc" is shown as "acd". News comes as leavers, newcomers, new leader,
// full team. The first team brings no news. A fifth member, g, is neither shown nor told until f
// leaves, and then "1g" follows "2f".
TEST(TeamPlaces, MembersKeepTheirOrderWhileOthersComeAndGo) {
    const struct {
        // In `team`, a capital marks the leader. In `told`, "1a" means that member a has joined, "2a" that he
        // has left, "3a" that he is the new leader, and "4" that the team is full.
        const char *team, *shown, *told;
    } steps[] = {{"Abc", "abc", ""},          {"dAc", "acd", "2b 1d"}, {"Cd", "cd", "2a 3c"},
                 {"Cdef", "cdef", "1e 1f 4"}, {"Cdefg", "cdef", ""},   {"cDeg", "cdeg", "2f 1g 3d"}};
    // One object goes through all the steps, since each expectation depends on the team before it;
    // the steps can't be reordered or run alone.
    TeamPlaces places;
    for (const auto& step : steps) {
        XMO_Team_Base_Info team;
        for (const char letter : std::string_view(step.team)) {
            auto& member = *team.members.emplace_back(make<XMO_Team_Base_Member>());
            // The id is the code of the small letter, so "A" and "a" are the same member, 97, with
            // and without the lead. Capitals have lower codes than 'a', which is what marks the
            // leader below.
            member.role_id = std::tolower(letter);
            member.role_nickname = static_cast<char>(member.role_id);
            member.is_team_leader = letter < 'a';
        }
        std::string shown, told;
        // The last character of the key is the digit of the news: a key ending in 2 with the name
        // "b" adds "2b". The news of a full team has an empty name and leaves a bare "4". The 4
        // passed to update() is the number of places.
        for (const auto& [key, name] : places.update(team, 4))
            told += (told.empty() ? "" : " ") + (key.back() + name);
        for (const auto& member : places.members()) shown += member->role_nickname;
        EXPECT_EQ(shown, step.shown) << step.team;
        EXPECT_EQ(told, step.told) << step.team;
    }
}

}  // namespace
