/*
 * Makes scenery out of Solids: small things that lie about, and tall shapes for the horizon.
 * landmark() only picks a builder by name, while litter() draws a kind and then its sizes from the
 * caller's dice, so another number of draws here changes whatever the same dice decide afterwards.
 * strut() lays a box between two places, and pylon() joins such bars into the frames of the
 * headframe and the mast. The models stand around the origin with z up.
 */
#include "Landmark.h"

#include "runtime/base/Error.h"

namespace {

const Paint stone{rgb(0x8A8272)}, plank{rgb(0x7A6446)}, tyre{rgb(0x766B5E)}, brass{rgb(0xB08A3C)},
    brick{rgb(0x8C5540)}, band{rgb(0xC9C2B0)}, steel{rgb(0x5A4A42)}, masonry{rgb(0xC4AE88)},
    red{rgb(0xA8402C)}, tiles{rgb(0x9C3418)}, hole{rgb(0x2A2A30)}, plaster{rgb(0xE0D0AC)},
    canvas{rgb(0x9C4C34)}, soot{rgb(0x3A2A28)}, slate{rgb(0x54505C)};

// Four legs that lean towards each other, with crossed bars between them.
void pylon(Solid& s, float foot, float head, float height, int stages, float thick, const Paint& paint) {
    // The corners are numbered round the square, so (i + 1) % 4 is a neighbour. `up` runs from 0
    // at the foot to 1 at the head: with the headframe's .62 and .32 over a height of 3, a third
    // of the way up gives a half width of .52 at height 1.
    const auto corner = [&](int i, float up) {
        const float half = glm::mix(foot, head, up);
        return vec3(i == 0 || i == 3 ? half : -half, i < 2 ? half : -half, height * up);
    };
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        strut(s, corner(i, 0), corner(i, 1), thick, paint);
        for (int stage = 0; stage < stages; ++stage) {
            const float low = float(stage) / stages, high = float(stage + 1) / stages;
            // Each side of a stage gets a diagonal and a level bar at its top; nothing joins the
            // feet.
            strut(s, corner(i, low), corner(next, high), thick * .6f, paint);
            strut(s, corner(i, high), corner(next, high), thick * .6f, paint);
        }
    }
}

// The chimney of a saltworks, with three halls below it.
Solid chimney() {
    Solid s;
    s.turn({{0, .3}, {3.9, .19}}, vec3(0), 2, soot, 10);
    s.turn({{3.9, .24}, {4.05, .25}}, vec3(0), 2, steel, 10);
    s.turn({{3.1, .225}, {3.25, .22}}, vec3(0), 2, brick, 10);
    constexpr float Front = -.9f, Back = .9f, Broad = .85f, Eaves = .95f, Ridge = 1.35f, Over = Front - .1f;
    // Adds a flat part, which has only a front, since it is visible only from the field.
    const auto pane = [&s](float middle, float half, float low, float high, const Paint& paint) {
        // A part lies a hundredth in front of the wall, since two faces in one plane would compete
        // for the same pixels. Its corners run counterclockwise as seen from -x, where the field
        // is, and so do those of the gables.
        constexpr float Out = Front - .01f;
        s.face({{Out, middle + half, low},
                {Out, middle - half, low},
                {Out, middle - half, high},
                {Out, middle + half, high}},
               paint);
    };
    s.box({Front, Back}, {.4f, .4f + 3 * Broad}, {0, Eaves}, masonry, 0);
    pane(.4f + 1.5f * Broad, 1.5f * Broad, 0, .36f, brick);
    for (int i = 0; i < 3; ++i) {
        const float right = .4f + i * Broad, left = right + Broad, middle = (right + left) / 2;
        s.face({{Front, left, Eaves}, {Front, right, Eaves}, {Front, middle, Ridge}}, masonry);
        s.face({{Over, right, Eaves}, {Back, right, Eaves}, {Back, middle, Ridge}, {Over, middle, Ridge}},
               slate);
        s.face({{Over, middle, Ridge}, {Back, middle, Ridge}, {Back, left, Eaves}, {Over, left, Eaves}},
               slate);
        // Adds the edge of the roof; without it, a gable would look like a tent.
        constexpr float Thick = .1f;
        s.face({{Over, middle, Ridge - Thick},
                {Over, right, Eaves - Thick},
                {Over, right, Eaves},
                {Over, middle, Ridge}},
               soot);
        s.face({{Over, left, Eaves - Thick},
                {Over, middle, Ridge - Thick},
                {Over, middle, Ridge},
                {Over, left, Eaves}},
               soot);
        pane(middle, .07f, Eaves - .02f, Eaves + .16f, hole);
        for (const float aside : {-.24f, 0.f, .24f}) pane(middle + aside, .07f, .48f, .78f, hole);
    }
    return s;
}

