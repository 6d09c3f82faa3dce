/*
 * Draws pictures of goods, medals and emblems from models that are assembled in code. A name is
 * looked up among the packs first and then in Goods; the builder found there fills a Solid, Model
 * bakes its shadows and colours into a texture, and a ModelRenderer turns the two into a Texture,
 * which is cached per name and metal. Packs get a floor with a shadow and a reflection as well.
 * Builders use the solid's coordinates, whereas the camera's target and the shading use picture
 * coordinates with y up; inPicture and inSolid convert between them. Paints are told apart by
 * address, which is how golden parts take on the requested metal.
 */
#include "Goods.h"

#include <cmath>
#include <map>
#include <mutex>
#include <optional>
#include <tuple>

#include "Jewel.h"
#include "Packs.h"
#include "Studio.h"
#include "runtime/base/Error.h"
#include "tools/models/Atlas.h"

// x points to the right, y away from the viewer and z up. A length of 1 is 40 layout units in a picture.

namespace {

// The function painted() recognises gold, paleGold, bronze, sea, green, paper, iron, soot and
// enamel by address, not by colour. Builders have to pass on these very objects by reference: a
// copy of gold would keep its own yellow instead of taking the requested metal.
const Paint paper{rgb(0x9DB877)}, print{rgb(0x55703A)}, gold{rgb(0xF2B413), .9f},
    paleGold{rgb(0xFFD75A), .9f}, green{rgb(0x5F8A2E), .4f}, darkGreen{rgb(0x41621D), .3f},
    olive{rgb(0x666B44), .2f}, darkOlive{rgb(0x464B2C), .2f}, night{rgb(0x14191C), .3f},
    steel{rgb(0xB4BBB8), .9f}, violet{rgb(0x9E59D9), .3f}, lilac{rgb(0xBD8DE8), .2f},
    white{rgb(0xF4F0E4), .3f}, board{rgb(0x126079), .4f}, enamel{rgb(0x1A2126), .95f},
    silk{1.45f * rgb(0xFFC42E), .2f}, dusk{rgb(0x203A52), .2f}, frost{rgb(0xB8D4E8), .6f},
    bronze{rgb(0xB4701A), .8f}, pewter{rgb(0x8296A4), .9f}, slate{rgb(0x74838C), .7f},
    chip{rgb(0x1B2A33), .5f}, red{rgb(0xB3261A), .2f}, wine{rgb(0x7A1810), .2f}, khaki{rgb(0xC2B280), .6f},
    magenta{rgb(0xD060B8), .7f}, rubber{rgb(0x2B3136), .3f}, glass{rgb(0x4FA8DA), .97f},
    deepGlass{rgb(0x12405F), .97f}, glint{rgb(0xF4FCFF), 1}, flame{rgb(0xFF9A2E), 1}, core{rgb(0xFFE9A8), 1},
    velvet{rgb(0x9A2018), .1f}, leather{rgb(0xB58A54), .25f}, seam{rgb(0x8A6438), .2f},
    sheet{rgb(0xE9E5D6), .2f}, leaf{rgb(0x7FA82A), .3f}, sea{rgb(0x3C7FB0), .6f}, wood{rgb(0x8F5B2E), .4f},
    iron{rgb(0x3C4449), .7f}, soot{rgb(0x24292D), .7f}, blood{rgb(0x7A2012), .2f}, scab{rgb(0x3E140E), .2f},
    pitch{rgb(0x2B2517), .2f}, ember{rgb(0xE8521C), .3f}, struck{rgb(0xFFC93E), .6f};

void notes(Solid& s) {
    s.box({-.8f, .8f}, {-.45f, .45f}, {-.24f, .24f}, paper, .02f);
    // The prints start at .235, inside the paper whose top is at .24, and end at .25, so they show
    // above it without two faces sharing a plane.
    s.box({-.62f, -.36f}, {-.33f, .33f}, {.235f, .25f}, print, 0);
    s.box({.36f, .62f}, {-.33f, .33f}, {.235f, .25f}, print, 0);
    // The band is .02 larger than the bundle at the front, back, top and bottom, so it wraps
    // around the paper instead of vanishing inside it.
    s.box({-.17f, .17f}, {-.47f, .47f}, {-.26f, .26f}, gold, .02f);
}

void bar(Solid& s) {
    const auto ring = [](float x, float y, float z) -> std::vector<vec3> {
        return {{-x, -y, z}, {x, -y, z}, {x, y, z}, {-x, y, z}};
    };
    // The rings run from the bottom up. The second is the widest, which bevels the lower edge, and
    // the step from .66 to .62 just below the top bevels the upper one.
    s.loft({ring(.78f, .42f, -.22f), ring(.8f, .44f, -.18f), ring(.66f, .3f, .19f), ring(.62f, .26f, .22f)},
           gold);
    s.box({-.4f, .4f}, {-.13f, .13f}, {.2f, .235f}, paleGold, .01f);
}

// A fuel can, pressed from two halves, with a cap and three handles.
void can(Solid& s) {
    Solid half;
    half.slab({{-.74, -1.05}, {.74, -1.05}, {.74, .72}, {.42, 1}, {-.3, 1}, {-.74, .62}}, {-.3f, .3f}, green,
              .05f);
    s.put(half);
    // This thin sheet stands out by .04 to the left and right of the halves and forms the seam
    // between them. At the top and bottom it stays inside them.
    s.slab({{-.78, -1.0}, {.78, -1.0}, {.78, .7}, {.44, .96}, {-.32, .96}, {-.78, .6}}, {-.03f, .03f},
           darkGreen, 0);
    // The ribs, turned by .85 radians either way, cross at the height of the sign. The front of
    // the sign is at -.4 and theirs at -.36, so the sign hides the crossing.
    for (const float turn : {.85f, -.85f}) {
        Solid rib;
        rib.box({-.72f, .72f}, {-.36f, -.27f}, {-.07f, .07f}, darkGreen, .03f);
        s.put(rib, {0, 0, -.18f}, 0, 1, turn);
    }
    for (const float y : {-.2f, 0.f, .2f}) {
        s.box({-.2f, .4f}, {y - .04f, y + .04f}, {1.14f, 1.22f}, darkGreen, .02f);
        // The posts begin at .98, inside the can whose top is at 1, and end inside the bar, which
        // leaves no gap at either end.
        for (const float x : {-.16f, .36f})
            s.box({x - .04f, x + .04f}, {y - .04f, y + .04f}, {.98f, 1.18f}, darkGreen, 0);
    }
    Solid sign;  // the flammability sign
    sign.slab({{-.34, -.34}, {.34, -.34}, {.34, .34}, {-.34, .34}}, {-.4f, -.3f}, white, .03f);
    sign.slab({{-.28, -.28}, {.28, -.28}, {.28, .28}, {-.28, .28}}, {-.42f, -.3f}, ember, .01f);
    // Both squares are built upright and turned by 45 degrees together. The white one ends at -.4,
    // the coloured one at -.42 and the flame at -.45, so each layer shows in front of the one
    // before.
    s.put(sign, {0, 0, -.18f}, 0, 1, .7853982f);
    s.slab({{-.12, -.3}, {.12, -.3}, {.17, -.18}, {.02, .16}, {-.13, -.06}, {-.17, -.18}}, {-.45f, -.3f},
           white, .01f);
    Solid cap;
    // A profile for turn lists positions along the axis, with the radius at each. The axis is 0
    // for x, 1 for y and 2 for z, and the last number sets how finely the round is divided.
    cap.turn({{0, .2}, {.12, .2}, {.14, .16}}, vec3(0), 2, steel, 10);
    // After the offset, put takes a turn about z, a scale and a turn in the plane of the picture,
    // where a positive angle leans to the left. Here .75 sets the cap squarely on the sloping left
    // shoulder.
    s.put(cap, {-.54f, 0, .84f}, 0, 1, .75f);
}

// Builds a five-pointed relief from ten triangles. The middle is raised by `thick` towards the
// viewer while the outline stays in the plane of `at`. There are no sides and no back, so a star
// needs something behind it or a view from the front.
void star(Solid& s, vec3 at, float size, float thick, const Paint& paint) {
    for (int i = 0; i < 5; ++i) {
        const auto point = [&](float step, float radius) {
            // The first tip points straight up at 90 degrees and the others follow at steps of 72.
            // A step of .5 is thus 36 degrees, halfway to the next tip, where the inner corners
            // lie at .4 of the radius.
            const float angle = 1.5707963f + 1.2566371f * (i + step);
            return vec3(std::cos(angle) * radius * size, 0, std::sin(angle) * radius * size) + at;
        };
        const vec3 middle = at - vec3(0, thick, 0), tip = point(0, 1);
        s.face({middle, point(-.5f, .4f), tip}, paint);
        s.face({middle, tip, point(.5f, .4f)}, paint);
    }
}

// A thick card, punched at both ends.
void ticket(Solid& s) {
    s.box({-.92f, .92f}, {-.08f, .08f}, {-.62f, .62f}, violet, .02f);
    // The body ends at .92. Two tabs at each end go on to 1.1 and leave the heights from -.2 to .2
    // free, which makes the notch. For the left end the extents run from -.9 to -1.1, so they
    // reach box in descending order.
    for (const float end : {-1.f, 1.f}) {
        for (const float side : {-1.f, 1.f})
            s.box({end * .9f, end * 1.1f}, {-.08f, .08f}, {side * .2f, side * .62f}, violet, .02f);
    }
    s.box({-.74f, .74f}, {-.1f, -.07f}, {-.46f, .46f}, lilac, .01f);
    star(s, {0, -.1f, -.02f}, .4f, .09f, white);
}

// A chip on its board, with bent legs, a heat spreader, and a dot that marks the first leg.
void circuit(Solid& s) {
    s.box({-.9f, .9f}, {-.08f, .12f}, {-.9f, .9f}, board, .05f);
    for (int i = 0; i < 7; ++i) {
        // Seven legs at steps of .23 lie between -.69 and .69, centred on the chip's side.
        const float at = i * .23f - .69f;
        for (const float end : {-1.f, 1.f}) {
            const Solid::Extent leg{at - .045f, at + .045f}, out{end * .88f, end * 1.05f},
                tip{end * 1.01f, end * 1.07f};
            // Each leg is a flat piece and a tip bent back towards the board. The first pair of
            // boxes makes the legs above and below the chip; the second pair swaps x and z for
            // those on the left and right.
            s.box(leg, {-.02f, .03f}, out, paleGold, .01f);
            s.box(leg, {-.02f, .2f}, tip, gold, .01f);
            s.box(out, {-.02f, .03f}, leg, paleGold, .01f);
            s.box(tip, {-.02f, .2f}, leg, gold, .01f);
        }
    }
    s.box({-.74f, .74f}, {-.2f, -.06f}, {-.74f, .74f}, chip, .05f);
    s.box({-.62f, .62f}, {-.26f, -.18f}, {-.62f, .62f}, slate, .05f);
    // This face lies just .002 in front of the heat spreader, enough to keep the two surfaces from
    // coinciding. The entry for "board" in Goods puts its icon at .26, so that number has to
    // follow if the chip gets thicker.
    s.box({-.55f, .55f}, {-.262f, -.2f}, {-.55f, .55f}, chip, .01f);
    s.turn({{-.22, .045}, {-.18, .05}}, {-.67f, 0, -.67f}, 1, paleGold, 8);
}

// A medallion: the background for the icon of a good that has no model of its own.
void medallion(Solid& s) {
    s.turn({{-.1f, .9f}, {-.2f, .93f}, {-.2f, 1.02f}, {-.12f, 1.1f}, {.14f, 1.1f}, {.22f, 1}}, vec3(0), 1,
           gold, 40);
    s.turn({{-.12f, .9f}, {-.06f, .9f}}, vec3(0), 1, enamel, 40);
}

// An armour plate. Its metal shows which tank it is for.
void plate(Solid& s) {
    s.slab({{-1.08, -.86}, {.56, -.86}, {1.08, -.1}, {1.08, .86}, {-.56, .86}, {-1.08, .1}}, {-.12f, .14f},
           gold, .07f);
    for (const float z : {-.3f, .18f}) {
        const auto half = [&](float side) {
            // Half of a chevron that points up: its edges fall by .36 from the middle to x = .56.
            // A negative side mirrors it, which also reverses the sense in which the corners run,
            // so the next line turns the list round again.
            Solid::Side stripe{{0, z + .34f}, {0, z + .06f}, {.56f * side, z - .3f}, {.56f * side, z - .02f}};
            if (side < 0) std::reverse(stripe.begin(), stripe.end());
            s.slab(stripe, {-.2f, -.1f}, bronze, .03f);
        };
        half(1), half(-1);
    }
    for (const vec2 at :
         {vec2(-.8f, .22f), {-.46f, .66f}, {.86f, .64f}, {.8f, -.22f}, {.46f, -.66f}, {-.86f, -.64f}})
        s.turn({{-.2f, 0}, {-.2f, .06f}, {-.1f, .09f}}, {at.x, 0, at.y}, 1, steel, 8);
}
// A tin of paint that has run over the rim.
void tin(Solid& s) {
    s.turn({{-.92f, .74f}, {-.86f, .78f}, {.62f, .78f}, {.66f, .84f}, {.74f, .84f}, {.76f, .74f}}, vec3(0), 2,
           khaki, 28);
    s.turn({{.74f, .78f}, {.79f, .74f}, {.79f, 0}}, vec3(0), 2, magenta, 28);
    for (const auto& [yaw, low] :
         {std::pair(-1.f, .2f), {-.62f, -.16f}, {-.2f, .34f}, {.2f, .02f}, {.9f, .3f}}) {
        // A run of paint is built at the front of the tin, from the rim down to `low`, and then
        // turned about the tin's axis by `yaw`. It reaches from -.7 to -.89, so it is rooted in
        // the wall, whose radius is .78, and stands out by .11.
        Solid drop;
        drop.box({-.12f, .12f}, {-.89f, -.7f}, {low, .79f}, magenta, .06f);
        s.put(drop, vec3(0), yaw);
    }
}

void blankWatch(Solid& s) {  // without hands, for callers that add their own dial
    // The case is centred at z = -.18, which puts its upper edge at .92 and leaves room for the
    // button up to 1.3. A dial added by a caller has to use the same centre.
    s.turn({{-.14, .9}, {-.2, .93}, {-.16, 1.06}, {.1, 1.1}, {.2, 1}}, {0, 0, -.18f}, 1, khaki, 60);
    s.turn({{-.15, .89}, {-.1, .89}}, {0, 0, -.18f}, 1, night, 60);
    s.turn({{.86, .12}, {1.08, .12}}, vec3(0), 2, khaki, 16);
    s.turn({{1.06, .2}, {1.1, .25}, {1.26, .25}, {1.3, .2}}, vec3(0), 2, steel, 16);
}
void stopwatch(Solid& s) {
    blankWatch(s);
    // The two hands overlap at the centre of the dial, z = -.18. One points up and the other to
    // the right.
    s.box({-.07f, .07f}, {-.2f, -.14f}, {-.25f, .42f}, white, 0);
    s.box({-.07f, .46f}, {-.2f, -.14f}, {-.25f, -.11f}, white, 0);
}

// A flat bar that follows a line, with bevelled edges. `half` is half its width.
void bend(Solid& s, const std::vector<vec2>& line, float half, float deep, const Paint& paint) {
    std::vector<std::vector<vec3>> rings;
    for (size_t i = 0; i < line.size(); ++i) {
        // The direction at a point is taken from its two neighbours, or from the one neighbour at
        // either end of the line. The line needs at least two points, and these neighbours must
        // differ, since a zero vector cannot be normalised.
        const vec2 way = glm::normalize(line[std::min(i + 1, line.size() - 1)] - line[i ? i - 1 : 0]),
                   out(-way.y, way.x);
        std::vector<vec3>& ring = rings.emplace_back();
        constexpr float Cut = .06f;
        // The cross-section is an octagon, a rectangle with its corners cut by .06. With a `half`
        // of .21 and a `deep` of .2, its corners are at (.21, .14) and (.15, .2) and their mirror
        // images. `corner.x` runs across the line and `corner.y` in depth.
        for (const vec2 corner : {vec2(-half, Cut - deep),
                                  {Cut - half, -deep},
                                  {half - Cut, -deep},
                                  {half, Cut - deep},
                                  {half, deep - Cut},
                                  {half - Cut, deep},
                                  {Cut - half, deep},
                                  {-half, deep - Cut}}) {
            const vec2 at = line[i] + out * corner.x;
            ring.emplace_back(at.x, corner.y, at.y);
        }
    }
    s.loft(rings, paint);
}
std::vector<vec2> arc(vec2 middle, float radius, float from, float to, int steps) {  // angles in degrees
    std::vector<vec2> line;
    // Both ends are included, so there is one point more than there are steps. `steps` must not be
    // 0, because it is a divisor.
    for (int i = 0; i <= steps; ++i) {
        const float turn = glm::radians(glm::mix(from, to, float(i) / steps));
        line.push_back(middle + radius * vec2(std::cos(turn), std::sin(turn)));
    }
    return line;
}

// A spanner with an open jaw and a ring, and a stopwatch in front of it, for goods that save time.
void wrench(Solid& s) {
    Solid one;
    // The arc runs from 124 round to 416 degrees, which is 56. That leaves a gap of 68 degrees
    // about the vertical, the open jaw.
    bend(one, arc({0, .98f}, .43f, 124, 416, 18), .21f, .2f, gold);
    one.slab({{-.3, -1}, {.3, -1}, {.25, -.4}, {.3, .62}, {-.3, .62}, {-.25, -.4}}, {-.14f, .14f}, gold,
             .06f);
    one.slab({{-.12, -.8}, {.12, -.8}, {.14, .4}, {-.14, .4}}, {-.16f, .1f}, bronze, .015f);
    // A full circle that starts and ends at the top, z = -1.2 + .33 = -.87. The handle reaches
    // down to -1 and covers the place where the ends meet.
    bend(one, arc({0, -1.2f}, .33f, 90, 450, 18), .17f, .2f, gold);
    s.put(one, {-.14f, 0, .14f}, 0, .84f, .7853982f);

    Solid watch;
    stopwatch(watch);
    // Turned by 45 degrees to the left, the spanner has its ring at the lower right. The watch
    // covers that corner, so its offset in y has to keep it in front of the ring.
    s.put(watch, {.68f, -.5f, -.6f}, 0, .56f);
}

// A coin with a star in a ring of pearls.
void coin(Solid& s) {
    s.turn({{-.12, .88}, {-.2, .92}, {-.2, 1.04}, {-.14, 1.1}, {.14, 1.1}, {.2, 1.04}}, vec3(0), 1, gold, 44);
    s.turn({{-.125, .9}, {-.08, .9}}, vec3(0), 1, bronze, 44);
    // 23 steps to 345 degrees give 24 pearls that are 15 degrees apart. Going on to 360 would put
    // a second pearl on the first.
    for (const vec2 at : arc(vec2(0), .8f, 0, 345, 23))
        s.turn({{-.18, .015}, {-.165, .04}, {-.1, .05}}, {at.x, 0, at.y}, 1, paleGold, 8);
    // The paint `struck` is not one of those that painted() replaces, so the star keeps its colour
    // whatever the metal of the coin.
    star(s, {0, -.11f, -.02f}, .72f, .22f, struck);
}

// The medal for the first three of a ranking, on its ribbon. The place number is drawn over it.
void placeMedal(Solid& s) {
    // The bands cross below, so they need different depths: the red one takes -.02 to .06 and the
    // darker one lies directly in front of it. The disc at y = -.33 then covers their lower ends.
    s.slab({{-1.02, 1.9}, {-.42, 1.9}, {.12, .5}, {-.44, .5}}, {-.02f, .06f}, red, .01f);
    s.slab({{1.02, 1.9}, {.42, 1.9}, {-.12, .5}, {.44, .5}}, {-.1f, -.02f}, wine, .01f);
    const vec3 at(0, 0, -.33f);
    s.turn({{-.14, .9}, {-.2, .93}, {-.2, 1.03}, {-.14, 1.1}, {.1, 1.1}, {.16, 1}}, at, 1, gold, 44);
    s.turn({{-.15, .91}, {-.1, .91}}, at, 1, bronze, 44);
    s.turn({{-.16, .78}, {-.12, .8}}, at, 1, gold, 44);
}

// The podium for the first three, whose numbers are drawn over it.
void podium(Solid& s) {
    // The tuple holds addresses of the paints rather than copies, which preserves their identity
    // for painted(). The middle block is the highest, then the left one, then the right one.
    for (const auto& [x, top, metal] :
         {std::tuple(-1.96f, -.5f, &steel), {0.f, .7f, &gold}, {1.96f, -1.1f, &bronze}}) {
        s.box({x - .94f, x + .94f}, {-.8f, .8f}, {-2.6f, top}, iron, .04f);
        s.box({x - .98f, x + .98f}, {-.86f, .86f}, {top, top + .16f}, *metal, .04f);
        s.box({x - .98f, x + .98f}, {-.86f, .86f}, {-2.7f, -2.5f}, *metal, .04f);
    }
}

void goblet(Solid& s) {
    s.turn({{-1.1, .52}, {-.86, .52}, {-.84, .46}}, vec3(0), 2, night, 28);
    // The profile climbs the outside from the foot to the lip at 1.02. Its last two points go back
    // down with a smaller radius and form the inside of the bowl.
    s.turn({{-.85, .38},
            {-.78, .36},
            {-.7, .2},
            {-.6, .12},
            {-.48, .1},
            {-.42, .18},
            {-.36, .18},
            {-.3, .14},
            {-.22, .28},
            {-.08, .48},
            {.1, .63},
            {.34, .72},
            {.64, .76},
            {.9, .81},
            {.98, .87},
            {1.02, .83},
            {.98, .75},
            {.4, .62}},
           vec3(0), 2, gold, 28);
}
void cup(Solid& s) {
    goblet(s);
    for (const float side : {-1.f, 1.f}) {
        // The line of a handle starts at the bowl below the rim and returns to it further down.
        // Multiplying x by `side` gives the left handle from the same points.
        std::vector<vec2> line;
        for (const vec2 at : {vec2(.74f, .74f),
                              {.92f, .8f},
                              {1.08f, .77f},
                              {1.17f, .66f},
                              {1.17f, .5f},
                              {1.08f, .32f},
                              {.92f, .18f},
                              {.76f, .1f},
                              {.56f, .08f}})
            line.emplace_back(side * at.x, at.y);
        bend(s, line, .05f, .075f, paleGold);
    }
}
void diamondCup(Solid& s) {
    Solid jewel;
    cutJewel(jewel);
    s.put(jewel, {0, 0, .42f}, 0, .92f);
    s.turn({{-1.1, .52}, {-.86, .52}, {-.84, .46}}, vec3(0), 2, night, 16);
    s.turn({{-.85, .36}, {-.76, .34}, {-.6, .13}, {-.46, .12}, {-.3, .3}, {-.24, .26}}, vec3(0), 2, gold, 16);
}
void tankCup(Solid& s) {
    Solid low;
    cup(low);
    // The smaller cup has its rim at .76 * 1.02 - .28, or about .5, just below the underside of
    // the turret at .52.
    s.put(low, {0, 0, -.28f}, 0, .76f);
    s.slab({{-.66, .52}, {.66, .52}, {.74, .66}, {.6, .8}, {-.6, .8}, {-.74, .66}}, {-.3f, .3f}, paleGold,
           .04f);
    s.slab({{-.3, .8}, {.3, .8}, {.22, 1.02}, {-.24, 1.02}}, {-.24f, .24f}, gold, .03f);
    s.turn({{.2, .05}, {.92, .045}}, {0, 0, .92f}, 0, gold, 8);
}

void medal(Solid& s) {
    s.slab({{-.62, 1.2}, {-.06, 1.2}, {.22, .3}, {-.2, .2}}, {.0f, .08f}, red, .01f);
    s.slab({{.62, 1.2}, {.06, 1.2}, {-.22, .3}, {.2, .2}}, {-.08f, .0f}, wine, .01f);
    s.turn({{-.16, .56}, {-.2, .62}, {-.16, .74}, {.06, .78}, {.12, .7}}, {0, 0, -.32f}, 1, gold, 24);
    s.turn({{-.17, .55}, {-.1, .55}}, {0, 0, -.32f}, 1, night, 24);
    star(s, {0, -.14f, -.34f}, .48f, .12f, paleGold);
}

// A star without a background, with a darker rim.
void freeStar(Solid& s) {
    // The middle of the bronze star reaches y = .1 - .12 = -.02, the plane in which the outline of
    // the gold star lies. The gold one thus stays in front, and the larger bronze one shows only
    // around it.
    star(s, {0, .1f, -.06f}, 1.24f, .12f, bronze);
    star(s, {0, -.02f, -.06f}, 1.08f, .42f, gold);
}

void bolt(Solid& s) {
    s.slab({{-.5, -.06}, {.02, 1.14}, {.56, 1.14}, {.14, .18}}, {-.2f, .2f}, gold, .07f);
    // The two halves overlap in the middle. This one is shifted by .02 towards the viewer, so
    // their faces do not coincide there.
    s.slab({{.58, .22}, {-.14, .22}, {-.16, -.1}, {-.26, -1.2}}, {-.22f, .18f}, gold, .07f);
}

// A rocket on its way up, to the right.
void rocket(Solid& s) {
    Solid one;
    one.turn({{-.72, .2}, {-.62, .3}, {-.1, .39}, {.3, .37}, {.5, .32}}, vec3(0), 2, white, 18);
    one.turn({{.5, .33}, {.56, .32}, {.84, .2}, {1.08, .04}}, vec3(0), 2, red, 18);
    one.turn({{-.36, .4}, {-.26, .42}, {-.2, .4}}, vec3(0), 2, red, 18);
    one.turn({{-.88, .26}, {-.7, .18}}, vec3(0), 2, steel, 14);
    one.turn({{-1.5, .01}, {-1.14, .14}, {-.88, .2}}, vec3(0), 2, flame, 12);
    // The bright core is narrower than the flame around it, so it is moved by .14 towards the
    // viewer to be visible.
    one.turn({{-1.24, .01}, {-1.06, .1}, {-.86, .24}}, {0, -.14f, 0}, 2, core, 10);
    one.turn({{-.46, .12}, {-.4, .17}, {-.3, .17}}, {0, 0, .12f}, 1, steel, 16);
    one.turn({{-.48, .11}, {-.4, .11}}, {0, 0, .12f}, 1, glass, 16);
    Solid fin;
    fin.slab({{.26, -.08}, {.74, -.6}, {.74, -.92}, {.26, -.66}}, {-.05f, .05f}, red, .02f);
    // Turned about the rocket's axis, the fin stands to the right, to the left and, at -1.3,
    // almost straight towards the viewer.
    for (const float turn : {0.f, 3.1415927f, -1.3f}) one.put(fin, vec3(0), turn);
    // The rocket is built upright, and the negative angle leans it to the right.
    s.put(one, {.02f, 0, .1f}, 0, .94f, -.62f);
}

// Binoculars whose lenses face the viewer.
void binoculars(Solid& s) {
    for (const float x : {-.5f, .5f}) {
        const vec3 at(x, 0, 0);
        s.turn({{-.9, .4}, {-.94, .44}, {-.88, .48}, {-.62, .48}, {-.56, .44}}, at, 1, rubber, 20);
        s.turn({{-.6, .43}, {-.3, .42}, {.3, .3}, {.6, .28}}, at, 1, olive, 20);
        s.turn({{.56, .27}, {.6, .31}, {.92, .31}, {.96, .27}}, at, 1, rubber, 16);
        // The three discs of a lens end at -.915, -.925 and -.94, each smaller and further
        // forward. The offsets to the lower right and the upper left leave a lighter rim and a
        // highlight off the centre.
        s.turn({{-.915, .37}, {-.8, .37}}, at, 1, glass, 20);
        s.turn({{-.925, .3}, {-.8, .3}}, at + vec3(.02f, 0, -.03f), 1, deepGlass, 20);
        s.turn({{-.94, .07}, {-.8, .07}}, at + vec3(-.13f, 0, .15f), 1, glint, 10);
        s.turn({{-.32, .435}, {-.24, .42}}, at, 1, khaki, 20);
    }
    s.box({-.36f, .36f}, {-.3f, .36f}, {.06f, .24f}, darkOlive, .05f);
    s.turn({{-.2, .12}, {-.16, .15}, {.16, .15}, {.2, .12}}, {0, 0, .26f}, 1, steel, 12);
}

// A crown with five points, pearls and a velvet cap.
void crown(Solid& s) {
    constexpr int Steps = 20;
    const auto at = [](int i, float radius, float z) {
        // Subtracting a quarter turn puts index 0 near the front. The added half step moves the
        // corners by 9 degrees, and negative indices continue to the left.
        const float turn = 6.2831853f * (float(i) + .5f) / Steps - 1.5707963f;
        return vec3(radius * std::cos(turn), radius * std::sin(turn), z);
    };
    const auto top = [](int i) {
        // The heights repeat every four steps: a point, a slope, a valley and a slope. Twenty
        // steps therefore give five points, and Steps has to stay a multiple of four for the band
        // to close. Adding 4 keeps the index valid for a negative `i`.
        constexpr float Heights[]{.74f, .2f, .02f, .2f};
        return Heights[(i % 4 + 4) % 4];
    };
    for (int i = 0; i < Steps; ++i) {
        // The crown widens with its height: a point at .74 has the radius .86 + .2 * .74 = 1.008,
        // a valley at .02 just .864.
        const float a = top(i), b = top(i + 1), ra = .86f + .2f * a, rb = .86f + .2f * b;
        s.face({at(i, .86f, -.4f), at(i + 1, .86f, -.4f), at(i + 1, rb, b), at(i, ra, a)}, gold);
        // The inner wall is .06 further in, and its corners run the other way round because it
        // faces the axis.
        s.face({at(i + 1, .8f, -.4f), at(i, .8f, -.4f), at(i, ra - .06f, a), at(i + 1, rb - .06f, b)},
               bronze);
        if (i % 4) continue;
        Solid pearl;
        pearl.turn({{-.12, .05}, {-.06, .12}, {.06, .12}, {.12, .05}}, vec3(0), 2, paleGold, 10);
        s.put(pearl, at(i, ra, a + .02f));
    }
    s.turn({{-.66, .84}, {-.62, .92}, {-.42, .92}, {-.38, .86}}, vec3(0), 2, paleGold, 30);
    s.turn({{-.4, .78}, {-.06, .74}, {.2, .5}, {.28, .1}}, vec3(0), 2, velvet, 20);
    // Jewels are set on the front half only, from index -4 to 4. Those whose index is divisible by
    // 4 lie below a point of the crown and are larger.
    for (const int i : {-4, -2, 0, 2, 4}) {
        Solid jewel;
        cutJewel(jewel);
        // Read from the last factor to the first, the jewel is scaled, turned so that its top
        // faces the viewer, and moved onto the lower band. It is not turned along the band, so the
        // outer jewels face forward too.
        s.put(jewel,
              glm::scale(glm::rotate(glm::translate(mat4(1), at(i, .91f, -.5f)), 1.5707963f, vec3(1, 0, 0)),
                         vec3(i % 4 ? .08f : .11f)));
    }
}

// A calendar whose top sheet is ticked off.
void calendar(Solid& s) {
    s.box({-.86f, .86f}, {-.1f, .16f}, {-.96f, .8f}, seam, .03f);
    s.box({-.8f, .8f}, {-.2f, 0}, {-.9f, .4f}, sheet, .02f);
    s.box({-.86f, .86f}, {-.24f, 0}, {.36f, .84f}, red, .05f);
    for (const float x : {-.46f, .46f}) {
        s.turn({{.6, .09}, {.66, .11}, {1.0, .11}, {1.06, .07}}, {x, -.24f, 0}, 2, steel, 12);
    }
    // The short and the long stroke of the tick overlap at its lower corner. Their fronts differ
    // by .02, as coinciding faces would compete there.
    s.slab({{-.5, -.24}, {-.34, -.06}, {-.02, -.44}, {-.12, -.66}}, {-.34f, -.2f}, leaf, .04f);
    s.slab({{-.12, -.66}, {-.16, -.4}, {.44, .2}, {.6, .04}}, {-.36f, -.2f}, leaf, .04f);
}

// The card that gives the player goods every day: striped, with a calendar and two lines.
void supplyCard(Solid& s) {
    s.box({-1.5f, 1.5f}, {-.08f, .06f}, {-.94f, .94f}, olive, 0);
    for (const float side : {-1.f, 1.f}) {
        s.box({side * 1.47f, side * 1.56f}, {-.12f, .08f}, {-1, 1}, darkOlive, .03f);
        s.box({-1.5f, 1.5f}, {-.12f, .08f}, {side * .91f, side}, darkOlive, .03f);
    }
    s.box({-1.57f, 1.57f}, {-.13f, .09f}, {.3f, .66f}, gold, .03f);
    // A pair holds the right end of a line and its height. Both lines start at -.26, clear of the
    // calendar, whose right edge is at -.88 + .5 * .86 = -.45.
    for (const vec2 line : {vec2(1.24f, -.14f), vec2(.74f, -.5f)})
        s.box({-.26f, line.x}, {-.14f, -.08f}, {line.y - .08f, line.y + .08f}, khaki, .025f);
    Solid month;
    calendar(month);
    s.put(month, {-.88f, -.12f, -.3f}, 0, .5f);
}

// A leather glove with the thumb up.
void thumb(Solid& s) {
    s.turn({{-1, .4}, {-.96, .46}, {-.56, .44}, {-.5, .38}}, {0, 0, -.34f}, 0, olive, 14);
    s.box({-.84f, -.66f}, {-.52f, -.4f}, {-.44f, -.24f}, gold, .04f);
    s.box({-.6f, .36f}, {-.28f, .3f}, {-.84f, .2f}, leather, .16f);
    Solid up;
    up.turn({{-.3, .24}, {.1, .28}, {.45, .24}, {.74, .25}, {.9, .18}, {.97, .06}}, vec3(0), 2, leather, 12);
    s.put(up, {-.14f, 0, .1f}, 0, 1, .12f);
    for (int i = 0; i < 4; ++i) {
        // The fingers are counted from the top. The first and the last are shorter than the two
        // between them, and a spacing of .27 with a radius of up to .175 makes neighbours touch.
        const float end = i == 0 ? .62f : i == 3 ? .54f : .68f;
        s.turn({{-.06, .06}, {0, .13}, {end - .18f, .175f}, {end - .05f, .14f}, {end, .05}},
               {.06f, -.2f, .08f - .27f * i}, 0, leather, 12);
    }
}

void flag(Solid& s) {
    s.turn({{-1.24, .05}, {1.16, .05}}, {-.78f, 0, 0}, 2, steel, 10);
    s.turn({{1.14, .04}, {1.2, .1}, {1.28, .1}, {1.34, .03}}, {-.78f, 0, 0}, 2, gold, 10);
    // The depth and the sag depend on the column alone. Neighbouring cells compute the same values
    // for a common corner, so the cloth has no gaps.
    const auto wave = [](int i) { return -.14f * std::sin(i * .9f); };
    const auto drop = [](int i) { return -.05f * std::sin(i * .9f + .6f); };
    for (int i = 0; i < 6; ++i) {
        for (int row = 0; row < 4; ++row) {
            const float a = -.74f + .3f * i, b = a + .3f, high = 1.08f - .3f * row;
            s.face({{a, wave(i), high - .3f + drop(i)},
                    {b, wave(i + 1), high - .3f + drop(i + 1)},
                    {b, wave(i + 1), high + drop(i + 1)},
                    {a, wave(i), high + drop(i)}},
                   (i + row) % 2 ? leaf : white);
        }
    }
}

void globe(Solid& s) {
    Solid::Side round;
    // The steps are a sixteenth of a half circle. The poles at 0 and 16 are left out, so no ring
    // has the radius 0. The centre at z = .24 is repeated in painted(), which draws the continents
    // around it.
    for (int i = 1; i < 16; ++i) round.push_back({-.8f * std::cos(i * .19635f), .8f * std::sin(i * .19635f)});
    s.turn(round, {0, 0, .24f}, 2, sea, 26);
    s.turn({{-1.1, .52}, {-1, .52}, {-.96, .4}, {-.84, .12}, {-.6, .1}}, vec3(0), 2, gold, 18);
    bend(s, arc({0, .24f}, .96f, 109, 286, 20), .06f, .08f, gold);  // the arm that holds the globe
}

void roller(Solid& s) {
    Solid one;
    one.turn({{-.78, .26}, {-.74, .31}, {.74, .31}, {.78, .26}}, {0, 0, .7f}, 0, gold, 16);
    // Four overlapping boxes form the wire. It leaves the roller at the right, runs down and back
    // to the middle, and ends in the handle.
    one.box({.78f, .94f}, {-.05f, .05f}, {.66f, .76f}, steel, .02f);
    one.box({.86f, .94f}, {-.05f, .05f}, {.14f, .76f}, steel, .02f);
    one.box({-.04f, .94f}, {-.05f, .05f}, {.14f, .22f}, steel, .02f);
    one.box({-.04f, .04f}, {-.05f, .05f}, {-.3f, .22f}, steel, .02f);
    one.turn({{-1.16, .1}, {-1.1, .14}, {-.4, .11}, {-.26, .13}}, vec3(0), 2, wood, 12);
    s.put(one, {0, 0, 0}, 0, .94f, .3f);
}

// A tank's road wheel, with its tyre and bolts.
void wheel(Solid& s) {
    s.turn({{-.1, .72}, {-.34, .76}, {-.36, .98}, {-.28, 1.06}, {.28, 1.06}, {.36, .98}}, vec3(0), 1, rubber,
           32);
    s.turn({{-.18, .58}, {-.36, .64}, {-.38, .76}, {.2, .78}}, vec3(0), 1, khaki, 32);
    s.turn({{-.44, .16}, {-.38, .24}, {-.16, .32}}, vec3(0), 1, steel, 16);
    for (int i = 0; i < 8; ++i) {
        const float turn = i * .7853982f;
        s.turn({{-.28, .05}, {-.16, .06}}, {.45f * std::cos(turn), 0, .45f * std::sin(turn)}, 1, darkOlive,
               6);
    }
}

// Brass shells, with a red ring below the tip.
void shells(Solid& s) {
    Solid one;
    one.turn({{-1.1, .34}, {-1.04, .37}, {-.98, .31}, {-.92, .34}, {.16, .33}, {.24, .27}}, vec3(0), 2, gold,
             20);
    one.turn({{.2, .27}, {.34, .28}, {.38, .275}}, vec3(0), 2, bronze, 20);
    one.turn({{.36, .27}, {.5, .25}}, vec3(0), 2, red, 20);
    one.turn({{.48, .25}, {.7, .19}, {.92, .1}, {1.04, .03}}, vec3(0), 2, iron, 20);
    // The same shell is used three times. The middle one stands in front, and the outer ones are a
    // little smaller, set back and leaning towards it.
    s.put(one, {-.5f, .3f, .04f}, 0, .92f, -.16f);
    s.put(one, {.1f, -.2f, 0}, 0, 1);
    s.put(one, {.66f, .3f, -.04f}, 0, .92f, .16f);
}

void littleTank(Solid& s) {
    for (const float y : {-.5f, .5f}) {
        s.slab({{-.96, -.3}, {-.8, -.56}, {.78, -.56}, {.98, -.3}, {.86, -.08}, {-.9, -.08}},
               {y - .15f, y + .15f}, rubber, .04f);
        // The wheels are .36 thick and the track .3, so they stand out by .03 on both sides.
        for (const float x : {-.56f, -.18f, .2f, .58f})
            s.turn({{-.18, .1}, {-.15, .17}, {.15, .17}, {.18, .1}}, {x, y, -.34f}, 1, khaki, 12);
    }
    s.slab({{-.98, -.12}, {.8, -.12}, {1.08, .04}, {.66, .2}, {-.94, .2}}, {-.62f, .62f}, olive, .06f);
    s.slab({{-.5, .18}, {.36, .18}, {.44, .34}, {.16, .56}, {-.42, .56}}, {-.38f, .38f}, olive, .07f);
    s.turn({{.3, .07}, {1.2, .06}, {1.22, .1}, {1.42, .1}}, {0, 0, .38f}, 0, darkOlive, 10);
    s.turn({{.5, .16}, {.64, .16}}, {-.2f, .08f, 0}, 2, khaki, 12);
}

// An open crate, to be filled with goods.
constexpr float Wide = 1.36f, Deep = .72f, High = 1.12f, Thick = .08f;
void crate(Solid& s) {
    // The crate stands on z = 0 and is centred in x and y, so goods put into it rest at .08, the
    // top of its floor.
    s.box({-Wide, Wide}, {-Deep, Deep}, {0, .08f}, night, 0);
    s.box({-Wide, Wide}, {Deep - Thick, Deep}, {0, High}, olive, 0);
    s.box({-Wide, Thick - Wide}, {-Deep, Deep}, {0, High}, olive, 0);
    // The lid is built upright with its hinge at the origin, because the rotation below turns
    // about the origin. Then it is moved to the upper edge of the back wall. The angle of -.22
    // leans it backwards.
    Solid lid;  // open, turned about its hinge
    lid.box({-Wide - .04f, Wide + .04f}, {0, .18f}, {0, 1.24f}, olive, .03f);
    lid.box({-Wide + .12f, Wide - .12f}, {-.02f, .04f}, {.12f, 1.12f}, darkOlive, 0);
    for (const float x : {-.84f, .84f})
        lid.box({x - .14f, x + .14f}, {-.04f, .2f}, {-.02f, 1.28f}, khaki, .02f);
    s.put(lid, glm::rotate(glm::translate(mat4(1), vec3(0, Deep, High)), -.22f, vec3(1, 0, 0)));
    s.box({-Wide, Wide}, {-Deep, Thick - Deep}, {0, High}, olive, .03f);
    s.box({Wide - Thick, Wide}, {-Deep, Deep}, {0, High}, olive, .03f);
    for (const float z : {0.f, High - .16f}) {
        s.box({-Wide - .04f, Wide + .04f}, {-Deep - .04f, -Deep}, {z, z + .16f}, darkOlive, .016f);
        s.box({Wide, Wide + .04f}, {-Deep - .04f, Deep}, {z, z + .16f}, darkOlive, .016f);
    }
    for (const float x : {-.84f, .84f}) {
        s.box({x - .14f, x + .14f}, {-Deep - .07f, -Deep}, {0, High + .02f}, khaki, .02f);
        s.box({x - .1f, x + .1f}, {-Deep - .14f, -Deep}, {High - .28f, High - .04f}, steel, .03f);
    }
    s.box({Wide, Wide + .1f}, {-.26f, .26f}, {.52f, .62f}, steel, .02f);
    star(s, {0, -Deep - .04f, High / 2 - .04f}, .34f, .08f, khaki);
}

// The metals of the emblem above a battle's result, which has wings, a shield, and a ribbon for a word such
// as "Victory".
struct Metals {
    // The members are references, so they keep the identity of the paints that painted() looks
    // for. The paints have to outlive the finished solid's painting, which those at the top do.
    const Paint &bright, &dark, &ribbon, &fold;
    bool broken = false;  // the right wing is torn off
};
// Converts the corners of a shape from a picture of 280 x 200 layout units to the model's coordinates.
Solid::Side placed(Solid::Side side, bool mirrored = false) {
    // The centre of the picture, (140, 100), becomes the origin, and y is flipped. The corner (8,
    // 22) becomes (-3.3, 1.95), or (3.3, 1.95) if mirrored.
    for (vec2& p : side) p = {(p.x - 140) / (mirrored ? -40.f : 40.f), (100 - p.y) / 40};
    // Mirroring reverses the sense in which the corners run, and this restores it.
    if (mirrored) std::reverse(side.begin(), side.end());
    return side;
}
// Adds `pairs` pairs of feathers, from the uppermost down.
void wings(Solid& s, const Metals& metals, int pairs) {
    for (const bool mirrored : {false, true}) {
        // The depths passed below grow from -.1 to .1, so an upper feather overlaps the one
        // beneath it. The inner ends reach x = 100, which lies behind the shield in an emblem.
        const auto feather = [&](Solid::Side side, float depth, const Paint& paint) {
            s.slab(placed(std::move(side), mirrored), {depth, depth + .3f}, paint, .1f);
        };
        if (metals.broken && mirrored) {  // torn off, with one feather hanging by a bolt
            feather({{100, 40}, {60, 32}, {69, 41}, {55, 47}, {66, 58}, {100, 66}}, -.1f, metals.bright);
            feather({{100, 60}, {72, 56}, {78, 64}, {64, 69}, {74, 80}, {100, 86}}, 0, metals.dark);
            feather({{62, 48}, {24, 82}, {32, 92}, {44, 92}, {74, 62}}, -.24f, metals.bright);
        } else {
            if (pairs > 0) feather({{100, 40}, {8, 22}, {24, 50}, {100, 66}}, -.1f, metals.bright);
            if (pairs > 1) feather({{100, 60}, {24, 49}, {42, 74}, {100, 86}}, 0, metals.dark);
        }
        // This stands outside the branches above, so a broken wing keeps its lowest feather.
        if (pairs > 2) feather({{100, 80}, {42, 73}, {60, 98}, {100, 106}}, .1f, metals.bright);
    }
}
// Adds the emblem. It is wider than tall, which leaves room for the player's tank below it. `higher` and
// `wider` enlarge its shield, which makes room for a number above the ribbon.
void emblem(Solid& s, const Metals& metals, float higher = 0, float wider = 0) {
    Solid spread;
    wings(spread, metals, 3);
    s.put(spread, {0, 0, .3f}, 0, 1.04f);
    const auto plate = [&](float rim, Solid::Extent depth, const Paint& paint, float cut) {
        // The right side follows from the left, which keeps the plate symmetrical about 140.
        // Without enlargement, a rim of 0 gives a plate from 86 to 194 with its top at 2; a rim of
        // 12 gives 96.8 to 183.2 and 14. The smaller plate lies further forward, which leaves the
        // larger one as a frame.
        const float top = 2 + rim - higher, left = 86 - wider + .9f * rim, right = 280 - left;
        s.slab(
            placed(
                {{140, top}, {right, top + 19}, {right, 78}, {140, 122 - rim}, {left, 78}, {left, top + 19}}),
            depth, paint, cut);
    };
    plate(0, {-.3f, .2f}, metals.bright, .14f);
    plate(12, {-.4f, 0}, enamel, .1f);
    for (const bool mirrored : {false, true}) {
        // The ends of the ribbon lie behind its middle part. A fold joins each end to the middle part.
        s.slab(placed({{6, 88}, {66, 88}, {66, 111}, {22, 111}}, mirrored), {-.3f, -.24f}, metals.fold, .01f);
        s.slab(placed({{22, 111}, {66, 111}, {66, 134}, {6, 134}}, mirrored), {-.3f, -.24f}, metals.fold,
               .01f);
        s.slab(placed({{36, 122}, {66, 122}, {66, 134}}, mirrored), {-.34f, -.3f}, night, 0);
    }
    // The ribbon itself, in soft waves, with a hem above and below.
    const auto wave = [](int i) { return -.62f - .11f * std::cos(i * .7853982f); };
    for (int i = 0; i < 16; ++i) {
        // Sixteen strips of 13 layout units reach from 36 to 244, or from -2.6 to 2.6 in the
        // model. The width of .325 is 13 / 40 and has to change with it.
        const float a = (36 + 13 * i - 140) / 40.f, b = a + .325f;
        const auto strip = [&](float low, float high, const Paint& paint) {
            s.face({{a, wave(i), low}, {b, wave(i + 1), low}, {b, wave(i + 1), high}, {a, wave(i), high}},
                   paint);
        };
        strip(-.62f, -.55f, metals.fold);
        strip(-.55f, .55f, metals.ribbon);
        strip(.55f, .62f, metals.fold);
    }
}
constexpr float AboveRibbon = 1.24f;  // height of the centre of the shield's visible part
void victory(Solid& s) {
    emblem(s, {gold, bronze, pitch, gold});
    Solid prize;
    cup(prize);
    // The star is added to the cup before the cup is placed, so it is shrunk and moved along with
    // it.
    star(prize, {0, -.74f, .5f}, .3f, .08f, white);
    s.put(prize, {0, -.8f, AboveRibbon + .04f}, 0, .54f);
}
void draw(Solid& s) {
    emblem(s, {pewter, slate, dusk, pewter});
    // Two bars, one above and one below the centre of the shield, form an equals sign.
    for (const float z : {-.2f, .2f})
        s.box({-.52f, .52f}, {-.6f, -.38f}, {AboveRibbon + z - .11f, AboveRibbon + z + .11f}, frost, .05f);
}
// The emblem for a new level or rank, whose number or icon is drawn over it.
void merit(Solid& s) { emblem(s, {gold, bronze, pitch, gold}, 20, 8); }
// Adds the badge for a victory that counts towards the chest on the result page.
void step(Solid& s) {
    s.turn({{-.12, .94}, {-.2, 1}, {-.16, 1.14}, {.1, 1.2}, {.16, 1.1}}, vec3(0), 1, gold, 32);
    s.turn({{-.13, .95}, {-.06, .95}}, vec3(0), 1, bronze, 32);
    star(s, {0, -.12f, -.05f}, .9f, .26f, paleGold);
}
void defeat(Solid& s) {
    emblem(s, {iron, soot, blood, scab, true});
    Solid beam;
    beam.box({-.56f, .56f}, {-.6f, -.38f}, {-.12f, .12f}, ember, .05f);
    // The same beam turned by 45 degrees either way forms a cross.
    for (const float turn : {.7853982f, -.7853982f}) s.put(beam, {0, 0, AboveRibbon}, 0, 1, turn);
}

// An elite medal, whose icon is drawn over it. Higher levels have more pairs of wings.
template <int Pairs>
void order(Solid& s) {
    Solid pairs;
    // With no pairs, nothing is added. The wings use just the first two metals, so the ribbon
    // paints passed here have no effect.
    wings(pairs, {gold, bronze, silk, bronze}, Pairs);
    s.put(pairs, {0, .1f, -.32f}, 0, .72f);
    s.slab({{-.56, -.5}, {0, -.66}, {-.3, -1.64}, {-.82, -1.5}}, {0, .1f}, red, .01f);
    s.slab({{.56, -.5}, {0, -.66}, {.3, -1.64}, {.82, -1.5}}, {0, .1f}, wine, .01f);
    // The disc grows with its rank, from .86 without wings to 1.07 with three pairs. The other
    // radii are fractions of it, so the rim keeps its proportions.
    const float size = .86f + .07f * Pairs;
    s.turn({{-.3, size * .8}, {-.36, size * .86}, {-.3, size}, {.06, size * 1.06}, {.12, size}}, {0, 0, .18f},
           1, gold, 28);
    s.turn({{-.31, size * .79}, {-.2, size * .79}}, {0, 0, .18f}, 1, night, 28);
}
void wingedCup(Solid& s) {
    Solid pair;
    wings(pair, {gold, bronze, silk, bronze}, 2);
    s.put(pair, {0, .2f, .1f}, 0, .45f);
    // The goblet is used instead of the cup because the wings, set behind it, take the place of
    // the handles.
    goblet(s);
}

// Besides the size, this decides the lighting: photograph() polishes the metal of goods that have
// exactly this size. A new good of 280 units gets the treatment of the emblems too.
constexpr int EmblemSize = 280;
struct Good {
    void (*build)(Solid&);
    vec3 from;        // the direction of the camera
    int size = 120;   // width and height of the picture, in layout units
    float front = 0;  // distance from the model's centre to an icon on its front
};
// Only the direction of these vectors counts, as both camera() and signPlace() normalise them.
constexpr vec3 Above{2.6f, -9.5f, 5.6f}, Aside{5, -9, 4.4f}, Before{.9f, -11, 1.6f}, Front{0, -12, 0};
// The keys refer to string literals, which last as long as the program. Names given here are the
// ones that findGood() accepts; packs are kept separately. An entry with a single vector uses the
// default size of 120 and an icon at the model's centre.
const std::map<std::string_view, Good> Goods{{"diamond", {cutJewel, {1, -11, 3}}},
                                             {"notes", {notes, Above}},
                                             {"bar", {bar, Above}},
                                             {"can", {can, {-3, -11, 2.2f}}},
                                             {"ticket", {ticket, Before}},
                                             {"board", {circuit, Aside, 120, .26f}},
                                             {"medallion", {medallion, {3.6f, -10.5f, 3}, 120, .08f}},
                                             {"plate", {plate, Aside}},
                                             {"tin", {tin, {0, -10, 5}}},
                                             {"stopwatch", {stopwatch, Front}},
                                             {"blank watch", {blankWatch, Front}},
                                             {"elite watch", {[](Solid& s) { s = eliteWatch(60); }, Front}},
                                             {"wrench", {wrench, {1.8f, -11, 2.2f}}},
                                             {"place", {placeMedal, Front, 160}},
                                             {"podium", {podium, {0, -11, 2.6f}, 264}},
                                             {"card", {supplyCard, {-2.6f, -11, 3}, 160}},
                                             {"coin", {coin, {3, -10.5f, 2.2f}}},
                                             {"cup", {cup, {0, -11, 2.6f}}},
                                             {"medal", {medal, Front}},
                                             {"winged cup", {wingedCup, {0, -11, 2.6f}}},
                                             {"diamond cup", {diamondCup, {0, -11, 2.6f}}},
                                             {"tank cup", {tankCup, {0, -11, 2.6f}}},
                                             {"order 0", {order<0>, Front, 200}},
                                             {"order 1", {order<1>, Front, 200}},
                                             {"order 2", {order<2>, Front, 200}},
                                             {"order 3", {order<3>, Front, 200}},
                                             {"crate", {crate, Above, 240}},
                                             {"merit", {merit, Front, EmblemSize}},
                                             {"step", {step, Front}},
                                             {"star", {freeStar, Front}},
                                             {"bolt", {bolt, Before}},
                                             {"rocket", {rocket, Before}},
                                             {"binoculars", {binoculars, {3, -10, 5}}},
                                             {"crown", {crown, {0, -11, 3.4f}}},
                                             {"calendar", {calendar, {-2.4f, -11, 2}}},
                                             {"thumb", {thumb, {-2, -11, 1.6f}}},
                                             {"flag", {flag, Before}},
                                             {"globe", {globe, Before}},
                                             {"roller", {roller, {2, -11, 2.6f}}},
                                             {"wheel", {wheel, {-4, -11, 2.4f}}},
                                             {"shells", {shells, {1, -11, 2.6f}}},
                                             {"tank", {littleTank, {6, -9, 4}}},
                                             {"victory", {victory, Front, EmblemSize}},
                                             {"draw", {draw, Front, EmblemSize}},
                                             {"defeat", {defeat, Front, EmblemSize}}};

// Picture coordinates have x towards the viewer, y up and z to the right. This swaps and flips
// axes without scaling, so it serves directions as well as points; inSolid() is its inverse.
vec3 inPicture(vec3 at) { return {-at.y, at.z, at.x}; }
vec3 inSolid(vec3 at) { return {at.z, -at.x, at.y}; }

// Marks the floor. Its colour is never read, since painted() returns the shadow for it instead.
const Paint ground{vec3(0)};

// Returns the brightness at a place on a dented sheet, whose corners are at -1 and 1.
float dented(vec2 at) {
    float light = 1;
    for (const vec3 dent :
         {vec3(-.55f, .5f, .26f), {.5f, -.62f, .34f}, {.62f, .3f, .2f}, {-.4f, -.66f, .2f}}) {
        // A dent holds its centre and, in z, its radius. The offset is thus 1 long at the rim,
        // where the dent's effect ends without a step.
        const vec2 off = (at - vec2(dent)) / dent.z;
        // The lower right of a hollow gets brighter and the upper left darker, as with light from
        // the upper left. The dents do not overlap, so the result stays between about .67 and
        // 1.33.
        light += .6f * std::max(0.f, 1 - glm::dot(off, off)) * (off.x - off.y);
    }
    return light;
}

// The meshes of a good and of the floor below it, with their colours. If the metal is `polished`, faces that
// look up are painted brighter than those that look down.
class Model {
public:
    // The members are initialised in the order of their declaration, and the skin is painted from
    // the atlas, so the atlas has to be declared first. A model with a floor gets a larger texture
    // and more light directions. Light from steeply below, where z is at most -.6, is left out.
    Model(const Solid& good, const Solid& floor, vec3 metal, bool polished = false)
        : _atlas({&good, &floor}, floor.faces.empty() ? 512 : 768,
                 skyLight(floor.faces.empty() ? 60 : 90, [](vec3 from) { return vec3(from.z > -.6f); })),
          _skin(_atlas.paint(
              [metal, polished](const Atlas::Spot& spot) { return painted(spot, metal, polished); })),
          _jewels(good) {}

