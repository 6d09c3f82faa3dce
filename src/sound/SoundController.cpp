/*
 * Plays effects, loops and music and keeps their volume settings. play() starts a sound by name,
 * while playAtPosition() first works out volume, pan and weight from the distance to the followed
 * listener and lets the sound compete for a place in a pool. Music and loops stay in a map of
 * tracks, where later calls can retune, silence or stop them. The state lives in one Sounds
 * object, which the stopping calls look up without creating it. The music after a battle has extra
 * state, so that the next piece can wait for its end.
 */
#include "sound/SoundController.h"

#include <glm/geometric.hpp>

#include "runtime/base/Callback.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "shell/Single.h"
#include "sound/SoundListener.h"
#include "sound/SoundTable.h"
#include "sound/Track.h"

namespace {

constexpr const char *MAIN_BGM_DEF = "main_bgm", *END_BATTLE_DEF = "end_battle";
// Once this many sounds are in the pool, a new one must outweigh the lightest to be played.
constexpr size_t SoundPoolSize = 3;
constexpr double RepeatedMusic = 0.2;  // volume of repeated music, as a fraction
// Position in "end_battle" at which the alarm is over and quiet music begins.
constexpr int64_t AfterBattleMs = 10'000;

// What is heard is the product: a volume of 0.8 with a factor of 0.5 gives 0.4, and a factor of 0
// silences without losing the volume. savedFactor holds the player's factor while
// saveAndClearMuteFactors() keeps it at 0.
struct Setting {
    double volume = 0.8, factor = 1;
    std::optional<double> savedFactor;

    double heard() const { return volume * factor; }
    void load(const std::string& prefix) {
        for (const auto& [key, value] : {std::pair("_MUTE", &factor), {"_VOLUME", &volume}}) {
            const std::string text = LocalData::loadString(prefix + key);
            // Missing or out-of-range values leave the default in place. NaN fails both
            // comparisons and is ignored too.
            if (const double stored = toNumber(text); !text.empty() && stored >= 0 && stored <= 1)
                *value = stored;
        }
    }
    void save(const std::string& prefix) const {
        // Stores the player's own factor even during a temporary silence, so that the 0 doesn't
        // last beyond a restart.
        LocalData::saveString(prefix + "_MUTE", numberText(savedFactor.value_or(factor)));
        LocalData::saveString(prefix + "_VOLUME", numberText(volume));
    }
};

struct PoolEntry {
    double weight;
    std::string name;
    // Id of the playing track, used to ignore the end of an earlier track with the same name.
    uint64_t playing = 0;
};

struct Sounds : OnDemand<Sounds>, Tracked {
    Setting music, effects;
    const bool announces =
        Configuration::serverSetting.force_use_sound || Configuration::PACKAGE_PLATFORM() == 0;
    std::map<std::string, Ref<Sound>> loaded;  // the keys are file names
    std::map<std::string, Track> tracks;  // loops and music that are playing; the keys are their full names
    std::vector<PoolEntry> pool;          // sorted by weight, the lowest first
    // Counted up before use, so ids begin at 1 and a PoolEntry with 0 has no track yet.
    uint64_t started = 0;
    // A count and not a flag, so that several blockers can overlap and effects return when the
    // last one ends.
    int effectBlockers = 0;
    const SoundListener* followedEntity = nullptr;
    bool playing_end_battle_music = false;
    std::string end_battle_next_music;

    // Loads all effects now, so that none is late the first time.
    Sounds() {
        music.load("MUSIC");
        effects.load("SOUND");
        if (!Configuration::ENABLE_SOUND) return;
        for (const SoundInfo& info : SoundInfo::all()) {
            // The test for music stands in the loop's condition, so a music entry ends the loop at
            // once. Loading it here would be wasted, as sound() doesn't cache music.
            for (int variant = 1; variant <= SoundInfo::VariantCount && !info.is(SoundInfo::Music); ++variant)
                sound(info, variant);
        }
    }

