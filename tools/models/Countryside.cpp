/*
 * Paints the land around a map into a panorama, over what is already there. `paint` goes through
 * the rows of hills from far to near, and each row covers the feet of the one behind it. Within a
 * row, the fields come first, then woods and buildings, whose feet follow `crest`. Sizes in metres
 * are turned into degrees by the distance of the row, and shapes reach the picture through `fill`,
 * which blends them by their alpha. One set of dice serves woods and villages in turn, so an extra
 * throw changes all that is placed later.
 */
#include "Countryside.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>

#include "Cloud.h"
#include "DetailTexture.h"

namespace {

// The axes here are right, up and ahead at a turn of 0. The sun has to be brought into the same
// axes before the two are compared, as `fields` does.
vec3 wayTo(float turn) { return {std::sin(glm::radians(turn)), 0, std::cos(glm::radians(turn))}; }
// Returns the angle that a length takes up at a distance, both in metres.
float degrees(float metres, float away) { return glm::degrees(metres / away); }
// Returns the opacity near an edge, which is softened over one pixel. `inside` is the distance from the edge.
float edge(float inside, float pixel) { return std::clamp(.5f + inside / pixel, 0.f, 1.f); }

}  // namespace

void Countryside::paint() {
    Dice dice(21);
    const Hill hills[]{{0, 900, 2.5f, .7f}, {1, 680, 2, .56f}, {2, 500, 1.5f, .42f}, {3, 370, .9f, .28f}};
    for (const Hill& hill : hills) {
        // Passes the next nearer row, which hides the lower part of this one. The last row has
        // none and reaches down to the bottom of the picture.
        fields(hill, &hill == std::end(hills) - 1 ? nullptr : &hill + 1);
        if (!isLake(hill)) woods(hill, dice);
        if (hill.number == 2)
            for (const float turn : {-3, 183}) village(hill, turn, dice);
        if (hill.number == 1)
            for (const float turn : {14.5f, 207.f}) works(hill, turn);
    }
}

float Countryside::crest(const Hill& hill, float turn) const {
    if (isLake(hill)) return hill.high;
    // The noise is read along a circle, so that the crest at 360 degrees meets the one at 0
    // without a step. Each row has its own circle, and thus its own shape.
    const vec3 out = wayTo(turn);
    const vec2 at = vec2(out.x, out.z) * (2.2f + .5f * hill.number) + 7.f * hill.number;
    return hill.high + .55f * glm::simplex(at) + .16f * glm::simplex(at * 3.1f);
}

vec3 Countryside::seen(const Hill& hill, vec3 color, float lit, float turn) const {
    return hazy(_daylight, sunlit(_daylight, color, lit), wayTo(turn), hill.haze);
}

// The lake reflects the mountains upside down and blurred, with long stripes of evening light.
vec3 Countryside::lake(const Hill& hill, int column, float below) const {
    // Reads the picture itself, so the sky and mountains must have been painted before. The six
    // samples lie 1.5 to 3 times as far above the shore as the pixel is below it: 1 degree down,
    // they spread from 1.6 to 3.1 degrees up, which blurs the image.
    constexpr int Steps = 6;
    vec3 mirrored(0);
    for (int i = 0; i < Steps; ++i)
        mirrored +=
            vec3(_air.at(column, _air.row(hill.high + .1f + (1.5f + .3f * i) * below))) / float(Steps);
    // The noise is stretched over 11 degrees sideways but only a sixth of a degree in height,
    // which makes the stripes long and flat.
    const float shine = glm::simplex(vec2(_air.turn(column) / 11, below * 6));
    return glm::mix(glm::mix(mirrored, _daylight.haze, .2f), _daylight.cloud,
                    .4f * glm::smoothstep(.2f, .7f, shine));
}

