#include "runtime/system/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <utility>
#include <vector>

#include "runtime/base/Codecs.h"
#include "runtime/base/Error.h"
#include "runtime/system/Files.h"
#include "runtime/system/Worker.h"

namespace {

constexpr int Rate = 44100, Channels = 2, BufferFrames = 1024;
constexpr size_t MostVoices = 64;

struct Pcm : Sound {
    std::vector<int16_t> samples;  // left and right by turns; written once, before `ready`
    std::atomic<bool> ready = false;
    size_t frames() const { return samples.size() / Channels; }
};

// What the audio thread reads is atomic; the rest belongs to the main thread.
struct Playing : Voice {
    Ref<Pcm> sound;
    int loops = 0;
    Task ended;
    std::atomic<size_t> at = 0;
    std::atomic<float> left = 1, right = 1;
    std::atomic<bool> stopped = false;
    std::atomic<bool> tuned = false;      // until then it waits, or a muted sound would begin with a blip
    float heardLeft = 1, heardRight = 1;  // the audio thread's
    bool begun = false;                   // the audio thread's

    void set(float volume, float pan) override {
        left = volume * std::min(1.f, 1 - pan);
        right = volume * std::min(1.f, 1 + pan);
        tuned = true;
    }
    int64_t positionMs() const override { return static_cast<int64_t>(at * 1000 / Rate); }
    void stop() override {
        stopped = true;
        ended = nullptr;
    }
};

// SDL's mixer decodes and owns the device. Mixing is done here, since its channels know neither a position
// nor a start offset, and tell their end on the wrong thread.
class DeviceAudio : public Audio {
public:
    DeviceAudio(EventLoop& loop, Files& files) : _loop(loop), _files(files) {
        if (!open()) {
            logLine("no sound device, playing in silence");
            SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
            if (!open()) throw Error(std::string("[Audio] not even a silent device: ") + SDL_GetError());
        }
        Mix_HookMusic(
            [](void* self, uint8_t* out, int bytes) { static_cast<DeviceAudio*>(self)->mix(out, bytes); },
            this);
    }
    ~DeviceAudio() override {
        Mix_HookMusic(nullptr, nullptr);
        _decoder.reset();
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    Ref<Sound> load(const std::string& path) override {
        auto sound = make<Pcm>();
        _decoder->add([sound, packed = _files.read(Root::App, path), path]() mutable {
            if (packed) decode(unlzma(std::move(*packed)).bytes, *sound);
            if (sound->samples.empty()) logLine("[Audio] not a sound: " + path);
            sound->ready = true;
        });
        return sound;
    }

    Ref<Voice> play(const Ref<Sound>& sound, int64_t startMs, int loops, Task ended) override {
        auto voice = make<Playing>();
        voice->sound = std::static_pointer_cast<Pcm>(sound);
        voice->loops = loops;
        voice->ended = std::move(ended);
        voice->at = static_cast<size_t>(std::max<int64_t>(0, startMs) * Rate / 1000);
        const std::lock_guard lock(_mutex);
        std::erase_if(_voices, [](const auto& v) { return v->stopped.load(); });
        if (_voices.size() >= MostVoices) return nullptr;
        _voices.push_back(voice);
        _loop.post([voice] { voice->tuned = true; });
        return voice;
    }

private:
    static bool open() {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
        // Asked first, since ALSA fills a page with complaints about a missing card. The format is ours,
        // whatever the device's own.
        if (SDL_GetNumAudioDevices(0) != 0 &&
            Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, Channels, BufferFrames, nullptr, 0) == 0)
            return true;
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }

    // The formats that the client ships; SDL would go on to try synthesizers on anything else.
    static bool known(Span file) {
        const std::string_view head = view(file.first(std::min<size_t>(4, file.size())));
        return head == "RIFF" || head == "OggS" || head.starts_with("ID3") || head.starts_with('\xFF');
    }

    static void decode(const Bytes& file, Pcm& sound) {
        if (!known(file)) return;
        Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
        if (!chunk) return;
        const auto* samples = reinterpret_cast<const int16_t*>(chunk->abuf);
        sound.samples.assign(samples, samples + chunk->alen / sizeof *samples / Channels * Channels);
        Mix_FreeChunk(chunk);
    }

    void mix(uint8_t* bytes, int count) {
        auto* out = reinterpret_cast<int16_t*>(bytes);
        const size_t frames = static_cast<size_t>(count) / sizeof *out / Channels;
        _sum.assign(frames * Channels, 0);
        const std::lock_guard lock(_mutex);
        std::erase_if(_voices, [&](const Ref<Playing>& voice) {
            if (voice->stopped) return true;
            if (!voice->sound->ready || !voice->tuned || add(*voice, frames)) return false;
            // Told on the main thread, unless the voice is stopped until then.
            _loop.post([voice] {
                if (const Task ended = std::exchange(voice->ended, nullptr)) ended();
            });
            return true;
        });
        limit(out);
    }

    // Several explosions at once would clip. The whole is turned down on the way to the first sample that
    // would, and comes back within a third of a second.
    void limit(int16_t* out) {
        constexpr float Loudest = 32700, Recovery = 0.07f;
        const auto peak = std::ranges::max_element(_sum, {}, [](float sample) { return std::abs(sample); });
        if (peak == _sum.end()) return;
        const float wanted = std::min({1.f, _gain + Recovery, Loudest / std::max(std::abs(*peak), 1.f)});
        const auto tooLoud =
            std::ranges::find_if(_sum, [&](float sample) { return std::abs(sample) * _gain > Loudest; });
        const size_t glide = size_t(tooLoud - _sum.begin());
        for (size_t i = 0; i < _sum.size(); ++i) {
            const float gain = i < glide ? std::lerp(_gain, wanted, float(i + 1) / float(glide)) : wanted;
            out[i] = static_cast<int16_t>(_sum[i] * gain);
        }
        _gain = wanted;
    }

    // Adds a buffer's worth of the voice; false once it has come to its end.
    bool add(Playing& voice, size_t frames) {
        const float left = voice.left, right = voice.right;
        if (!std::exchange(voice.begun, true)) {
            voice.heardLeft = left;
            voice.heardRight = right;
        }
        // Volumes glide over the buffer: a jump would click.
        const float stepLeft = (left - voice.heardLeft) / frames,
                    stepRight = (right - voice.heardRight) / frames;
        const Pcm& sound = *voice.sound;
        size_t at = voice.at;
        for (size_t i = 0; i < frames; ++i, ++at) {
            if (at >= sound.frames()) {
                if (sound.samples.empty() || voice.loops == 0) {
                    voice.at = at;
                    return false;
                }
                if (voice.loops != Endless) --voice.loops;
                at = 0;
            }
            voice.heardLeft += stepLeft;
            voice.heardRight += stepRight;
            _sum[2 * i] += sound.samples[2 * at] * voice.heardLeft;
            _sum[2 * i + 1] += sound.samples[2 * at + 1] * voice.heardRight;
        }
        voice.at = at;
        return true;
    }

    EventLoop& _loop;
    Files& _files;
    std::unique_ptr<Worker> _decoder = std::make_unique<Worker>();
    std::mutex _mutex;  // for the list of voices
    std::vector<Ref<Playing>> _voices;
    std::vector<float> _sum;
    float _gain = 1;
};

}  // namespace

std::unique_ptr<Audio> openAudio(EventLoop& loop, Files& files) {
    return std::make_unique<DeviceAudio>(loop, files);
}
