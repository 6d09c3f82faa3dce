#include <gtest/gtest.h>

#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/Game.h"
#include "tests/fixture/Hangar.h"
#include "ui/core/UIView.h"

namespace {

// Buttons that an experienced player presses quickly, without looking, since he knows their places. The guard
// against presses on unseen controls must not ignore any of these presses.
struct Way {
    const char* name;
    std::vector<std::string> signs;
    int fastestMs;  // shortest time between two presses
    void (*begin)(Game&) = [](Game&) {};
};

void PrintTo(const Way& way, std::ostream* out) { *out << way.name; }

const Way Ways[]{{"pages",
                  {"next_button", "garage_button", "back_button", "upgrade_button", "back_button",
                   "battle_button", "back_button", "back_button", "showroom_button", "back_button"},
                  400},
                 {"the store's tabs",
                  {"store_button", "tab_button_03", "tab_button_04", "tab_button_05", "tab_button_06",
                   "tab_button_07", "tab_button_02", "tab_button_01", "back_button"},
                  400},
                 {"quests",
                  {"task_button", "ChallengeButton", "AchievementButton", "QuestButton", "reward",
                   "highlight", "highlight", "quest/close", "battle_button"},
                  550,  // two rewards are shown, one after the other, at the same place
                  [](Game& game) { game.press("next_button"); }},
                 {"dialogs",
                  {"option_button", "back_button", "sign_in", "sign/close", "next_button", "energybutton"},
                  400},
                 {"a card, then its price",
                  {"upgrade_button_03", "use_button", "back_button"},
                  600,  // the strip of cards moves for half a second
                  [](Game& game) { game.press("next_button"), game.press("upgrade_button"); }},
                 {"back from the camera",
                  {"full_button", "bottom/back_button", "battle_button"},
                  700,  // the page slides for half a second
                  [](Game& game) { game.press("next_button"); }},
                 {"into a battle", {"next_button", "battle_button", "go_text"}, 300}};

class Practised : public testing::TestWithParam<Way> {
protected:
    void begin() {
        _game.reset();
        _game.emplace(GameSetup{.delayMs = 60});
        _game->settle();
        GetParam().begin(*_game);
        _game->settle();
        Configuration::serverSetting.save_client_event_sec = 1'000'000;
        ApplicationManager::events.clear();
        _heard.clear();
    }
    void press(glm::dvec2 place, int ms) {
        const int64_t from = _game->hall().ms();
        _game->pressAt(place);
        listen();
        _game->wait(ms - (_game->hall().ms() - from));
        listen();
    }
    std::optional<Game> _game;
    std::vector<std::string> _heard;  // the buttons that have received a press

private:
    // Reads the operation log before it is sent to the hall.
    void listen() {
        for (const auto& event : std::exchange(ApplicationManager::events, {})) {
            constexpr std::string_view Sign = "ButtonName:";
            const size_t at = event.event_log.find(Sign);
            if (at != event.event_log.npos) _heard.push_back(event.event_log.substr(at + Sign.size()));
        }
    }
};

TEST_P(Practised, PlayerLosesNoPress) {
    std::vector<glm::dvec2> places;
    begin();
    for (const std::string& sign : GetParam().signs) {
        _game->see(sign);
        _game->settle();
        places.push_back(Hands::view(sign)->absCenterPos());
        press(places.back(), 1200);  // after 1200 ms, a reward that has appeared is still shown
    }
    const std::vector<std::string> slowly = _heard;
    ASSERT_FALSE(slowly.empty());

    begin();
    for (const glm::dvec2 place : places) press(place, GetParam().fastestMs);
    EXPECT_EQ(_heard, slowly);
}

INSTANTIATE_TEST_SUITE_P(, Practised, testing::ValuesIn(Ways),
                         [](const auto& way) { return std::to_string(way.index); });

}  // namespace
