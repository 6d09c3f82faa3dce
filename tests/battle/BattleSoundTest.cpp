/*
 * Plays battles with a fake audio output and judges the sound by the voices it has recorded. A
 * filter by file path picks the voices of one sound, and the tests then check whether one is
 * audible or how many there have been. Each test gets a fresh Game from the fixture.
 */
#include <gtest/gtest.h>

#include "peers/battle/Skills.h"
#include "sound/SoundController.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"

namespace {

struct BattleSound : testing::Test {
    Game game;

    // All voices that have ever played this file.
    std::vector<Ref<FakeVoice>> voices(const std::string& file) {
        // Copies the list, so erasing here leaves the recorded voices as they are.
        auto found = game.runtime().audio.voices;
        std::erase_if(found,
                      [&](const auto& voice) { return voice->path != "assets/sound/" + file + ".mp3"; });
        return found;
    }
    bool hums() {
        return std::ranges::any_of(voices("Tank_Engine1"),
                                   [](const auto& voice) { return voice->playing && voice->volume > 0; });
    }
};

TEST_F(BattleSound, TheOwnEngineIsSilentAtRestAlsoAfterTheGameWasInTheBackground) {
    const Fight fight(game, {.calm = true});
    const auto drive = [&] {
        game.key('W', true);
        game.wait(1000);
        EXPECT_TRUE(hums());
        game.key('W', false);
        game.wait(4000);
        EXPECT_FALSE(hums());
    };
    drive();
    SoundController::saveAndClearMuteFactors();
    SoundController::setMuteSound(true);
    game.wait(500);
    SoundController::restoreMuteFactors();
    SoundController::setMuteSound(false);
    game.wait(500);
    EXPECT_FALSE(hums());
    drive();
}

TEST_F(BattleSound, NoSkillIsReadyAfterTheEnd) {
    Fight fight(game,
                {.frames = 300, .skills = {{.id = arena::SkillId::RadarJammer, .slot = 1}}, .calm = true});
    game.until([&] { return fight.world().frameSync.gameLeftFrames() < 15; });
    // The count is taken with fewer than 15 frames left, so a skill that became ready after the
    // end would show up as an extra voice.
    const size_t ready = voices("CD_Ready").size();
    game.hold('1');
    game.until([&] { return fight.world().gameOver(); });
    game.wait(60'000);
    EXPECT_EQ(voices("CD_Ready").size(), ready);
}

}  // namespace
