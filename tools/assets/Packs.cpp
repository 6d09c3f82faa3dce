/*
 * Builds the 3D models of packs by adding goods, cases, drums and watches to a Solid. A caller
 * finds a function in Packs by name and passes it the Solid, which is the only thing the function
 * changes. The pack functions give places, sizes and turns as plain numbers; lay, standing and
 * drum make matrices of them, and lay also measures the good so that it rests at the given height.
 * Nothing checks whether goods touch or overlap, so the heights in a stack have to change together
 * with the sizes.
 */
#include "Packs.h"

#include <cmath>

#include "Goods.h"

// x points to the right, y away from the viewer and z up. A length of 1 is 40 layout units in a picture.

namespace {

// A face refers to its paint by pointer, and Jewel.cpp even compares the addresses, so a paint
// must outlive the solids made with it. Constants of the namespace do; locals of a pack function
// would not.
const Paint steel{rgb(0x59656B), .7f}, rim{rgb(0xAEB8BA), .9f}, velvet{rgb(0x1D4A78), .05f},
    baize{rgb(0x3A4A2C), .05f}, canvas{rgb(0xA08E62), .05f}, cord{rgb(0xF2B413), .9f},
    dark{rgb(0x14191C), .1f}, band{rgb(0xC8571C), .3f}, spent{rgb(0x39444A), .3f},
    filled{1.2f * rgb(0xFFB01A), .3f};

// Adds a good, turned as given, so that its lowest point is at the height of `at`.
void lay(Solid& s, const char* good, vec3 at, float size, float yaw = 0, float lean = 0, float roll = 0) {
    // The rotation written last acts first: a point is scaled, rolled about y, leaned about x and
    // finally turned about z. A positive lean tips the top towards the viewer, a positive roll
    // tips it to the right.
    mat4 turned = glm::rotate(mat4(1), yaw, vec3(0, 0, 1));
    turned = glm::rotate(turned, lean, vec3(1, 0, 0));
    turned = glm::scale(glm::rotate(turned, roll, vec3(0, 1, 0)), vec3(size));
    const Solid thing = solidOfGood(good);
    // The height is measured after turning and scaling, because these change which point is lowest
    // and how low it is. With low = -.4 and at.z = .2 the good is raised by .6.
    float low = INFINITY;
    for (const Face& face : thing.faces) {
        for (const vec3& point : face.points) low = std::min(low, vec3(turned * vec4(point, 1)).z);
    }
    // The shift stands to the left of `turned`, so it is neither rotated nor scaled.
    s.put(thing, glm::translate(mat4(1), at - vec3(0, 0, low)) * turned);
}
// One value gives both the sideways roll and, times .3, the yaw, while the fixed .12 tips the top
// slightly towards the viewer. Gems on the ground beside others use .74, about 42 degrees, with
// the sign choosing the side.
void gem(Solid& s, vec3 at, float size, float lean) { lay(s, "diamond", at, size, .3f * lean, .12f, lean); }

// Adds a single diamond that lies on its side, so that its flat top is visible.
void looseGem(Solid& s, vec3 at, float size) { lay(s, "diamond", at, size, -.35f, .8f, -.2f); }

// A flat steel case with an open lid.
void openCase(Solid& s, const Paint& lining, bool hasPocket = true) {
    // Wide and Deep are half sizes, as the case is centred on x = y = 0: it is 3.8 wide, or 152
    // layout units. High and Wall are full sizes.
    constexpr float Wide = 1.9f, Deep = 1.05f, High = .62f, Wall = .09f;
    s.box({-Wide, Wide}, {-Deep, Deep}, {0, .1f}, steel, .03f);
    // Mirrors the parts on both sides. For side -1 the bounds come in falling order, such as -.96
    // and then -1.05.
    for (const float side : {-1.f, 1.f}) {
        s.box({-Wide, Wide}, {side * (Deep - Wall), side * Deep}, {0, High}, steel, .03f);
        s.box({side * (Wide - Wall), side * Wide}, {-Deep, Deep}, {0, High}, steel, .03f);
        s.box({side * (Wide - .3f), side * (Wide + .03f)}, {-Deep - .03f, .3f - Deep}, {-.01f, High + .02f},
              rim, .03f);
        s.box({side * 1.f - .16f, side * 1.f + .16f}, {-Deep - .08f, -Deep}, {High - .3f, High}, rim, .03f);
    }
    // The top of the lining, at .2, is the floor for the contents: diamonds4 and fund4 lay their
    // goods at that height.
    s.box({Wall - Wide, Wide - Wall}, {Wall - Deep, Deep - Wall}, {.1f, .2f}, lining, 0);
    s.box({-.34f, .34f}, {-Deep - .16f, -Deep - .08f}, {High - .34f, High - .24f}, dark, .03f);
    // The lid is built upright with its hinge edge at the origin, so that the final rotation
    // swings it about that edge. It is then moved to the top of the back wall and tilted back by
    // .3, about 17 degrees. Its lining sticks out .01 from the steel towards the viewer.
    Solid lid;
    lid.box({-Wide, Wide}, {0, .22f}, {0, 1.9f}, steel, .04f);
    lid.box({Wall - Wide, Wide - Wall}, {-.01f, .1f}, {Wall, 1.9f - Wall}, lining, 0);
    for (const float side : {-1.f, 1.f})
        lid.box({side * (Wide - .3f), side * (Wide + .03f)}, {-.02f, .25f}, {1.6f, 1.93f}, rim, .03f);
    if (hasPocket) {
        lid.box({-1.5f, 1.5f}, {-.05f, 0}, {.2f, .86f}, lining, .03f);
        lid.box({-1.5f, 1.5f}, {-.07f, 0}, {.82f, .88f}, cord, .02f);
        lid.put(solidOfGood("star"), {0, 0, 1.32f}, 0, .26f);
    }
    s.put(lid, glm::rotate(glm::translate(mat4(1), vec3(0, Deep, High)), -.3f, vec3(1, 0, 0)));
}

// A cloth pouch. The cord gathers it into deep folds, which get flatter towards its wide lower part.
void pouch(Solid& s) {
    // Makes 28 points, four to a fold: one at the full radius, one drawn in completely and one
    // partly drawn in on each side of that. With radius .68 and fold .28 the deepest points are at
    // .68 * .72 = .49.
    const auto ring = [](float radius, float z, float fold) {
        std::vector<vec3> points;
        constexpr int Folds = 7;
        for (int i = 0; i < 4 * Folds; ++i) {
            const float turn = 6.2831853f * (float(i) + .25f) / (4 * Folds), in[]{0, .3f, 1, .3f},
                        out = radius * (1 - fold * in[i % 4]);
            points.emplace_back(out * std::cos(turn), out * std::sin(turn), z);
        }
        return points;
    };
    // The rings rise to the mouth at 1.74, and the last one goes back down inside it to 1.56,
    // which makes the mouth hollow. All rings have the same number of points at the same angles,
    // so the folds line up.
    s.loft({ring(.84f, 0, 0), ring(1.12f, .28f, .02f), ring(1.14f, .7f, .06f), ring(.94f, 1.08f, .16f),
            ring(.68f, 1.34f, .28f), ring(.74f, 1.48f, .28f), ring(1.04f, 1.74f, .2f), ring(.6f, 1.56f, .1f)},
           canvas);
    // Each pair is a position along the axis and a radius, and the 2 selects the z axis. The outer
    // radius of .71 just covers the neck, whose ring at 1.34 has a radius of .68.
    s.turn({{1.29f, .58f}, {1.3f, .71f}, {1.42f, .71f}, {1.43f, .58f}}, vec3(0), 2, cord, 22);
}

void diamonds1(Solid& s) { gem(s, {0, 0, 0}, 1.5f, .16f); }
void diamonds2(Solid& s) {
    gem(s, {.75f, .3f, 0}, 1.2f, .2f);
    gem(s, {-1, 0, 0}, .95f, -.74f);
    gem(s, {-.1f, -1, 0}, .6f, .74f);
}
void diamonds3(Solid& s) {
    pouch(s);
    // The first entry sets the type to five floats, and the braced ones convert to it. The first
    // three gems start below the mouth of the pouch, so they are partly sunk into it; the others
    // lie on the ground.
    for (const auto& [x, y, z, size, lean] : {std::tuple(-.48f, .1f, 1.38f, .62f, -.4f),
                                              {.48f, .16f, 1.38f, .62f, .5f},
                                              {0.f, -.2f, 1.48f, .66f, .1f},
                                              {-1.6f, -.5f, 0.f, .66f, -.74f},
                                              {1.6f, -.6f, 0.f, .74f, .74f},
                                              {.5f, -1.3f, 0.f, .46f, -.74f}})
        gem(s, {x, y, z}, size, lean);
}
void diamonds4(Solid& s) {
    openCase(s, velvet);
    for (int i = 0; i < 3; ++i) gem(s, {1.1f * float(i - 1), .45f, .2f}, .62f, .1f * float(i - 1));
    for (int i = 0; i < 4; ++i) gem(s, {.84f * (float(i) - 1.5f), -.42f, .2f}, .46f, .1f * (float(i) - 1.5f));
}
void heapOfGems(Solid& s, float high, int layers) {
    for (int layer = 0; layer < layers; ++layer) {
        // Each layer has one gem fewer than the one below and is centred, so three layers hold 3 +
        // 2 + 1 gems. For three gems x is -1, 0 and 1, and the outer ones lean outwards.
        const int count = layers - layer;
        for (int i = 0; i < count; ++i) {
            const float x = float(i) - float(count - 1) / 2;
            gem(s, {.66f * x, -.1f + .1f * float(layer % 2), high + .46f * float(layer)}, .56f, .4f * x);
        }
    }
}
void diamonds5(Solid& s) {
    lay(s, "crate", vec3(0), 1.1f);
    heapOfGems(s, .75f, 3);
    looseGem(s, {1.95f, -1.15f, 0}, .52f);
}
void diamonds6(Solid& s) {
    lay(s, "crate", vec3(0), 1.25f);
    heapOfGems(s, .85f, 4);
    // The third number is the size of the gem, not its height, which is 0. The sign of x makes
    // each gem lean away from the crate.
    for (const vec3 at :
         {vec3(-2.f, -.8f, .6f), {1.95f, -.9f, .66f}, {-1.2f, -1.4f, .4f}, {1.f, -1.45f, .46f}})
        gem(s, {at.x, at.y, 0}, at.z, std::copysign(.74f, at.x));
}

void fund1(Solid& s) {
    lay(s, "notes", {-.1f, .3f, 0}, 1.6f, .2f);
    // A bundle of notes on top of another is raised by about .48 times its size, here .77 for 1.6.
    // The other stacks of notes keep roughly the same ratio.
    lay(s, "notes", {.1f, -.1f, .77f}, 1.6f, -.12f);
}
void fund2(Solid& s) {
    for (int i = 0; i < 3; ++i) {
        lay(s, "notes", {-1.12f, .2f, .53f * float(i)}, 1.1f, .06f * float(i));
        if (i < 2) lay(s, "notes", {1.12f, .2f, .53f * float(i)}, 1.1f, -.08f * float(i));
    }
    lay(s, "notes", {.2f, -1.1f, 0}, 1.1f, .35f);
}
void fund3(Solid& s) {
    for (int i = 0; i < 4; ++i) lay(s, "notes", {-1, .3f, .5f * float(i)}, 1.05f, .05f * float(i % 3));
    for (int i = 0; i < 3; ++i) lay(s, "notes", {.9f, .5f, .5f * float(i)}, 1.05f, -.06f * float(i % 2));
    lay(s, "bar", {.4f, -1.05f, 0}, 1, .2f);
    lay(s, "bar", {1.7f, -.6f, 0}, 1, 1.1f);
}
void fund4(Solid& s) {
    openCase(s, baize);
    for (int i = 0; i < 3; ++i) {
        for (const float y : {-.46f, .44f}) {
            for (const float z : {.2f, .52f}) lay(s, "notes", {1.16f * float(i - 1), y, z}, .7f);
        }
    }
}
void heapOfBars(Solid& s, float high, int layers) {
    for (int layer = 0; layer < layers; ++layer) {
        const int count = layers - layer;
        for (int i = 0; i < count; ++i) {
            // Every layer is two bars deep, so three layers hold 6 + 4 + 2 bars.
            for (const float y : {-.32f, .32f})
                lay(s, "bar", {.8f * (float(i) - float(count - 1) / 2), y, high + .3f * float(layer)}, .56f,
                    0);
        }
    }
}
void fund5(Solid& s) {
    lay(s, "crate", vec3(0), 1);
    heapOfBars(s, .85f, 3);
    lay(s, "notes", {1.5f, -1.2f, 0}, .7f, -.2f);
}
void fund6(Solid& s) {
    lay(s, "crate", vec3(0), 1.15f);
    heapOfBars(s, 1, 4);
    for (int i = 0; i < 2; ++i) lay(s, "notes", {1.7f, -1.1f, .36f * float(i)}, .75f, -.2f + .1f * float(i));
    lay(s, "bar", {-1.5f, -1.25f, 0}, .7f, .2f);
}

void vouchers1(Solid& s) { lay(s, "ticket", vec3(0), 1.45f, -.2f, -.16f); }
void vouchers2(Solid& s) {
    for (int i = 0; i < 3; ++i)
        lay(s, "ticket", {.3f - .3f * float(i), .5f - .5f * float(i), 0}, 1.2f, .3f - .3f * float(i), -.16f,
            .1f * float(1 - i));
}
void vouchers3(Solid& s) {
    lay(s, "crate", vec3(0), 1.1f);
    // A roll near 1.57 is a quarter turn, and the steps of .14 spread the tickets like a fan. The
    // y of neighbours alternates between .3 and .2, which keeps them out of one plane.
    for (int i = 0; i < 5; ++i)
        lay(s, "ticket", {.5f * float(i - 2), .3f - .1f * float(i % 2), .7f}, .72f, .1f * float(i - 2), -.16f,
            1.57f + .14f * float(i - 2));
    lay(s, "ticket", {1.5f, -1.3f, 0}, .6f, -.4f, -1.2f);
}
void cans(Solid& s) {
    lay(s, "can", {-1.35f, .5f, 0}, 1.05f, .3f);
    lay(s, "can", {1.35f, .5f, 0}, 1.05f, -.3f);
    lay(s, "can", vec3(0, -.2f, 0), 1.45f);
}

// A fuel drum, upright or lying on its side.
void drum(Solid& s, vec3 at, float size, float turn, bool lies = false) {
    Solid drum;
    // The profile starts and ends at radius .62, slightly inside the rims, so both ends are
    // recessed. The widest places are the ribs, with a radius of .71.
    drum.turn({{.02f, .62f},
               {0, .66f},
               {.04f, .7f},
               {.09f, .66f},
               {.6f, .66f},
               {.65f, .71f},
               {.7f, .66f},
               {1.3f, .66f},
               {1.35f, .71f},
               {1.4f, .66f},
               {1.91f, .66f},
               {1.96f, .7f},
               {2, .66f},
               {1.95f, .62f}},
              vec3(0), 2, steel, 40);
    // The band is .01 wider than the body, or it would coincide with the steel.
    drum.turn({{.78f, .67f}, {1.22f, .67f}}, vec3(0), 2, band, 40);
    drum.turn({{1.95f, .14f}, {2.02f, .14f}, {2.04f, .1f}}, {.34f, -.1f, 0}, 2, rim, 14);
    // A lying drum is raised by its largest radius, so that the ribs touch the ground. It is
    // tipped before `turn` is applied, which therefore swings it within the ground plane. `at` is
    // then below the centre of its base, and the drum extends from there towards the viewer if
    // `turn` is 0.
    mat4 place =
        glm::rotate(glm::translate(mat4(1), at + vec3(0, 0, lies ? .71f * size : 0)), turn, vec3(0, 0, 1));
    if (lies) place = glm::rotate(place, 1.5707963f, vec3(1, 0, 0));
    s.put(drum, glm::scale(place, vec3(size)));
}
void drums1(Solid& s) {
    drum(s, {.35f, .5f, 0}, 1.15f, 0);
    drum(s, {-1.05f, -.1f, 0}, 1, .6f);
}
void drums2(Solid& s) {
    drum(s, {-.25f, .5f, 0}, 1.15f, 0);
    drum(s, {1.25f, .5f, 0}, .85f, -.5f, true);
}

// Adds a flattened crown that is half sunk into the front of a thing.
void crownOn(Solid& s, vec3 at, float size) {
    s.put(solidOfGood("crown"), glm::scale(glm::translate(mat4(1), at), size * vec3(1, .3f, 1)));
}
// Adds a standing watch, whose lower end is at the height of `at`.
void standing(Solid& s, int percent, vec3 at, float size, float turn = 0) {
    // Unlike lay, this doesn't measure the model but relies on the watch reaching about 1.26 below
    // its origin. A change to the shape of the watch must be carried over to this number.
    const mat4 place =
        glm::rotate(glm::translate(mat4(1), at + vec3(0, 0, 1.26f * size)), turn, vec3(0, 0, 1));
    s.put(eliteWatch(percent), glm::scale(glm::rotate(place, -.16f, vec3(1, 0, 0)), vec3(size)));
}
// What a pack contains besides its main item: funds, elite time and vouchers.
void supplies(Solid& s) {
    lay(s, "crate", vec3(0), 1.1f);
    for (const float z : {.75f, 1.1f}) lay(s, "notes", {-.78f, .05f, z}, .72f, .1f * z);
    standing(s, 100, {.05f, .1f, .62f}, .5f);
    for (const float x : {.62f, .9f})
        lay(s, "ticket", {x, .25f - .3f * x, .7f}, .66f, -.2f * x, -.16f, 1.5f + .2f * x);
    lay(s, "bar", {1.85f, -1.15f, 0}, .62f, .5f);
}

void eliteTime1(Solid& s) { standing(s, 12, vec3(0), .76f); }
void eliteTime2(Solid& s) {
    standing(s, 100, {.75f, .5f, 0}, .8f, .2f);
    standing(s, 50, {-.65f, -.4f, 0}, .95f, -.1f);
}
void eliteTime3(Solid& s) {
    // The side watches stand further back and face outwards, as the sign of the turn follows the
    // side.
    for (const float side : {-1.f, 1.f}) standing(s, 100, {1.4f * side, .5f, 0}, .86f, .25f * side);
    standing(s, 100, {0, -.4f, 0}, 1.05f);
}
void eliteTime4(Solid& s) {
    openCase(s, velvet, false);
    for (const float side : {-1.f, 1.f}) standing(s, 100, {1.14f * side, .3f, .2f}, .72f, .15f * side);
    standing(s, 100, {0, 0, .3f}, .88f);
    lay(s, "crown", {1.7f, -1.2f, 0}, .42f, -.3f);
}
template <int Pairs>
void eliteMedal(Solid& s) {
    // The number is a template parameter so that each medal is a plain function that fits into
    // Packs. The crown is added before the medal is placed, so it is tilted and enlarged together
    // with it.
    Solid medal = solidOfGood("order " + std::to_string(Pairs));
    crownOn(medal, {0, -.32f, .14f}, .42f + .03f * Pairs);
    s.put(medal, {0, 0, 2.2f}, -.12f, 1.36f);
}

}  // namespace

