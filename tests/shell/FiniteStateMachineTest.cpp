/*
 * Drives a FiniteStateMachine through whole sessions and failures, and checks both its stack of
 * states and the order in which it calls them. The fixture registers a Screen for each state used,
 * and every Screen appends its calls to the shared text told. Tests clear told just before the
 * step they examine and then compare the complete log. Some tests register a state of their own
 * under an existing type, which takes the place of the earlier registration.
 */
#include "shell/FiniteStateMachine.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "tests/TestRuntime.h"

namespace {

// The machine constructs the states itself, so they have no reference to the test and write to
// this shared text instead.
std::string told;  // records which functions of the states were called

template <StateType Type>
struct Screen : State {
    Screen() {
        _isLoader = Type == StateType::ExhibitionLoaderState || Type == StateType::GameplayLoaderState;
        tell("new");
    }
    // Writes a line for a LobbyEntry alone. A state entered with a BattleEntry or without
    // arguments is initialized silently, so a missing init line in a log does not prove that init
    // was not called.
    void init(const StateArguments& args) override {
        if (const auto* lobby = std::get_if<LobbyEntry>(&args))
            tell("init page " + std::to_string(lobby->page));
    }
    void enterStateHandler(const StateEvent& event) override { tell("enter from", event.from); }
    // The line is written before the base class takes its turn, so anything that its handler logs
    // comes after it.
    void leaveStateHandler(const StateEvent& event) override {
        tell("leave to", event.to);
        State::leaveStateHandler(event);
    }
    void clear() override { tell("clear"); }

    // The default for other is the state's own type and means that there is no second state to
    // name. A state entered from its own type would therefore be logged as "enter from" without a
    // name.
    void tell(const std::string& what, StateType other = Type) {
        told += std::string(stateName(Type)) + " " + what;
        if (other != Type) told += " " + std::string(stateName(other));
        told += "\n";
    }
};

struct FiniteStateMachineTest : testing::Test {
    TestRuntime runtime;
    FiniteStateMachine machine;

