// Measures sounds and draws them: ./dev sound [NAME or FILE...]
//
// A name is one of those in assets/sounds/, such as "Tank_Fire" or "main_ui_sound/clicked". A file may have
// any format; a ".raw" file is a recording of the game (src/sound/README.md). The sounds are drawn side by
// side into build/shots/sound.png, and those of the game are saved beside it as WAV files. Without arguments,
// all sounds of the game are measured but none is drawn.
#include <cairo.h>
#include <sndfile.h>
#include <sys/mman.h>
#include <unistd.h>

#include <complex>
#include <fstream>
#include <numbers>

#include "runtime/base/Codecs.h"
#include "runtime/base/Error.h"
#include "runtime/display/Image.h"
#include "runtime/system/Files.h"

namespace {

namespace fs = std::filesystem;
using Wave = std::vector<float>;

constexpr double TwoPi = 2 * std::numbers::pi, Silence = -90;
constexpr double PhoneHz = 250;  // the speaker of a phone plays little below this

// Turns a mean square into decibels of full scale: 1 gives 0 and 0.25 gives about -6. The inner
// limit keeps the logarithm away from zero, and the outer one lifts everything quieter to -90.
double decibels(double power) { return std::max(Silence, 10 * std::log10(std::max(power, 1e-12))); }

// Samples split by channel, where 1 is full scale. The length is always taken from channels[0], so
// there must be at least one channel and all must be equally long, as read() leaves them.
struct Recording {
    std::string name;
    int rate = 44100;
    std::vector<Wave> channels;

