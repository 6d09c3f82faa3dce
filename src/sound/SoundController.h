#pragma once
#include <glm/vec2.hpp>
#include <string>

struct SoundListener;

// Plays all sounds, by name. To play several instances of a sound, add a suffix to its name: "burn.7". Loops
// and music play until they are stopped by that name; all other sounds play to their end.
struct SoundController {
    static void play(const std::string& name, double volume = 1, double pan = 0, int variant = 1);
    // Plays a sound as the followed entity (the tank that the camera follows) hears it. At most three such
    // sounds play at once; the ones with the lowest weight are left out. Returns false if the position is too
    // far away to be heard.
    static bool playAtPosition(const std::string& name, glm::dvec2 position, double volume = 1,
                               bool isOwner = false);
    static void setFollowedEntity(const SoundListener* listener);
    static void pause(const std::string& name);  // the sound continues silently
    static void resume(const std::string& name, double volume = 1, double pan = 0);
    // Stops only the sound with exactly this name: "burn.1" doesn't stop "burn.12".
    static void stop(const std::string& name);
    // Stops all sounds except those whose name contains `excludeName`.
    static void stopAll(const std::string& excludeName = {});
    // While an object of this class exists, no effects start. Used when a battle catches up after a pause,
    // since all the missed effects would be heard at once.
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
    // Volumes run from 0 to 1. A "mute" is a factor: 0 for muted, 1 for audible. The music's settings affect
    // the lobby's music at once.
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