vec3 Countryside::land(const Hill& hill, float turn, float below) const {
    const vec3 meadow = _daylight.hills[2];
    // `at` is the place on the slope as seen from above, in metres. The pattern of the fields has one seam,
    // at the side of the map, where no team looks.
    const vec2 at(glm::radians(std::remainder(turn - 90, 360.f)) * hill.away,
                  5 * glm::radians(below) * hill.away + 300 * hill.number),
        bent = at / vec2(62, 30) + .35f * vec2(glm::simplex(at / 90.f), glm::simplex(at / 70.f + 5.f));
    // Fields are cells of about 62 by 30 metres, whose borders are bent by the noise. Everything
    // about a field is derived from its cell, so all its pixels agree.
    const glm::ivec2 cell(glm::floor(bent));
    // `rim` is the distance to the nearest borders in metres, so that hedges have the same width
    // along both sides of a field.
    const vec2 in = bent - vec2(cell), rim = glm::min(in, 1.f - in) * vec2(62, 30);
    // Half of the fields have their rows along the slope, the others up and down. A row is
    // repeated after 2π / 1.3, or about 4.8 metres.
    const float crop = chance(cell, 51), row = std::sin((chance(cell, 52) < .5f ? at.x : at.y) * 1.3f);
    // The limits are running sums, which give the five kinds shares of 34, 22, 20, 12 and 12
    // percent. A `crop` of .6 is thus of the third kind.
    const vec3 color = crop < .34f   ? meadow * 1.06f
                       : crop < .56f ? glm::mix(meadow, rgb(0xE0B860), .75f) * (1 + .05f * row)
                       : crop < .76f ? meadow * vec3(.74f, .92f, .8f) * (1 + .08f * row)
                       : crop < .88f ? glm::mix(meadow, rgb(0x8C5C44), .6f) * (1 + .08f * row)
                                     : glm::mix(meadow, rgb(0xB8C070), .6f);
    // Hedges grow around the fields and along the crest.
    const float top = 5 * glm::radians(below) * hill.away,
                hedge = edge(2.6f + 1.8f * glm::simplex(at / 5.f) - std::min({rim.x, rim.y, top}), 1.5f);
    // The fields have little contrast: seen at so flat an angle, they would look like stripes.
    return glm::mix(glm::mix(meadow, color, .2f), meadow * vec3(.5f, .66f, .6f), .6f * hedge);
}

void Countryside::fields(const Hill& hill, const Hill* before) {
    // Puts the sun into the axes of `wayTo`.
    const vec3 sun(-_daylight.sun.y, _daylight.sun.z, _daylight.sun.x);
    const float pixel = _air.pixel().y;
    for (int column = 0; column < 2 * _air.picture.width; ++column) {
        // `low` is one pixel below the nearer crest. That crest is softened, and without this
        // overlap the background would shine through it.
        const float turn = _air.turn(column), top = crest(hill, turn),
                    low = before ? crest(*before, turn) - pixel : -INFINITY,
                    rise = crest(hill, turn + 1) - top;
        // With a haze of 1, only the colour of the air remains. The normal leans towards the
        // viewer, and sideways away from a rising crest.
        const vec3 out = wayTo(turn), aside(out.z, 0, -out.x), air = hazy(_daylight, vec3(0), out, 1),
                   normal = glm::normalize(vec3(0, 1, 0) - .3f * out - rise * aside);
        const float lit = glm::smoothstep(.1f, .9f, glm::dot(normal, sun));
        // Goes up from the bottom row: first skips what the nearer hills hide, then stops as soon
        // as it is above the crest.
        for (int row = _air.rows() - 1; row >= 0; --row) {
            const float elevation = _air.elevation(row), below = top - elevation;
            if (elevation < low) continue;
            if (below < -pixel) break;
            // Haze gathers down the slope: a share of .7 becomes .79 from 1 degree below the
            // crest. The lake gets none, since `lake` mixes in its own.
            const float mist =
                isLake(hill) ? 0 : glm::mix(hill.haze, 1.f, .3f * glm::smoothstep(.1f, 1.f, below));
            const vec3 color = isLake(hill) ? lake(hill, column, below)
                                            : sunlit(_daylight, land(hill, turn, std::max(0.f, below)), lit);
            vec4& spot = _air.at(column, row);
            // The crest itself is half covered, so it blends with whatever was painted behind it.
            spot = vec4(glm::mix(vec3(spot), glm::mix(color, air, mist), edge(below, pixel)), 1);
        }
    }
}

void Countryside::woods(const Hill& hill, Dice& dice) {
    const float step = degrees(5, hill.away);
    for (float turn = 0; turn < 360; turn += step * dice(.7f, 1.3f)) {
        const vec3 out = wayTo(turn);
        // As in `crest`, a circle through the noise closes the woods at 360 degrees.
        const float wood = glm::simplex(vec2(out.x, out.z) * 6.f + 3.f * hill.number);
        const bool isDense = wood > (_kind == Hills::Peaks ? .1f : .35f);
        // Outside the woods, about one place in eight gets a single tree.
        if (!isDense && dice() > .12f) continue;
        for (int i = isDense ? 3 : 1; i > 0; --i) {
            const float high = degrees(dice(6, 10), hill.away);
            // In dense woods, the feet are about 1.04, .59 and .14 tree heights below the crest,
            // so the crowns overlap and cover the slope. A foot may lie slightly below a turn of
            // 0; the panorama wraps it.
            const vec2 foot(turn + dice(-1, 1) * step, crest(hill, turn) - (i - .7f) * .45f * high);
            if (_kind == Hills::Peaks && dice() < .7f)
                fir(hill, foot, vec2(.24f, 1.2f) * high, dice);
            else if (!isDense && dice() < .4f)
                tree(hill, foot, vec2(.17f, 1.25f) * high, dice);
            else
                tree(hill, foot, vec2(.5f, .9f) * high, dice);
        }
    }
}

