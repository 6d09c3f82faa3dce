/*
 * Lets a random player act in differently prepared games and turns what he throws into text. Four
 * tests expect no text; the last two plant a fault themselves and expect the player to report it,
 * which shows that an empty result means something.
 */
#include "tests/fixture/RandomPlayer.h"

#include <gtest/gtest.h>

#include "tests/fixture/PhoneStore.h"
#include "ui/core/UIViewManager.h"

namespace {

// Returns the fault that the random player has found with his last steps, or an empty text.
std::string findings(RandomPlayer& player, int actions) {
    // The error's message comes before the story, so the tests below can check it with
    // starts_with().
    try {
        player.play(actions);
        return {};
    } catch (const std::exception& error) {
        return std::string(error.what()) + "\n" + player.story();
    }
}

}  // namespace

TEST(RandomPlayer, FindsNoFaultAsAVeteranOnADesktop) {
    RandomPlayer player(1, {});
    EXPECT_EQ(findings(player, 1000), "");
    // A player who got stuck early might find no fault either, so the run must also have pressed
    // enough.
    EXPECT_GT(player.pressed.size(), 80u);
}

TEST(RandomPlayer, SeesEveryChangeInTheWindow) {
    RandomPlayer player(6, {.shown = true});
    EXPECT_EQ(findings(player, 120), "");
}

TEST(RandomPlayer, FindsNoFaultAsANewcomerOnAPhone) {
    // Declared before the player, so it is destroyed after him.
    PhoneStore store(DeviceKind::Android);
    GameSetup setup = store.setup();
    setup.role = hall::Role::Newcomer;
    RandomPlayer player(2, setup);
    EXPECT_EQ(findings(player, 750), "");
    EXPECT_GT(player.battles, 0);
}

TEST(RandomPlayer, SurvivesNonsenseFromTheHall) {
    RandomPlayer player(3, {}, true);
    EXPECT_EQ(findings(player, 750), "");
}

TEST(RandomPlayer, NoticesAWaitingSignThatStays) {
    RandomPlayer player(4, {});
    player.game().awaitState(StateType::ExhibitionState);
    player.game().settle();
    views().createWaiting();
    EXPECT_TRUE(findings(player, 500).starts_with("nothing could be pressed for a minute"));
}

TEST(RandomPlayer, NoticesAProfileThatDiffersFromTheHalls) {
    RandomPlayer player(5, {});
    Game& game = player.game();
    // Changes only the hall's copy, so the two profiles drift apart with each update.
    game.hall().onUpdate.add([&game] { ++game.role().profile.money; });
    EXPECT_TRUE(findings(player, 1500).starts_with("the client's profile is not the hall's:\n  money: "));
}
