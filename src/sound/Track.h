#pragma once
#include "runtime/system/Audio.h"

// One sound with its own volume and pan. Nobody needs to keep it: it plays to its end.
class Track {
public:
    Track(Ref<Sound> snd, bool loop) : loop(loop), _snd(std::move(snd)) {}

    bool loop;  // counts from the next start

    void start(Task ended = {}, int64_t fromMs = 0);  // `ended` never comes after stop
    void stop();
    int64_t positionMs() const { return _voice ? _voice->positionMs() : 0; }
    double volume() const { return _volume; }
    void setVolume(double volume);
    void setPan(double pan);

private:
    void apply();

    Ref<Sound> _snd;
    Ref<Voice> _voice;  // null before the start, and where no channel was free
    double _volume = 1, _pan = 0;
};