// Makes a watch whose ring of 40 parts shows `percent`, filled clockwise from the top. The dial
// faces the viewer, towards negative y, and its centre is .18 below the origin, an offset that the
// ring, the face and the hour marks must share.
Solid eliteWatch(int percent) {
    constexpr int Parts = 40;
    Solid watch = solidOfGood("blank watch");
    for (int i = 0; i < Parts; ++i) {
        const auto at = [&](int step, float radius) {
            const float turn = 1.5707963f - 6.2831853f * float(step) / Parts;
            return radius * vec2(std::cos(turn), std::sin(turn)) - vec2(0, .18f);
        };
        // Compares whole numbers and in effect rounds up: 12 percent gives i * 100 < 480, so parts
        // 0 to 4 are filled. At 0 none is filled, and from 100 on all are.
        watch.slab({at(i + 1, .66f), at(i, .66f), at(i, .85f), at(i + 1, .85f)}, {-.18f, -.1f},
                   i * 100 < percent * Parts ? filled : spent, 0);
    }
    watch.turn({{-.16f, .67f}, {-.1f, .67f}}, {0, 0, -.18f}, 1, dark, 60);
    // Every third mark is longer, as it starts at .53 instead of .57. Each is built at twelve
    // o'clock and turned by a further 30 degrees.
    for (int hour = 0; hour < 12; ++hour) {
        Solid mark;
        mark.box({-.016f, .016f}, {-.18f, -.15f}, {hour % 3 ? .57f : .53f, .63f}, rim, 0);
        watch.put(mark, {0, 0, -.18f}, 0, 1, float(hour) * .5235988f);
    }
    crownOn(watch, {0, -.16f, -.22f}, .44f);
    return watch;
}

