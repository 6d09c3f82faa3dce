#include "Mountains.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

#include "DetailTexture.h"
#include "Dice.h"

namespace {

vec2 way(float turn) { return {std::sin(turn), std::cos(turn)}; }

// Two large mountains for orientation. Each team has one ahead, to the right.
const vec2 Landmarks[]{880.f * way(.2f), -880.f * way(.2f)};

// Mountains consist of ridges: some run down from each top, and smaller ones from these, with a ravine
// between any two.
struct Ridge {
    vec2 from, to;
    float high, low;  // height at its ends
    float steep;      // slope of its sides

    vec2 middle() const { return (from + to) / 2.f; }
    float reach() const { return high / steep + glm::distance(from, to) / 2; }
    float height(vec2 at) const {
        const vec2 along = to - from, off = at - from;
        const float share = std::clamp(glm::dot(off, along) / glm::dot(along, along), 0.f, 1.f);
        const vec2 aside = off - share * along;
        // The crest is rounded.
        return high + share * (low - high) - steep * std::sqrt(glm::dot(aside, aside) + 2);
    }
};

// A mountain with a flat top, a cliff below it, and a slope of loose stones at its foot.
struct Table {
    struct Side {
        vec2 out;
        float away;
    };
    vec2 top;
    float high;
    std::array<Side, 7> sides{};

    vec2 middle() const { return top; }
    float reach() const { return 1.6f * high; }
    float height(vec2 at) const {
        float in = INFINITY, along = 0;
        for (const auto& [out, away] : sides) {
            if (const float here = away - glm::dot(at - top, out); here < in)
                in = here, along = glm::dot(at - top, vec2(out.y, -out.x));
        }
        // Adds vertical ribs of rock, of different widths, to the cliff.
        along += 5 * std::sin(along / 9);
        in -= 5 * std::abs(glm::fract(along / 17) - .5f) + 4 * std::abs(glm::fract(along / 41) - .5f);
        return std::min(high, .5f * high + (in < 0 ? .6f : 3.5f) * in);
    }
};

class Range {
public:
    std::vector<Ridge> ridges;
    std::vector<Table> tables;

    explicit Range(Hills kind) : _kind(kind) {
        for (const vec2& top : Landmarks) rise(top, kind == Hills::Peaks ? 150 : 132);
        // The other mountains are in three rows behind each other, and vary in height.
        for (const auto& [away, high] : {std::pair(1080.f, 112.f), {920.f, 74.f}, {740.f, 40.f}}) {
            const float apart = .9f * high / away;
            for (float turn = 0; turn < glm::two_pi<float>() - apart / 2; turn += apart * _dice(.7f, 1.3f)) {
                const float group = .75f + .45f * glm::simplex(1.6f * way(turn) + 58.f);
                rise(away * _dice(.94f, 1.06f) * way(turn), group * high * _dice(.7f, 1.15f));
            }
        }
    }

private:
    void rise(vec2 top, float high) {
        if (_kind == Hills::Tables)
            table(top, .72f * high);
        else
            mountain(top, high);
    }
    // Adds a large mountain with a flat top, and a lower one on either side.
    void table(vec2 top, float high) {
        const vec2 aside = glm::normalize(vec2(top.y, -top.x));
        for (const float off : {0.f, -.8f, .9f}) {
            Table& table = tables.emplace_back(top + high * (off + _dice(-.2f, .2f)) * aside,
                                               high * (off == 0 ? 1 : _dice(.45f, 1)));
            const float turn = _dice(0, glm::two_pi<float>()),
                        step = glm::two_pi<float>() / table.sides.size();
            for (size_t i = 0; i < table.sides.size(); ++i)
                table.sides[i] = {way(turn + (i + _dice(-.3f, .3f)) * step), high * _dice(.5f, .85f)};
        }
    }
    void mountain(vec2 top, float high) {
        constexpr int Ridges = 6;
        const float turn = _dice(0, glm::two_pi<float>());
        for (int i = 0; i < Ridges; ++i)
            run(top, high, turn + (i + _dice(-.25f, .25f)) * glm::two_pi<float>() / Ridges, 0);
    }
    // Adds a ridge in steps that get less and less steep. It bends after each step, where a smaller ridge
    // leaves it.
    void run(vec2 from, float high, float turn, int order) {
        const float top = high, step = top * (order ? .22f : .26f),
                    steep = _kind == Hills::Peaks ? 1.75f : 1.3f;
        float side = _dice() < .5f ? -1 : 1;
        for (int i = 0; i < 8 && high > 6; ++i) {
            const float length = step * _dice(.6f, 1.2f),
                        fall = glm::mix(.2f, .5f, high / top) + _dice(-.22f, .22f),
                        low = high - length * steep * fall;
            const vec2 to = from + length * way(turn);
            ridges.push_back({from, to, high, low, steep});
            if (order == 0 || (order == 1 && high > 30))
                run(to, low * .97f, turn + side * _dice(.8f, 1.3f), order + 1);
            from = to, high = low, turn -= side * _dice(-.1f, .6f), side = -side;
        }
    }

