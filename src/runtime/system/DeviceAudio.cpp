#include "runtime/system/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

#include "runtime/base/Codecs.h"
#include "runtime/base/Error.h"
#include "runtime/system/Files.h"
#include "runtime/system/Mp3Reader.h"
#include "runtime/system/Worker.h"

namespace {

constexpr int Rate = 44100, Channels = 2, BufferFrames = 1024;
constexpr size_t MostVoices = 64;
constexpr float SecondsToFull = 0.4f,  // from silence to a voice's own volume
    SecondsToSilence = 0.18f,          // and back when it is told, in whole buffers
    SecondsToRunDown = 0.4f;           // and after a loop's stop

// An MP3 file above this size, some two seconds, is decoded while it plays: a minute would take 10 MB. Shots
// and hits are shorter, of which many play at once.
constexpr size_t LargestDecoded = 32 << 10;

// Written once, before `ready`. It has either samples or a file.
struct Recording : Sound {
    std::vector<int16_t> samples;
    size_t channels = Channels;  // left and right by turns, or one for both
    Bytes mp3;
    std::atomic<bool> ready = false;
};

// What the audio thread reads is atomic; the rest belongs to the main thread.
struct Playing : Voice {
    Ref<Recording> sound;
    int loops = 0;
    Task ended;
    std::atomic<size_t> at = 0;
    std::atomic<float> left = 1, right = 1;
    std::atomic<bool> stopped = false;
    std::atomic<bool> tuned = false;      // until then it waits, or a muted sound would begin with a blip
    float heardLeft = 0, heardRight = 0;  // the audio thread's
    float loudest = 0;                    // the audio thread's: what it was told so far
    bool begun = false;                   // the audio thread's
    std::optional<Mp3Reader> reader;      // the audio thread's

    // From that frame on, left and right by turns; how many frames there were.
    size_t read(size_t frame, std::span<int16_t> out) {
        if (!sound->mp3.empty()) {
            if (!reader) reader.emplace(sound->mp3, Rate);
            return reader->read(frame, out);
        }
        const size_t channels = sound->channels, all = sound->samples.size() / channels;
        const size_t frames = std::min(out.size() / Channels, all - std::min(frame, all));
        for (size_t i = 0; i < frames; ++i) {
            const int16_t* const from = &sound->samples[(frame + i) * channels];
            out[2 * i] = from[0];
            out[2 * i + 1] = from[channels - 1];
        }
        return frames;
    }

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
        auto sound = make<Recording>();
        _decoder->add([sound, packed = _files.read(Root::App, path), path]() mutable {
            if (packed) decode(unlzma(std::move(*packed)).bytes, *sound);
            if (sound->samples.empty() && sound->mp3.empty()) logLine("[Audio] not a sound: " + path);
            sound->ready = true;
        });
        return sound;
    }

    Ref<Voice> play(const Ref<Sound>& sound, int64_t startMs, int loops, Task ended) override {
        auto voice = make<Playing>();
        voice->sound = std::static_pointer_cast<Recording>(sound);
        voice->loops = loops;
        voice->ended = std::move(ended);
        voice->at = static_cast<size_t>(std::max<int64_t>(0, startMs) * Rate / 1000);
        const std::lock_guard lock(_mutex);
        if (std::ranges::count_if(_voices, [](const auto& v) { return !v->stopped; }) >= int(MostVoices))
            return nullptr;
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

    static void decode(Bytes file, Recording& sound) {
        const std::string_view head = view(file).substr(0, 4);
        const bool isMp3 = head.starts_with("ID3") || head.starts_with('\xFF');
        if (isMp3 && file.size() > LargestDecoded) {
            sound.mp3 = std::move(file);
            return;
        }
        // The formats that the client ships; SDL would go on to try synthesizers on anything else.
        if (!isMp3 && head != "RIFF" && head != "OggS") return;
        Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
        if (!chunk) return;
        const auto* samples = reinterpret_cast<const int16_t*>(chunk->abuf);
        const size_t frames = chunk->alen / sizeof *samples / Channels;
        bool alike = true;
        for (size_t i = 0; alike && i < frames; ++i) alike = samples[2 * i] == samples[2 * i + 1];
        sound.channels = alike ? 1 : Channels;
        sound.samples.resize(frames * sound.channels);
        for (size_t i = 0; i < sound.samples.size(); ++i) sound.samples[i] = samples[alike ? 2 * i : i];
        Mix_FreeChunk(chunk);
    }

    void mix(uint8_t* bytes, int count) {
        auto* out = reinterpret_cast<int16_t*>(bytes);
        const size_t frames = static_cast<size_t>(count) / sizeof *out / Channels;
        _sum.assign(frames * Channels, 0);
        const std::lock_guard lock(_mutex);
        std::erase_if(_voices, [&](const Ref<Playing>& voice) {
            if (voice->stopped) {
                voice->left = voice->right = 0;
                return !voice->begun || !add(*voice, frames) || voice->heardLeft + voice->heardRight == 0;
            }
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
        if (!std::exchange(voice.begun, true) && voice.loops == 0 && voice.at == 0) {
            voice.heardLeft = voice.left;
            voice.heardRight = voice.right;
        }
        // Volumes glide, and what begins in its middle or is a loop rises from silence: a jump would click,
        // and an engine takes a moment. It also runs down when it is stopped; all else ends with the buffer.
        voice.loudest = std::max({voice.loudest, voice.left.load(), voice.right.load()});
        const float all = voice.loudest * float(frames) / Rate, up = all / SecondsToFull,
                    down = !voice.stopped     ? all / SecondsToSilence
                           : voice.loops == 0 ? voice.loudest
                                              : all / SecondsToRunDown;
        const auto next = [&](float heard, float wanted) {
            return std::clamp(wanted, heard - down, heard + up);
        };
        const float left = next(voice.heardLeft, voice.left), right = next(voice.heardRight, voice.right);
        const float stepLeft = (left - voice.heardLeft) / frames,
                    stepRight = (right - voice.heardRight) / frames;
        _read.resize(frames * Channels);
        for (size_t done = 0; done < frames;) {
            const size_t count = voice.read(voice.at, std::span(_read).subspan(done * Channels));
            for (size_t i = done; i < done + count; ++i) {
                voice.heardLeft += stepLeft;
                voice.heardRight += stepRight;
                _sum[2 * i] += _read[2 * i] * voice.heardLeft;
                _sum[2 * i + 1] += _read[2 * i + 1] * voice.heardRight;
            }
            done += count;
            voice.at += count;
            if (count) continue;
            if (voice.at == 0 || voice.loops == 0) return false;  // an empty sound is not repeated
            if (voice.loops != Endless) --voice.loops;
            voice.at = 0;
        }
        voice.heardLeft = left;
        voice.heardRight = right;
        return true;
    }

    EventLoop& _loop;
    Files& _files;
    std::unique_ptr<Worker> _decoder = std::make_unique<Worker>();
    std::mutex _mutex;  // for the list of voices
    std::vector<Ref<Playing>> _voices;
    std::vector<int16_t> _read;  // of one voice
    std::vector<float> _sum;
    float _gain = 1;
};

}  // namespace

std::unique_ptr<Audio> openAudio(EventLoop& loop, Files& files) {
    return std::make_unique<DeviceAudio>(loop, files);
}
