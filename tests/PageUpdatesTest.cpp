#include <gtest/gtest.h>

#include "lobby/ExhibitionUI.h"
#include "peers/hall/Chat.h"
#include "tests/fixture/Happenings.h"
#include "tests/fixture/ProfileDifferences.h"
#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"
#include "tests/fixture/WarWays.h"
#include "ui/core/UIViewManager.h"

namespace {

using Details = std::multiset<std::string>;

constexpr int64_t MinuteMs = 60'000, DayMs = 24 * 60 * MinuteMs;

std::string place() {
    const Ref<UIView> window = views().topView();
    return lobby().currentUIName() + " " + (window ? window->name() : "");
}

// Waits until all gains have been shown, for two and a half seconds each. A window that opens over the page
// has one button.
void seeGains(Game& game, size_t windows) {
    for (int quiet = 0; quiet < 2; ++quiet) {
        game.skip(3000);
        const auto& open = views().dialogViews();
        const std::string top = open.size() > windows ? open.back()->name() : "";
        if (top == "dialog") game.press("dialog/yes");
        if (top == "level_up") game.press("level_up/bottom_btn");
        if (top == "dialog" || top == "level_up" || game.sees("highlight")) quiet = -1;
    }
}

// These may differ:
// - A mark only asks the player to look, so it may be gone when the page is entered again.
constexpr std::string_view Mark = "/update/update_prompt: ";
// - The chat's mark includes the legion's battles only after the client has requested their list.
constexpr std::string_view ChatMark = "exhibition/top/exclamation_button/update/update_prompt: ";
// - Data about others, and the player's own statistics and legion, are requested when a page is entered.
constexpr std::string_view AskedOnce[]{"/online: ",       "/onbattle: ",    "/hof_legion_info/",
                                       "/legion_search/", "/history/",      "legion_info/",
                                       "legion_history/", "Personal_info/", "/profile/statistics/",
                                       "/legion_land/",   "/land_war_info/"};
// - The client keeps a leaderboard until the season ends.
constexpr std::string_view Boards[]{"/leaderboard_", "/land_war_rank/"};
// - Some happenings open another page of the same window, or wait behind a window such as the chat's rules.
constexpr std::pair<std::string_view, std::string_view> LedAway[]{
    {"midnight", "quests-box"},       {"midnight", "challenge"},
    {"midnight", "challenge-box"},    {"midnight", "achievements"},
    {"midnight", "achievements-end"}, {"thrown out", "chat-overlay"},
    {"admitted", "legion-search"},    {"admitted", "legion-search-nothing"},
    {"admitted", "chat-overlay"},     {"the season's end", "war-legion"},  // it shows another legion then
    {"a sale", "exterior-liveries"},  {"the sale's end", "exterior-liveries"}};
bool leadsAway(const Happening& happening, const Stop& stop) {
    return std::ranges::count(LedAway,
                              std::pair<std::string_view, std::string_view>(happening.name, stop.name));
}

// Something happens while a page is open. The page must then look as it does when it is entered again, and as
// it does after a new sign-in.
class PageUpdates : public testing::TestWithParam<std::tuple<std::string, bool>> {
protected:
    using Stops = std::vector<const Stop*>;
    // Happenings that come with time come only once in a game.
    const bool timed = std::get<1>(GetParam());

    // The room's stops, grouped by the game that shows them.
    std::vector<Stops> walks() const {
        std::vector<Stops> walks;
        for (const Stop* stop : Stop::all()) {
            if (!stop->plain || stop->room != std::get<0>(GetParam())) continue;
            if (walks.empty() || timed) walks.emplace_back();
            walks.back().push_back(stop);
        }
        return walks;
    }
    void begin() {
        _game.reset();
        _game.emplace(GameSetup{.prepare = [this](Game& game) {
            // The war stands still, since its stages would otherwise change on every second page.
            warAt<LAND_WAR_STAGE_TYPE::KNOCKOUT>(game);
            game.hall().part<hall::Chat>().smallTalkMs = 0;
            if (timed)
                prepareHappenings(game);
            else
                game.hall().advance(DayMs - game.hall().nowMs() % DayMs + 120 * MinuteMs);
        }});
    }
    Game& game() { return *_game; }

    Details enter(const Stop& stop) {
        if (!Stop::goHome(game())) throw std::runtime_error(stop.name + " has left the lobby");
        seeGains(game(), 0);  // gains that have waited behind a window
        stop.visit(game());
        return sight::details();
    }
    // Battles open and close every five minutes.
    void passTheFifthMinute(int64_t ifWithinMs = 5 * MinuteMs) {
        const int64_t left = 5 * MinuteMs - game().hall().nowMs() % (5 * MinuteMs);
        if (left <= ifWithinMs) game().skip(left + MinuteMs / 6);
    }
    // Returns nothing if the stop can't be reached any more, for instance because the player has left his
    // legion.
    std::optional<Details> enterAnew(const Stop& stop) {
        const int64_t patience = std::exchange(game().patienceMs, 5000);
        std::optional<Details> seen;
        try {
            seen = enter(stop);
        } catch (const std::exception&) {
        }
        game().patienceMs = patience;
        return seen;
    }
    // Finds the details that change by themselves, which are ignored later.
    void watch(const Stop& stop) {
        const Details first = enter(stop);
        for (int look = 0; look < 6; ++look) {
            game().skip(timed ? MinuteMs : MinuteMs / 6);
            for (const std::string& line : changes(first, sight::details())) _restless.insert(pathOf(line));
        }
        game().wait(6000);  // the longest time that a tip stays
        for (const Details& later : {sight::details(), enter(stop)}) {
            for (const std::string& line : changes(first, later)) _restless.insert(pathOf(line));
        }
    }
    void expectSame(const Details& before, const Details& after, const std::string& when,
                    std::string_view mayVanish, bool newSeason = false) {
        std::string all;
        for (const std::string& line : changes(before, after)) {
            const auto has = [&](std::string_view part) { return line.find(part) != line.npos; };
            const bool isRight = (line[0] == '-' && has(mayVanish)) || std::ranges::any_of(AskedOnce, has) ||
                                 (!newSeason && std::ranges::any_of(Boards, has));
            if (!isRight && !_restless.contains(pathOf(line)) && _told.insert(line).second)
                all += "    " + line + "\n";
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
    std::set<std::string> _restless, _told;  // reported only once, since one cause shows on many pages
};

TEST_P(PageUpdates, APageLooksTheSame) {
    for (const Stops& stops : walks()) {
        begin();
        for (const Stop* stop : stops) {
            watch(*stop);
            bool isOpen = true;
            for (const Happening& happening : Happenings) {
                if (!happening.prepare == timed) continue;
                if (!timed) passTheFifthMinute(MinuteMs);
                const std::string before = place();
                const size_t windows = views().dialogViews().size();
                happening.happen(game());
                seeGains(game(), windows);
                game().settle();
                const bool stays = isOpen && place() == before && !leadsAway(happening, *stop);
                const Details open = sight::details();
                const auto anew = enterAnew(*stop);
                isOpen = anew.has_value();
                if (stays && isOpen && place() == before)
                    expectSame(open, *anew,
                               stop->name + ", " + happening.name + ": - as it was open, + entered anew",
                               Mark, happening.name == std::string_view("the season's end"));
            }
        }
        passTheFifthMinute();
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

INSTANTIATE_TEST_SUITE_P(, PageUpdates, testing::Combine(testing::ValuesIn(rooms()), testing::Bool()),
                         [](const auto& each) {
                             return std::get<0>(each.param) + (std::get<1>(each.param) ? "_later" : "_now");
                         });

}  // namespace
