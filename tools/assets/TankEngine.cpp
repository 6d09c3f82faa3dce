#include "TankEngine.h"

#include <array>

namespace {

// All waves are loops: a tone that still sounds at the end continues at the beginning. So a filter runs
// twice, since it starts from silence the first time.
template <class Filter>
Wave around(const Wave& in, Filter filter) {
    Wave out(in.size());
    for (int time = 0; time < 2; ++time) {
        for (size_t i = 0; i < in.size(); ++i) out[i] = float(filter(in[i]));
    }
    return out;
}

Wave below(double hz, const Wave& wave) {
    return around(wave, [hz, low = LowPass()](double in) mutable { return low(in, hz); });
}

void add(Wave& sum, const Wave& wave, double gain = 1) {
    for (size_t i = 0; i < sum.size(); ++i) sum[i] += float(gain * wave[i]);
}

Wave above(double hz, Wave wave) {
    add(wave, below(hz, wave), -1);
    return wave;
}

Wave asLoudAs(double loudness, Wave wave) {
    double power = 0;
    for (const float value : wave) power += value * value / double(wave.size());
    for (float& value : wave) value *= float(loudness / std::sqrt(power));
    return wave;
}

// A body that rings when it is struck or rubbed, with its pitch and its duration in seconds.
struct Body {
    double hz, seconds;
    double stay = std::exp(-1 / (seconds * Rate)), turn = 2 * stay * std::cos(TwoPi * hz / Rate),
           taken = std::sin(TwoPi * hz / Rate), last = 0, before = 0;

    double operator()(double blow) {
        const double now = taken * blow + turn * last - stay * stay * before;
        before = std::exchange(last, now);
        return now;
    }
};

// An exhaust pipe. Hot gas runs to the open end, which reflects a part of it to the valves.
struct Pipe {
    Wave gas;
    size_t at = 0;
    LowPass dull = {};

    explicit Pipe(double metres) : gas(size_t(2 * metres / 500 * Rate)) {}
    double operator()(double in) {
        float& kept = gas[at++ % gas.size()];
        const double out = kept;
        kept = float(in - 0.6 * dull(out, 2000));
        return out;
    }
};

struct Cylinder {
    double force, late;
};

struct Tank {
    const Json& told;
    std::minstd_rand& chance;
    const size_t size, blows;
    std::array<Cylinder, 12> cylinders = {};  // each has its own force and delay

    double white() { return 2.0 * chance() / chance.max() - 1; }
    Wave noise() {
        Wave wave(size);
        for (float& value : wave) value = float(white());
        return wave;
    }
    // The engine's speed varies irregularly. Returns how far it is ahead of an engine with constant speed.
    // Both this lead and `way`, the place in the loop, are shares of the loop.
    double early(double way) const {
        const double turned = TwoPi * way;
        return told["stray"].number() / TwoPi *
               (std::sin(2 * turned) / 2 + std::sin(3 * turned + 1) / 4 + std::sin(5 * turned) / 12);
    }
    size_t place(double way) const { return size_t((1 + way - early(way)) * double(size)) % size; }