    double seconds() const { return double(channels[0].size()) / rate; }
    // The index is held between 0 and the length, so that callers may ask for times before the
    // start or past the end without reading outside a wave.
    size_t at(double second) const {
        return std::min(channels[0].size(), size_t(std::max(second, 0.0) * rate));
    }
    // Returns the mean power of all channels between two times.
    double power(double from, double to) const {
        double sum = 0;
        for (const Wave& wave : channels) {
            for (size_t i = at(from); i < at(to); ++i) sum += wave[i] * wave[i];
        }
        // An interval without samples, such as one past the end, has the power 0 instead of
        // dividing by zero. decibels() then shows it as -90.
        return at(to) > at(from) ? sum / double(at(to) - at(from)) / double(channels.size()) : 0;
    }
    // Returns the perceived loudness: that of the loudest fifth of a second.
    double loudness() const {
        constexpr double Heard = 0.2, Step = 0.02;
        double loudest = 0;
        // The first window is measured even if the sound is shorter than it; later ones must fit
        // entirely. A short sound is weighted by the part it fills: one of 0.1 s gets half its
        // mean power, so it counts as 3 dB quieter than the same level held for 0.2 s.
        for (double from = 0; from == 0 || from + Heard <= seconds(); from += Step)
            loudest =
                std::max(loudest, power(from, from + Heard) * std::min(1.0, (seconds() - from) / Heard));
        return decibels(loudest);
    }
    double peak() const {
        float peak = 0;
        for (const Wave& wave : channels) {
            for (const float value : wave) peak = std::max(peak, std::abs(value));
        }
        // Squared because decibels() expects a power: a peak of 0.5 becomes 0.25, about -6 dB.
        return decibels(peak * peak);
    }
};

// Tries the word as a path first, then as a sound of the game, then as the first of its numbered
// variants: "Tank_Fire" finds Tank_Fire.mp3 or, failing that, Tank_Fire1.mp3.
std::string fileOf(const std::string& word) {
    const fs::path sounds = appFolder() / "assets/sound";
    for (const fs::path& path : {fs::path(word), sounds / (word + ".mp3"), sounds / (word + "1.mp3")}) {
        if (fs::is_regular_file(path)) return path;
    }
    throw Error("no sound and no file is called " + word);
}

// Decodes a file by way of an anonymous file in memory, because libsndfile reads from a descriptor
// here and the unpacked bytes exist nowhere on disk.
Recording read(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    const Bytes bytes = unlzma(Bytes(std::istreambuf_iterator(in), {})).bytes;
    const int memory = memfd_create("sound", 0);
    if (write(memory, bytes.data(), bytes.size()) != ssize_t(bytes.size()))
        throw Error("no memory for " + path);
    // Writing left the offset at the end; decoding has to begin at the first byte.
    lseek(memory, 0, SEEK_SET);
    SF_INFO format{};
    // Raw samples have no header, so their rate, channels and width must be given beforehand. For
    // other formats the structure stays zero and libsndfile fills it in.
    if (path.ends_with(".raw"))
        format = {.samplerate = 44100, .channels = 2, .format = SF_FORMAT_RAW | SF_FORMAT_PCM_16};
    // The last argument hands the descriptor over: sf_close() closes it too.
    SNDFILE* file = sf_open_fd(memory, SFM_READ, &format, true);
    if (!file) throw Error(path + ": " + sf_strerror(nullptr));
    std::vector<float> mixed(size_t(format.frames) * format.channels);
    // Cut to the number of values actually decoded, which can be lower than the frame count
    // promised; a negative result counts as none.
    mixed.resize(std::max<sf_count_t>(0, sf_read_float(file, mixed.data(), sf_count_t(mixed.size()))));
    sf_close(file);
    Recording sound{fs::path(path).stem(), format.samplerate, std::vector<Wave>(format.channels)};
    // The decoded values alternate between the channels: in stereo, values 0, 2, 4 go to the first
    // and 1, 3, 5 to the second.
    for (size_t i = 0; i < mixed.size(); ++i) sound.channels[i % format.channels].push_back(mixed[i]);
    // Later code relies on this: draw() divides the length into columns, and a length of zero
    // would give it steps of no duration.
    if (mixed.empty()) throw Error(path + " is empty");
    return sound;
}

// Writes 16-bit samples at the recording's own rate and number of channels, putting the separate
// waves back into interleaved frames.
void saveWave(const Recording& sound, const fs::path& path) {
    SF_INFO format{.samplerate = sound.rate,
                   .channels = int(sound.channels.size()),
                   .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &format);
    if (!file) throw Error(path.string() + ": " + sf_strerror(nullptr));
    Wave frame(sound.channels.size());
    for (size_t i = 0; i < sound.channels[0].size(); ++i) {
        for (size_t channel = 0; channel < frame.size(); ++channel)
            frame[channel] = sound.channels[channel][i];
        // The count is in frames, not values: one frame holds a sample of each channel.
        sf_writef_float(file, frame.data(), 1);
    }
    sf_close(file);
}

// Returns the sound above a frequency. Below it, the level falls by 24 dB per octave.
Recording above(Recording sound, double hz) {
    // Two second-order high-pass filters in a row, each adding 12 dB per octave. Their resonances
    // are those of a fourth-order Butterworth filter, which keeps the level flat above the limit
    // and is 3 dB down at it.
    for (const double resonance : {0.5412, 1.3066}) {
        const double w = TwoPi * hz / sound.rate, alpha = std::sin(w) / (2 * resonance), a0 = 1 + alpha;
        const double b = (1 + std::cos(w)) / 2 / a0, a1 = -2 * std::cos(w) / a0, a2 = (1 - alpha) / a0;
        for (Wave& wave : sound.channels) {
            // The filter remembers two inputs and two outputs. They start at zero for each channel
            // and each pass, so that channels don't leak into one another.
            double in1 = 0, in2 = 0, out1 = 0, out2 = 0;
            for (float& value : wave) {
                const double out = b * (value - 2 * in1 + in2) - a1 * out1 - a2 * out2;
                // The input must be stored before `value` is overwritten with the output, as the
                // next two samples still need it.
                in2 = std::exchange(in1, value);
                out2 = std::exchange(out1, out);
                value = float(out);
            }
        }
    }
    return sound;
}

// --- The spectrum ---

constexpr size_t Points = 4096;  // samples per spectrum: a tenth of a second, for a resolution of 10 Hz
using Spectrum = std::array<double, Points / 2>;

// A recursive Fourier transform in place: it transforms the even and odd values separately, then
// joins them. The number of values must be a power of two; a single value is its own transform.
void transform(std::span<std::complex<double>> values) {
    const size_t half = values.size() / 2;
    if (half == 0) return;
    std::vector<std::complex<double>> parts[2];
    for (size_t i = 0; i < values.size(); ++i) parts[i % 2].push_back(values[i]);
    for (auto& part : parts) transform(part);
    for (size_t i = 0; i < half; ++i) {
        // The odd half lags by one sample, so each of its frequencies is turned before joining.
        // The same product serves two results, added for `i` and subtracted for `i + half`.
        const auto turned = std::polar(1.0, -TwoPi * double(i) / double(values.size())) * parts[1][i];
        values[i] = parts[0][i] + turned;
        values[i + half] = parts[0][i] - turned;
    }
}

// Returns the power at each frequency around a time.
Spectrum spectrum(const Recording& sound, double second) {
    Spectrum powers{};
    // The samples are centred on the time, so this is negative near the start. Places outside the
    // sound stay zero.
    const auto begin = int64_t(second * sound.rate) - int64_t(Points / 2);
    for (const Wave& wave : sound.channels) {
        std::vector<std::complex<double>> values(Points);
        for (size_t i = 0; i < Points; ++i) {
            const int64_t at = begin + int64_t(i);
            // A Hann window fades both ends to zero; otherwise the cut edges would smear every
            // tone over the whole spectrum.
            const double window = (1 - std::cos(TwoPi * double(i) / Points)) / 2;
            if (at >= 0 && at < int64_t(wave.size())) values[i] = wave[size_t(at)] * window;
        }
        transform(values);
        // Scaled so that the powers of all frequencies add up to the mean power of a steady sound:
        // the window keeps 3/8 of it and the unused mirrored half takes half of that, which 16/3
        // makes up for.
        for (size_t i = 0; i < powers.size(); ++i)
            powers[i] += std::norm(values[i]) * 16 / 3 / Points / Points / double(sound.channels.size());
    }
    return powers;
}

// Sums the power in a band, counting frequencies at its borders in part. At 44100 Hz a step is
// 10.77 Hz, so 100 to 103 Hz takes 0.21 of number 9 and 0.07 of number 10.
double between(const Spectrum& powers, int rate, double fromHz, double toHz) {
    const double step = double(rate) / Points;
    double sum = 0;
    for (auto i = size_t(fromHz / step); i < powers.size() && double(i) < toHz / step + 1; ++i) {
        const double low = std::max(fromHz, (double(i) - .5) * step),
                     high = std::min(toHz, (double(i) + .5) * step);
        if (high > low) sum += powers[i] * (high - low) / step;
    }
    return sum;
}

// --- The picture ---

constexpr double Lowest = 30, Highest = 16000, Quietest = -72;
constexpr double PanelWidth = 560, Margin = 44, Gap = 34;

// Places a frequency on a logarithmic axis: 0 at 30 Hz, 1 at 16000 Hz, and about 0.34 at 250 Hz.
double share(double hz) { return std::log(hz / Lowest) / std::log(Highest / Lowest); }

// A rectangle of the picture. All its drawing methods take positions relative to its upper left
// corner, so draw() can move on to the next diagram by changing `y` and `height`.
struct Sheet {
    cairo_t* canvas;
    double x, y, width, height;