    const Hills _kind;
    Dice _dice{5};
};

// The height of the land, in columns that lead away from the middle of the map.
class Land {
public:
    static constexpr int Steps = 720;

    Land(Hills kind, int columns) : _columns(columns), _heights(size_t(columns) * (Steps + 1)) {
        for (int i = 0; i <= Steps; ++i) _distances[i] = Near * std::pow(Far / Near, float(i) / Steps);
        const Range range(kind);
        for (const Ridge& ridge : range.ridges) raise(ridge);
        for (const Table& table : range.tables) raise(table);
    }
    float distance(int step) const { return _distances[step]; }
    vec2 ahead(int column) const { return way(column * glm::two_pi<float>() / _columns); }
    float* line(int column) { return &_heights[size_t((column + _columns) % _columns) * (Steps + 1)]; }

private:
    static constexpr float Near = 430, Far = 1150;

    void raise(const auto& hill) {
        const vec2 middle = hill.middle();
        const float reach = hill.reach(), away = glm::length(middle), turn = std::atan2(middle.x, middle.y),
                    half = std::asin(std::min(1.f, reach / away)), each = glm::two_pi<float>() / _columns;
        const int first = std::ranges::lower_bound(_distances, away - reach) - _distances.begin(),
                  end = std::ranges::lower_bound(_distances, away + reach) - _distances.begin();
        for (int column = std::ceil((turn - half) / each); column <= (turn + half) / each; ++column) {
            const vec2 out = ahead(column);
            float* heights = line(column);
            for (int i = first; i < end; ++i)
                heights[i] = std::max(heights[i], hill.height(out * distance(i)));
        }
    }

    const int _columns;
    std::array<float, Steps + 1> _distances;
    std::vector<float> _heights;
};

// Returns the height of the trees on the lower slopes of green land: 0 if there are none, 1 for the highest.
// From so far away, groups of trees are visible rather than single ones.
float wood(Hills kind, vec2 at, float high) {
    if (kind == Hills::Tables || high > 52) return 0;
    const float dense = glm::smoothstep(.02f, .4f, glm::simplex(at / 120.f + 5.f) + (18 - high) / 40);
    return dense > 0 ? dense * (.63f + .2f * glm::simplex(at / 38.f) + .17f * glm::simplex(at / 7.f)) : 0;
}

}  // namespace

