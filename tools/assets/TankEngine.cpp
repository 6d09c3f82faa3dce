#include "TankEngine.h"

#include <array>

namespace {

// All is laid round a ring: what still rings at its end is heard at its beginning. A filter goes round twice,
// since it begins in silence.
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

// What is struck, and for how many seconds it rings.
struct Body {
    double hz, seconds, gain = 1, last = 0, before = 0;
    double operator()(double blow) {
        const double turn = Turn * hz / Rate, stay = std::exp(-1 / (seconds * Rate));
        const double now = gain * std::sin(turn) * blow + stay * (2 * std::cos(turn) * last - stay * before);
        before = std::exchange(last, now);
        return now;
    }
};

struct Tank {
    const Json& told;
    const double pitch;
    std::minstd_rand& chance;
    const size_t size;
    std::array<double, 8> cylinders = {};  // how strong: no two are alike

    double white() { return 2.0 * chance() / chance.max() - 1; }
    Wave noise() {
        Wave wave(size);
        for (float& value : wave) value = float(white());
        return wave;
    }

    // The blows of all cylinders, or of every second one. Their pace wanders, never twice the same way.
    Wave firing(double spread, size_t step = 1) {
        const size_t all = cylinders.size(),
                     count = size_t(told["hz"].number() * pitch * double(size) / Rate) / all * all;
        Wave wave(size);
        for (size_t i = 0; i < count; i += step) {
            const double way = (double(i) + 0.03 * white()) / double(count), turned = Turn * way,
                         early = std::sin(2 * turned) / 2 + std::sin(3 * turned + 1) / 4 +
                                 std::sin(5 * turned) / 12,
                         at = 1 + way + told["stray"].number() / Turn * early;
            wave[size_t(at * double(size)) % size] += float(cylinders[i % all] * (1 + spread * white()));
        }
        return wave;
    }
    Wave exhaust() {
        Wave puffs = below(400, firing(0.25));
        const Wave breath = asLoudAs(0.7, below(1800, noise()));
        for (size_t i = 0; i < size; ++i) puffs[i] *= 1 + breath[i];
        return puffs;
    }
    // Half as fast as the engine fires, and rather felt than heard.
    Wave hull() { return around(firing(0.6, 2), Body{told["hz"].number() * pitch / 2, 0.014}); }
    Wave knock() {
        Wave all(size);
        for (const Body& body : {Body{980, 0.0022}, {1550, 0.002}, {2300, 0.0013}, {3500, 0.0008}})
            add(all, around(firing(0.4), body));
        return all;
    }
    // Links fall as the ground wills, not as the engine turns. No two kinds have the same pitches, and every
    // third rings longer and duller.
    Wave tracks() {
        constexpr int Kinds = 11;
        constexpr Body Link[] = {{160, 0.03, 0.4},   {270, 0.025, 0.6},  {400, 0.022, 0.65},
                                 {1200, 0.02, 0.75}, {1600, 0.018, 0.7}, {2150, 0.016, 0.6},
                                 {2900, 0.013, 0.5}, {3900, 0.01, 0.4}};
        Wave all(size);
        const auto count = int(told["links"].number() * double(size) / Rate);
        for (int i = 0; i < count; ++i) {
            const auto begin = size_t((i + 0.5 + 0.4 * white()) / count * double(size));
            const double force = 0.65 + 0.35 * white();
            const int kind = int(chance() % Kinds);
            int step = 0;
            for (Body body : Link) {
                body.hz *= std::exp(0.06 * (kind * ++step % Kinds - Kinds / 2) + 0.02 * white());
                if (kind % 3 == 0) body.seconds *= 1.7, body.gain *= 1.5 * 800 / (800 + body.hz);
                for (size_t k = 0; k < size_t(7 * body.seconds * Rate); ++k)
                    all[(begin + k) % size] += float(body(k == 0 ? force : 0));
            }
        }
        // Where several fall at once, no blow may stand out: it would tell where the loop begins anew.
        all = asLoudAs(0.5, all);
        for (float& value : all) value = std::tanh(value);
        return all;
    }
};

}  // namespace

Wave tankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance) {
    Tank tank{told, pitch, chance, size};
    // One side's exhaust is softer.
    for (size_t i = 0; double& cylinder : tank.cylinders)
        cylinder = (i++ % 2 ? 0.75 : 1) + 0.2 * tank.white();
    Wave sum(size);
    const auto mix = [&](const char* part, const Wave& wave) {
        add(sum, asLoudAs(told[part].number(), wave));
    };
    mix("exhaust", tank.exhaust());
    mix("hull", tank.hull());
    mix("knock", tank.knock());
    mix("tracks", tank.tracks());
    mix("gravel", above(300, below(2500, tank.noise())));
    mix("rumble", below(130, tank.noise()));
    return above(25, below(5000, sum));
}