    ModelFile::Mesh good() const { return _atlas.mesh(0, "good"); }
    ModelFile::Mesh floor() const { return _atlas.mesh(1, "floor"); }
    // Returns how dark the shadow on the floor is. The shadow is blurred; otherwise, it would have hard
    // steps, since it is computed with few rays.
    float shade(const ModelRenderer::Spot& spot) const {
        constexpr float Apart = .011f;
        float open = 0;
        // Averages nine samples around the place. For the floor, painted() stores the share of
        // open sky in each channel, so reading red is enough.
        for (const float x : {-Apart, 0.f, Apart}) {
            for (const float y : {-Apart, 0.f, Apart}) open += sample(_skin, spot.uv + vec2(x, y)).r / 9;
        }
        return 1 - open;
    }
    vec4 operator()(const ModelRenderer::Spot& spot) const {
        const vec4 paint = sample(_skin, spot.uv);
        // An alpha above 1.5 means a jewel, which painted() marks with 2. The gloss of the paints
        // here is at most 1, so the threshold lies halfway between. A jewel's colour depends on
        // the view and is computed here, with the baked shadow taking away at most 55 %.
        if (paint.a > 1.5f) return vec4(_jewels.color(inSolid(spot.at)) * (.45f + .55f * paint.r), 1);
        // The highlight comes from the direction halfway between the eye and a lamp, which stands
        // above the viewer and slightly to the left.
        const vec3 half = glm::normalize(spot.eye + glm::normalize(vec3(.6f, 1, -.3f)));
        const float shine = std::pow(std::max(0.f, glm::dot(spot.normal, half)), 30.f);
        // Paints with a gloss above .6 reflect the hall; duller ones are left as they are with a
        // factor of 1.
        const float sky = paint.a > .6f ? mirrored(glm::reflect(-spot.eye, spot.normal)) : 1;
        const vec3 light = vec3(paint) * studioLight(spot) * sky + .45f * paint.a * shine;
        return vec4(exposed(light), 1);
    }

private:
    // Returns the brightness that metal reflects from an imaginary hall with a lit floor, dark walls and a
    // bright ceiling. There is a window on the left, and a dark area and a lamp on the right.
    static float mirrored(vec3 way) {
        // Straight down the brightness is 1.25, at the horizon 1.25 - .2 = 1.05 and straight up
        // 1.25 - .2 + .7 = 1.75, before the strips below are applied.
        const float wall = glm::smoothstep(-.32f, -.06f, way.y), ceiling = glm::smoothstep(.02f, .5f, way.y);
        // An angle of 0 points to the viewer and positive angles to the right. `level` fades the
        // strips towards the floor and the ceiling, where the angle changes abruptly and would
        // otherwise show as a star.
        const float turn = std::atan2(way.z, way.x), level = 1 - way.y * way.y;
        const auto strip = [&](float at, float half) {
            // A strip has full strength in the inner 60 % of its half width and fades to 0 at its
            // edge. The strips below end before 3.14, where the angle jumps, so the difference
            // needs no wrapping.
            return glm::smoothstep(half, .6f * half, std::abs(turn - at));
        };
        return (1.25f - .2f * wall + .7f * ceiling) *
               (1 + level * (.8f * strip(-1.1f, .34f) - .45f * strip(1.2f, .85f) + .5f * strip(2.5f, .4f)));
    }
    // Returns the colour at a place. Its alpha is the gloss. An alpha of 2 marks a jewel, whose facets are
    // too fine for the texture and are computed by `Jewels`.
    static vec4 painted(const Atlas::Spot& spot, vec3 metal, bool polished) {
        // The share of the light that reaches the place, compared with an unobstructed one. The
        // lower bound avoids a division by almost nothing where hardly any light could arrive.
        const float open = std::min(1.f, spot.light.x / std::max(.05f, spot.whole.x));
        if (&spot.paint == &ground) return vec4(open);
        if (Jewels::areOf(spot.paint)) return vec4(vec3(open), 2);
        vec3 color = spot.paint.color;
        // The three golden paints follow the requested metal: paleGold is 30 % closer to white,
        // and bronze is a darker, warmer shade of it.
        if (&spot.paint == &gold) color = metal;
        if (&spot.paint == &paleGold) color = glm::mix(metal, vec3(1), .3f);
        if (&spot.paint == &bronze) color = metal * vec3(.75f, .6f, .6f);
        if (&spot.paint == &sea) {  // two continents and their islands
            // The offset is the centre of the ball in globe(). Overlapping sine waves of the
            // direction from there form the coasts, and a lower threshold would give more land.
            const vec3 way = glm::normalize(spot.at - vec3(0, 0, .24f));
            const float land = std::sin(3.1f * way.x + 1.3f * std::sin(4 * way.z)) +
                               std::sin(4.3f * way.z + 2 * std::sin(2.7f * way.x) + .8f) +
                               .4f * std::sin(9 * way.x + 7 * way.z);
            if (land > .55f) color = leaf.color;
        }
        // Only faces that extend more than .3 from their middle both ways are dented, which spares
        // bevels and narrow sides. Dividing by the half size brings the place into the range from
        // -1 to 1 that dented() expects.
        if (&spot.paint == &green && std::min(spot.half.x, spot.half.y) > .3f)
            color *= dented(spot.on / spot.half);
        // The sides of the bundle show its separate sheets. The sine repeats every .048, so the
        // height of .48 gets about ten stripes.
        if (&spot.paint == &paper && std::abs(spot.normal.z) < .5f)
            color = rgb(0xCFD3AE) * (.82f + .18f * std::sin(130 * spot.at.z));
        if (polished && spot.paint.gloss > .65f && &spot.paint != &enamel) {
            // Measures how far the face looks up, with a bias to the left and to the viewer. For a
            // face that looks straight up it is .6, and the blend below is capped at .6; for one
            // that looks straight down, a golden metal reaches its full dark tint.
            const float up = .6f * spot.normal.z - .35f * spot.normal.x - .18f * spot.normal.y;
            const bool cold = color.b > color.r;  // metals other than gold are lit differently
            // The emblem for a defeat has these metals, which reflect glowing embers from below.
            const bool lost = &spot.paint == &iron || &spot.paint == &soot;
            color = up > 0
                        ? glm::mix(color, cold ? 1.9f * color : vec3(1, .93f, .6f), std::min(.6f, 1.1f * up))
                    : lost ? glm::mix(color, 1.7f * ember.color, std::min(.8f, -1.6f * up))
                           : color * glm::mix(vec3(1), vec3(.62f, .46f, .3f), std::min(1.f, -1.9f * up));
            // Bevels that look up get an extra highlight, which outlines the feathers and plates.
            // The general brightening of edges below comes on top.
            if (spot.edge && spot.normal.z > .2f)
                color = glm::mix(color, cold ? 2.2f * color : vec3(1, .98f, .9f), .7f);
        }
        if (spot.edge) color = color * 1.25f + .03f;
        // A place without open sky keeps 40 % of its colour, so recesses do not turn black.
        return vec4(color * (.4f + .6f * open), spot.paint.gloss);
    }

