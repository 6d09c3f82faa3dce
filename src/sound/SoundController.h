#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "runtime/base/Error.h"

struct SoundListener;

// A name is a sound, or a sound and one voice of it: "burn.7".
struct SoundController {
    static void play(const std::string& /*name*/) { unbuilt("SoundController.play"); }
    // False when the place is out of hearing.
    static bool playAtPosition(const std::string& /*name*/, glm::dvec2 /*position*/, double /*volume*/ = 1,
                               bool /*isOwner*/ = false) {
        unbuilt("SoundController.playAtPosition");
        return true;
    }
    static void setFollowedEntity(const SoundListener*) { unbuilt("SoundController.followedEntity"); }
    static void pause(const std::string& /*name*/) { unbuilt("SoundController.pause"); }
    static void resume(const std::string& /*name*/, double /*volume*/) { unbuilt("SoundController.resume"); }
    static void stop(const std::string& /*name*/) { unbuilt("SoundController.stop"); }
    static void stopAll(const std::string& /*excludeName*/ = {}) { unbuilt("SoundController.stopAll"); }

    // While "end_battle" plays this follows it; else it begins now.
    static void playAfterEndBattleMusic(const std::string&) {
        unbuilt("SoundController.end_battle_next_music");
    }
    static void forgetEndBattleMusic() { unbuilt("SoundController.playing_end_battle_music"); }
    // Around the background on Android: MUSIC_NOT_MUTE and SOUND_NOT_MUTE go to their _SAVE and come back.
    static void saveAndClearMuteFactors() { unbuilt("SoundController.MUSIC_NOT_MUTE_SAVE"); }
    static void restoreMuteFactors() { unbuilt("SoundController.MUSIC_NOT_MUTE"); }
    static void setMuteSound(bool) { unbuilt("SoundController.setMuteSound"); }
};
