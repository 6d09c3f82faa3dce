/*
 * Starts the whole game on a simulated device with damaged files and checks, through what the
 * player sees, that play goes on. The first test spoils copies in storage, the second the
 * installed pictures themselves.
 */
#include <gtest/gtest.h>

#include "runtime/system/Files.h"
#include "tests/Game.h"

// Damages stored copies of files without which the lobby can't open. The client must use the installed files.
TEST(StoredFiles, ThatCannotBeReadGiveWayToTheInstalledOnes) {
    Game game;
    const std::string answer = R"({"error": "service busy"})";
    const char* const names[]{
        "assets/ui2d/kit/Bar_Fill.png",         "assets/ui/ExhibitionUI/loading_background.atf",
        "assets/model/scene/hangar/hangar.QXM", "assets/ui/style/en.json",
        "assets/ui/ExhibitionUI/ui.json",       "assets/db/vip_level.db"};
    for (const std::string name : names) game.runtime().files.storage[name] = {answer.begin(), answer.end()};
    // The game had started before the copies were spoiled; the restart makes it read them.
    game.restart();
    EXPECT_TRUE(game.sees("store_button"));
    for (const char* name : names) EXPECT_FALSE(game.runtime().files.storage.contains(name)) << name;
}

// Even without the buttons' pictures, the tutorial must point at the right places.
TEST(InstalledPictures, ThatAreDamagedLeaveTheirPlacesEmpty) {
    const auto damage = [](TestRuntime& device) {
        for (const char* folder :
             {"images", "assets/ui2d/top", "assets/ui2d/main", "assets/ui/ExhibitionUI"}) {
            for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / folder)) {
                // Keys are relative to the app folder and use forward slashes on every platform,
                // which generic_string() ensures, so they have the same form as the names in the
                // test above.
                const std::string name = std::filesystem::relative(entry, appFolder()).generic_string();
                if (entry.is_regular_file()) device.files.app[name] = {'?'};
            }
        }
    };
    const auto learns = [](Game& game) { game.role().new_status = "GAMESTEP_TO_UPGRADE_V6"; };
    Game game({.role = hall::Role::Newcomer, .toLobby = false, .prepare = learns, .setUpDevice = damage});
    game.expectsErrors = true;
    game.press("anywhere");
    game.see("tutorial_hand");
    // Damaged pictures may log errors, but just of the [Assert] kind; another error fails the
    // test.
    for (const std::string& error : game.errors) EXPECT_TRUE(error.starts_with("[Assert]")) << error;
}
