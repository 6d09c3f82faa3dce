#pragma once
#include <glm/vec2.hpp>
#include <string>

struct SoundListener;

// Plays all sounds, by name. A name is that of a sound, or of one instance of it: "burn.7". Loops and music
// play under that name until they are stopped; all else plays to its end.
struct SoundController {
    static void play(const std::string& name, double volume = 1, double pan = 0, int variant = 1);
    // Plays a sound as the followed entity hears it, if its weight is high enough for one of three voices.
    // Returns false if the position is out of hearing.
    static bool playAtPosition(const std::string& name, glm::dvec2 position, double volume = 1,
                               bool isOwner = false);
    static void setFollowedEntity(const SoundListener* listener);
    static void pause(const std::string& name);  // it continues silently
    static void resume(const std::string& name, double volume = 1, double pan = 0);
    static void stop(const std::string& name);  // only that instance: "burn.1" doesn't stop "burn.12"
    static void stopAll(const std::string& excludeName = {});  // except those whose name contains this
    // While one exists, no effect starts. Used when a battle skips ahead, since all skipped effects would be
    // heard at once.
    struct EffectBlocker {
        explicit EffectBlocker(bool active = true);
        EffectBlocker(const EffectBlocker&) = delete;
        ~EffectBlocker();
        const bool active;
    };

    // Plays a sound after "end_battle" if that is playing, else at once.
    static void playAfterEndBattleMusic(const std::string& name);
    static void forgetEndBattleMusic();

    // --- The player's settings ---
    // Volumes run from 0 to 1; a "mute" is a factor, 1 for audible. The music's settings affect the lobby's
    // music at once.
    static double MUSIC_VOLUME();
    static double SOUND_VOLUME();
    static double MUSIC_MUTE();
    static double SOUND_MUTE();
    static void setMusicVolume(double volume);
    static void setSoundVolume(double volume);
    static void setMusicMute(double factor);
    static void setSoundMute(double factor);
    static void saveSettings();

    // Called when the program enters and leaves the background on Android: sets both factors to 0, and
    // restores them.
    static void saveAndClearMuteFactors();
    static void restoreMuteFactors();
    static void setMuteSound(bool mute);  // affects only loops and music that are playing
};
