#pragma once
#include <glm/vec2.hpp>
#include <string>

struct SoundListener;

// Everything that is heard is played here, by name. A name is a sound, or a sound and one voice of it:
// "burn.7". Loops and music are kept by that name until they are stopped; all else plays to its end.
struct SoundController {
    static void play(const std::string& name, double volume = 1, double pan = 0, int variant = 1);
    // As the followed entity hears it, if it weighs enough for one of three voices. False when the place is
    // out of hearing.
    static bool playAtPosition(const std::string& name, glm::dvec2 position, double volume = 1,
                               bool isOwner = false);
    static void setFollowedEntity(const SoundListener* listener);
    static void pause(const std::string& name);  // it plays on in silence
    static void resume(const std::string& name, double volume = 1, double pan = 0);
    static void stop(const std::string& name);  // that one alone: "burn.1" leaves "burn.12" burning
    static void stopAll(const std::string& excludeName = {});  // but for those whose name contains this
    // While one stands, no effect begins: all that a battle leaps over would be heard in one moment.
    struct Hush {
        explicit Hush(bool leaps = true);
        Hush(const Hush&) = delete;
        ~Hush();
        const bool leaps;
    };

    // While "end_battle" plays this follows it; else it begins now.
    static void playAfterEndBattleMusic(const std::string& name);
    static void forgetEndBattleMusic();

    // --- The player's settings. Volumes run from 0 to 1; a "mute" is a factor, 1 for audible. Those of the
    // music reach the lobby's at once.
    static double MUSIC_VOLUME();
    static double SOUND_VOLUME();
    static double MUSIC_MUTE();
    static double SOUND_MUTE();
    static void setMusicVolume(double volume);
    static void setSoundVolume(double volume);
    static void setMusicMute(double factor);
    static void setSoundMute(double factor);
    static void saveSettings();

    // Around the background on Android: both factors are put aside, and come back.
    static void saveAndClearMuteFactors();
    static void restoreMuteFactors();
    static void setMuteSound(bool mute);  // of what is playing
};