    // The second argument names the loader that enter puts on the stack in place of the state. The
    // text told outlives a fixture, so it has to be emptied before the states of the next test
    // write to it.
    FiniteStateMachineTest() {
        told.clear();
        machine.add<Screen<StateType::PennarilSplashState>>(StateType::PennarilSplashState);
        machine.add<Screen<StateType::SplashState>>(StateType::SplashState);
        machine.add<Screen<StateType::ExhibitionLoaderState>>(StateType::ExhibitionLoaderState);
        machine.add<Screen<StateType::ExhibitionState>>(StateType::ExhibitionState,
                                                        StateType::ExhibitionLoaderState);
        machine.add<Screen<StateType::GameplayLoaderState>>(StateType::GameplayLoaderState);
        machine.add<Screen<StateType::GameplayState>>(StateType::GameplayState,
                                                      StateType::GameplayLoaderState);
    }
    // The root comes first and the current state last.
    std::string stack() const {
        std::string names;
        for (const StateType type : machine.stateStack())
            names += (names.empty() ? "" : ", ") + std::string(stateName(type));
        return names;
    }
};

TEST_F(FiniteStateMachineTest, FollowsAWholeSession) {
    machine.enter(StateType::PennarilSplashState);
    EXPECT_EQ(stack(), "PennarilSplashState");
    machine.replaceState(StateType::SplashState);
    EXPECT_EQ(stack(), "SplashState");
    machine.enter(StateType::ExhibitionState, LobbyEntry{.fromSplash = true});
    EXPECT_EQ(stack(), "SplashState, ExhibitionLoaderState");
    EXPECT_TRUE(machine.isLoading());
    // From its loader, replaceState leads to the state itself. Asking for the loader again here
    // would never end the loading.
    machine.replaceState(StateType::ExhibitionState);
    EXPECT_EQ(stack(), "SplashState, ExhibitionState");
    EXPECT_FALSE(machine.isLoading());

    // The round with back has to come first. It ends with the same two states it started from,
    // whereas the other round leaves an extra ExhibitionState, and the stack expected at the start
    // of a round would no longer match.
    for (const bool back : {true, false}) {
        machine.enter(StateType::GameplayState, BattleEntry());
        EXPECT_EQ(stack(), "SplashState, ExhibitionState, GameplayLoaderState");
        machine.replaceState(StateType::GameplayState);
        EXPECT_EQ(stack(), "SplashState, ExhibitionState, GameplayState");
        if (back) {
            // Going back removes the battle and also exchanges the lobby below it for its loader,
            // so the stack shrinks from three states to two and the lobby is loaded anew.
            machine.back(LobbyEntry{.page = 2});
            EXPECT_EQ(stack(), "SplashState, ExhibitionLoaderState");
            machine.replaceState(StateType::ExhibitionState);
            EXPECT_EQ(stack(), "SplashState, ExhibitionState");
        } else {
            // This exchanges the top state alone, so the old ExhibitionState remains below the
            // loader and the stack keeps three entries.
            machine.replaceMainState(StateType::ExhibitionState, LobbyEntry{.page = 2});
            EXPECT_EQ(stack(), "SplashState, ExhibitionState, ExhibitionLoaderState");
            machine.replaceState(StateType::ExhibitionState);
            EXPECT_EQ(stack(), "SplashState, ExhibitionState, ExhibitionState");
        }
    }
    machine.enter(StateType::GameplayState);
    told.clear();
    machine.back2Root();
    EXPECT_EQ(stack(), "SplashState");
    // The states between the top and the root are dropped without a line of their own. The root is
    // constructed again rather than resumed, and its event names no state that it came from.
    EXPECT_EQ(told,
              "GameplayLoaderState leave to SplashState\n"
              "GameplayLoaderState clear\n"
              "SplashState new\n"
              "SplashState enter from none\n");
    // The address is compared afterwards to show that the root is still the same object and was
    // not made again.
    const State* const root = machine.current();
    told.clear();
    machine.back2Root();  // the only state is not left, but clears its data
    EXPECT_EQ(told, "SplashState clear\n");
    EXPECT_EQ(machine.current(), root);
    EXPECT_EQ(stack(), "SplashState");
}

// The old state is left and cleared before the constructor of the new one runs, so the new one can
// rely on that. It hears of ExhibitionState as its successor although the loader comes next. The
// arguments go to the loader, whose init runs before it is entered.
TEST_F(FiniteStateMachineTest, LeavesTheOldStateOnceBeforeTheNewOneIsMade) {
    machine.enter(StateType::SplashState);
    told.clear();
    machine.replaceMainState(StateType::ExhibitionState, LobbyEntry{.page = 1});
    EXPECT_EQ(told,
              "SplashState leave to ExhibitionState\n"
              "SplashState clear\n"
              "ExhibitionLoaderState new\n"
              "ExhibitionLoaderState init page 1\n"
              "ExhibitionLoaderState enter from SplashState\n");
}

// Without a duration the transition happens after 500 ms: nothing has changed at 499, and one more
// millisecond brings the new state.
TEST_F(FiniteStateMachineTest, EntersLaterWhenAskedToUnlessSomethingElseComesFirst) {
    machine.enter(StateType::PennarilSplashState);
    machine.transition({.to = StateType::SplashState});
    runtime.loop.runFor(499);
    EXPECT_EQ(machine.currentType(), StateType::PennarilSplashState);
    runtime.loop.runFor(1);
    EXPECT_EQ(machine.currentType(), StateType::SplashState);

    machine.transition({.to = StateType::PennarilSplashState, .duration = 100});
    // Entering a state directly cancels the transition that is still waiting, so
    // PennarilSplashState does not appear on top even long after its 100 ms.
    machine.enter(StateType::ExhibitionState);
    runtime.loop.runFor(1000);
    EXPECT_EQ(stack(), "PennarilSplashState, SplashState, ExhibitionLoaderState");
}

TEST_F(FiniteStateMachineTest, EntersOnceWhereAStateLeadsOnAtOnce) {
    // A local struct cannot use the automatic variables of the function around it, so the pointer
    // is static and set anew in each run.
    static FiniteStateMachine* leads;
    leads = &machine;
    struct Passage : State {
        // The machine is called again from inside init, while it is still busy entering this
        // state. It has to notice afterwards that Passage is gone and skip its enterStateHandler.
        void init(const StateArguments&) override { leads->replaceState(StateType::ExhibitionState); }
        void enterStateHandler(const StateEvent&) override {
            FAIL() << "a state that has already been left must not be entered";
        }
    };
    machine.add<Passage>(StateType::GameplayState);
    machine.enter(StateType::SplashState);
    told.clear();
    machine.enter(StateType::GameplayState);
    EXPECT_EQ(stack(), "SplashState, ExhibitionState");
    // ExhibitionState is entered from SplashState, not from GameplayState, because Passage was
    // never entered.
    EXPECT_EQ(told,
              "SplashState leave to GameplayState\n"
              "SplashState clear\n"
              "ExhibitionState new\n"
              "ExhibitionState enter from SplashState\n");
}

// One state fails when it is left and another while it is constructed. Both times the error
// reaches the caller, and back2Root then still has to bring back a working root.
TEST_F(FiniteStateMachineTest, FindsToTheRootAfterAFailure) {
    struct Stubborn : State {
        void leaveStateHandler(const StateEvent&) override { throw Error("broken"); }
    };
    struct Unmade : State {
        Unmade() { throw Error("broken"); }
    };
    machine.add<Stubborn>(StateType::GameplayState);
    machine.add<Unmade>(StateType::ExhibitionState);
    machine.enter(StateType::SplashState);
    machine.enter(StateType::GameplayState);
    EXPECT_THROW(machine.back(), Error);
    // The current state still has a handler that throws. This call passes because the machine does
    // not ask it to leave a second time.
    machine.back2Root();
    EXPECT_EQ(stack(), "SplashState");
    EXPECT_EQ(machine.currentType(), StateType::SplashState);

    machine.enter(StateType::PennarilSplashState);
    EXPECT_THROW(machine.replaceState(StateType::ExhibitionState), Error);
    machine.back2Root();
    EXPECT_EQ(stack(), "SplashState");
    EXPECT_EQ(machine.currentType(), StateType::SplashState);
}

// The state fails in its enterStateHandler, so it was never fully entered. The next change may
// clear it but must not call its leaveStateHandler.
TEST_F(FiniteStateMachineTest, ClearsAHalfEnteredStateInsteadOfLeavingIt) {
    struct Half : Screen<StateType::PennarilSplashState> {
        void enterStateHandler(const StateEvent&) override { throw Error("broken"); }
        void resetStateHandler(const StateEvent&) override { throw Error("broken"); }
    };
    machine.add<Half>(StateType::PennarilSplashState);
    EXPECT_THROW(machine.enter(StateType::PennarilSplashState), Error);
    // With a single state on the stack, back2Root resets it instead of leaving it, and the reset
    // fails here as well.
    EXPECT_THROW(machine.back2Root(), Error);
    machine.enter(StateType::SplashState);
    // Nothing has emptied told since the fixture was built, so this covers the whole test.
    EXPECT_EQ(told.find("leave"), told.npos) << told;
    EXPECT_NE(told.find("PennarilSplashState clear"), told.npos) << told;
}

// There is nothing to go back to with an empty stack or with the root alone. The refusal leaves
// the stack as it was.
TEST_F(FiniteStateMachineTest, RefusesWhatItCannotDo) {
    EXPECT_THROW(machine.back(), Error);
    machine.enter(StateType::SplashState);
    EXPECT_THROW(machine.back(), Error);
    EXPECT_EQ(stack(), "SplashState");
}

}  // namespace