// Paints a tree. Its crown has three tones, like the clouds.
void Countryside::tree(const Hill& hill, vec2 foot, vec2 size, Dice& dice) {
    // The angle from the tree to the sun. The light comes partly from the viewer's side even if
    // the sun is behind the tree, so crowns don't turn into silhouettes.
    const float off = std::atan2(-_daylight.sun.y, _daylight.sun.x) - glm::radians(foot.x),
                seed = dice(0, 50);
    const vec3 light = glm::normalize(vec3(.6f * std::sin(off), .7f, .5f - .3f * std::cos(off))),
               green = _daylight.hills[2] * vec3(.62f, .8f, .66f) * dice(.85f, 1.15f);
    const vec3 tones[]{seen(hill, green * .62f, 0, foot.x), seen(hill, green, .3f, foot.x),
                       seen(hill, green * 1.15f, .9f, foot.x)};
    // `size` is half the width and the full height.
    const vec2 half(size.x, size.y / 2), middle = foot + vec2(0, half.y);
    // The noise can push the outline out to about 1.16 times the half size, so the box needs some
    // room around the crown.
    fill(middle - 1.2f * half, middle + 1.2f * half, [&](vec2 at) {
        const vec2 in = (at - middle) / half;
        // Treats the crown as a ball. On the soft rim `far` can exceed 1, and the root must not
        // become negative.
        const float far = glm::length(in) + .16f * glm::simplex(in * 1.7f + seed),
                    lit = glm::dot(vec3(in, std::sqrt(std::max(0.f, 1 - far * far))), light) +
                          .3f * glm::simplex(in * 2.3f + seed);
        return vec4(tones[(lit > .15f) + (lit > .6f)], edge((1 - far) * half.x, _air.pixel().x));
    });
}

void Countryside::fir(const Hill& hill, vec2 foot, vec2 size, Dice& dice) {
    const vec3 green = _daylight.hills[2] * vec3(.46f, .68f, .66f) * dice(.85f, 1.15f);
    const vec3 dark = seen(hill, green * .75f, 0, foot.x), bright = seen(hill, green, .5f, foot.x);
    // The side of the sun: -1 for left and 1 for right.
    const float side =
        std::sin(std::atan2(-_daylight.sun.y, _daylight.sun.x) - glm::radians(foot.x)) < 0 ? -1 : 1;
    fill(foot - vec2(size.x, 0), foot + size, [&](vec2 at) {
        // Five tiers, each wide at its bottom and narrower at its top. Halfway up, `tier` is .5
        // and the half width about .46 of `size.x`.
        const float up = (at.y - foot.y) / size.y, tier = 5 * up - std::floor(5 * up), aside = at.x - foot.x,
                    wide = size.x * (1 - up) * (1.1f - .35f * tier);
        return vec4(aside * side > -.1f * wide ? bright : dark, edge(wide - std::abs(aside), _air.pixel().x));
    });
}

// Paints houses around a church.
void Countryside::village(const Hill& hill, float turn, Dice& dice) {
    const vec3 wall = rgb(0xD8C4A4), roof = rgb(0xA85C40);
    // Turns metres along the row and down from its crest into angles, so that the houses follow
    // the hill.
    const auto at = [&](float aside, float down) {
        const float there = turn + degrees(aside, hill.away);
        return vec2(there, crest(hill, there) - degrees(down, hill.away));
    };
    // The tower's roof is higher than it is wide, which makes `house` paint a spire.
    house(hill, at(6, 0), {5, 13, 13}, wall, rgb(0x5C6470));
    house(hill, at(14, 0), {12, 7, 5}, wall, roof);
    for (int i = 0; i < 16; ++i)
        house(hill, at((i % 8 - 3.5f) * 13 + dice(-4, 4), 2 + 5.f * (i / 8) + dice(0, 2)),
              {dice(7, 11), dice(3, 4.5f), dice(3, 4)}, wall * dice(.86f, 1.08f), roof * dice(.85f, 1.15f));
}