Mountains::Mountains(Hills kind, const Daylight& daylight, int columns) : _columns(columns) {
    constexpr int Steps = Land::Steps, Face = 8;
    Land land(kind, columns);
    // The mountains are lit from the right side of the map, even if the sun is on the left.
    const vec2 sunwards(std::abs(daylight.sun.y), -std::abs(daylight.sun.x));
    // `last` is the `line` of the previous column.
    std::vector<float> last, line(Steps + 1), woods(Steps + 1);
    for (int column = -1; column < columns; ++column) {
        const vec2 ahead = land.ahead(column), aside(ahead.y, -ahead.x);
        for (int i = 0; i <= Steps; ++i) {
            const float high = land.line(column)[i];
            woods[i] = wood(kind, ahead * land.distance(i), high) * std::min(1.f, i / 60.f);
            line[i] = high + 9 * woods[i];
        }
        // Light from behind the viewer would make the mountains flat, so it comes more from the side.
        const vec2 from = glm::length(sunwards) * glm::normalize(4 * glm::dot(sunwards, aside) * aside +
                                                                 glm::dot(sunwards, ahead) * ahead);
        const vec3 sun(from.x, daylight.sun.z, from.y);
        float seen = 1.4f;  // elevation in degrees; whatever is lower is hidden by what is nearer
        for (int i = 0; i < Steps && column >= 0; ++i) {
            const float r = land.distance(i), up = glm::degrees(std::atan2(line[i], r));
            if (up <= seen) continue;
            // Measures the slope only in front of this point. Behind a crest, the land falls, which would
            // cause bright dots.
            const int foot = std::max(0, i - Face), top = std::max(i, 1);
            const vec2 rise =
                ahead * ((line[top] - line[foot]) / (land.distance(top) - land.distance(foot))) +
                aside * ((line[i] - last[i]) / (r * glm::two_pi<float>() / columns));
            const vec3 normal = glm::normalize(vec3(-rise.x, .4f, -rise.y));
            // The light has few tones, like that on clouds.
            const float light = 3 * glm::smoothstep(-.1f, .9f, glm::dot(normal, sun)),
                        tone = std::floor(light), far = float(i) / Steps;
            float lit = (tone + glm::smoothstep(.35f, .65f, light - tone)) / 3;
            vec3 color = glm::mix(daylight.hills[1], daylight.hills[0], glm::smoothstep(.1f, .7f, far));
            if (kind != Hills::Tables) {
                color = glm::mix(color, rgb(0x686C84), .5f);
            } else {  // layers of rock, some of them dark
                const float bed = line[i] / 7 + .3f * glm::simplex(ahead * r / 90.f);
                color = glm::mix(color, rgb(0x9C6450), .4f) * (.86f + .3f * chance({int(bed), 0}, 65));
            }
            if (kind == Hills::Peaks) {
                // There is snow on high ground, and further down where it is less steep.
                const float snow = glm::smoothstep(
                    -2.f, 2.f, line[i] + 60 * normal.y + 8 * glm::simplex(ahead * r / 16.f) - 94);
                color = glm::mix(color, rgb(0xF0F4F8), snow);
                lit *= .65f + .35f * snow;
            }
            // Faces in the shade also differ in brightness, depending on their direction.
            color *= 1 + .2f * glm::smoothstep(.25f, .6f, glm::dot(normal, vec3(-sun.x, 0, -sun.z)));
            const float leaves = std::min(1.f, 5 * woods[i]);
            color =
                glm::mix(color, daylight.hills[2] * vec3(.42f, .6f, .62f) * (.6f + .7f * woods[i]), leaves);
            // There is less haze around a quarry, since its air is dry.
            color = slope(daylight, color, lit, {ahead.x * r, line[i], ahead.y * r},
                          (kind == Hills::Tables ? .12f : .2f) + .2f * far);
            color = glm::mix(color, daylight.pale, .65f * std::exp((1.4f - up) / 2.2f));  // mist in valleys
            // Dark woods look bluish from afar.
            color =
                glm::mix(color, (daylight.hills[0] + daylight.hills[1] + daylight.lee) / 3.f, .6f * leaves);
            auto& crests = _columns[column];
            if (i > 0 && line[i - 1] / land.distance(i - 1) < std::tan(glm::radians(seen)) - 1e-6f)
                crests.push_back({seen, color});  // the lowest visible point of a slope whose foot is hidden
            crests.push_back({seen = up, color});
        }
        last = line;
    }
}

vec3 Mountains::before(vec3 air, int column, float elevation, float pixel) const {
    const auto& crests = _columns[column];
    vec3 sum(0);
    for (const float off : {-.375f, -.125f, .125f, .375f}) {
        const auto crest = std::ranges::lower_bound(crests, elevation + off * pixel, {}, &Crest::elevation);
        if (crest == crests.end()) {
            sum += air;
        } else if (crest == crests.begin()) {
            sum += crest->color;
        } else {
            const auto& [low, below] = crest[-1];
            sum += glm::mix(below, crest->color,
                            (elevation + off * pixel - low) / std::max(1e-4f, crest->elevation - low));
        }
    }
    return sum / 4.f;
}
