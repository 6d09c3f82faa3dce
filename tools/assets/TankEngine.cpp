#include "TankEngine.h"

#include <algorithm>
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

// What comes to its open end goes back, upside down and duller.
struct Pipe {
    Wave line;
    size_t at = 0;
    LowPass dull = {};
    explicit Pipe(double hz) : line(size_t(Rate / hz / 2)) {}
    double operator()(double in) {
        float& kept = line[at++ % line.size()];
        return kept = float(in - 0.3 * dull(kept, 2300));
    }
};

struct TankEngine {
    const Json& told;
    const double pitch;
    std::minstd_rand& chance;
    const size_t size;
    Wave pace, push, sum;     // the pace is around 1, the push from 0 to 1
    std::vector<double> way;  // the share of it that lies behind the tank
    struct Cylinder {
        double force, late;
    };
    std::array<Cylinder, 8> cylinders;  // no two are alike

    TankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance)
        : told(told), pitch(pitch), chance(chance), size(size), pace(size), push(size), sum(size), way(size) {
        const double stray = told["stray"].number();
        double gone = 0;
        for (size_t i = 0; i < size; ++i) {
            const double turned = Turn * double(i) / double(size);
            pace[i] = float(1 - stray * (0.4 * std::cos(2 * turned) + 0.3 * std::cos(7 * turned + 0.4) +
                                         0.3 * std::cos(23 * turned - 0.4)));
            way[i] = gone += pace[i];
        }
        for (double& share : way) share /= gone;
        // The driver's foot. Whoever drives off is heard from the first one on, and the others are as strong,
        // or it would be known again each time round.
        for (const double begin : {0.0, 0.13, 0.33, 0.46, 0.63, 0.83}) {
            for (size_t i = 0; i < size; ++i) {
                const double seconds = double(i) / Rate;
                push[(size_t(begin * double(size)) + i) % size] +=
                    float(1.4 * (1 - std::exp(-seconds / 0.12)) * std::exp(-seconds / 0.7));
            }
        }
        for (Cylinder& cylinder : cylinders) cylinder = {1 + 0.2 * white(), 0.04 * white()};
    }

    double white() { return 2.0 * chance() / chance.max() - 1; }
    Wave noise() {
        Wave wave(size);
        for (float& value : wave) value = float(white());
        return wave;
    }
    void mix(const char* part, const Wave& wave) { add(sum, asLoudAs(told[part].number(), wave)); }
    int count(const char* perSecond) const {
        return int(std::lround(told[perSecond].number() * pitch * double(size) / Rate));
    }

    // The blows of all cylinders, or of every second one.
    enum Side { Left, Right, Both };
    Wave firing(double spread, Side side = Both) {
        const int all = int(cylinders.size()), fired = count("hz") / all * all;
        Wave wave(size);
        for (int i = 0; i < fired; ++i) {
            const Cylinder& cylinder = cylinders[i % all];
            const auto at = std::ranges::lower_bound(way, (i + 0.5 + cylinder.late + 0.03 * white()) / fired);
            const double force = cylinder.force * (1 + spread * white());
            if (side == Both || i % 2 == side) wave[size_t(at - way.begin()) % size] += float(force);
        }
        return wave;
    }

    // Each side has its own; one is longer and softer.
    void exhaust() {
        Wave both(size);
        for (const Side side : {Left, Right}) {
            const Wave fired = firing(0.07, side);
            Wave bark = fired;
            for (size_t i = 0; i < size; ++i) bark[i] *= push[i];
            Wave puffs = below(300, fired);
            add(puffs, below(700, bark), told["bark"].number());
            puffs = asLoudAs(side ? 0.75 : 1, puffs);
            const Wave breath = asLoudAs(0.7, below(1800, noise()));
            for (size_t i = 0; i < size; ++i) puffs[i] *= 1 + breath[i];
            add(both, around(puffs, Pipe(side ? 43 : 51)));
        }
        mix("exhaust", above(26, both));
    }
    // The stronger side shakes the hull: half as fast as the engine fires, and rather felt than heard.
    void hull() {
        Wave blows = firing(0.6, Left);
        add(blows, firing(0.6, Right), 0.4);
        mix("hull", around(blows, Body{told["hz"].number() * pitch / 2, 0.025}));
    }
    void knock() {
        Wave all(size);
        for (const Body& body : {Body{980, 0.0022}, {1550, 0.002}, {2300, 0.0013}, {3500, 0.0008}})
            add(all, around(firing(0.4), body));
        mix("knock", all);
    }
    // Links fall as the ground wills, not as the engine turns, and none sounds like the last: a few that ring
    // alike are a rattling tin.
    void tracks() {
        struct Ring {
            double hz, seconds, gain;
        };
        constexpr Ring Link[] = {{150, 0.02, 0.7},   {260, 0.016, 0.8},   {480, 0.011, 0.65},
                                 {1150, 0.007, 0.6}, {1800, 0.006, 0.55}, {2700, 0.005, 0.45},
                                 {4000, 0.004, 0.3}};
        Wave both(size);
        const int links = count("links");
        for (int i = 0; i < links; ++i) {
            const auto begin = size_t((i + 1 + 0.45 * white()) / links * double(size));
            const double any = white(), force = 0.2 + 0.8 * std::abs(any * any * any);
            for (const Ring& ring : Link) {
                const double turn = Turn * ring.hz * std::exp(0.35 * white()) / Rate,
                             gain = ring.gain * force * white(), seconds = ring.seconds * (1 + 0.4 * white());
                for (size_t k = 0; k < size_t(7 * seconds * Rate); ++k)
                    both[(begin + k) % size] +=
                        float(gain * std::sin(turn * double(k)) * std::exp(-double(k) / Rate / seconds));
            }
        }
        // Where several fall at once, no blow may stand out: it would tell where the loop begins anew.
        both = asLoudAs(1, both);
        for (float& value : both) value = std::tanh(value / 2);
        mix("tracks", both);
    }
    void ground() {
        Wave gravel = above(300, below(2500, noise()));
        const Wave rough = asLoudAs(0.35, below(7, noise()));
        for (size_t i = 0; i < size; ++i) gravel[i] *= std::exp(rough[i]);
        mix("gravel", gravel);
        mix("rumble", above(25, below(60, noise())));
    }
    // Narrow noise, since a tone would drone.
    void whine(const char* part, double hz) {
        double low = 0, band = 0;
        size_t i = 0;
        mix(part, around(noise(), [&](double in) {
                const double step = 2 * std::sin(Turn / 2 * hz * pitch * pace[i++ % size] / Rate);
                low += step * band;
                return band += step * (in - low - 0.03 * band);
            }));
    }
};

}  // namespace

Wave tankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance) {
    TankEngine tank(told, size, pitch, chance);
    tank.exhaust();
    tank.hull();
    tank.knock();
    tank.tracks();
    tank.ground();
    tank.whine("turbine", 2700);
    tank.whine("gears", 1240);
    return below(5000, tank.sum);
}
