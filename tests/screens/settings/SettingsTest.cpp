/*
 * Plays whole sessions of the game through the settings screen by pressing views by name, then
 * checks what each tab leaves behind: requests sent to the server, strings in local storage, pages
 * opened outside the game and the views on screen. openTab leads into a tab after a test has built
 * its own Game. Sound, language and version notes live in state that is shared beyond the screen,
 * so results are read from there. The last test follows a texture download instead, with and
 * without its window.
 */
#include <gtest/gtest.h>

#include "content/LT.h"
#include "game/offers/SaleManager.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "screens/settings/OptionUI.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "sound/SoundController.h"
#include "tests/fixture/RecordingPhone.h"
#include "tests/fixture/TankDownload.h"

namespace {

void openTab(Game& game, const std::string& tab) {
    game.press("option_button");
    game.press("tab_buttons/" + tab);
}

TEST(Settings, MutedMusicAndGermanOutlastARestart) {
    Game game;
    openTab(game, "music");
    game.press("music_button");
    game.press("tab_buttons/language");
    game.press("Deutsch");
    // A weak reference keeps nothing alive, so it is empty after the confirmation only if the
    // change of language has thrown the old top bar away and built a new one.
    const Weak<UIView> bar = Hands::view("top");
    game.press("confirm");
    game.see("SPRACHE");
    game.see("top/back_button");
    EXPECT_FALSE(bar);
    EXPECT_EQ(game.requestsOf<XMO_Set_Language>().back()->lang, "de");

    game.press("confirm");  // confirms the same language, whose texts are already loaded
    game.press("top/back_button");
    game.see("LIGA");

    game.restart();
    game.see("LIGA");
    // The stored flag is inverted: 0 means muted and 1 means audible, so one press on the music
    // button leaves 0 for music and 1 for sound.
    EXPECT_EQ(SoundController::MUSIC_MUTE(), 0);
    EXPECT_EQ(SoundController::SOUND_MUTE(), 1);
}

TEST(Settings, TheSliderMutesAtItsEndAndAllIsStoredWhileTheTabIsOpen) {
    Game game;
    openTab(game, "music");
    game.drag("sound_slider/grip", {-140, 0});
    const double volume = SoundController::SOUND_VOLUME();
    EXPECT_NEAR(volume, 0.5, 0.03);
    // Reaching the left end sets the flag to 0 but leaves the stored volume at its last audible
    // value, about 0.5.
    game.drag("sound_slider/grip", {-400, 0});
    EXPECT_EQ(LocalData::loadString("SOUND_MUTE"), "0");
    EXPECT_EQ(LocalData::loadString("SOUND_VOLUME"), numberText(volume));

    game.drag("sound_slider/grip", {520, 0});
    EXPECT_EQ(LocalData::loadString("SOUND_MUTE"), "1");
    EXPECT_EQ(LocalData::loadString("SOUND_VOLUME"), "1");
    EXPECT_EQ(LocalData::loadString("MUSIC_VOLUME"), "0.8");
    game.press("effect_button");
    EXPECT_TRUE(Configuration::isLowPerformanceDevice());
}

TEST(Settings, TheMarketingChoiceIsSentOnlyWhenItHasChanged) {
    Game game;
    openTab(game, "others");
    game.press("ada_button");
    game.press("yes");
    // The second press takes the first one back, so nothing differs when the tab is opened afresh,
    // and no request may go out.
    game.press("ada_button");
    game.press("tab_buttons/others");
    game.settle();
    EXPECT_TRUE(game.requestsOf<XMO_Set_Target_Marketing>().empty());

    game.press("ada_button");
    game.press("yes");
    game.runtime().app.deactivate.tell();  // sends the choice, since the player may never come back
    game.runtime().app.activate.tell();
    game.settle();
    EXPECT_EQ(sales().forbidden_target_marketing, 1u);

    game.press("ada_button");
    game.press("top/back_button");
    game.settle();
    EXPECT_EQ(sales().forbidden_target_marketing, 0u);
}

TEST(Settings, LinksLeadToThePagesOfThePlayersLanguage) {
    Game game;
    openTab(game, "others");
    LTOption::setCurrentLanguageCode("pt-br");
    // The three pages want different forms of one language code: pt, BR and pt-pt. The music tab
    // opens no page; it is pressed to reach HQ_button.
    for (const char* link : {"eula_button", "truste_button", "tab_buttons/music", "HQ_button"})
        game.press(link);
    const std::string server = Configuration::resourceServer();
    EXPECT_EQ(game.runtime().app.opened, (std::vector{server + "/legal/eula/pt/GM",
                                                      server + "/legal/privacy/BR", server + "/help/pt-pt"}));
}

TEST(Settings, NotesOpenAndCloseAndAnotherVersionOffersTheUpdate) {
    Game game;
    game.role().send(XMO_Guide_Update_Info());
    openTab(game, "music");
    game.see("news_prompt");
    game.press("tab_buttons/news");
    game.waitUntilGone("news_prompt");
    game.see("NEW_VERSION_ALREADY");
    EXPECT_FALSE(game.sees("download_btn"));
    EXPECT_FALSE(game.sees("news_btn_1/content_text"));

    const double below = Hands::view("news_btn_1")->y();
    game.see("poster");
    game.press("news_btn_1/news_btn");
    EXPECT_FALSE(game.sees("poster")) << "the poster would be visible behind the text";
    // Note 0 was open from the start, so this press closes it: note 1 stays open and moves up by
    // more than 60.
    game.press("news_btn_0/news_btn");
    game.see("news_btn_1/content_text");
    EXPECT_LT(Hands::view("news_btn_1")->y(), below - 60);

    // The note's version no longer equals the running one, and pressing the tab again rebuilds it
    // with the download button.
    serverNews().updateInfos.front()->ver += ".1";
    game.press("tab_buttons/news");
    game.press("download_btn");
}

TEST(Settings, TheAccountTabFollowsABindingAndASignOut) {
    RecordingPhone phone;
    phone.services->account = {"G:1", "Alias"};
    const auto another = [](Game& game) {  // as if another role were bound to the same account
        game.hall().on<XMO_Gc_Check>([](hall::Role& role, const XMO_Gc_Check&) {
            XMO_Gc_Check_Succeed reply;
            reply.gc_count = 2;
            role.send(reply);
        });
    };
    Game game(
        phone.setup(DeviceKind::Android, "com.pennaril.brakmoor.android.rovuruva", {.prepare = another}));
    openTab(game, "userinfo");
    game.press("link_button");
    game.press("yes");
    game.see("dialog/~Alias");
    game.press("yes");
    game.see("current/~Alias");
    EXPECT_FALSE(game.sees("link_button"));
    game.press("restore_button");
    game.press("yes");
    game.see("link_button");  // must be offered, since the account isn't bound to this role
    game.press("google_btn");
    EXPECT_FALSE(phone.services->signedIn);
}

TEST(TextureDownloadingUI, CountsPackagesAndEndsWithTheDownloadAsItsIconDoes) {
    for (const bool opened : {true, false}) {
        Game game({.device = DeviceKind::Android, .width = 1280, .height = 720});
        game.press("next_button");
        game.settle();
        const auto pages = downloadOneTankOfTwo(game);
        game.see("downloading_button");
        if (opened) {
            enterTextureDownloadingUI();
            game.see("progress_text");
            game.wait(100);
            EXPECT_EQ(game.text("progress_text"), "2 / 3");
        }
        auto& tanks = *ControllerTanks::instance();
        tanks.pause();
        // The pages are put back while the download is paused, so that it can finish once Continue
        // resumes it.
        game.runtime().http.pages = pages;
        tanks.Continue();
        game.waitUntilGone("texture_downloading");
        game.waitUntilGone("downloading_button");
    }
}

}  // namespace
