#include <gtest/gtest.h>

#include "peers/hall/Chat.h"
#include "peers/hall/Economy.h"
#include "tests/fixture/ProfileDifferences.h"
#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"
#include "tests/fixture/WarWays.h"

namespace {

using Details = std::multiset<std::string>;

constexpr int64_t MinuteMs = 60'000, DayMs = 24 * 60 * MinuteMs;

void rewards(Game& game) {
    using enum REWARD_TYPE;
    hall::Role& role = game.role();
    // Too little to afford more than before, since a page chooses by that where it begins. The looks are for
    // another tank than the one on show.
    role.push({role.change(DIAMOND, 0, 1), role.change(FUND, 0, 5), role.change(VOUCHER, 0, 1),
               role.change(TECH_PART, 1, 1), role.change(TECH_PART, 4, 1), role.change(PATTERN, 3, 1440),
               role.change(DECAL, 3, 1440), role.change(TANK, 7, 1), role.change(TANK_PIECE, 3, 5),
               role.change(ITEM, 1, 2)});
}

// Quests, crates, offers and the calendar begin anew.
void midnight(Game& game) { game.skip(DayMs - game.hall().nowMs() % DayMs + MinuteMs); }

// Each is shown for two and a half seconds.
void seeGains(Game& game) {
    for (int quiet = 0; quiet < 2; quiet = game.sees("highlight") ? 0 : quiet + 1) game.skip(3000);
}

struct Event {
    const char* name;
    void (*happen)(Game&);
    bool once = false;  // in a game

    friend void PrintTo(const Event& event, std::ostream* out) { *out << event.name; }
};
constexpr Event Events[]{{"rewards", rewards}, {"midnight", midnight, true}};

// What differs with good reason:
// - A mark calls for a look, so that it may be gone once he has entered anew.
constexpr std::string_view Mark = "/update/update_prompt: ";
// - The chat's mark counts the legion's battles only when the client has asked for their list.
constexpr std::string_view ChatMark = "exhibition/top/exclamation_button/update/update_prompt: ";
// - Who of a legion is there is asked as its list is entered.
constexpr std::string_view Presence[]{"/online: ", "/onbattle: "};
// - A new day leads to its quests, from wherever in their window.
constexpr std::string_view LeftAtMidnight[]{"quests-box", "challenge", "challenge-box", "achievements",
                                            "achievements-end"};

// Something happens while a page is open. It must then show what it shows when it is entered anew, and the
// same again after a new sign-in.
class SeenAnew : public testing::TestWithParam<std::tuple<std::string, Event>> {
protected:
    using Stops = std::vector<const Stop*>;
    const Event& event() const { return std::get<1>(GetParam()); }

    // The stops of the room, by the games that show them.
    std::vector<Stops> walks() const {
        std::vector<Stops> walks;
        for (const Stop* stop : Stop::all()) {
            if (!stop->plain || stop->room != std::get<0>(GetParam())) continue;
            if (walks.empty() || event().once) walks.emplace_back();
            walks.back().push_back(stop);
        }
        return walks;
    }
    void begin() {
        _game.reset();
        const int64_t minutes = event().once ? -20 : 120;
        _game.emplace(GameSetup{.prepare = [minutes](Game& game) {
            game.hall().advance(DayMs - game.hall().nowMs() % DayMs + minutes * MinuteMs);
            // It stands still: its seasons would change every second page.
            warAt<LAND_WAR_STAGE_TYPE::KNOCKOUT>(game);
            game.hall().part<hall::Chat>().smallTalkMs = 0;
        }});
    }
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
            game().skip(event().once ? MinuteMs : MinuteMs / 6);
            for (const std::string& line : changes(first, sight::details())) _restless.insert(pathOf(line));
        }
        game().wait(6000);  // the longest that a tip stays
        for (const Details& later : {sight::details(), enter(stop)}) {
            for (const std::string& line : changes(first, later)) _restless.insert(pathOf(line));
        }
    }
    void expectSame(const Details& before, const Details& after, const std::string& when,
                    std::string_view mayVanish) {
        std::string all;
        for (const std::string& line : changes(before, after)) {
            const auto has = [&](std::string_view part) { return line.find(part) != line.npos; };
            if ((line[0] == '-' && has(mayVanish)) || std::ranges::any_of(Presence, has)) continue;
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

    std::optional<Game> _game;
    std::set<std::string> _restless, _told;  // one cause shows on many pages
};

TEST_P(SeenAnew, APageLooksTheSame) {
    for (const Stops& stops : walks()) {
        begin();
        for (const Stop* stop : stops) {
            watch(*stop);
            event().happen(game());
            seeGains(game());
            game().settle();
            const Details open = sight::details();
            if (!event().once || !std::ranges::count(LeftAtMidnight, stop->name))
                expectSame(open, enter(*stop), stop->name + ": - as it was open, + entered anew", Mark);
        }
        std::map<const Stop*, Details> before;
        for (const Stop* stop : stops) before[stop] = enter(*stop);
        EXPECT_EQ(profileDifferences(game()), std::vector<std::string>());
        game().restart();
        for (const Stop* stop : stops)
            expectSame(before[stop], enter(*stop), stop->name + ": - in the old session, + signed in anew",
                       ChatMark);
    }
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
