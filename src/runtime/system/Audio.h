#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "runtime/base/EventLoop.h"
#include "runtime/base/Ref.h"

struct Files;

struct Sound {  // a loaded or loading file; only the Audio that made it knows its contents
    virtual ~Sound() = default;
};

struct Voice {
    virtual ~Voice() = default;
    virtual void set(float volume, float pan) = 0;  // volume: 0 to 1; pan: -1 (left) to 1 (right)
    virtual int64_t positionMs() const = 0;
    virtual void stop() = 0;  // `ended` is not called after this
};

struct Audio {
    static constexpr int Endless = 2147483647;

    virtual ~Audio() = default;
    virtual Ref<Sound> load(const std::string& path) = 0;  // a file in the application folder
    // Starts when the sound is loaded. `ended` is called at the natural end, and for an unreadable file.
    // Returns null, without a call of `ended`, if all 64 channels are in use.
    virtual Ref<Voice> play(const Ref<Sound>& sound, int64_t startMs, int loops, Task ended) = 0;
};

// Plays through SDL. Without a sound device it plays silently, but in real time.
std::unique_ptr<Audio> openAudio(EventLoop& loop, Files& files);