// The keys are views of string literals, which last as long as the program. Each name must be
// unique, since the map would silently drop a second entry with the same key.
const std::map<std::string_view, void (*)(Solid&)> Packs{{"diamonds 1", diamonds1},
                                                         {"diamonds 2", diamonds2},
                                                         {"diamonds 3", diamonds3},
                                                         {"diamonds 4", diamonds4},
                                                         {"diamonds 5", diamonds5},
                                                         {"diamonds 6", diamonds6},
                                                         {"fund 1", fund1},
                                                         {"fund 2", fund2},
                                                         {"fund 3", fund3},
                                                         {"fund 4", fund4},
                                                         {"fund 5", fund5},
                                                         {"fund 6", fund6},
                                                         {"vouchers 1", vouchers1},
                                                         {"vouchers 2", vouchers2},
                                                         {"vouchers 3", vouchers3},
                                                         {"cans", cans},
                                                         {"drums 1", drums1},
                                                         {"drums 2", drums2},
                                                         {"supplies", supplies},
                                                         {"elite time 1", eliteTime1},
                                                         {"elite time 2", eliteTime2},
                                                         {"elite time 3", eliteTime3},
                                                         {"elite time 4", eliteTime4},
                                                         {"elite medal 1", eliteMedal<0>},
                                                         {"elite medal 2", eliteMedal<1>},
                                                         {"elite medal 3", eliteMedal<2>},
                                                         {"elite medal 4", eliteMedal<3>}};