    template <class Force>
    Wave firing(Force force) {
        Wave wave(size);
        for (size_t i = 0; i < blows; ++i) {
            const size_t number = i % cylinders.size();
            const double turned = double(i) + cylinders[number].late + 0.03 * white();
            wave[place(turned / double(blows))] += float(force(number));
        }
        return wave;
    }
    // Returns the sound of the exhaust. Each side of the engine has its own pipe. The gas hisses as it is
    // pushed out, and the ground changes the engine's load.
    Wave exhaust() {
        Wave all(size);
        const Wave load = asLoudAs(0.2, below(1, noise()));
        for (const size_t side : {0, 1}) {
            const Wave valves = firing([&](size_t number) {
                return number % 2 == side ? cylinders[number].force * (1 + 0.08 * white()) : 0;
            });
            Wave puffs = below(
                1500, around(valves, [left = 0.](double in) mutable { return left = in + 0.98 * left; }));
            const Wave hiss = asLoudAs(0.25, below(2500, noise()));
            for (size_t i = 0; i < size; ++i) puffs[i] *= 1 + load[i] + hiss[i];
            add(all, around(puffs, Pipe(side ? 2.35 : 1.8)));
        }
        return above(60, all);
    }
    // Returns the knocking of the engine. Each cylinder shakes the block at a different place.
    Wave knock() {
        Wave all(size);
        double bend = 0;
        for (double hz = 400; hz < 8000; hz *= 1.26) {
            bend += 0.25;
            const auto force = [&](size_t number) {
                return (number % 2 ? 0.6 : 1) + 0.4 * std::cos(bend * double(number)) + 0.2 * white();
            };
            add(all, around(firing(force), Body{hz, 3 / (hz + 500)}), std::pow(hz / 1000, -0.2));
        }
        return all;
    }
    // Returns the whine of the gears, which turn with the engine.
    Wave whine() {
        Wave all(size);
        for (const double teeth : {7.31, 11.86}) {
            const double turns = std::round(teeth * double(blows));
            for (size_t i = 0; i < size; ++i) {
                const double way = double(i) / double(size);
                all[i] += float(std::sin(TwoPi * turns * (way + early(way))));
            }
        }
        return all;
    }
    // Returns the clanking of the tracks' links. Every clank has a low thud and the same tones, each tone at
    // a random volume. The two tracks run at slightly different speeds.
    Wave tracks() {
        std::vector<std::pair<size_t, double>> blows;
        for (const double share : {0.52, 0.48}) {
            const auto count = int(share * told["links"].number() * double(size) / Rate);
            for (int i = 0; i < count; ++i) {
                const size_t at = place((i + 0.4 * white()) / count);
                const double force = 0.15 + std::abs(white());
                blows.emplace_back(at, force);
                if (chance() % 6 == 0)
                    blows.emplace_back((at + Rate / 30) % size, 0.7 * force);  // the track's link bounces
            }
        }
        Wave all(size);
        for (double hz = 60; hz < 10'000; hz *= 1.04 + 0.015 * white()) {
            Wave struck(size);
            for (const auto& [at, force] : blows) struck[at] += float(force * (white() + 20 / hz));
            add(all, around(struck, Body{hz, 20 / (hz + 1000)}), std::sqrt(hz) / (hz + 800));
        }
        return below(4000, all);
    }
    // Returns the squeal of a dry track pin, which is heard now and then.
    Wave squeal() {
        Wave all(size);
        const int pins = int(size / Rate) / 4 + 1;
        for (int i = 0; i < pins; ++i) {
            Body pin{1000 * std::exp(0.4 * white()), 0.01};
            const size_t at = place((i + 0.4 * white()) / pins),
                         length = size_t((0.25 + 0.1 * white()) * Rate);
            for (size_t k = 0; k < length; ++k)
                all[(at + k) % size] +=
                    float(pin(white()) * std::sin(TwoPi / 2 * double(k) / double(length)));
        }
        return all;
    }
    // Adds echoes of the ground, walls and hills. They contain few low tones, which would make the engine
    // hum.
    Wave outdoors(const Wave& wave) {
        constexpr int Echoes = 80;
        Wave all = wave;
        const Wave dull = above(800, below(2000, wave));
        for (int i = 0; i < Echoes; ++i) {
            const double way = (i + std::abs(white())) / Echoes,
                         gain = 0.13 * std::exp(-3 * way) * (chance() % 2 ? 1 : -1);
            const auto late = size_t((0.002 + 0.15 * way) * Rate);
            for (size_t k = 0; k < size; ++k) all[(k + late) % size] += float(gain * dull[k]);
        }
        return all;
    }
};

}  // namespace

Wave tankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance) {
    const double seconds = double(size) / Rate;
    Tank tank{told, chance, size, size_t(told["hz"].number() * pitch * seconds / 12) * 12};
    for (size_t i = 0; auto& [force, late] : tank.cylinders) {
        // The cylinders on one side are quieter and a little late.
        const bool side = i++ % 2;
        force = (side ? 0.8 : 1) + 0.2 * tank.white();
        late = (side ? 0.1 : 0) + 0.03 * tank.white();
    }
    Wave sum(size);
    const auto mix = [&](const char* part, const Wave& wave) {
        add(sum, asLoudAs(told[part].number(), wave));
    };
    mix("exhaust", tank.exhaust());
    mix("knock", tank.knock());
    mix("whine", tank.whine());
    mix("tracks", tank.tracks());
    mix("squeal", tank.squeal());
    Wave all = above(40, below(9000, tank.outdoors(sum))), power = all;
    // The loop begins at its quietest moment, where the seam left by the encoder is least audible.
    for (float& value : power) value *= value;
    power = below(50, power);
    std::ranges::rotate(all, all.begin() + (std::ranges::min_element(power) - power.begin()));
    return all;
}