    void color(uint32_t rgb, double alpha = 1) const {
        cairo_set_source_rgba(canvas, (rgb >> 16) / 255., (rgb >> 8 & 255) / 255., (rgb & 255) / 255., alpha);
    }
    void fill(double left, double top, double w, double h) const {
        cairo_rectangle(canvas, x + left, y + top, w, h);
        cairo_fill(canvas);
    }
    void text(double left, double top, const std::string& words, double size = 11) const {
        cairo_set_font_size(canvas, size);
        cairo_move_to(canvas, x + left, y + top);
        cairo_show_text(canvas, words.c_str());
    }
    // Level 0 is at the top and -72 at the bottom, so -36 lies halfway. Levels beyond either end
    // stay on the border.
    double row(double level) const { return height * std::clamp(level / Quietest, 0.0, 1.0); }
    void ground() const {
        color(0x1B1D1A);
        fill(0, 0, width, height);
        for (int level = 0; level > Quietest; level -= 12) {
            color(0x3A3E37);
            fill(0, row(level), width, 1);
            color(0x9A9F92);
            text(-30, row(level) + 4, std::to_string(level));
        }
    }
    // Draws a line through the levels of all columns.
    template <class Level>
    void curve(uint32_t rgb, Level level) const {
        color(rgb);
        // Showing text leaves a current point behind, from which the curve would otherwise start
        // with a stray line.
        cairo_new_path(canvas);
        for (int column = 0; column < int(width); ++column)
            cairo_line_to(canvas, x + column, y + row(level(column)));
        cairo_stroke(canvas);
    }
};

constexpr uint32_t Whole = 0xE8E4D8, Phone = 0xF0A030;

void draw(cairo_t* canvas, const Recording& sound, const Recording& phone, double left) {
    const double seconds = sound.seconds();
    Sheet sheet{canvas, left + Margin, 50, PanelWidth - Margin, 150};
    sheet.color(Whole);
    sheet.text(0, -24, sound.name, 17);
    sheet.text(0, -7, "level over " + std::to_string(seconds).substr(0, 5) + " s");
    sheet.color(Phone);
    sheet.text(170, -7, "above 250 Hz, as a phone gives it");

    sheet.ground();
    // A column covers at least 5 ms, so the columns of a sound under 2.6 s overlap. This keeps the
    // curve from following single oscillations.
    const double step = seconds / sheet.width, window = std::max(step, 0.005);
    for (const auto& [recording, rgb] : {std::pair(&sound, Whole), {&phone, Phone}})
        sheet.curve(rgb, [&](int column) {
            return decibels(recording->power(column * step, column * step + window));
        });

    sheet.y += sheet.height + Gap;
    sheet.height = 220;
    sheet.color(0x9A9F92);
    sheet.text(0, -7, "spectrum over time");
    Spectrum sum{};
    for (int column = 0; column < int(sheet.width); ++column) {
        const Spectrum powers = spectrum(sound, (column + .5) * step);
        // Each column adds its share, so that `sum` ends as the mean over the whole sound for the
        // last diagram.
        for (size_t i = 0; i < sum.size(); ++i) sum[i] += powers[i] / sheet.width;
        for (int row = 0; row < int(sheet.height); ++row) {
            // Each row is about 2.9% higher in pitch than the one below, so bands of 3% leave no
            // gap between them.
            const double hz = Lowest * std::pow(Highest / Lowest, 1 - (row + 1) / sheet.height);
            const double level = decibels(between(powers, sound.rate, hz, hz * 1.03));
            // From -90 dB, which is dark, to -20 dB, which is brightest.
            const double heat = std::clamp(1 + (level + 20) / 70, 0.0, 1.0);
            cairo_set_source_rgb(canvas, std::min(1.0, heat * 1.6), heat * heat,
                                 .12 + .5 * heat * (1 - heat) * 2);
            sheet.fill(column, row, 1, 1);
        }
    }
    // Calls `place` with each label's share of the axis and its text, so the same marks serve the
    // vertical axis above and the horizontal one below.
    const auto frequencies = [&](auto place) {
        sheet.color(0x9A9F92);
        for (const int hz : {50, 100, 250, 500, 1000, 2500, 5000, 10000})
            place(share(hz),
                  hz < 1000 ? std::to_string(hz) : std::to_string(hz / 1000) + (hz == 2500 ? ".5k" : "k"));
    };
    frequencies(
        [&](double at, const std::string& name) { sheet.text(-32, (1 - at) * sheet.height + 4, name); });

    sheet.y += sheet.height + Gap;
    sheet.height = 150;
    sheet.text(0, -7, "mean spectrum, by thirds of an octave");
    sheet.ground();
    sheet.curve(Whole, [&](int column) {
        // The band reaches a sixth of an octave to either side of the column's frequency, which
        // makes a third in total.
        const double hz = Lowest * std::pow(Highest / Lowest, column / sheet.width),
                     sixth = std::exp2(1. / 6);
        return decibels(between(sum, sound.rate, hz / sixth, hz * sixth));
    });
    frequencies([&](double at, const std::string& name) {
        sheet.text(at * sheet.width - 8, sheet.height + 15, name);
    });
}

// --- The table ---

void measure(const Recording& sound, const Recording& phone) {
    const double loud = sound.loudness(), onPhone = phone.loudness();
    std::printf("%-22s %6.2f %6.1f %6.1f %6.1f  ", sound.name.substr(0, 22).c_str(), sound.seconds(),
                sound.peak(), loud, onPhone);
    // Levels of 10 ms each show how the sound starts and fades; times past its end print -90.
    for (const double second : {0., .02, .05, .1, .2, .3})
        std::printf(" %5.0f", decibels(sound.power(second, second + 0.01)));
    std::printf("\n");
}

}  // namespace

