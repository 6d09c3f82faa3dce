#include <gtest/gtest.h>

#include <set>

#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"

namespace {

// Each control of a room's stops is pressed twice at one place. What the second press meets has stood there
// for half a second, and nobody has read its price: two presses must cost no more than one.
class PressedTwice : public testing::TestWithParam<std::string> {
protected:
    void tryAll(const Stop& stop) {
        visit(stop);
        if (_game->state() != StateType::ExhibitionState) return;  // nothing is for sale in a battle
        const std::vector<sight::Control> controls = sight::controls();
        EXPECT_TRUE(!stop.plain || !controls.empty()) << stop.name;
        for (const sight::Control& control : controls) {
            // What says the same at the same place of several stops, like the top bar, is one control.
            const bool isNew = _tried
                                   .emplace(control.name, control.text, std::lround(control.place.x),
                                            std::lround(control.place.y))
                                   .second;
            if (!isNew) continue;
            compare(stop, control);
            // The adviser speaks once, and stands before what comes without her.
            if (_advised) compare(stop, control);
        }
    }

private:
    void visit(const Stop& stop) {
        const Stop* const owner = stop.plain ? nullptr : &stop;
        if (_game && _owner == owner && isAtHome()) try {
                return stop.visit(*_game);
            } catch (...) {
                // The presses have changed the player. A new one must get there.
            }
        _game.reset();
        _game.emplace(stop.setupIn("en"));
        _owner = owner;
        _game->hall().onChanged.add([this](hall::Role& role, const XMO_Resources_Change& change) {
            if (role.kind != hall::Role::Bot && change.number < 0)
                _spent += std::to_string(change.number) + " of type " + std::to_string(change.type) + ", ";
        });
        stop.visit(*_game);
    }

    bool isAtHome() {
        constexpr int64_t ShortPatienceMs = 4000, MatchMs = 5000;
        _game->patienceMs = ShortPatienceMs;
        try {
            if (!Stop::goHome(*_game)) return false;
            _game->wait(MatchMs);  // a queue or a team may still lead him into a battle
        } catch (...) {
            return false;
        }
        return _game->state() == StateType::ExhibitionState;
    }

    void compare(const Stop& stop, const sight::Control& control) {
        const std::string twice = spentBy(2, control);
        if (!twice.empty()) {
            _game.reset();
            visit(stop);
            EXPECT_EQ(twice, spentBy(1, control)) << stop.name << ": the second press on " << control.name
                                                  << " " << control.text << " has cost something\n"
                                                  << _game->screen();
            _game.reset();
        }
        visit(stop);
    }
    std::string spentBy(int presses, const sight::Control& control) {
        constexpr int64_t ReadingMs = 1000, BetweenMs = 500, AnswerMs = 600;
        _game->wait(ReadingMs);
        _spent.clear();
        _game->pressAt(control.place);
        _game->wait(BetweenMs);
        _advised = _game->sees("anywhere");
        if (presses > 1) _game->pressAt(control.place);
        _game->wait(AnswerMs);
        return _spent;
    }

    std::set<std::tuple<std::string, std::string, long, long>> _tried;
    std::string _spent;
    bool _advised = false;
    std::optional<Game> _game;
    const Stop* _owner = nullptr;  // whose own game it is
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