void Countryside::works(const Hill& hill, float turn) {
    const auto at = [&](float aside) {
        const float there = turn + degrees(aside, hill.away);
        return vec2(there, crest(hill, there) - degrees(2, hill.away));
    };
    // The smoke starts at the top of the first chimney, 34 metres up, and is painted first so that
    // the chimney stands in front of it.
    smoke(at(-18) + vec2(0, degrees(34, hill.away)));
    for (int i = 0; i < 3; ++i)
        house(hill, at(-18.f + 15 * i), {3, 34 - 5.f * i, 0}, rgb(0x9C5844), rgb(0x8C7468));
    // The halls are as wide as their spacing, so they join up, and they cover the feet of the
    // chimneys.
    for (int i = 0; i < 5; ++i) house(hill, at(-40.f + 18 * i), {18, 9, 4}, rgb(0xAC7C64), rgb(0x343C54));
}

void Countryside::smoke(vec2 mouth) {
    const Cloud smoke = Cloud::smoke(mouth, _daylight, 20);
    // Can visit the whole picture, since `before` returns pixels away from the smoke unchanged.
    for (int column = 0; column < 2 * _air.picture.width; ++column) {
        for (int row = 0; row < _air.rows(); ++row) {
            vec4& spot = _air.at(column, row);
            const vec2 at(_air.turn(column), _air.elevation(row));
            spot = vec4(smoke.before(vec3(spot), at, _air.pixel()), 1);
        }
    }
}

// Paints a house, seen from a corner, with its gable on the left. `size` is the width, the height of the
// walls and the height of the roof.
void Countryside::house(const Hill& hill, vec2 foot, vec3 size, vec3 wall, vec3 roof) {
    // From here on, `size` is in degrees, like `foot`.
    size = vec3(degrees(size.x, hill.away), degrees(size.y, hill.away), degrees(size.z, hill.away));
    const bool isLeftLit = std::sin(std::atan2(-_daylight.sun.y, _daylight.sun.x) - glm::radians(foot.x)) < 0,
               isSpire = size.z >= size.x;
    // One side is dark; otherwise, the haze would make both sides look the same.
    const vec3 shade(.5f, .5f, .62f), front = seen(hill, isLeftLit ? wall * shade : wall, !isLeftLit, foot.x),
                                      side = seen(hill, isLeftLit ? wall : wall * shade, isLeftLit, foot.x),
                                      tiles = seen(hill, roof, .3f, foot.x),
                                      pane = seen(hill, wall * .2f, 0, foot.x);
    // x of the corner between the two visible sides. A chimney, which has no roof, shows both almost equally.
    const float corner = size.z > 0 ? .3f : .45f;
    fill(foot - vec2(size.x / 2, 0), foot + vec2(size.x / 2, size.y + size.z), [&](vec2 at) {
        // `x` and `y` run from 0 to 1 across the house and up its walls, and `up` from 0 to 1 over
        // the roof.
        const float x = (at.x - foot.x) / size.x + .5f, y = (at.y - foot.y) / size.y,
                    up = (at.y - foot.y - size.y) / size.z;
        if (y < 1) {
            // The front from .3 to 1 holds 3.15 periods, which makes three windows; the rest is
            // too short for a pane.
            const float window = glm::fract((x - .3f) * 4.5f);
            const bool isPane = size.z > 0 && x > .3f && window > .35f && window < .7f && y > .4f && y < .75f;
            return vec4(isPane ? pane : x < corner ? side : front, 1);
        }
        if (isSpire) return vec4(tiles, edge((1 - up) / 2 - std::abs(x - .5f), _air.pixel().x / size.x));
        // The gable lies between `slant` and .3 - `slant`. Both reach .15 at the ridge, so it ends
        // in a point there.
        const float slant = .15f * up;
        return vec4(x < .3f - slant ? side : tiles,
                    edge(std::min(x - slant, 1 - slant - x), _air.pixel().x / size.x));
    });
}

void Countryside::fill(vec2 from, vec2 to, const std::function<vec4(vec2 at)>& color) {
    const vec2 pixel = _air.pixel();
    // Columns may lie beyond either end, because the panorama wraps them. Rows must be limited, or
    // they would run into the other strip.
    const int left = std::floor(from.x / pixel.x), right = std::ceil(to.x / pixel.x),
              top = std::max(0.f, (_air.high - to.y) / pixel.y),
              bottom = std::min(_air.rows() - 1.f, (_air.high - from.y) / pixel.y);
    for (int row = top; row <= bottom; ++row) {
        for (int column = left; column <= right; ++column) {
            // Passes the angle before wrapping, so that a shape across the turn of 0 can still be
            // compared with its own foot.
            const vec4 paint = color({column * pixel.x, _air.elevation(row)});
            vec4& spot = _air.at(column, row);
            spot = vec4(glm::mix(vec3(spot), vec3(paint), paint.a), 1);
        }
    }
}