int main(int argc, char** argv) try {
    std::vector<std::string> words(argv + 1, argv + argc);
    const bool all = words.empty();
    if (all) {
        for (const auto& entry : fs::recursive_directory_iterator(appFolder() / "assets/sound")) {
            if (entry.is_regular_file()) words.push_back(entry.path());
        }
        // A directory is walked in no particular order; sorting makes the tables of two runs
        // comparable.
        std::ranges::sort(words);
    }
    std::printf("%-22s %6s %6s %6s %6s   %s\n", "in dB of full scale", "long s", "peak", "loud", "phone",
                "   at 0    20    50   100   200   300 ms");
    const fs::path shots = "build/shots";
    fs::create_directories(shots);
    // One panel per sound. The three diagrams and the labels below them end near 653, within the
    // height of 660. Measuring alone needs no panels, so one row is enough.
    Image picture(int(PanelWidth * double(words.size()) + 20), all ? 1 : 660);
    picture.paint([&](cairo_t* canvas) {
        cairo_set_source_rgb(canvas, .07, .08, .07);
        cairo_paint(canvas);
        cairo_set_line_width(canvas, 1.4);
        for (size_t i = 0; i < words.size(); ++i) {
            const Recording sound = read(fileOf(words[i])), phone = above(sound, PhoneHz);
            measure(sound, phone);
            if (all) continue;
            draw(canvas, sound, phone, PanelWidth * double(i));
            // A word that is itself a path to something existing is not saved again; only names
            // looked up among the game's sounds are.
            if (!fs::exists(words[i])) saveWave(sound, shots / (sound.name + ".wav"));
        }
    });
    if (all) return 0;
    const Bytes png = picture.png();
    std::ofstream(shots / "sound.png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
    std::printf("%s\n", fs::absolute(shots / "sound.png").c_str());
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
