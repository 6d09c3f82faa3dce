// assets/sounds/*.json become assets/sound/NAME.mp3. A file contains several sounds by name:
//
//     "Tank_Fire": {"seconds": 1.4, "peak": 0.6, "variants": 3, "room": [1.5, 2.4], "layers": [...]}
//     "main_ui_sound/level_up": {"seconds": 2, "peak": 0.4, "bpm": 140, "layers": [...], "tracks": [...]}
//
// "peak" is the level of the loudest sample: sounds add up in the mixer, so leave room. "room" is the volume
// of the reverb and its duration in seconds, "bright" boosts what is above 2.5 kHz, and "round" compresses
// the loudest moments. A "loop" is faded into its own beginning. Variants differ in noise and pitch; "others"
// is the duration in seconds of all but the first, if the game rarely plays them. "coarse", up to 1, makes
// the file smaller, for sounds without a clear tone.
// `./dev sound NAME` measures the result.
//
// A layer is synthesised: {"kind": "noise", "gain": 1, "at": 0, "attack": 0.002, "hold": 0, "decay": 0.2,
// "hz": [from, to], "low": [from, to], "high": 80, "drive": 3, "glide": 0.1, "throb": [hz, depth],
// "repeat": [times, seconds, pitch factor]}. Kinds are noise, crackle, sine, saw, and the struck ones, steel
// and bar. "low" and "high" are the frequencies of a low-pass and a high-pass filter. Values glide from the
// first number of a pair to the second; "glide" is the time constant in seconds. A repeat may list a factor
// for each time. "drive" saturates the layer but keeps its envelope; only a loop, which has no envelope, may
// be driven as a whole. Without "decay" a layer doesn't fade.
//
// A track is played by an instrument of General MIDI: {"program": 61 | "drums", "volume": 100, "pan": 64,
// "swell": 0.2, "notes": "D4:4 F4:2 A4 r:8 D3+A3:16 ^5 !70 riff*4"}. Lengths are in sixteenths and apply
// until the next one; "r" is a rest, "^" transposes and "!" sets the velocity from there on. Other words name
// the sound's "phrases", which consist of whole bars. With "swell", the volume of the track rises and falls
// by that share every four bars, counted from its last rest.
//
// Instead of layers, a loop may have the engine of a driving tank: {"engine": {"hz": 68, "links": 8,
// "stray": 0.016, "exhaust": 1, "tracks": 0.5, ...}}. "hz" is the number of ignitions per second, "stray" the
// share by which that speed varies, and "links" the number of track links that clank per second. The others
// are the volumes of its parts.
#include <fluidsynth.h>
#include <sndfile.h>
#include <sys/mman.h>
#include <unistd.h>

#include <mutex>
#include <sstream>

#include "Assets.h"
#include "TankEngine.h"
#include "runtime/base/Hasher.h"

