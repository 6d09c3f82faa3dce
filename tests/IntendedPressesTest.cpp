/*
 * Walks a game through a fixed series of buttons with random pauses and counts the presses that
 * reach no touch listener. For each button, tap() calls isHeard(), which waits until the button
 * can be hit. Then press() clears the listener's flag, presses and reads the flag back. One lost
 * press in the whole walk is tolerated.
 */
#include <gtest/gtest.h>

#include <random>

#include "shell/NotifyCenter.h"
#include "tests/fixture/Hangar.h"
#include "ui/core/UIView.h"

namespace {

struct Listener : Tracked {
    void hear(UITouch&) { heard = true; }
    bool heard = false;
};

// An experienced player: he taps every 0.6 to 1.2 s, at buttons that he has seen for 0.3 s, and dismisses a
// reward by tapping wherever his thumb is.
class IntendedPresses : public testing::TestWithParam<int> {
protected:
    IntendedPresses() { NotifyCenter::instance()->touchEvent.add(&_listener, &Listener::hear); }
    static GameSetup setup() {
        GameSetup setup;
        setup.delayMs = 60;
        setup.prepare = [](Game& game) {
            for (const auto& part : hall::tankInUse(game.role()).upgrades)
                part->upgrade_level = 1, part->full_time = 60;
        };
        return setup;
    }
    void tap(const std::string& sign) {
        // The first unheard press is counted and tried again. A second one in a row fails the test
        // but leaves only this function, so the walk goes on.
        for (int unheard = 0; !isHeard(sign); ++unheard) {
            ++_lost;
            ASSERT_EQ(unheard, 0) << sign << " has ignored two presses in a row\n" << _game.screen();
        }
    }

    Game _game{setup()};
    int _taps = 0, _lost = 0;

private:
    bool isHeard(const std::string& sign) {
        constexpr int64_t SeenMs = 300, FrameMs = 34;
        int64_t due = _dice(_random);
        // The press needs both: the pause is over, and the sign could be hit for 9 frames in a row
        // (9 * 34 = 306 ms).
        for (int64_t seenMs = 0; due > 0 || seenMs < SeenMs; due -= FrameMs) {
            const UIView* view = Hands::view(sign);
            const bool isReward = views().shownReward() != nullptr;
            // The new pause keeps the next press at least 600 ms away and restarts the patience
            // checked below.
            if (isReward && due <= 0) press(_thumb), due = _dice(_random);
            const UIView* hit = view && !isReward ? uiWindow().hitTest(view->absCenterPos()) : nullptr;
            // One frame in which the sign is covered sets the count back to 0.
            seenMs = hit && view->contains(hit) && view->isEffectiveLayer() ? seenMs + FrameMs : 0;
            _game.wait(FrameMs);
            if (due < -_game.patienceMs) throw Error(sign + " has not appeared\n" + _game.screen());
        }
        _thumb = Hands::view(sign)->absCenterPos();
        return press(_thumb);
    }
    bool press(glm::dvec2 place) {
        _listener.heard = false;
        _game.pressAt(place);
        ++_taps;
        return _listener.heard;
    }

    std::mt19937 _random{unsigned(GetParam())};
    std::uniform_int_distribution<int64_t> _dice{600, 1200};
    glm::dvec2 _thumb{0};
    Listener _listener;
};

TEST_P(IntendedPresses, AreNotIgnored) {
    for (const char* sign : {"task_button", "reward", "AchievementButton", "QuestButton", "close"}) {
        if (_taps == 0) tap("next_button");
        tap(sign);
    }
    tap("upgrade_button");
    for (int parts = 0; parts < 3; ++parts) tap("use_button"), tap("buy_button"), tap("speed_up/buy_button");
    tap("top/back_button");
    tap("garage_button");
    tap("buy_button");
    // Presses that dismissed rewards are included in _taps, so it can exceed the 19 signs.
    EXPECT_LE(_lost, 1) << "presses were ignored, of " << _taps;
}

INSTANTIATE_TEST_SUITE_P(, IntendedPresses, testing::Range(0, 6));

}  // namespace