// The winding tower of a mine.
Solid headframe() {
    Solid s;
    pylon(s, .62f, .32f, 3, 3, .05f, steel);
    s.box({-.45f, .45f}, {-.45f, .45f}, {3, 3.1f}, steel, 0);
    for (const float y : {-.2f, .2f}) {
        for (int i = 0; i < 10; ++i) {
            // rim(10) is a full turn from rim(0) and closes the wheel. A radius of .5 around 3.6
            // brings it down to about 3.1, the top of the platform.
            const auto rim = [&](int k) {
                const float turn = k * glm::two_pi<float>() / 10;
                return vec3(.5f * std::cos(turn), y, 3.6f + .5f * std::sin(turn));
            };
            strut(s, rim(i), rim(i + 1), .035f, steel);
            if (i % 2) strut(s, {0, y, 3.6f}, rim(i), .02f, steel);
        }
    }
    for (const float y : {-.4f, .4f}) strut(s, {0, y, 3.6f}, {-2.2f, y, .2f}, .07f, steel);
    s.box({-3.2f, -1.9f}, {-.8f, .8f}, {0, 1.3f}, brick, 0);
    return s;
}

Solid castle() {
    Solid s;
    const auto tower = [&s](vec3 at, float radius, float high, float roof) {
        s.turn({{.4, radius * 1.15f}, {high, radius}}, at, 2, masonry, 8);
        s.turn({{high, radius * 1.3f}, {high + roof, .02}}, at, 2, tiles, 8);
        // One box goes right through the tower and sticks out by .04 at both ends, which gives two
        // openings at once.
        for (const float up : {.62f, .84f})
            s.box({at.x - .05f, at.x + .05f}, {at.y - radius - .04f, at.y + radius + .04f},
                  {up * high - .12f, up * high + .12f}, hole, 0);
    };
    // Lowered by .2, the rock has its top at 1. Walls and towers start below that, so they grow
    // out of it without a gap.
    s.turn({{0, 2.6}, {.9, 1.9}, {1.2, 1.5}}, {0, 0, -.2f}, 2, stone, 9);
    s.box({-.5f, .5f}, {-.45f, .45f}, {.9f, 2.9f}, masonry, 0);
    s.box({-.56f, .56f}, {-.51f, .51f}, {2.9f, 3.05f}, stone, 0);
    for (const float x : {-.56f, -.1f, .36f}) {
        for (const float y : {-.51f, .31f}) s.box({x, x + .2f}, {y, y + .2f}, {3.05f, 3.25f}, stone, 0);
    }
    for (const float x : {-.25f, .25f}) s.box({x - .06f, x + .06f}, {-.48f, .48f}, {2.1f, 2.45f}, hole, 0);
    s.box({-1.5f, -.5f}, {-.2f, .2f}, {.8f, 1.6f}, masonry, 0);
    s.box({.5f, 1.3f}, {-.2f, .2f}, {.8f, 1.4f}, masonry, 0);
    tower({-1.5f, 0, 0}, .3f, 2.3f, .9f);
    tower({1.35f, 0, 0}, .27f, 1.8f, .7f);
    tower({.3f, -.4f, 0}, .2f, 3.3f, .7f);
    return s;
}

