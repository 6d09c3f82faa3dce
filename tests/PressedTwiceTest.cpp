#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "data/RewardCodes.h"
#include "game/matching/TeamManager.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/LegionTeamMessages.h"
#include "tests/fixture/ForkedProcess.h"
#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouchEvent.h"

namespace {

// Presses each control of a group of pages ("stops") twice at the same place, half a second apart. The second
// press may hit another control that has just appeared there. The player can't have read its price yet, so
// two presses must cost no more than one.
class PressedTwice : public testing::TestWithParam<std::string> {
protected:
    void tryAll(const Stop& stop) {
        constexpr int64_t ReadingMs = 1000;
        visit(stop);
        if (_game->state() != StateType::ExhibitionState) return;  // nothing is for sale in a battle
        _game->wait(ReadingMs);
        _controls = sight::controls();
        EXPECT_TRUE(!stop.plain || !_controls.empty()) << stop.name;
        std::map<std::string, int> alike;
        for (const sight::Control& control : _controls) {
            // The top bar is the same on all pages, so it is tested only in the group "home".
            if (stop.group != "home" && control.name.starts_with("TopUIBase/") &&
                !control.name.ends_with("/back_button"))
                continue;
            // Controls with the same text at the same place on several pages count as one, and only a few
            // rows of each list are tested.
            constexpr int Rows = 3;
            const bool isNew = _tried
                                   .emplace(control.name, control.text, std::lround(control.place.x),
                                            std::lround(control.place.y))
                                   .second;
            if (!isNew || ++alike[control.name] > Rows) continue;
            // The adviser, a woman who explains a page at the first visit, may cover what the press opens.
            // She appears only once, so the control is tried again without her.
            const Outcome first = compare(stop, control, false);
            if (first.isAdvised) compare(stop, control, true);
            for (const auto& [name, place] : first.over) {
                if (_met.insert(name).second) compare(stop, {control.name, control.text, place}, false);
            }
        }
    }

private:
    struct Outcome {
        std::string spent;
        bool isAdvised = false;
        // The new controls that cover a part of the pressed one, each with the centre of that part.
        std::map<std::string, glm::dvec2> over;
    };

    // Opens a page. All presses happen in copies of the process and don't change this game, so all pages of a
    // group that need no setup can share it.
    void visit(const Stop& stop) {
        if (!_game || !stop.plain || !_isPlain || !Stop::goHome(*_game)) {
            _game.reset();
            _game.emplace(stop.setupIn("en"));
            _isPlain = stop.plain;
            _game->hall().onChanged.add([this](hall::Role& role, const XMO_Resources_Change& change) {
                if (role.kind != hall::Role::Bot && change.number < 0)
                    _spent +=
                        std::to_string(change.number) + " of type " + std::to_string(change.type) + ", ";
            });
        }
        stop.visit(*_game);
    }

    Outcome compare(const Stop& stop, const sight::Control& control, bool isAdvised) {
        const Outcome twice = outcomeOf(2, stop, control, isAdvised);
        if (!twice.spent.empty())
            EXPECT_EQ(twice.spent, outcomeOf(1, stop, control, isAdvised).spent)
                << stop.name << ": the second press on " << control.name << " " << control.text << " at "
                << control.place.x << ", " << control.place.y << " has cost something\n"
                << _game->screen();
        return twice;
    }
    Outcome outcomeOf(int presses, const Stop& stop, const sight::Control& control, bool isAdvised) {
        std::istringstream told(runInForkedProcess([&]() -> std::string {
            if (isAdvised) {
                press(1, control);
                if (!isBackAt(stop)) return {};
            }
            _spent.clear();
            return press(presses, control);
        }));
        Outcome outcome;
        std::getline(told, outcome.spent);
        told >> outcome.isAdvised;
        glm::dvec2 place;
        for (std::string name; told >> place.x >> place.y && std::getline(told, name);)
            outcome.over[name] = place;
        return outcome;
    }
    std::string press(int presses, const sight::Control& control) {
        constexpr int64_t BetweenMs = 500, AnswerMs = 600;
        _game->pressAt(control.place);
        _game->wait(BetweenMs);
        std::ostringstream rest;
        rest << '\n' << _game->sees("anywhere");
        if (presses > 1) {
            tellWhatLiesOver(control, rest);
            if (!takesPress(control.place)) return rest.str();
            _game->pressAt(control.place);
        }
        _game->wait(AnswerMs);
        return _spent + rest.str();
    }
    static bool takesPress(glm::dvec2 place) {
        UIWindow* window = UIWindow::instance();
        for (const UIView* view = window->hitTest(place); view && view != window; view = view->parent()) {
            if (view->hasEventListener(UITouchEvent::TOUCH)) return true;
        }
        return false;
    }
    void tellWhatLiesOver(const sight::Control& control, std::ostream& out) const {
        for (const sight::Control& other : sight::controls()) {
            const Box both = intersect(control.box, other.box);
            if (both.empty() || both.contains(control.place) ||
                std::ranges::count(_controls, other.name, &sight::Control::name))
                continue;
            out << '\n' << both.x + both.width / 2 << ' ' << both.y + both.height / 2 << ' ' << other.name;
        }
    }
    bool isBackAt(const Stop& stop) try {
        constexpr int64_t ShortPatienceMs = 4000, ReadingMs = 1000;
        _game->patienceMs = ShortPatienceMs;
        if (!Stop::goHome(*_game)) return false;
        stop.visit(*_game);
        _game->wait(ReadingMs);
        return true;
    } catch (const std::exception&) {
        return false;  // the first press has changed this copy of the game, so the page can't be reached
    }