    const Atlas _atlas;
    const Texture _skin;
    const Jewels _jewels;
};

// `from` is a direction in the solid's coordinates, whereas `to` is a point in picture
// coordinates. The camera stands 12 away from `to`. Its angle of view is chosen so that 40 layout
// units show a length of 1 at that distance: a size of 120 covers 1.5 on either side, which takes
// about 14.3 degrees.
ModelRenderer camera(vec3 from, vec3 to, int size) {  // `size` is in layout units
    const int pixels = size * GoodDensity;
    return {pixels, pixels, to + inPicture(glm::normalize(from) * 12.f), to,
            glm::degrees(2 * std::atan(float(size) / 80 / 12))};
}

Texture photograph(const Good& good, vec3 metal) {
    Solid solid;
    good.build(solid);
    solid.smooth(24);
    ModelRenderer renderer = camera(good.from, vec3(0), good.size);
    // The empty floor selects the smaller texture. Being polished depends on the size alone.
    const Model model(solid, {}, metal, good.size == EmblemSize);
    renderer.add(model.good(), model);
    return renderer.picture();
}

// Returns the heap of goods, moved and scaled so that it has a margin in the picture.
Solid fitted(const Solid& heap) {
    float left = 0, right = 0, top = 0;
    for (const Face& face : heap.faces) {
        for (const vec3& point : face.points) {
            // Approximates the view of the camera in photographPack(): things further away appear
            // smaller, and .14, .96 and .28 follow from its direction {1.6, -11, 3.2}. If that
            // direction or the distance of 12 changes, these numbers have to change too.
            const float near = 12 / (12 + point.y), x = near * (point.x + .14f * point.y);
            left = std::min(left, x), right = std::max(right, x);
            top = std::max(top, near * (.96f * point.z + .28f * point.y));
        }
    }
    // The picture of 200 units shows a width of 5, of which 4.75 may be filled. A heap from -2 to
    // 3 is scaled by at most .95 and moved by -.475. An empty heap divides by zero, which gives
    // infinity, so 1.26 is chosen.
    const float scale = std::min({1.26f, 4.75f / (right - left), 2.72f / top});
    Solid solid;
    // The heap is moved sideways only, since it has to keep standing on the floor at z = 0.
    solid.put(heap, {-scale * (left + right) / 2, 0, 0}, 0, scale);
    return solid;
}

// Adds the reflection of `thing` in the floor, which fades towards the picture's lower edge.
Texture over(Texture thing, const Texture& mirrored) {
    for (int y = 0; y < thing.height; ++y) {
        // The strength is .5 down to 65 % of the height and falls to 0 at 90 %.
        const float strength = .5f * glm::smoothstep(.9f, .65f, float(y) / float(thing.height));
        for (int x = 0; x < thing.width; ++x) {
            vec4& pixel = thing.at(x, y);
            // Both pictures need the same size, because the pixel is looked up by the position in
            // `thing`.
            const vec4& below = mirrored.pixels[size_t(y) * size_t(thing.width) + size_t(x)];
            // The reflection shows through where the picture is transparent. An empty pixel over
            // an opaque reflection at strength .5 gets an alpha of .5 and the reflection's colour.
            // Where both are empty, the division by `whole` has to be skipped.
            const float part = below.a * strength * (1 - pixel.a), whole = pixel.a + part;
            if (whole > 0) pixel = vec4((vec3(pixel) * pixel.a + vec3(below) * part) / whole, whole);
        }
    }
    return thing;
}

// Renders a heap with its shadow and a faint reflection on the floor.
Texture photographPack(const Solid& heap) {
    Solid thing = fitted(heap), floor;
    thing.smooth(24);
    floor.face({{-3, -2.4f, 0}, {3, -2.4f, 0}, {3, 2.4f, 0}, {-3, 2.4f, 0}}, ground);
    // Packs are painted with GoodGold whatever metal the caller asked for.
    const Model model(thing, floor, rgb(GoodGold));
    // From is a direction in the solid's coordinates, but To is in picture coordinates, so 1.12 is
    // a height above the floor.
    constexpr vec3 From{1.6f, -11, 3.2f}, To{0, 1.12f, 0};
    constexpr int Size = 200;
    // Both renderers share one camera, so that over() can lay the pictures on each other pixel by
    // pixel.
    ModelRenderer renderer = camera(From, To, Size), mirror = camera(From, To, Size);
    renderer.add(model.floor(), [&](const ModelRenderer::Spot& spot) {
        // The shadow fades out between 1.6 and 2.9 from the centre, so the edge of the floor, 3
        // away, stays invisible. In picture coordinates, z is the sideways and x the front-to-back
        // distance.
        const float rim = glm::smoothstep(2.9f, 1.6f, glm::length(vec2(spot.at.z, 1.2f * spot.at.x)));
        return vec4(0, 0, 0, std::min(.49f, rim * 1.2f * model.shade(spot)));
    });
    ModelFile::Mesh mesh = model.good();
    renderer.add(mesh, model);
    // The flip is applied after the mesh's own transform, so it mirrors the placed model at the
    // floor, y = 0.
    mesh.transform = glm::scale(mat4(1), vec3(1, -1, 1)) * mesh.transform;
    mirror.add(mesh, [&](ModelRenderer::Spot spot) {
        // Flips the place back before shading. The reflection then gets the colours and light of
        // the real surface, as seen by a viewer below the floor.
        for (vec3* place : {&spot.at, &spot.normal, &spot.eye}) place->y = -place->y;
        return model(spot);
    });
    return over(renderer.picture(), mirror.picture());
}

const Good& findGood(const std::string& name) {
    const auto good = Goods.find(name);
    if (good == Goods.end()) throw Error("no good is named " + name);
    return good->second;
}

// A pack takes precedence over a good of the same name. If neither exists, findGood() throws.
Texture photographed(const std::string& name, vec3 metal) {
    const auto pack = Packs.find(name);
    if (pack == Packs.end()) return photograph(findGood(name), metal);
    Solid heap;
    pack->second(heap);
    return photographPack(heap);
}

}  // namespace

