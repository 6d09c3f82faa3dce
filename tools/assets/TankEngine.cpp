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
    Wave pace, sum;           // the pace is around 1
    std::vector<double> way;  // the share of it that lies behind the tank
    struct Cylinder {
        double force, late;
    };
    std::array<Cylinder, 8> cylinders;  // no two are alike

    TankEngine(const Json& told, size_t size, double pitch, std::minstd_rand& chance)
        : told(told), pitch(pitch), chance(chance), size(size), pace(size), sum(size), way(size) {
        const double stray = told["stray"].number();
        double gone = 0;
        for (size_t i = 0; i < size; ++i) {
            const double turned = Turn * double(i) / double(size);
            pace[i] = float(1 - stray * (0.6 * std::cos(turned) + 0.35 * std::cos(2 * turned + 0.4) +
                                         0.25 * std::cos(3 * turned - 0.4)));
            way[i] = gone += pace[i];
        }
        for (double& share : way) share /= gone;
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

    // So many on the way. `late` is a share of the way to the next.
    template <class Late, class Force>
    Wave blows(int count, Late late, Force force) {
        Wave wave(size);
        for (int i = 0; i < count; ++i) {
            const auto at = std::ranges::lower_bound(way, (i + 0.5 + late(i)) / count);
            wave[size_t(at - way.begin()) % size] += float(force(i));
        }
        return wave;
    }
    Wave firing(double spread) {
        const int all = int(cylinders.size());
        return blows(
            count("hz") / all * all, [&](int i) { return cylinders[i % all].late + 0.008 * white(); },
            [&](int i) { return cylinders[i % all].force * (1 + spread * white()); });
    }

    // Every second cylinder has the other exhaust, which is longer and softer.
    void exhaust() {
        const size_t ahead = size / 16;  // the foot comes before the speed
        Wave both(size);
        const Wave all = firing(0.07);
        for (const int side : {0, 1}) {
            Wave puffs(size);
            int fired = 0;
            for (size_t i = 0; i < size; ++i) {
                if (all[i] != 0 && fired++ % 2 == side)
                    puffs[i] = all[i] * (1 + 4 * (pace[(i + ahead) % size] - pace[i]));
            }
            puffs = asLoudAs(side ? 0.75 : 1, below(300, puffs));
            const Wave breath = asLoudAs(0.7, below(1800, noise()));
            for (size_t i = 0; i < size; ++i) puffs[i] *= 1 + breath[i];
            add(both, around(puffs, Pipe(side ? 43 : 51)));
        }
        mix("exhaust", above(26, both));
    }
    void knock() {
        Wave all(size);
        for (const Body& body : {Body{820, 0.003}, {1450, 0.002}, {2300, 0.0013}, {3500, 0.0008}})
            add(all, around(firing(0.5), body));
        mix("knock", all);
    }
    // One of the two is a link ahead after each time round.
    void tracks() {
        constexpr Body Link[] = {{170, 0.025, 0.6},  {330, 0.022, 0.8},  {620, 0.018, 0.8},
                                 {1130, 0.014, 0.7}, {1790, 0.01, 0.55}, {2650, 0.008, 0.45},
                                 {3900, 0.006, 0.3}};
        const auto late = [&](int) { return 0.16 * white(); };
        const auto force = [&](int) {
            const double any = white();
            return std::copysign(0.25 + std::abs(any * any * any), any);
        };
        Wave both(size);
        for (const int side : {0, 1}) {
            for (Body body : Link) {
                body.hz *= side ? 1.07 : 1;
                add(both, around(blows(count("links") + side, late, force), body));
            }
        }
        mix("tracks", both);
    }
    void ground() {
        Wave gravel = above(300, below(2500, noise()));
        const Wave rough = asLoudAs(0.45, below(7, noise()));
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
    tank.knock();
    tank.tracks();
    tank.ground();
    tank.whine("turbine", 2700);
    tank.whine("gears", 610);
    return below(5000, tank.sum);
}