namespace {

constexpr const char* Instruments = "/usr/share/sounds/sf3/MuseScore_General_Full.sf3";

size_t samples(double seconds) { return static_cast<size_t>(seconds * Rate); }
double numberOr(const Json& value, double otherwise) { return value.isNumber() ? value.number() : otherwise; }

// --- Layers ---

// Returns `value` if it is a number. If it is a pair, returns a value between its two numbers: the first one
// if `left` is 1, the second one if `left` is 0.
double glided(const Json& value, double left) {
    return value.isNumber() ? value.number()
                            : value[1].number() + (value[0].number() - value[1].number()) * left;
}

// Returns one sample of the sound of struck metal: a sum of overtones, of which the high ones fade first.
double struck(std::initializer_list<double> ratios, double phase, double seconds, double decay) {
    double sum = 0;
    for (const double ratio : ratios)
        sum += std::sin(TwoPi * phase * ratio) * std::exp(-seconds * (ratio - 1) / (2 * decay)) /
               std::sqrt(ratio);
    return sum / 3;
}

void addLayer(Wave& wave, const Json& layer, double at, double pitch, std::minstd_rand& chance) {
    const std::string& kind = layer["kind"].text();
    enum { Noise, Sine, Saw, Steel, Bar, Crackle };
    const std::map<std::string, int> kinds{{"noise", Noise}, {"sine", Sine}, {"saw", Saw},
                                           {"steel", Steel}, {"bar", Bar},   {"crackle", Crackle}};
    if (!kinds.contains(kind)) throw Error("there is no layer of the kind \"" + kind + '"');
    const int made = kinds.at(kind);
    const double gain = numberOr(layer["gain"], 1), attack = numberOr(layer["attack"], 0.002),
                 hold = layer["hold"].number(), decay = numberOr(layer["decay"], INFINITY),
                 glide = numberOr(layer["glide"], 0.1), high = layer["high"].number(),
                 drive = layer["drive"].number(), throbHz = layer["throb"][0].number(),
                 throb = layer["throb"][1].number();
    const Json &hz = layer["hz"], &low = layer["low"];
    const auto white = [&] { return 2.0 * chance() / chance.max() - 1; };
    LowPass lows, highs;
    double phase = 0, throbs = 0, spark = 0;
    for (size_t i = samples(at); i < wave.size(); ++i) {
        const double t = double(i - samples(at)) / Rate, left = std::exp(-t / glide);
        const double level = std::min(t / attack, 1.0) * std::exp(-std::max(t - attack - hold, 0.0) / decay);
        if (t > attack && level < 1e-4) break;
        const double frequency = glided(hz, left) * pitch;
        phase += frequency / Rate;
        double value = made == Sine    ? std::sin(TwoPi * phase)
                       : made == Saw   ? 2 * (phase - std::floor(phase)) - 1
                       : made == Steel ? struck({1, 1.59, 2.14, 2.92, 4.06, 5.43}, phase, t, decay)
                       : made == Bar   ? struck({1, 2.76, 5.4}, phase, t, decay)
                                       : white();
        if (made == Crackle) {  // "hz" is the number of sparks per second
            spark = std::abs(white()) < frequency / Rate ? std::abs(white()) : spark * 0.994;
            value *= spark;
        }
        if (!low.isNull()) value = lows(value, glided(low, left) * pitch);
        if (high > 0) value -= highs(value, 2 * high);
        if (drive > 0) value = std::tanh(value * drive);
        wave[i] +=
            static_cast<float>(value * gain * level * (1 - throb * (1 - std::cos(TwoPi * throbs)) / 2));
        throbs += throbHz / Rate;
    }
}

void addLayers(Wave& wave, const Json& sound, std::minstd_rand& chance, double pitch) {
    for (const Json& layer : sound["layers"].array()) {
        const Json &repeat = layer["repeat"], &factor = repeat[2];
        for (int time = 0; time < numberOr(repeat[0], 1); ++time) {
            const double step =
                factor.isArray() ? factor[time].number() : std::pow(numberOr(factor, 1), time);
            addLayer(wave, layer, layer["at"].number() + time * repeat[1].number(), pitch * step, chance);
        }
    }
}

// A delay line. next() returns the sample that leaves the line, which the caller replaces with the next one.
struct Echo {
    Wave line;
    size_t at = 0;

    explicit Echo(double seconds) : line(samples(seconds)) {}
    float& next() { return line[at++ % line.size()]; }
};

// Adds the reverb of walls and hills: a dense, fading noise without high and very low tones.
void addRoom(Wave& wave, double share, double seconds) {
    constexpr double Late = 0.045, Lowest = 240, Highest = 1500, Dull = 2500, Smear = 0.6;
    struct Wall {
        Echo echo;
        double back;
        LowPass dull = {};
    };
    std::vector<Wall> walls;
    for (const double delay : {0.0297, 0.0371, 0.0411, 0.0437, 0.0533, 0.0617})
        walls.push_back({Echo(delay), std::pow(10, -3 * delay / seconds)});
    std::vector<Echo> smears{Echo(0.005), Echo(0.0017), Echo(0.0113)};
    LowPass lows, highs;
    const Wave dry = wave;
    for (size_t i = samples(Late); i < wave.size(); ++i) {
        double in = highs(dry[i - samples(Late)], Highest);
        in -= lows(in, 2 * Lowest);
        double sum = 0;
        for (Wall& wall : walls) {
            float& kept = wall.echo.next();
            sum += kept / double(walls.size());
            kept = float(in + wall.back * wall.dull(kept, Dull));
        }
        for (Echo& smear : smears) {
            float& kept = smear.next();
            const double out = kept - Smear * sum;
            kept = float(sum + Smear * out);
            sum = out;
        }
        wave[i] += float(share * sum);
    }
}

// --- Tracks ---

struct Note {
    static constexpr int Swell = 128;  // not a real key: changes the channel's volume to `force`
    int channel, key, force;           // a force of 0 ends the note
};

struct Score {
    const Json& phrases;
    std::minstd_rand& chance;
    // Sorted by time, in sixteenths. At the same time, the end of a note comes before the start of the next.
    std::multimap<double, Note>& notes;
    int channel;
    double swell;
    int now = 0, length = 4, transposed = 0, force = 96;
    int begun = 0;  // where the music began after the last rest