// Returns the model as its builder leaves it, without the smoothing that photograph() applies.
// Names of packs are not looked up here, so a name that is missing from Goods throws an Error.
Solid solidOfGood(const std::string& name) {
    Solid solid;
    findGood(name).build(solid);
    return solid;
}

SignPlace signPlace(const std::string& name) {
    const Good& good = findGood(name);
    // These axes span the picture as the camera sees it. The cross product with the vertical fails
    // for a view from straight above or below, so `from` needs a sideways part.
    const vec3 eye = glm::normalize(good.from), right = glm::normalize(glm::cross(vec3(0, 0, 1), eye)),
               up = glm::cross(eye, right);
    const auto seen = [&](vec3 at) {
        // Repeats the projection of camera() in layout units, with the origin in the middle of the
        // picture and y down. Seen from the front, the point (1, 0, 0) is 40 units to the right;
        // moved 2 towards the viewer, it is 40 * 12 / 10 = 48. The distance of 12 has to match
        // camera().
        return 40 * 12 / (12 - glm::dot(at, eye)) * vec2(glm::dot(at, right), -glm::dot(at, up));
    };
    const vec3 middle(0, -good.front, 0);
    const vec2 at = seen(middle);
    // Tells how a unit of the model appears at the icon. A step of .1 covers 4 layout units if it
    // is neither foreshortened nor nearer, so dividing by 4 gives a length of 1 then. The three
    // results are for right, down and towards the viewer.
    const auto way = [&](vec3 unit) { return (seen(middle + .1f * unit) - at) / 4.f; };
    return {at, way({1, 0, 0}), way({0, 0, -1}), way({0, -1, 0})};
}

const Texture& pictureOfGood(const std::string& name, uint32_t metal) {
    struct Shot {
        std::once_flag once;
        std::optional<Texture> picture;
    };
    static std::mutex mutex;  // pictures are drawn in parallel
    // Entries are not removed, and a map keeps its elements in place when others are added. The
    // references to shots and their pictures therefore stay valid after the mutex is released.
    static std::map<std::pair<std::string, uint32_t>, Shot> shots;
    std::unique_lock lock(mutex);
    Shot& shot = shots[{name, metal}];
    // The mutex covers just the lookup. Drawing happens without it, so different pictures can be
    // drawn at the same time, while a second caller for the same picture waits in call_once().
    lock.unlock();
    // If drawing throws, for example for an unknown name, the flag stays unset: the caller gets
    // the exception, and the next call tries again. Past this line the picture is present.
    std::call_once(shot.once, [&] { shot.picture = photographed(name, rgb(metal)); });
    return *shot.picture;
}
