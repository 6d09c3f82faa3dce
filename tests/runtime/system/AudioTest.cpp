/*
 * Plays generated WAV files, and one MP3 from the app folder, through Audio on SDL's dummy and
 * disk drivers, so that nothing is heard. The disk driver writes the mix to a file, which record()
 * returns as samples for the tests to measure. Tests wait with runUntil() for a flag that a
 * voice's end callback sets. SDL takes its driver from the environment when the device is opened,
 * so the variables must be set before openAudio().
 */
#include "runtime/system/Audio.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "runtime/system/Sockets.h"
#include "tests/TestRuntime.h"

namespace {

// Half a second of sound as a WAV file.
Bytes wave(uint32_t rate, const std::function<int(uint32_t frame)>& sample) {
    // A rate of 22050 gives 11025 frames, which are 22050 bytes of data because a frame is one
    // sample of 16 bits.
    const uint32_t frames = rate / 2;
    Bytes wav;
    const auto put = [&](uint32_t value, int bytes) {
        // WAV numbers are stored with the lowest byte first. A negative sample keeps its two's
        // complement form in the two bytes written.
        for (int i = 0; i < bytes; ++i) wav.push_back(static_cast<uint8_t>(value >> 8 * i));
    };
    const auto name = [&](const char* text) { wav.insert(wav.end(), text, text + 4); };
    // The 36 counts the header bytes after this size field: 4 for WAVE, 24 for the format chunk
    // and 8 for the head of the data chunk.
    name("RIFF"), put(36 + frames * 2, 4), name("WAVE"), name("fmt ");
    put(16, 4), put(1, 2), put(1, 2), put(rate, 4), put(rate * 2, 4), put(2, 2), put(16, 2);
    name("data"), put(frames * 2, 4);
    for (uint32_t i = 0; i < frames; ++i) put(static_cast<uint32_t>(sample(i)), 2);
    return wav;
}

Bytes tone() {
    return wave(22050, [](uint32_t frame) { return static_cast<int>(8000 * std::sin(frame * 0.1)); });
}

struct AudioTest : testing::Test {
    // Runs before the first fixture is built, and so before the initializer of `audio` opens a
    // device.
    static void SetUpTestSuite() { setenv("SDL_AUDIODRIVER", "dummy", 1); }  // tests must be silent
    // The members are built before this body runs, so `audio` is opened while `files` is still
    // empty. That is enough, because the tests load their sounds later.
    AudioTest() { files.app = {{"tone.wav", tone()}, {"text.wav", {'n', 'o'}}}; }
    SystemClock clock;
    Sockets waiter{clock};
    EventLoop loop{clock, waiter};
    MemoryFiles files;
    // Declared last, so it is destroyed before the loop and the files that it was given.
    std::unique_ptr<Audio> audio = openAudio(loop, files);

    // Takes the flag by reference and looks at it every 5 ms. The timer is cancelled at the end,
    // or it would also quit the next run, as the flag stays set.
    void runUntil(const bool& done) {
        const TimerId watch = loop.every(5, [&] {
            if (done) loop.quit(0);
        });
        loop.run();
        loop.cancel(watch);
    }
    // Returns the mixer's output while `play` runs, left and right samples alternating.
    std::vector<int16_t> record(const std::function<void()>& play) {
        const std::string file = testing::TempDir() + "brakmoor-mix-" + std::to_string(getpid());
        // The old device must be closed first, so that the next openAudio() makes SDL choose its
        // driver anew.
        audio = nullptr;
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
        audio = openAudio(loop, files);
        // The disk device is open by now, so the variable can go back to silence for whatever is
        // opened later.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        play();
        // Closing the device ends the writing, so the file has its final size when it is measured
        // in the next step.
        audio = nullptr;
        std::vector<int16_t> samples(std::filesystem::file_size(file) / sizeof(int16_t));
        std::ifstream(file, std::ios::binary)
            .read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t)));
        std::filesystem::remove(file);
        return samples;
    }
    void playOn(const Ref<Sound>& sound) {  // plays it silently to its end
        bool over = false;
        // The volume of 0 does not shorten the sound, so tests also use this as a pause of the
        // sound's length. The callback may refer to the local flag because runUntil() returns only
        // after it has been set.
        audio->play(sound, 0, 0, [&] { over = true; })->set(0, 0);
        runUntil(over);
    }
};

