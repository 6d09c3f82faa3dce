#include <gtest/gtest.h>

#include <set>

#include "tests/fixture/Apart.h"
#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"

namespace {

// Each control of a room's stops is pressed twice at one place. What the second press meets has stood there
// for half a second, and nobody has read its price: two presses must cost no more than one.
class PressedTwice : public testing::TestWithParam<std::string> {
protected:
    void tryAll(const Stop& stop) {
        constexpr int64_t ReadingMs = 1000;
        visit(stop);
        if (_game->state() != StateType::ExhibitionState) return;  // nothing is for sale in a battle
        _game->wait(ReadingMs);
        const std::vector<sight::Control> controls = sight::controls();
        EXPECT_TRUE(!stop.plain || !controls.empty()) << stop.name;
        for (const sight::Control& control : controls) {
            // What says the same at the same place of several stops, like the top bar, is one control.
            const bool isNew = _tried
                                   .emplace(control.name, control.text, std::lround(control.place.x),
                                            std::lround(control.place.y))
                                   .second;
            if (!isNew) continue;
            // The adviser speaks once, and stands before what comes without her.
            if (compare(stop, control, false)) compare(stop, control, true);
        }
    }

private:
    static constexpr std::string_view Adviser = "advised";

    // Nobody presses anything here, so a room's plain stops share a game.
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

    // Whether the adviser has come.
    bool compare(const Stop& stop, const sight::Control& control, bool isAdvised) {
        const std::string twice = spentBy(2, stop, control, isAdvised);
        if (!twice.empty() && twice != Adviser)
            EXPECT_EQ(twice, spentBy(1, stop, control, isAdvised))
                << stop.name << ": the second press on " << control.name << " " << control.text
                << " has cost something\n"
                << _game->screen();
        return twice.ends_with(Adviser);
    }
    std::string spentBy(int presses, const Stop& stop, const sight::Control& control, bool isAdvised) {
        return apart([&]() -> std::string {
            if (isAdvised) {
                press(1, control);
                if (!isBackAt(stop)) return {};
            }
            _spent.clear();
            press(presses, control);
            return _spent;
        });
    }
    void press(int presses, const sight::Control& control) {
        constexpr int64_t BetweenMs = 500, AnswerMs = 600;
        _game->pressAt(control.place);
        _game->wait(BetweenMs);
        const bool isAdvised = _game->sees("anywhere");
        if (presses > 1) _game->pressAt(control.place);
        _game->wait(AnswerMs);
        if (isAdvised) _spent += Adviser;
    }
    bool isBackAt(const Stop& stop) try {
        constexpr int64_t ShortPatienceMs = 4000, ReadingMs = 1000;
        _game->patienceMs = ShortPatienceMs;
        if (!Stop::goHome(*_game)) return false;
        stop.visit(*_game);
        _game->wait(ReadingMs);
        return true;
    } catch (const std::exception&) {
        return false;  // the presses have changed the player
    }

    std::set<std::tuple<std::string, std::string, long, long>> _tried;
    std::string _spent;
    std::optional<Game> _game;
    bool _isPlain = false;
};

std::vector<std::string> rooms() {
    std::vector<std::string> rooms;
    for (const Stop* stop : Stop::all()) {
        const bool fights = stop->room == "hud" || stop->room == "display";
        if (!fights && (rooms.empty() || rooms.back() != stop->room)) rooms.push_back(stop->room);
    }
    return rooms;
}

TEST_P(PressedTwice, CostsNoMoreThanPressedOnce) {
    for (const Stop* stop : Stop::all()) {
        if (stop->room == GetParam()) tryAll(*stop);
    }
}

INSTANTIATE_TEST_SUITE_P(, PressedTwice, testing::ValuesIn(rooms()),
                         [](const auto& room) { return room.param; });

}  // namespace
