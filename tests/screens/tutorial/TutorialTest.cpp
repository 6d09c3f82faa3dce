/*
 * Plays the tutorial as a newcomer who does just what the screen asks, and checks that it can be
 * finished on each kind of device and after ends, lost lines, crashes and refusals. obeyUntil()
 * drives nearly all of it: it acts and waits until a condition holds, mostly a step or a state.
 * The progress is kept twice, as the step name in the client and as new_status in the hall's role;
 * tests that begin in the middle set new_status before the client starts. Later tests cover the
 * guides for technologies and achievements.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <set>

#include "data/rows/TankRows.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TankMessages.h"
#include "peers/hall/Battles.h"
#include "screens/kit/TutorialLock.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/ResultPage.h"
#include "tests/fixture/TutorialPlayer.h"
#include "ui/core/UIViewManager.h"

namespace {

const std::string& step() { return gameSteps().currentRookieStepName(); }

// Acts on the guide's demands until done() holds, which is checked first, so nothing is pressed if
// it holds already. After 200 acts it throws with the step and the screen's content, so a tutorial
// that hangs ends with a report.
void obeyUntil(Game& game, const std::function<bool()>& done) {
    for (int acts = 0; !done(); ++acts) {
        if (acts == 200) throw Error("stuck at " + step() + "\n" + game.screen());
        EXPECT_FALSE(game.sees("LEVEL_UP_UNLOCK") && (game.sees("anywhere") || game.sees("tutorial_hand")))
            << "the guide covers the window about a new level at " << step();
        // A dialog with a "yes" goes first, as it lies over whatever the guide points at.
        game.sees("yes") ? game.press("yes") : TutorialPlayer(game).obey();
        // Gives each act up to 30 * 20 = 600 ms to take effect, but stops as soon as done() holds,
        // so that a short-lived step or state isn't played past.
        for (int moment = 0; moment < 30 && !done(); ++moment) game.wait(20);
    }
}

// Has the signature of GameSetup's prepare, so it can be handed over as it is, and it is also
// called from other prepare functions.
void shortenBattles(Game& game) { game.hall().part<hall::Battles>().limitTo(20); }

// The game isn't brought to the lobby first, because a newcomer meets the first battle before it
// and obeyUntil() has to play that, too.
GameSetup newcomer(DeviceKind device = DeviceKind::Desktop) {
    return {.role = hall::Role::Newcomer, .device = device, .toLobby = false, .prepare = shortenBattles};
}

// To be called at the end of a whole tutorial: the requests are counted from the beginning,
// restarts included, so exactly two means that no repeated step has asked for the money once more.
void expectFree(Game& game) {
    game.see("GAMESTEP_FINISHED_V6");
    game.press("anywhere");
    game.settle();
    EXPECT_EQ(game.role().new_status, GAMESTEP::NEW_FINISHED);
    EXPECT_EQ(game.requestsOf<XMO_Get_Rookie_Money>().size(), 2u);
}

// The parameter is the device, since keys and thumbs are asked for different things by the guide.
struct Tutorial : testing::TestWithParam<DeviceKind> {};

}  // namespace

TEST_P(Tutorial, ANewcomerOnlyHasToDoWhatTheScreenSays) {
    Game game(newcomer(GetParam()));
    obeyUntil(game, GameStepManager::isOutOfGamestep);
    expectFree(game);
}

INSTANTIATE_TEST_SUITE_P(ByKeysAndThumbs, Tutorial,
                         testing::Values(DeviceKind::Desktop, DeviceKind::Android));

TEST(RookieGuide, TheKeysDriveFromTheMomentTheyAreShown) {
    Game game(newcomer());
    obeyUntil(game, [&] { return game.sees("NEW_TUTORIAL_CONTROL_TITLE"); });
    game.press("GAMERESULT_CONTINUE");
    game.see("TIPS_JOYSTICK_KEYS");
    // Taken before the key goes down. The way driven in that second shows that the hint doesn't
    // swallow the keys, and the hint itself must still be there afterwards.
    const glm::dvec2 from = Fight::me().position();
    game.hold('W', 1000);
    EXPECT_GT(glm::distance(from, Fight::me().position()), 2);
    EXPECT_TRUE(game.sees("TIPS_JOYSTICK_KEYS"));
}

TEST(RookieGuide, ItGoesOnAfterAnEndAtEveryStep) {
    Game game(newcomer());
    // The empty name counts as done from the start, so the client isn't ended while it has no step
    // yet.
    std::set<std::string> ended{""};
    for (;;) {
        // After a restart the tutorial may resume at an earlier step. That one is in the set
        // already, so it is played through until a step comes up at which the client hasn't been
        // ended.
        obeyUntil(game, [&] { return !ended.contains(step()); });
        if (GameStepManager::isOutOfGamestep()) break;
        ended.insert(step());
        game.wait(500);
        game.restart();
    }
    // The set includes the empty name, so this asks for at least 13 real steps. It guards against
    // a tutorial that skips steps after a restart.
    EXPECT_GE(ended.size(), 14u);
    expectFree(game);
}

namespace {

using Fault = hall::Hall::Fault;

// Something that may prevent a battle of the tutorial, or interrupt it.
struct Interruption {
    const char* name;
    // Runs before the client starts, for faults that the hall then produces by itself.
    void (*prepare)(Game&) = [](Game&) {};
    // Runs in the started game and has to play up to the moment at which it interrupts.
    void (*strike)(Game&) = [](Game&) {};
};

void reach(Game& game, StateType state) {
    obeyUntil(game, [&] { return game.state() == state; });
}
// Waits for a connection, since the state can change before the client has connected, and then
// closes the last one in the list.
void hangUpBattle(Game& game) {
    game.until([&] { return !game.battleConnections.empty(); });
    game.battleConnections.back()->hangUp();
}

// The fields are set by position, so an entry that just strikes has to spell out an empty prepare.
// The last three only prepare a fault: the hall refuses or ignores the request to join a battle,
// or doesn't answer the report of a new step.
const Interruption Interruptions[] = {
    {"TheLineWhileItLoads", [](Game&) {},
     [](Game& game) { reach(game, StateType::GameplayLoaderState), hangUpBattle(game); }},
    {"TheLineInTheBattle", [](Game&) {},
     [](Game& game) {
         // A line lost during the battle has to be told in a dialog. Waiting for it here makes
         // sure that the interruption was noticed before the tutorial is played on.
         reach(game, StateType::GameplayState), game.wait(1000), hangUpBattle(game), game.see("yes");
     }},
    {"TheServer", [](Game&) {},
     [](Game& game) {
         reach(game, StateType::GameplayState);
         game.wait(1000);
         // Takes down the battle server itself, not just this client's connection to it.
         game.hall().part<hall::Battles>().server.crash();
         game.see("yes");
     }},
    {"TheClock", [](Game&) {},
     [](Game& game) {
         reach(game, StateType::GameplayState);
         // The window for the name may be open at this point; it is confirmed so that the battle
         // isn't held up by it.
         if (game.sees("PICK_NAME_LATER")) game.press("ok");
         // Nobody plays here, so the battle lasts until its time is up. The wait may therefore
         // take up to 900'000 ms, which is 15 minutes.
         game.patienceMs = 900'000;
         game.until([&] {
             return game.state() != StateType::GameplayState || game.sees("yes") ||
                    game.sees("SCORE_CONTINUE");
         });
     }},
    {"ARefusal", [](Game& game) { game.hall().fault<XMO_Join_Battlefield>(Fault::Refuse); }},
    {"NoAnswer", [](Game& game) { game.hall().fault<XMO_Join_Battlefield>(Fault::Silent); }},
    {"NoEcho", [](Game& game) { game.hall().fault<XMO_Update_New_Status>(Fault::Silent); }},
};

// The tutorial's battles: the step that the hall has stored before the battle, and the step after it.
struct Battle {
    const char* name;
    std::string_view stored, next;
};
// The first battle appears twice: for a role without any step, and for one that was already at the
// name. Both have to arrive at the gift of the tank.
constexpr Battle TutorialBattles[] = {{"First", GAMESTEP::NONE, GAMESTEP::NEW_GIVE_TANK},
                                      {"FirstAgain", GAMESTEP::NEW_NAME, GAMESTEP::NEW_GIVE_TANK},
                                      {"Second", GAMESTEP::NEW_TO_SECOND_BATTLE, GAMESTEP::NEW_THIRD_BATTLE},
                                      {"Third", GAMESTEP::NEW_THIRD_BATTLE, GAMESTEP::NEW_FINISHED}};

// GoogleTest finds these by the namespace of their argument. Without them it would print the bytes
// of the structs, addresses included, in its messages.
void PrintTo(const Battle& battle, std::ostream* out) { *out << battle.name; }
void PrintTo(const Interruption& interruption, std::ostream* out) { *out << interruption.name; }

// Each battle meets each interruption: 4 * 7 = 28 tests.
struct BrokenOff : testing::TestWithParam<std::tuple<Battle, Interruption>> {};

}  // namespace

TEST_P(BrokenOff, TheTutorialGoesOn) {
    const auto& [battle, interruption] = GetParam();
    // The order of a run: the hall gets the stored step and, if there is one, its fault; then the
    // client starts; then strike() interrupts it.
    Game game({.role = hall::Role::Newcomer, .toLobby = false, .prepare = [&](Game& game) {
                   shortenBattles(game);
                   game.role().new_status = battle.stored;
                   interruption.prepare(game);
               }});
    game.expectsErrors = true;
    interruption.strike(game);
    // Compares with >= because the tutorial may move beyond the expected step between two looks.
    obeyUntil(game, [&] { return stepOrdinal(step()) >= stepOrdinal(battle.next); });
    // The text after << is evaluated only if the check fails, so front() isn't called on an empty
    // list.
    EXPECT_TRUE(game.errors.empty()) << game.errors.front();
}

INSTANTIATE_TEST_SUITE_P(, BrokenOff,
                         testing::Combine(testing::ValuesIn(TutorialBattles),
                                          testing::ValuesIn(Interruptions)),
                         [](const auto& info) {
                             // Joins both names, for example to FirstTheServer. GoogleTest needs
                             // names that are unique and made of letters and digits.
                             return std::string(std::get<0>(info.param).name) + std::get<1>(info.param).name;
                         });

TEST(RookieGuide, WhoLeftAnOlderTutorialHalfWayBeginsWithTheFirstLesson) {
    Game game({.role = hall::Role::Newcomer, .toLobby = false, .prepare = [](Game& game) {
                   // A step from another tutorial has no place among the new ones, yet the role
                   // must not get stuck or count as finished.
                   game.role().new_status = GAMESTEP::OLD_BATTLE_V4;
               }});
    obeyUntil(game, GameStepManager::isGiveTankComplete);
}

TEST(RookieGuide, ARefusedGiftIsOfferedAgain) {
    Game game({.role = hall::Role::Newcomer,
               .prepare = [](Game& game) { game.role().new_status = GAMESTEP::NEW_GIVE_TANK; }});
    game.role().profile.has_rookie_fund = 1;  // makes the hall refuse the gift, as if it had been given
    game.press("anywhere");
    game.press("yes");
    // Takes the obstacle away after the refusal, so the gift succeeds when it is offered for the
    // second time.
    game.role().profile.has_rookie_fund = 0;
    game.see("GAMESTEP_GIVE_TANK_V6");
    obeyUntil(game, GameStepManager::isToUpgrade);
    // Looks at the client's own copy: the hall's was set back to 0 above, so the 1 here comes from
    // the second, successful gift.
    EXPECT_EQ(me().xAttributeInfo()->has_rookie_fund, 1u);
}

TEST(RookieGuide, EveryoneWhoWantsNoNameYetGetsAFreeOne) {
    Game game({.role = hall::Role::Newcomer, .toLobby = false, .prepare = [](Game& game) {
                   game.hall().part<hall::Battles>().limitTo(20);
                   // Takes the name that would be given first, so the newcomer has to get the next
                   // free one, Recruit2.
                   game.hall().create(hall::Role::Newcomer, "another device").profile.nickname = "Recruit";
               }});
    game.until([&] { return game.sees("PICK_NAME_LATER"); });
    game.press("PICK_NAME_LATER");
    game.until([&] { return game.role().profile.nickname == "Recruit2"; });
}

TEST(RookieGuide, TheTechnologiesAreShownOnce) {
    Game game({.prepare = [](Game& game) {
        // Clears the mark that the explanation has been seen, without touching the role's other
        // flags.
        game.role().profile.role_flags &= ~RoleFlagsManager::IS_SHOW_TECH_GAME_STEP;
    }});
    game.press("next_button");
    game.see(std::string(GAMESTEP::TECH_1));
    game.press("anywhere");
    game.settle();
    XMO_Got_Super_Tank gift;  // the tutorial's lock must still be on after this gift's window has closed
    // Picks a model by its property, so the test holds when the table's ids change.
    gift.model_id = GameTables::TANK_MODEL().find(&DB_TANK_MODEL::is_super_tank, 1u)->model_id;
    game.role().send(gift);
    game.see("highlight");
    game.waitUntilGone("highlight");
    EXPECT_TRUE(TutorialLock::isOn());
    obeyUntil(game, GameStepManager::isOutTechGameStep);
    game.settle();
    EXPECT_EQ(lobby().currentUIName(), ExhibitionUI::TECHNOLOGY_UI_STR);
    game.press("top/back_button");
    game.see("upgrade_button");
    // Back on the page where the guide began, it must not start again.
    EXPECT_FALSE(game.sees("anywhere"));
}

// The new rank unlocks both technologies and achievements, so two explanations are shown in a row.
TEST(RookieGuide, SinglesOutTheLaboratoryWhenAllSpeechesHaveEnded) {
    Game game({.prepare = [](Game& game) {
        hall::Role& role = game.role();
        role.setLevelAndRank(5, 2);
        role.profile.role_flags &=
            ~(RoleFlagsManager::SHOW_UNLOCK_ACHIEVEMENT | RoleFlagsManager::IS_SHOW_TECH_GAME_STEP);
        // Leaves the role one point short of the next rank: with 200 of 500 points it gets 299 and
        // has 499. Any points from the battle then raise the rank. The subtraction is done in
        // signed 64 bits.
        role.change(REWARD_TYPE::SCORE, 0, int64_t{role.profile.exploit_next} - role.profile.exploit - 1);
    }});
    winABattle(game, BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, withoutRankList);
    game.press("level_up/bottom_btn");
    game.press("continue_button");
    for (const std::string speech : {"TUTORIAL_TECHNOLOGY_STEP_1_NEW", "AVATAR_UNLOCK_ACHIEVEMENT"}) {
        game.see(speech);
        // The lock may not be on while a speech is shown, or it would single out the button before
        // the player has read everything.
        EXPECT_FALSE(TutorialLock::isOn()) << speech;
        game.press("anywhere");
    }
    game.until([] { return TutorialLock::isOn(); }, "the laboratory's button");
    EXPECT_TRUE(views().dialogViews().empty());
}
