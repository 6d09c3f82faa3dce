#include "sound/SoundController.h"

#include <gtest/gtest.h>

#include "shell/Single.h"
#include "sound/SoundListener.h"
#include "sound/SoundTable.h"
#include "tests/TestRuntime.h"

namespace {

using Sounds = SoundController;

struct SoundTest : testing::Test, SoundListener {
    TestRuntime runtime;

    glm::dvec2 listenerPosition() const override { return {100, 100}; }
    glm::dvec2 listenerRight() const override { return {1, 0}; }
    FakeVoice& last() { return *runtime.audio.voices.back(); }
    void finishLast() {
        runtime.audio.finish(runtime.audio.voices.back());
        runtime.loop.runFor(0);
    }
    std::string playing() const {
        std::string names;
        for (const auto& voice : runtime.audio.voices) {
            if (voice->playing) names += std::filesystem::path(voice->path).stem().string() + " ";
        }
        return names;
    }
};

TEST_F(SoundTest, MusicRepeatsSoftlyAndTheLobbysWaitsForTheBattlesEnd) {
    Sounds::play("main_bgm");
    EXPECT_FLOAT_EQ(last().volume, 0.4);
    finishLast();
    EXPECT_EQ(last().loops, Audio::Endless);
    EXPECT_FLOAT_EQ(last().volume, 0.08);
    Sounds::setMusicVolume(0.5);
    EXPECT_FLOAT_EQ(last().volume, 0.25);

    Sounds::play("end_battle");
    Sounds::stopAll("end_battle");
    Sounds::playAfterEndBattleMusic("main_bgm");
    EXPECT_EQ(playing(), "End_Battle ");
    finishLast();
    EXPECT_EQ(playing(), "main_bgm ");

    // Turning on the music in the settings starts the main music, even before the end music is over.
    Sounds::play("end_battle");
    Sounds::playAfterEndBattleMusic("main_bgm");
    Sounds::play("main_bgm");
    EXPECT_EQ(playing(), "main_bgm ");

    // At the scoreboard, the quiet part of the end music repeats until the player leaves.
    Sounds::play("end_battle");
    for (int pass = 0; pass < 2; ++pass) {
        runtime.loop.runFor(58'000);
        finishLast();
        EXPECT_EQ(playing(), "End_Battle ");
        EXPECT_EQ(last().startMs, 10'000);
    }
    Sounds::playAfterEndBattleMusic("main_bgm");
    finishLast();
    EXPECT_EQ(playing(), "main_bgm ");

    // If the end music was stopped, the next music starts immediately, since no end will be reported.
    Sounds::play("end_battle");
    Sounds::stopAll();
    Sounds::playAfterEndBattleMusic("main_bgm");
    EXPECT_EQ(playing(), "main_bgm ");
}

TEST_F(SoundTest, IsHeardFromItsPlaceAndCompetesForThreeVoices) {
    Sounds::setFollowedEntity(this);
    EXPECT_FALSE(Sounds::playAtPosition("burn.1", {130, 100}));
    EXPECT_TRUE(Sounds::playAtPosition("burn.1", {85, 100}));
    EXPECT_FLOAT_EQ(last().volume, 0.4);
    EXPECT_FLOAT_EQ(last().pan, -1);
    Sounds::playAtPosition("burn.1", {100, 106});  // moves the sound without starting it again
    EXPECT_EQ(playing(), "Burn ");
    EXPECT_FLOAT_EQ(last().volume, 0.64);
    EXPECT_FLOAT_EQ(last().pan, 0);

    Sounds::playAtPosition("tank_engine.2", {110, 100});
    Sounds::playAtPosition("N2O", {110, 100});
    // Only three of these sounds play at once. This one is left out, since its weight is not higher than the
    // lowest weight of the three.
    EXPECT_TRUE(Sounds::playAtPosition("tank_engine.3", {110, 100}));
    EXPECT_EQ(playing(), "Burn Tank_Engine1 Nitro_Boost ");
    Sounds::playAtPosition("bomber", {200, 100});
    EXPECT_EQ(playing(), "Burn Nitro_Boost Bomber ");
    finishLast();
    Sounds::playAtPosition("tank_engine.3", {110, 100});
    EXPECT_EQ(playing(), "Burn Nitro_Boost Tank_Engine1 ");
}

TEST_F(SoundTest, KeepsItsSettingsOverTheBackgroundAndARestart) {
    Sounds::setSoundVolume(0.55);
    Sounds::setMusicMute(0);
    Sounds::resume("tank_engine.1");
    Sounds::saveAndClearMuteFactors();
    Sounds::saveAndClearMuteFactors();
    Sounds::setMuteSound(true);
    EXPECT_EQ(last().volume, 0);
    Sounds::saveSettings();
    Sounds::restoreMuteFactors();
    Sounds::setMuteSound(false);
    EXPECT_FLOAT_EQ(last().volume, 0.275);

    dropSingles();
    Sounds::play("clicked");
    EXPECT_FLOAT_EQ(last().volume, 0.55);
    Sounds::play("BGM");
    EXPECT_EQ(last().volume, 0);
}

TEST(SoundTable, NamesOnlyFilesThatAreShipped) {
    for (const SoundInfo& sound : SoundInfo::all()) {
        for (int variant = 1; variant <= SoundInfo::VariantCount; ++variant)
            EXPECT_TRUE(std::filesystem::exists(appFolder() / sound.file(variant))) << sound.file(variant);
    }
}

}  // namespace