    Ref<Sound> sound(const SoundInfo& info, int variant) {
        const std::string file = info.file(std::clamp(variant, 1, SoundInfo::VariantCount));
        if (info.is(SoundInfo::Music)) return rt().audio.load(file);  // takes megabytes, so it isn't cached
        // The reference points into the map, so the assignment below fills the cache. Names that
        // lead to the same file share one sound.
        Ref<Sound>& sound = loaded[file];
        if (!sound) sound = rt().audio.load(file);
        return sound;
    }
    double fullVolume(const SoundInfo& info) const {
        if (info.is(SoundInfo::Announcement) && !announces) return 0;
        return info.factor * (info.is(SoundInfo::Music) ? music : effects).heard();
    }
    // Blockers hold back one-shot effects only. Loops still pass, and so does music.
    bool skips(const SoundInfo& info) const {
        return effectBlockers > 0 && !info.is(SoundInfo::Music) && !info.is(SoundInfo::Loop);
    }
    Track* track(const std::string& name) {
        const auto found = tracks.find(name);
        return found == tracks.end() ? nullptr : &found->second;
    }
    void leavePool(const std::string& name) {
        std::erase_if(pool, [&](const PoolEntry& entry) { return entry.name == name; });
    }
    template <class Test>
    void stopWhere(Test stops) {
        // Erasing invalidates the iterator, so the loop goes on from the one that erase() returns.
        for (auto entry = tracks.begin(); entry != tracks.end();) {
            if (!stops(entry->first)) {
                ++entry;
                continue;
            }
            entry->second.stop();
            // Reset here, since a stopped track doesn't call musicEnded().
            if (entry->first == END_BATTLE_DEF) playing_end_battle_music = false;
            entry = tracks.erase(entry);
        }
    }

    void musicEnded(const std::string& name) {
        Track* const again = track(name);
        // The track may have been removed since, in which case there is nothing to repeat.
        if (!again) return;
        const SoundInfo& info = *SoundInfo::find(name);
        // Other music plays once at full volume and then loops quietly: 0.8 becomes 0.16. As a
        // loop it needs no further callback.
        if (name != END_BATTLE_DEF) {
            again->loop = true;
            again->setVolume(fullVolume(info) * RepeatedMusic);
            again->start();
        } else if (playing_end_battle_music && end_battle_next_music.empty() &&
                   again->positionMs() > AfterBattleMs) {
            // The player is still reading the scoreboard, so the quiet part is repeated.
            again->setVolume(fullVolume(info));
            // Passes a new end callback, so the quiet part can repeat until a next piece is
            // waiting or the music is forgotten.
            again->start(whenEnded(info, name), AfterBattleMs);
        } else {
            // Both are cleared before the next piece starts, so that it finds no trace of the
            // battle's end.
            tracks.erase(name);
            playing_end_battle_music = false;
            if (!end_battle_next_music.empty())
                SoundController::play(std::exchange(end_battle_next_music, {}));
        }
    }
    // Music reports its end to musicEnded(), and a pooled sound frees its place. A sound outside
    // the pool, or one whose entry already belongs to an earlier track, gets no callback.
    Task whenEnded(const SoundInfo& info, const std::string& name) {
        if (info.is(SoundInfo::Music)) return Callback<>(this, [this, name] { musicEnded(name); });
        const auto entry = std::ranges::find(pool, name, &PoolEntry::name);
        if (entry == pool.end() || entry->playing) return {};
        entry->playing = ++started;
        return Callback<>(this, [this, id = started] {
            std::erase_if(pool, [id](const PoolEntry& entry) { return entry.playing == id; });
        });
    }
    // Applies a changed setting to the lobby music at once. Other music isn't retuned here.
    void followMusicSetting() {
        if (Track* lobby = track(MAIN_BGM_DEF)) lobby->setVolume(fullVolume(*SoundInfo::find(MAIN_BGM_DEF)));
    }
};

Sounds& sounds() { return *Sounds::instance(); }

}  // namespace