// A windmill that pumps salt water. Its sails face the field.
Solid windmill() {
    Solid s, sails;
    s.turn({{0, .6}, {2.5, .3}}, vec3(0), 2, plaster, 8);
    s.turn({{2.5, .4}, {2.62, .38}, {3, .03}}, vec3(0), 2, tiles, 8);
    s.box({-.5f, 0}, {-.05f, .05f}, {2.55f, 2.65f}, steel, 0);
    for (int i = 0; i < 4; ++i) {
        Solid sail;
        sail.box({0, 1.25f}, {-.025f, .025f}, {-.02f, .02f}, steel, 0);
        for (const float out : {.28f, .6f, .92f})
            sail.box({out, out + .28f}, {.025f, .24f}, {-.01f, .01f}, canvas, 0);
        // The canvas is on one side of each arm, and quarter turns keep it on the same side all
        // the way round. The .45 tilts the cross off the upright.
        sails.put(sail, vec3(0), .45f + i * glm::half_pi<float>());
    }
    // The sails were built lying flat, and the last argument tips them upright. At .5 from the
    // middle they clear the tower, whose radius is about .44 at 1.35, the lowest that an arm of
    // 1.25 can reach.
    s.put(sails, {-.5f, 0, 2.6f}, 0, 1, glm::half_pi<float>());
    return s;
}

// A radio mast with a dish.
Solid mast() {
    Solid s;
    for (int i = 0; i < 4; ++i) {
        Solid stage;
        // The head of a stage must be as wide as the foot of the next: .3 to .245, then .245 to
        // .19.
        pylon(stage, .3f - .055f * i, .245f - .055f * i, 1.1f, 2, .022f, i % 2 ? band : red);
        s.put(stage, {0, 0, 1.1f * i});
    }
    strut(s, {0, 0, 4.4f}, {0, 0, 5.1f}, .02f, red);
    s.turn({{-.06, .05}, {.06, .3}}, {.2f, 0, 3.5f}, 0, band, 8);
    return s;
}

}  // namespace

void strut(Solid& s, vec3 a, vec3 b, float thick, const Paint& paint) {
    const vec3 way = b - a;
    Solid bar;
    bar.box({0, glm::length(way)}, {-thick, thick}, {-thick, thick}, paint, 0);
    // The bar was made along x, so it needs a turn and a pitch. An upright bar, such as the mast's
    // tip, has no horizontal part: its turn is 0 and its pitch 90 degrees.
    s.put(bar, a, std::atan2(way.y, way.x), 1, std::atan2(way.z, glm::length(vec2(way))));
}

Solid litter(Dice& dice) {
    Solid s;
    const float kind = dice();
    // The limits are cumulative: planks take .72 to .88, and raising one limit takes room from the
    // next kind.
    if (kind < .72f) {
        const float size = dice(.12f, .32f);
        s.turn({{-.02, size}, {size * .55, size * .55}}, vec3(0), 2, stone, 5);
    } else if (kind < .88f) {
        for (int i = 0; i < 2; ++i) {
            Solid one;
            one.box({-dice(.7f, 1.3f), dice(.7f, 1.3f)}, {-.11f, .11f}, {0, .06f}, plank, 0);
            s.put(one, {0, .3f * i, 0}, dice(-.12f, .12f));
        }
    } else if (kind < .92f) {
        s.turn({{0, .26}, {0, .44}, {.2, .44}, {.2, .26}, {.05, .22}}, vec3(0), 2, tyre, 8);
    } else {
        for (int i = 0; i < 3; ++i) {
            Solid one;
            one.turn({{0, .06}, {.55, .05}}, {0, 0, .06f}, 0, brass, 5);
            s.put(one, {dice(-.4f, .4f), .3f * i - .3f, 0}, dice(-1.5f, 1.5f));
        }
    }
    return s;
}

Solid landmark(const std::string& kind) {
    if (kind == "chimney") return chimney();
    if (kind == "headframe") return headframe();
    if (kind == "castle") return castle();
    if (kind == "windmill") return windmill();
    if (kind == "mast") return mast();
    // Names must match exactly; an unknown one ends here instead of giving an empty model.
    throw Error("no landmark is named " + kind);
}
