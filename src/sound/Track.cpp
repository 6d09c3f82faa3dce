/*
 * Starts, stops and adjusts one voice of a sound. Volume and pan are kept here, so they can be set
 * before start() and carry over to the next voice.
 */
#include "sound/Track.h"

#include "runtime/system/Runtime.h"

void Track::start(Task ended, int64_t fromMs) {
    stop();
    _voice = rt().audio.play(_snd, fromMs, loop ? Audio::Endless : 0, std::move(ended));
    apply();
}

void Track::stop() {
    // The member is emptied first, so a call that comes back to this Track during stop() finds no
    // voice.
    if (const Ref<Voice> voice = std::exchange(_voice, nullptr)) voice->stop();
}

void Track::setVolume(double volume) {
    // NaN fails the comparison and so becomes 0.
    _volume = volume > 0 ? std::min(volume, 1.0) : 0;
    apply();
}

void Track::setPan(double pan) {
    _pan = std::isnan(pan) ? 0 : std::clamp(pan, -1.0, 1.0);
    apply();
}

void Track::apply() {
    if (_voice) _voice->set(static_cast<float>(_volume), static_cast<float>(_pan));
}
