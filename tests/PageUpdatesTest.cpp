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

// Waits until all gains have been shown, for two and a half seconds each, and closes the windows that open
// over the page.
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

// Details that may differ when the page is entered again:
// - The mark on a button says that there is something new. It may be gone when the page is entered again.
constexpr std::string_view Mark = "/update/update_prompt: ";
// - The mark on the chat button counts the legion's battles only after the client has requested their list.
constexpr std::string_view ChatMark = "exhibition/top/exclamation_button/update/update_prompt: ";
// - These data are requested only when a page is entered, so an open page may show older ones.
constexpr std::string_view AskedOnce[]{"/online: ",       "/onbattle: ",    "/hof_legion_info/",
                                       "/legion_search/", "/history/",      "legion_info/",
                                       "legion_history/", "Personal_info/", "/profile/statistics/",
                                       "/legion_land/",   "/land_war_info/"};
// - The client keeps a leaderboard until the season ends, so a change may appear only after a new sign-in.
constexpr std::string_view Boards[]{"/leaderboard_", "/land_war_rank/"};
// After these events, these pages aren't compared. Either the event opens another page of the same window, or
// its dialog appears only when the player closes a window, such as the chat's rules.
constexpr std::pair<std::string_view, std::string_view> LedAway[]{
    {"midnight", "quests-box"},       {"midnight", "challenge"},
    {"midnight", "challenge-box"},    {"midnight", "achievements"},
    {"midnight", "achievements-end"}, {"thrown out", "chat-overlay"},
    {"admitted", "legion-search"},    {"admitted", "legion-search-nothing"},
    {"admitted", "chat-overlay"},     {"the season's end", "war-legion"},  // page shows another legion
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
    // True for events that come with time, such as midnight. They happen only once in a game, so each page
    // needs a game of its own.
    const bool timed = std::get<1>(GetParam());

    // Returns the stops (pages) of this test's group. The stops of an inner list are visited in the same
    // game.
    std::vector<Stops> walks() const {
        std::vector<Stops> walks;
        for (const Stop* stop : Stop::all()) {
            if (!stop->plain || stop->group != std::get<0>(GetParam())) continue;
            if (walks.empty() || timed) walks.emplace_back();
            walks.back().push_back(stop);
        }
        return walks;
    }
    void begin() {
        _game.reset();
        _game.emplace(GameSetup{.prepare = [this](Game& game) {
            // Stops the land war's clock, since its stages would otherwise change on every second page.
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
        seeGains(game(), 0);  // shows the rewards that have waited until a window was closed
        stop.visit(game());
        return sight::details();
    }
    // Some battles open and close every five minutes, which changes some pages. If the next such time is
    // near, this function skips it.
    void passTheFifthMinute(int64_t ifWithinMs = 5 * MinuteMs) {
        const int64_t left = 5 * MinuteMs - game().hall().nowMs() % (5 * MinuteMs);
        if (left <= ifWithinMs) game().skip(left + MinuteMs / 6);
    }
    // Returns nothing if the page can't be opened any more, for instance because the player has left his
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
        game().wait(6000);  // a tip stays for this time at most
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
    // `_told` contains the differences already reported, since many pages may have the same one.
    std::set<std::string> _restless, _told;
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

std::vector<std::string> groups() {
    std::vector<std::string> groups;
    for (const Stop* stop : Stop::all()) {
        if (stop->plain && (groups.empty() || groups.back() != stop->group)) groups.push_back(stop->group);
    }
    return groups;
}

INSTANTIATE_TEST_SUITE_P(, PageUpdates, testing::Combine(testing::ValuesIn(groups()), testing::Bool()),
                         [](const auto& each) {
                             return std::get<0>(each.param) + (std::get<1>(each.param) ? "_later" : "_now");
                         });

}  // namespace
