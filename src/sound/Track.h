#pragma once
#include "runtime/system/Audio.h"

// One sound with its own volume and pan. It plays to its end even if the Track is destroyed.
class Track {
public:
    Track(Ref<Sound> snd, bool loop) : loop(loop), _snd(std::move(snd)) {}

    bool loop;  // takes effect at the next start()

    void start(Task ended = {}, int64_t fromMs = 0);  // `ended` is not called after stop()
    void stop();
    int64_t positionMs() const { return _voice ? _voice->positionMs() : 0; }
    double volume() const { return _volume; }
    void setVolume(double volume);
    void setPan(double pan);

private:
    void apply();

    Ref<Sound> _snd;
    Ref<Voice> _voice;  // null before start(), or if no channel was free
    double _volume = 1, _pan = 0;
};
