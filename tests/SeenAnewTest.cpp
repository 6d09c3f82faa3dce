#include <gtest/gtest.h>

#include "peers/hall/Economy.h"
#include "tests/fixture/ProfileDifferences.h"
#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"
#include "tests/fixture/WarWays.h"

namespace {

using Details = std::multiset<std::string>;

struct Event {
    const char* name;
    void (*happen)(Game&);
};

void closeRewards(Game& game) {
    for (int i = 0; i < 9 && (game.wait(1500), game.sees("highlight")); ++i) game.hold(Key::Escape);
}

constexpr Event Events[]{
    {"gain",
     [](Game& game) {
         using enum REWARD_TYPE;
         hall::Role& role = game.role();
         // Too little to afford more than before, since a page chooses by that where it begins.
         role.push({role.change(DIAMOND, 0, 1), role.change(FUND, 0, 5), role.change(VOUCHER, 0, 1),
                    role.change(TECH_PART, 1, 1), role.change(TECH_PART, 4, 1)});
         closeRewards(game);
     }},
    // Looks for another tank than the one on show, and a new tank.
    {"gift",
     [](Game& game) {
         using enum REWARD_TYPE;
         hall::Role& role = game.role();
         role.push({role.change(PATTERN, 3, 1440), role.change(DECAL, 3, 1440), role.change(TANK, 7, 1),
                    role.change(TANK_PIECE, 3, 5), role.change(ITEM, 1, 2)});
         closeRewards(game);
     }},
};

// Something happens while a page is open. It must then show what it shows when it is entered anew, and the
// same again after a new sign-in.
class SeenAnew : public testing::TestWithParam<std::tuple<std::string, Event>> {
protected:
    void SetUp() override {
        for (const Stop* stop : Stop::all()) {
            if (stop->plain && stop->room == std::get<0>(GetParam())) _stops.push_back(stop);
        }
        // The war stands still: its seasons would change every second page.
        _game.emplace(GameSetup{.prepare = warAt<LAND_WAR_STAGE_TYPE::KNOCKOUT>});
    }
    const std::vector<const Stop*>& stops() const { return _stops; }
    Game& game() { return *_game; }

    Details enter(const Stop& stop) {
        if (!Stop::goHome(game())) throw std::runtime_error(stop.name + " has left the lobby");
        stop.visit(game());
        return sight::details();
    }
    // What changes by itself cannot testify.
    void watch(const Stop& stop) {
        const Details first = enter(stop);
        for (int look = 0; look < 6; ++look) {
            game().wait(10'000);
            for (const std::string& line : changes(first, sight::details())) _restless.insert(pathOf(line));
        }
        for (const std::string& line : changes(first, enter(stop))) _restless.insert(pathOf(line));
    }
    void expectSame(const Details& before, const Details& after, const std::string& when) {
        std::string all;
        for (const std::string& line : changes(before, after)) {
            if (!_restless.contains(pathOf(line)) && _told.insert(line).second) all += "    " + line + "\n";
        }
        EXPECT_EQ(all, "") << when;
    }

private:
    static std::string pathOf(const std::string& line) { return line.substr(2, line.find(": ") - 2); }
    static std::vector<std::string> changes(const Details& before, const Details& after) {
        std::vector<std::string> gone, come;
        std::ranges::set_difference(before, after, std::back_inserter(gone));
        std::ranges::set_difference(after, before, std::back_inserter(come));
        for (std::string& line : gone) line = "- " + line;
        for (const std::string& line : come) gone.push_back("+ " + line);
        return gone;
    }

    std::vector<const Stop*> _stops;
    std::optional<Game> _game;
    std::set<std::string> _restless, _told;  // one cause shows on many pages
};

TEST_P(SeenAnew, DISABLED_APageLooksTheSame) {
    const Event& event = std::get<1>(GetParam());
    for (const Stop* stop : stops()) {
        watch(*stop);
        event.happen(game());
        game().settle();
        const Details open = sight::details();
        expectSame(open, enter(*stop), stop->name + ": - as it was open, + entered anew");
    }
    std::map<const Stop*, Details> before;
    for (const Stop* stop : stops()) before[stop] = enter(*stop);
    EXPECT_EQ(profileDifferences(game()), std::vector<std::string>());
    game().restart();
    for (const Stop* stop : stops())
        expectSame(before[stop], enter(*stop), stop->name + ": - in the old session, + signed in anew");
}

std::vector<std::string> rooms() {
    std::vector<std::string> rooms;
    for (const Stop* stop : Stop::all()) {
        if (stop->plain && (rooms.empty() || rooms.back() != stop->room)) rooms.push_back(stop->room);
    }
    return rooms;
}

INSTANTIATE_TEST_SUITE_P(, SeenAnew, testing::Combine(testing::ValuesIn(rooms()), testing::ValuesIn(Events)),
                         [](const auto& each) {
                             return std::get<0>(each.param) + "_" + std::get<1>(each.param).name;
                         });

}  // namespace