void SoundController::play(const std::string& name, double volume, double pan, int variant) {
    const SoundInfo* info = SoundInfo::find(name);
    if (!info) return QXUtility::Assert(false, "[SoundController] there is no sound named " + name);
    if (volume == 0 || !Configuration::ENABLE_SOUND) return;
    Sounds& all = sounds();
    if (all.skips(*info)) return;
    const bool music = info->is(SoundInfo::Music), loop = info->is(SoundInfo::Loop);
    const auto tune = [&](Track& track) {
        // A loop at 0.50 ignores a wanted 0.505 but follows 0.52.
        const double wanted = volume * all.fullVolume(*info);
        // For a loop, play() is called again in every battle tick, so small changes of the volume are
        // ignored. A change to 0 always counts, since otherwise a muted engine would still be audible.
        if (music || wanted == 0 || std::abs(wanted - track.volume()) > 0.01) track.setVolume(wanted);
        track.setPan(pan);
    };
    // A running loop is only retuned, since starting it again in each tick would cut it off.
    if (Track* running = all.track(name); running && loop) return tune(*running);
    // One piece of music plays at a time. Playing the current one again stops it and starts it
    // from the beginning.
    if (music)
        all.stopWhere([](const std::string& other) { return SoundInfo::find(other)->is(SoundInfo::Music); });

    Track track(all.sound(*info, variant), loop);
    tune(track);
    // Must follow the stopping above, which resets the flag when "end_battle" itself was running.
    if (name == END_BATTLE_DEF) {
        all.playing_end_battle_music = true;
        all.end_battle_next_music.clear();
    }
    track.start(all.whenEnded(*info, name));
    // One-shot sounds aren't kept, so track() doesn't find them later.
    if (music || loop) all.tracks.emplace(name, std::move(track));
}

// False means that the position is out of the sound's reach. True doesn't promise that something
// is heard: a blocked sound or one too light for the pool also gives true.
bool SoundController::playAtPosition(const std::string& name, glm::dvec2 position, double volume,
                                     bool isOwner) {
    Sounds& all = sounds();
    const SoundInfo* info = SoundInfo::find(name);
    // Without a listener or a radius there is no distance to work with, so the sound is played
    // plainly. An unknown name goes the same way, and play() reports it.
    if (!all.followedEntity || !info || info->radius == 0) return play(name), true;
    const glm::dvec2 offset = position - all.followedEntity->listenerPosition();
    const double distance = glm::length(offset);
    // Written as a negation so that a NaN distance is refused as well.
    if (!(distance < info->radius)) return false;
    if (all.skips(*info)) return true;
    // Falls evenly from 1 at the listener to 0 at the edge: a radius of 100 and a distance of 25
    // give 0.75.
    const double nearness = (info->radius - distance) / info->radius;
    // The dot product with the listener's right side is positive for sounds on the right and
    // negative on the left. At distance 0 there is no direction, and dividing would give NaN, so
    // the sound is centred.
    const double pan = distance > 0 ? glm::dot(all.followedEntity->listenerRight(), offset / distance) : 0;
    const bool varies = info->is(SoundInfo::Variants) && name == info->name;
    const int variant = varies ? static_cast<int>(rt().app.random() * SoundInfo::VariantCount) + 1 : 1;
    // With a table weight of 1, nearness 0.75 and factor 0.8 the result is 1.6. The owner's sound
    // gets 1 more, 2.6, and so beats the same sound from others.
    const double weight = info->weight + nearness * info->factor + isOwner;

    // Comes before the size test, so that a repeated sound gives up its old place instead of
    // competing with itself.
    all.leavePool(name);
    if (all.pool.size() >= SoundPoolSize) {
        // The front is the lightest. On a tie the sound already in the pool stays.
        if (weight <= all.pool.front().weight) return true;
        // A loop is stopped to make room; any other sound ends soon anyway.
        if (const std::string lightest = all.pool.front().name; all.track(lightest)) stop(lightest);
    }
    // Keeps the pool sorted, with equal weights in order of arrival. The entry must exist before
    // play(), because whenEnded() looks it up to tie it to the track.
    all.pool.insert(std::ranges::upper_bound(all.pool, weight, {}, &PoolEntry::weight), {weight, name});
    play(name, nearness * volume, pan, variant);
    return true;
}

