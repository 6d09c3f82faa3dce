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
constexpr size_t MaxVoices = 64;
constexpr float FadeInSeconds = 0.4f,  // from silence to full volume
    FadeOutSeconds = 0.18f,            // from full volume to silence, when the volume is lowered
    LoopFadeOutSeconds = 0.4f;         // the same for a loop that is stopped

// Larger MP3 files (more than about two seconds) are decoded while they play, since a decoded minute takes 10
// MB. Shots and hits are shorter and decoded in advance, since many play at once.
constexpr size_t LargestDecoded = 32 << 10;

// A sound file: either decoded samples or an MP3 file. Written once, before `ready` is set.
struct Recording : Sound {
    std::vector<int16_t> samples;
    size_t channels = Channels;  // 2: left and right samples in turn; 1: one sample for both
    Bytes mp3;
    std::atomic<bool> ready = false;
};

// A sound that is playing. Fields that both the main thread and the audio thread use during playback are
// atomic.
struct Playing : Voice {
    Ref<Recording> sound;
    int loops = 0;
    Task ended;
    std::atomic<size_t> at = 0;
    std::atomic<float> left = 1, right = 1;
    std::atomic<bool> stopped = false;
    // True once the volume is known. Playback waits for this, since a muted sound would be heard briefly
    // otherwise.
    std::atomic<bool> hasVolume = false;
    float heardLeft = 0, heardRight = 0;  // used only by the audio thread
    float loudest = 0;                    // the highest volume so far; used only by the audio thread
    bool begun = false;                   // used only by the audio thread
    std::optional<Mp3Reader> reader;      // used only by the audio thread

    // Reads interleaved samples, beginning at `frame`. Returns the number of frames read.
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
        hasVolume = true;
    }
    int64_t positionMs() const override { return static_cast<int64_t>(at * 1000 / Rate); }
    void stop() override {
        stopped = true;
        ended = nullptr;
    }
};

// Uses SDL_mixer to decode files and to open the sound device, but not for mixing: its channels can't start
// in the middle of a sound or tell how far they have played, and report their end on the audio thread.
class DeviceAudio : public Audio {
public:
    DeviceAudio(EventLoop& loop, Files& files) : _loop(loop), _files(files) {
        if (!connect()) logLine("[Audio] no sound device found, so no sound will be heard");
        SDL_AddEventWatch(onEvent, this);
    }
    ~DeviceAudio() override {
        _loop.cancel(_reconnecting);
        SDL_DelEventWatch(onEvent, this);
        _decoder.reset();
        disconnect();
    }

    Ref<Sound> load(const std::string& path) override {
        auto sound = make<Recording>();
        _decoder->add([this, sound, packed = _files.read(Root::App, path), path]() mutable {
            const std::lock_guard lock(_device);
            if (packed) decode(unlzma(std::move(*packed)).bytes, *sound);
            if (sound->samples.empty() && sound->mp3.empty())
                logLine("[Audio] missing, damaged or not a sound file: " + path);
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
        if (std::ranges::count_if(_voices, [](const auto& v) { return !v->stopped; }) >= int(MaxVoices))
            return nullptr;
        _voices.push_back(voice);
        _loop.post([voice] { voice->hasVolume = true; });
        return voice;
    }

private:
    // Opens the sound device. If there is none, opens the silent dummy device and returns false.
    bool connect() {
        const bool found = open();
        if (!found) {
            SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
            const bool opened = open();
            SDL_ResetHint(SDL_HINT_AUDIODRIVER);
            if (!opened)
                throw Error(std::string("[Audio] cannot open the silent dummy device: ") + SDL_GetError());
        }
        Mix_HookMusic(
            [](void* self, uint8_t* out, int bytes) { static_cast<DeviceAudio*>(self)->mix(out, bytes); },
            this);
        return found;
    }
    static void disconnect() {
        Mix_HookMusic(nullptr, nullptr);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    // The device is lost when the sound server restarts. SDL doesn't open it again, and reports the loss on
    // any thread. Another device of the same server needs no attention, since the server switches to it.
    static int onEvent(void* self, SDL_Event* event) {
        if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0)
            static_cast<DeviceAudio*>(self)->_lost = true;
        return 0;
    }
    void reconnect() {
        if (!_lost) return;
        const std::lock_guard lock(_device);
        disconnect();
        _lost = !connect();
    }

    static bool open() {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
        // Looks for a device first, since ALSA logs a page of errors if there is none. SDL converts our
        // format to the device's.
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
        // Accepts only the formats that the client ships. For any other file, SDL would try its MIDI
        // synthesizers.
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
            if (!voice->sound->ready || !voice->hasVolume || add(*voice, frames)) return false;
            // `ended` is called on the main thread, unless the voice is stopped before that.
            _loop.post([voice] {
                if (const Task ended = std::exchange(voice->ended, nullptr)) ended();
            });
            return true;
        });
        limit(out);
    }

    // Several explosions at once would clip. So the total volume is lowered before the first sample that is
    // too loud, and recovers within a third of a second.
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

    // Adds the voice's next `frames` frames to _sum. Returns false once the voice has ended.
    bool add(Playing& voice, size_t frames) {
        if (!std::exchange(voice.begun, true) && voice.loops == 0 && voice.at == 0) {
            voice.heardLeft = voice.left;
            voice.heardRight = voice.right;
        }
        // The volume changes gradually, since a sudden change would be heard as a click. Loops, such as
        // engines, and sounds that start in their middle fade in from silence. A stopped loop fades out
        // slowly; any other stopped sound is silent at the end of this buffer.
        voice.loudest = std::max({voice.loudest, voice.left.load(), voice.right.load()});
        const float all = voice.loudest * float(frames) / Rate, up = all / FadeInSeconds,
                    down = !voice.stopped     ? all / FadeOutSeconds
                           : voice.loops == 0 ? voice.loudest
                                              : all / LoopFadeOutSeconds;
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
    std::atomic<bool> _lost = false;
    const TimerId _reconnecting = _loop.every(5000, [this] { reconnect(); });
    std::mutex _device;  // locked while a file is decoded, since SDL_mixer needs an open device for that
    std::unique_ptr<Worker> _decoder = std::make_unique<Worker>();
    std::mutex _mutex;  // guards _voices
    std::vector<Ref<Playing>> _voices;
    std::vector<int16_t> _read;  // samples of one voice
    std::vector<float> _sum;
    float _gain = 1;
};

}  // namespace

std::unique_ptr<Audio> openAudio(EventLoop& loop, Files& files) {
    return std::make_unique<DeviceAudio>(loop, files);
}