TEST_F(AudioTest, TellsTheNaturalEndAndTheOneOfAnUnreadableFile) {
    bool ended = false, endless = false, broken = false;
    const auto sound = audio->load("tone.wav");
    const auto voice = audio->play(sound, 300, 0, [&] { ended = true; });
    const auto loop = audio->play(sound, 300, Audio::Endless, [&] { endless = true; });
    // An unreadable file reports its end even though it was asked to repeat without end, so a
    // caller that waits for the end is not left hanging.
    audio->play(audio->load("text.wav"), 0, Audio::Endless, [&] { broken = true; });
    runUntil(broken);
    runUntil(ended);
    // The voice began at 300 of 500 ms and stays at its end. One millisecond is allowed for
    // rounding.
    EXPECT_GE(voice->positionMs(), 499);
    EXPECT_FALSE(endless);
    EXPECT_LT(loop->positionMs(), 500);
}

TEST_F(AudioTest, PlaysMusicFromWhereItIsAskedToItsEndAndAgain) {
    DiskFiles disk(appFolder(), {}, {});
    files.app["music.mp3"] = disk.read(Root::App, "assets/sound/End_Battle.mp3").value();
    constexpr int64_t End = 58'000;
    files.app["damaged.mp3"] = Bytes(200'000, 0xFF);
    bool ended = false, endless = false, broken = false;
    const auto music = audio->load("music.mp3");
    // This voice reaches the end after 100 ms and starts over, while the next one needs 300 ms.
    // When that one ends, the loop is therefore about 200 ms into the music, which the last two
    // checks show by its position.
    const auto loop = audio->play(music, End - 100, Audio::Endless, [&] { endless = true; });
    const auto voice = audio->play(music, End - 300, 0, [&] { ended = true; });
    audio->play(audio->load("damaged.mp3"), 0, Audio::Endless, [&] { broken = true; });
    runUntil(broken);
    runUntil(ended);
    EXPECT_EQ(voice->positionMs(), End);
    EXPECT_FALSE(endless);
    EXPECT_GT(loop->positionMs(), 0);
    EXPECT_LT(loop->positionMs(), End - 100);
}

TEST_F(AudioTest, ReportsNoEndAfterAStopAndPlays64Voices) {
    const auto sound = audio->load("tone.wav");
    bool stopped = false, last = false;
    const auto first = audio->play(sound, 0, 0, [&] { stopped = true; });
    // Together with `first` these make 64 voices. The next play() returns null, and stopping one
    // voice frees its place at once.
    for (int i = 1; i < 64; ++i) ASSERT_TRUE(audio->play(sound, 0, 0, nullptr));
    EXPECT_EQ(audio->play(sound, 0, 0, nullptr), nullptr);
    first->stop();
    ASSERT_TRUE(audio->play(sound, 0, 0, [&] { last = true; }));
    // The last voice started after `first` with the same sound, so an end of `first` would have
    // been reported by now.
    runUntil(last);
    EXPECT_FALSE(stopped);
}

TEST_F(AudioTest, LowersTheTotalVolumeInsteadOfClippingAndRaisesItAgain) {
    // Every other sample is half as loud. Buffers have an even length, so the loud samples of all voices
    // coincide, whatever buffer a voice begins in.
    files.app["steps.wav"] = wave(44100, [](uint32_t frame) { return frame % 2 ? 4000 : 8000; });
    const auto samples = record([&] {
        const auto sound = audio->load("steps.wav");
        std::vector<Ref<Voice>> voices(8);
        // Eight voices at 8000 would add up to 64000, about twice the 32767 that a sample can
        // hold, so the mixer has to lower the total.
        for (auto& voice : voices) (voice = audio->play(sound, 0, Audio::Endless, nullptr))->set(1, 0);
        playOn(sound);
        // Leaves voices[0] playing alone, so that the total volume can rise again.
        for (size_t i = 1; i < voices.size(); ++i) voices[i]->stop();
        playOn(sound);
    });
    std::vector<int> loud;
    // Four samples are two stereo frames, so i is a loud left sample and i + 2 the soft one after
    // it. Lowering the volume keeps their ratio of 2 to 1, whereas clipping would flatten the loud
    // one.
    for (size_t i = 0; i + 4 <= samples.size(); i += 4) {
        ASSERT_GE(samples[i], 0) << "the mix has overflowed";
        ASSERT_NEAR(samples[i], 2 * samples[i + 2], 60) << "the mix has been clipped";
        if (samples[i]) loud.push_back(samples[i]);
    }
    ASSERT_FALSE(loud.empty());
    // The peak must come close to the limit, so the volume is lowered no further than needed. At
    // the end the single voice is back at its own 8000.
    EXPECT_GT(std::ranges::max(loud), 32000);
    EXPECT_EQ(loud.back(), 8000);
}

TEST_F(AudioTest, AnEngineRisesAndRunsDownHoweverSoftItIsButFallsSilentSoonerWhenTold) {
    files.app["level.wav"] = wave(44100, [](uint32_t) { return 8000; });
    const auto samples = record([&] {
        const auto sound = audio->load("level.wav");
        const auto engine = audio->play(sound, 0, Audio::Endless, nullptr);
        // Each playOn() lasts half a second, long enough for a change of volume to finish before
        // the next one begins.
        for (const float volume : {0.25f, 0.f, 0.25f}) {
            engine->set(volume, 0);
            playOn(sound);
        }
        engine->stop();
        playOn(sound);
    });
    ASSERT_FALSE(samples.empty());
    EXPECT_EQ(std::ranges::max(samples), 2000);
    EXPECT_EQ(samples.back(), 0);
    std::vector<double> glides;  // the duration of each gradual change of volume, in seconds
    for (size_t i = 2; i < samples.size(); i += 2) {
        // The full level is 8000 * 0.25 = 2000. Values from 1990 up count as settled, and 0 as
        // silent.
        const auto moves = [&](size_t at) { return samples[at] > 0 && samples[at] < 1990; };
        if (!moves(i)) continue;
        // A moving sample after a resting one begins a new glide. Each moving frame then adds
        // 1/44100 s, so 17640 frames make 0.4 s.
        if (!moves(i - 2)) glides.push_back(0);
        glides.back() += 1 / 44100.0;
    }
    ASSERT_EQ(glides.size(), 4u);
    // The glides are the rise to 0.25, the fall to 0, the second rise and the run-down after
    // stop(). Only the fall that set() asks for is the quick one.
    for (const size_t slow : {0, 2, 3}) EXPECT_NEAR(glides[slow], 0.4, 0.03) << slow;
    EXPECT_NEAR(glides[1], 0.18, 0.02);
}

TEST_F(AudioTest, OpensTheDeviceAgainWhenTheSoundServerHasRestarted) {
    ManualClock jumping;
    // With a manual clock the seconds between two attempts to open the device pass at once.
    EventLoop jumpingLoop{jumping, jumping};
    audio = nullptr;
    audio = openAudio(jumpingLoop, files);
    const std::string file = testing::TempDir() + "brakmoor-mix-" + std::to_string(getpid());
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    SDL_Event lost{SDL_AUDIODEVICEREMOVED};
    lost.adevice.which = 2;
    SDL_PushEvent(&lost);
    // Until the server is there again, sounds are played silently.
    for (const char* driver : {"missing", "missing", "disk"}) {
        // An attempt to open the device reads this variable. While it names a driver that does not
        // exist, the dummy one must be in use.
        setenv("SDL_AUDIODRIVER", driver, 1);
        jumpingLoop.runFor(5000);
        EXPECT_STREQ(SDL_GetCurrentAudioDriver(), driver == std::string("missing") ? "dummy" : driver);
    }
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // Closes the device before jumpingLoop, which is a local variable, is destroyed.
    audio = nullptr;
    std::filesystem::remove(file);
}

}  // namespace