void SoundController::setFollowedEntity(const SoundListener* listener) {
    // At the program's end a tank may outlive the sounds, which must not be created again.
    if (listener || Single<Sounds>::instance()) sounds().followedEntity = listener;
}

// The track runs on silently, so resume() finds it and only has to set volume and pan.
void SoundController::pause(const std::string& name) {
    if (Sounds* all = Single<Sounds>::instance(); all && all->track(name)) all->track(name)->setVolume(0);
}

void SoundController::resume(const std::string& name, double volume, double pan) {
    Track* track = sounds().track(name);
    if (!track) return play(name, volume, pan);
    track->setVolume(volume * SoundInfo::find(name)->factor * sounds().effects.heard());
    track->setPan(pan);
}

// For a one-shot sound there is no kept track to stop; only its place in the pool is freed.
void SoundController::stop(const std::string& name) {
    Sounds* all = Single<Sounds>::instance();
    if (!all) return;
    all->stopWhere([&](const std::string& other) { return other == name; });
    all->leavePool(name);
}

void SoundController::stopAll(const std::string& excludeName) {
    Sounds* all = Single<Sounds>::instance();
    if (!all) return;
    all->stopWhere([&](const std::string& name) {
        // Spares the names that contain the given text anywhere. The test for empty is needed
        // because an empty text is found in every name, and nothing would be stopped.
        if (!excludeName.empty() && name.find(excludeName) != name.npos) return false;
        all->leavePool(name);
        return true;
    });
}

SoundController::EffectBlocker::EffectBlocker(bool active) : active(active) {
    // An inactive blocker adds 0. The destructor subtracts the same value, which keeps the count
    // balanced.
    sounds().effectBlockers += active;
}
SoundController::EffectBlocker::~EffectBlocker() { sounds().effectBlockers -= active; }

// One name can wait at a time; a later call replaces it.
void SoundController::playAfterEndBattleMusic(const std::string& name) {
    if (!sounds().playing_end_battle_music) return play(name);
    sounds().end_battle_next_music = name;
}

// Doesn't stop the music. It plays to its end, where musicEnded() then neither repeats it nor
// starts another piece.
void SoundController::forgetEndBattleMusic() {
    sounds().playing_end_battle_music = false;
    sounds().end_battle_next_music.clear();
}

// --- Settings ---

double SoundController::MUSIC_VOLUME() { return sounds().music.volume; }
double SoundController::SOUND_VOLUME() { return sounds().effects.volume; }
double SoundController::MUSIC_MUTE() { return sounds().music.factor; }
double SoundController::SOUND_MUTE() { return sounds().effects.factor; }
// Takes effect when a sound is next started or tuned; running loops aren't touched here.
void SoundController::setSoundVolume(double volume) { sounds().effects.volume = volume; }
void SoundController::setSoundMute(double factor) { sounds().effects.factor = factor; }

void SoundController::setMusicVolume(double volume) {
    sounds().music.volume = volume;
    sounds().followMusicSetting();
}

void SoundController::setMusicMute(double factor) {
    sounds().music.factor = factor;
    sounds().followMusicSetting();
}

void SoundController::saveSettings() {
    sounds().music.save("MUSIC");
    sounds().effects.save("SOUND");
}

// A second call changes nothing: with a factor of 0.7, the first saves 0.7 and sets 0, and the
// next keeps the saved 0.7 instead of overwriting it with 0.
void SoundController::saveAndClearMuteFactors() {
    for (Setting* setting : {&sounds().music, &sounds().effects})
        setting->savedFactor = setting->savedFactor.value_or(std::exchange(setting->factor, 0));
}

// Without a saved factor the current one stays, so an unmatched call does no harm.
void SoundController::restoreMuteFactors() {
    for (Setting* setting : {&sounds().music, &sounds().effects})
        setting->factor = std::exchange(setting->savedFactor, std::nullopt).value_or(setting->factor);
}

// Changes the running tracks and not the settings, so a sound started afterwards is still heard.
void SoundController::setMuteSound(bool mute) {
    for (auto& [name, track] : sounds().tracks)
        track.setVolume(mute ? 0 : sounds().fullVolume(*SoundInfo::find(name)));
}