    static int key(const std::string& name) {
        if (std::isdigit(name[0])) return std::stoi(name);
        const size_t step = std::string_view("C.D.EF.G.A.B").find(name[0]);
        if (step > 11 || name.size() < 2 || !std::isdigit(name.back()))
            throw Error("there is no note " + name);
        return 12 * (name.back() - '0' + 1) + static_cast<int>(step) + (name[1] == '#') - (name[1] == 'b');
    }
    void readPhrase(const std::string& name) {
        const int begin = now;
        read(phrases[name].text());
        if ((now - begin) % 16) throw Error(name + " has " + std::to_string(now - begin) + " sixteenths");
    }
    void breathe() {
        constexpr int Breath = 64;  // sixteenths in which the volume rises and falls once: four bars
        for (int i = 0; i < length; ++i) {
            const double missing = (1 + std::cos(TwoPi * (now + i - begun) / Breath)) / 2;
            notes.emplace(now + i, Note{channel, Note::Swell, int(127 * (1 - swell * missing))});
        }
    }
    void read(const std::string& text) {
        std::istringstream words(text);
        for (std::string word; words >> word;) {
            const size_t end = word.find_first_of(":*");
            const std::string name = word.substr(0, end);
            const int count = end == word.npos ? 0 : std::stoi(word.substr(end + 1));
            if (word[0] == '^' || word[0] == '!') {
                (word[0] == '^' ? transposed : force) = std::stoi(word.substr(1));
            } else if (phrases[name].isText()) {
                for (int time = 0; time < std::max(count, 1); ++time) readPhrase(name);
            } else {
                if (count) length = count;
                if (swell > 0) breathe();
                std::istringstream chord(name == "r" ? "" : name);
                for (std::string one; std::getline(chord, one, '+');) {
                    // Imitates human players: the velocities differ, and some notes are up to a hundredth of
                    // a second late.
                    const int accent = (now % 4 ? -14 : 0) + int(chance() % 13) - 6;
                    const double late = 0.06 * chance() / chance.max();
                    notes.emplace(now + late,
                                  Note{channel, key(one) + transposed, std::clamp(force + accent, 1, 127)});
                    notes.emplace(now + length, Note{channel, key(one) + transposed, 0});
                }
                now += length;
                if (name == "r") begun = now;
            }
        }
    }
};

struct Player {
    std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> settings{new_fluid_settings(),
                                                                                 delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> synth{nullptr, delete_fluid_synth};

    Player() {
        fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
        fluid_settings_setint(settings.get(), "synth.lock-memory", 0);
        fluid_settings_setnum(settings.get(), "synth.reverb.room-size", 0.7);
        synth.reset(new_fluid_synth(settings.get()));
        if (fluid_synth_sfload(synth.get(), Instruments, 1) < 0)
            throw Error(std::string("cannot read ") + Instruments);
    }
};

void addTracks(std::vector<Wave>& channels, const Json& sound, std::minstd_rand& chance) {
    // Only one player works at a time, since all players of a process share the instruments' samples.
    // Unpacking these takes seconds, so the first player stays alive to keep them loaded.
    static std::mutex oneAtATime;
    const std::lock_guard lock(oneAtATime);
    static const Player first;
    const Player made;
    fluid_synth_t* const player = made.synth.get();

    constexpr int Drums = 9, Volume = 7, Pan = 10, Expression = 11, Reverb = 91;
    std::multimap<double, Note> notes;
    int next = 0;
    for (const Json& track : sound["tracks"].array()) {
        const int channel = track["program"].isText() ? Drums : next++;
        if (channel != Drums) fluid_synth_program_change(player, channel, int(track["program"].number()));
        fluid_synth_cc(player, channel, Volume, int(numberOr(track["volume"], 100)));
        fluid_synth_cc(player, channel, Pan, int(numberOr(track["pan"], 64)));
        fluid_synth_cc(player, channel, Reverb, 70);
        Score{sound["phrases"], chance, notes, channel, track["swell"].number()}.read(track["notes"].text());
    }
    size_t done = 0;
    const auto playUntil = [&](size_t end) {
        Wave played[2];
        for (Wave& wave : played) wave.resize(std::min(end, channels[0].size()) - done);
        fluid_synth_write_float(player, int(played[0].size()), played[0].data(), 0, 1, played[1].data(), 0,
                                1);
        for (size_t i = 0; i < played[0].size(); ++i, ++done) {
            for (size_t channel = 0; channel < 2; ++channel) channels[channel][done] += played[channel][i];
        }
    };
    for (const auto& [sixteenth, note] : notes) {
        playUntil(samples(sixteenth * 15 / numberOr(sound["bpm"], 120)));
        if (note.key == Note::Swell)
            fluid_synth_cc(player, note.channel, Expression, note.force);
        else
            fluid_synth_noteon(player, note.channel, note.key, note.force);
    }
    playUntil(channels[0].size());
}

// --- Whole sounds ---

// Fades the end of a loop into its beginning. Then rotates the loop, so that the file begins and ends where
// the wave crosses zero: the encoder changes the first and last samples, which is least audible there.
void closeLoop(Wave& wave, size_t size) {
    const size_t overlap = wave.size() - size;
    for (size_t i = 0; i < overlap; ++i) {
        const double angle = TwoPi / 4 * i / overlap;
        wave[i] = static_cast<float>(wave[i] * std::sin(angle) + wave[size + i] * std::cos(angle));
    }
    wave.resize(size);
    const auto crossing = std::ranges::adjacent_find(wave, [](float a, float b) { return a <= 0 && b > 0; });
    std::ranges::rotate(wave, crossing);
}

Bytes mp3(const std::vector<Wave>& channels, double coarse) {
    Wave mixed;
    for (size_t i = 0; i < channels[0].size(); ++i) {
        for (const Wave& channel : channels) mixed.push_back(channel[i]);
    }
    SF_INFO format{.samplerate = Rate,
                   .channels = int(channels.size()),
                   .format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III};
    const int memory = memfd_create("sound", 0);
    SNDFILE* file = sf_open_fd(memory, SFM_WRITE, &format, false);
    if (!file) throw Error(sf_strerror(nullptr));
    if (coarse > 0) sf_command(file, SFC_SET_COMPRESSION_LEVEL, &coarse, sizeof coarse);
    sf_write_float(file, mixed.data(), mixed.size());
    sf_close(file);
    Bytes bytes(lseek(memory, 0, SEEK_END));
    const ssize_t size = pread(memory, bytes.data(), bytes.size(), 0);
    close(memory);
    if (size <= 0) throw Error("the MP3 encoder has written nothing");
    return bytes;
}

void brighten(Wave& wave, double share) {
    LowPass dark;
    for (float& value : wave) value += float(share * (value - dark(value, 2500)));
}

Bytes render(const std::string& name, const Json& sound, int variant) {
    const bool loop = sound["loop"].boolean();
    const Json& seconds = sound["seconds"];
    const size_t size = samples(variant > 1 ? numberOr(sound["others"], seconds.number()) : seconds.number());
    if (size == 0) throw Error("\"seconds\" is missing");
    std::minstd_rand chance(uint32_t(Hasher().add(span(name)).add(variant).number()));
    const double pitch = variant == 2 ? 0.92 : variant == 3 ? 1.09 : 1;
    const Json& engine = sound["engine"];
    std::vector<Wave> channels;
    if (engine.isObject()) {
        channels.push_back(tankEngine(engine, size, pitch, chance));
    } else {
        channels.emplace_back(size + (loop ? size / 4 : 0));
        addLayers(channels[0], sound, chance, pitch);
    }
    if (sound["tracks"].isArray()) {
        channels.push_back(channels[0]);
        addTracks(channels, sound, chance);
    }
    float loudest = 0;
    for (Wave& wave : channels) {
        if (const Json& room = sound["room"]; room.isArray())
            addRoom(wave, room[0].number(), room[1].number());
        brighten(wave, sound["bright"].number());
        if (const double drive = sound["drive"].number(); drive > 0) {
            if (!loop) throw Error("only a loop may have \"drive\" for the whole sound");
            for (float& value : wave) value = std::tanh(value * float(drive));
        }
        if (loop) closeLoop(wave, size);
        const size_t fade = loop ? 0 : std::min(size / 5, samples(0.4));
        for (size_t i = 0; i < fade; ++i) wave[size - 1 - i] *= float(i) / fade;
        for (const float value : wave) loudest = std::max(loudest, std::abs(value));
    }
    if (!(loudest > 0)) throw Error("the sound is silent");
    const auto peak = float(numberOr(sound["peak"], 0.4)), round = float(sound["round"].number());
    for (Wave& wave : channels) {
        for (float& value : wave) {
            value /= loudest;
            if (round > 0) value = std::tanh(round * value) / std::tanh(round);
            value *= peak;
        }
    }
    return mp3(channels, sound["coarse"].number());
}

}  // namespace

ASSETS(sounds, "sounds", ".json") {
    const Json all = readJson(sources[0]);
    for (const auto& [name, sound] : all.object()) {
        try {
            const int variants = static_cast<int>(sound["variants"].number());
            for (int variant = 1; variant <= std::max(variants, 1); ++variant)
                // An MP3 file can't be compressed further, and unpacking it would delay the lobby's music.
                out.shipPlain("assets/sound/" + name + (variants ? std::to_string(variant) : "") + ".mp3",
                              render(name, sound, variant));
        } catch (const std::exception& error) {
            throw Error(name + ": " + error.what());
        }
    }
}