    std::vector<sight::Control> _controls;  // all controls of the page that is being tested
    std::set<std::tuple<std::string, std::string, long, long>> _tried;
    std::set<std::string> _met;
    std::string _spent;
    std::optional<Game> _game;
    bool _isPlain = false;
};

std::vector<std::string> groups() {
    std::vector<std::string> groups;
    for (const Stop* stop : Stop::all()) {
        const bool fights = stop->group == "hud" || stop->group == "display";
        if (!fights && (groups.empty() || groups.back() != stop->group)) groups.push_back(stop->group);
    }
    return groups;
}

TEST_P(PressedTwice, CostsNoMoreThanPressedOnce) {
    for (const Stop* stop : Stop::all()) {
        if (stop->group == GetParam()) tryAll(*stop);
    }
}

// After a purchase, the button under the player's finger may cost diamonds again: for the delivery of the
// tank that he has bought, the next upgrade, or one more day. If he taps quickly, he hasn't seen this price,
// so he must pay only once.
TEST(RepeatedTaps, CostDiamondsOnce) {
    constexpr std::pair<const char*, const char*> Places[]{
        {"garage", "buy_button"}, {"technology", "buy_button"}, {"loadout-liveries", "buy_button"}};
    for (const auto& [name, sign] : Places) {
        const Stop& stop = **std::ranges::find(Stop::all(), name, &Stop::name);
        for (const int64_t everyMs : {100, 200, 250}) {
            Game game(stop.setupIn("en"));
            stop.visit(game);
            game.wait(1000);
            int paid = 0;
            game.hall().onChanged.add([&](hall::Role& role, const XMO_Resources_Change& change) {
                const bool costs = role.kind != hall::Role::Bot && change.number < 0;
                paid += costs && change.type == num(REWARD_TYPE::DIAMOND);
            });
            const glm::dvec2 place = Hands::view(sign)->absCenterPos();
            for (int taps = 0; taps < 30; ++taps) game.pressAt(place), game.wait(everyMs);
            EXPECT_LE(paid, 1) << name << ", every " << everyMs << " ms\n" << game.screen();
        }
    }
}

// Only the first crate is free. Further taps must not buy the next one, even if the hall's answer arrives
// between two taps.
TEST(RepeatedTaps, TakeOnlyTheFreeCrate) {
    const Stop& stop = **std::ranges::find(Stop::all(), "collection-goals", &Stop::name);
    GameSetup setup = stop.setupIn("en");
    setup.delayMs = 400;
    Game game(setup);
    stop.visit(game);
    game.wait(1000);
    const glm::dvec2 place = Hands::view("buy_button")->absCenterPos();
    const uint32_t diamonds = me().diamonds();
    for (int64_t everyMs = 100; everyMs < 300; everyMs += 10) {
        runInForkedProcess([&]() -> std::string {
            for (int taps = 0; taps < 10; ++taps) game.pressAt(place), game.wait(everyMs);
            game.wait(1000);
            EXPECT_EQ(me().diamonds(), diamonds) << everyMs;
            return {};
        });
    }
}

// The player taps to skip the reel's animation. Then the button that closes the list of prizes appears below
// his finger, but his next tap must not close the list unread.
TEST(RepeatedTaps, ShowWhatTenCratesHeld) {
    const Stop& stop = **std::ranges::find(Stop::all(), "market-reel-done", &Stop::name);
    Game game(stop.setupIn("en"));
    stop.visit(game);
    game.wait(1000);
    const Box more = Hands::view("moreButton")->absRect();
    const double y = more.y + more.height / 2;
    for (const double x : {more.x + 40, more.x - 20}) {
        runInForkedProcess([&]() -> std::string {
            game.pressAt({more.x + 40, y});
            while (!game.sees("market_more_reward")) game.wait(300), game.pressAt({x, y});
            game.wait(300);
            game.pressAt({x, y});
            EXPECT_TRUE(game.sees("market_more_reward")) << x;
            game.wait(1000);
            game.pressAt({x, y});
            EXPECT_FALSE(game.sees("market_more_reward"))
                << x << ": the list must close, since the player has had time to see it";
            return {};
        });
    }
}

// In the land war's knockout, a team of one player may start a battle, which costs fuel and one of the day's
// attempts. Repeated taps must only create the team.
TEST(RepeatedTaps, CreateATeamThatWaits) {
    const Stop& stop = **std::ranges::find(Stop::all(), "battle-knockout", &Stop::name);
    Game game(stop.setupIn("en"));
    stop.visit(game);
    const glm::dvec2 place = Hands::view("go_text")->absCenterPos();
    for (int taps = 0; taps < 6; ++taps) game.pressAt(place), game.wait(2000);
    ASSERT_TRUE(teams().team) << game.screen();
    EXPECT_FALSE(teams().team->team_status) << game.screen();
}

INSTANTIATE_TEST_SUITE_P(, PressedTwice, testing::ValuesIn(groups()),
                         [](const auto& group) { return group.param; });

}  // namespace
