#include <algorithm>
#include <array>
#include <glm/gtc/noise.hpp>

#include "Dice.h"
#include "Film.h"
#include "Hangar.h"
#include "HangarCorners.h"
#include "Recipes.h"

namespace {

const Paint sheeting{rgb(0x52626E)}, rib{rgb(0x3A454E)}, plinth{rgb(0x7C7E78)}, beam{rgb(0x5A6266)},
    rack{rgb(0xB0601E)}, crate{rgb(0x6F7048)}, timber{rgb(0x9A8156)}, drum{rgb(0x9A4224)},
    locker{rgb(0x47687A)}, slat{rgb(0x737A72)}, dark{rgb(0x26292B)}, hazard{rgb(0xD0791F)},
    tube{rgb(0xFFF0D2)}, concrete{rgb(0x45484B)}, evening{rgb(0x86A5C4)};

// The camera circles at 20 m at most, so nothing stands nearer than that.
constexpr float Half = 22, Eaves = 5;
constexpr float Pitch = 5.5f, LampHeight = 2.9f;  // a tube hangs between every two columns

// The door on the left side: where it begins and ends, and how high it stands open before the evening.
constexpr float DoorFrom = -11, DoorTo = 0, DoorHigh = 2.8f;

void barrel(Solid& s, vec3 at, const Paint& paint) {
    s.turn({{0, .3}, {.28, .3}, {.32, .33}, {.36, .3}, {.6, .3}, {.64, .33}, {.68, .3}, {.94, .3}}, at, 2,
           paint, 10);
}

// What stands between two columns, seen from x above 0.
Solid shelves(Dice& dice) {
    Solid s;
    const Paint* const goods[] = {&crate, &timber, &crate, &locker};
    for (const float y : {-2.1f, 0.f, 2.1f}) s.box({1.2f, 1.3f}, {y - .06f, y + .06f}, {0, 2.4f}, rack, 0);
    for (const float z : {.12f, .92f, 1.72f}) {
        s.box({.3f, 1.28f}, {-2.1f, 2.1f}, {z - .09f, z}, rack, 0);
        for (const float y : {-1.95f, -1.f, .15f, 1.1f})
            s.box({.4f, 1.15f}, {y, y + dice(.6f, .85f)}, {z, z + dice(.35f, .62f)}, *goods[int(dice(0, 4))],
                  0);
    }
    return s;
}

Solid bench(Dice& dice) {
    Solid s;
    s.box({.1f, 1.1f}, {-2.2f, .4f}, {.9f, 1}, timber, 0);
    s.box({.15f, 1}, {-2.1f, -1.2f}, {0, .9f}, drum, 0);
    s.box({.9f, 1}, {.2f, .3f}, {0, .9f}, dark, 0);
    s.box({0, .12f}, {-2.2f, .4f}, {1.3f, 2.3f}, timber, 0);
    for (int i = 0; i < 7; ++i)  // tools on the board
        s.box({.12f, .16f}, {-2 + .34f * i, -1.9f + .34f * i}, {dice(1.4f, 1.8f), 2.15f}, dark, 0);
    for (int i = 0; i < 3; ++i) s.box({.1f, .7f}, {.65f + .56f * i, 1.16f + .56f * i}, {0, 2.05f}, locker, 0);
    return s;
}

Solid stores(Dice& dice) {
    Solid s;
    const Paint* const colors[] = {&drum, &crate, &drum, &locker};
    for (int i = 0; i < 3; ++i) barrel(s, {dice(.7f, 1.3f), -2 + .72f * i, 0}, *colors[int(dice(0, 4))]);
    for (const vec2 at : {vec2(.2f, 0), vec2(1.3f, 0), vec2(.7f, .8f)}) {
        s.box({.3f, 1.3f}, {at.x, at.x + 1}, {at.y, at.y + .8f}, at.y ? timber : crate, 0);
        for (const float y : {at.x + .14f, at.x + .78f})
            s.box({.28f, 1.33f}, {y, y + .08f}, {at.y, at.y + .82f}, dark, 0);
    }
    return s;
}

enum class Wall { Plain, Gate, Door };

bool isOpen(Wall wall, int bay) { return wall == Wall::Door && (bay == 2 || bay == 3); }

// One wall with all that stands at it, seen from x above 0. It reaches below the floor and past the corners,
// so that no crack opens. A gate takes the place of two bays.
Solid side(Dice& dice, Wall wall) {
    Solid s, loft;
    s.box({-.4f, -.2f}, {-Half - 1, Half + 1}, {-.2f, Eaves}, sheeting, 0);
    s.box({-.2f, 0}, {-Half - 1, Half + 1}, {-.2f, 1.15f}, plinth, 0);
    s.box({-.2f, .2f}, {-Half, Half}, {Eaves - .3f, Eaves + .1f}, rib, 0);
    // The dark above the eaves is built small, so that it takes next to nothing of the texture.
    loft.box({-.04f, -.02f}, {-2.3f, 2.3f}, {0, 1.2f}, rib, 0);
    s.put(loft, {0, 0, Eaves}, 0, 10);
    for (int i = -4; i <= 4; ++i) {
        if (wall == Wall::Gate ? i == 0 : wall == Wall::Door && i == -1) continue;
        const float y = i * Pitch;
        s.box({-.2f, .4f}, {y - .22f, y + .22f}, {1.15f, Eaves}, beam, 0);
        s.box({-.2f, .46f}, {y - .28f, y + .28f}, {-.2f, 1.15f}, hazard, 0);
    }
    for (int i = 0; i < 8; ++i) {
        const float y = (i - 3.5f) * Pitch;
        if (isOpen(wall, i)) continue;
        s.box({.1f, .34f}, {y - 1.4f, y + 1.4f}, {LampHeight, LampHeight + .13f}, tube, 0);
        if (wall == Wall::Gate && (i == 3 || i == 4)) continue;
        s.put(std::array{stores, shelves, bench}[(i + (wall == Wall::Gate)) % 3](dice), {0, y, 0});
    }
    if (wall == Wall::Plain) return s;
    const auto [from, to, low] =
        wall == Wall::Door ? std::tuple(DoorFrom, DoorTo, DoorHigh) : std::tuple(-Pitch, Pitch, -.03f);
    for (float z = low; z < Eaves - .4f; z += .52f)
        s.box({0, .08f}, {from, to}, {z, z + .46f}, z == low ? hazard : slat, 0);
    if (wall == Wall::Door) s.box({0, .02f}, {from, to}, {0, low}, evening, 0);
    return s;
}

// The evening falls in through the door, low and aslant, and softer the further it comes. From 0 to 1.
float doorLight(vec2 at) {
    const float deep = Half - at.y, soft = .12f + .13f * deep, x = at.x - .3f * deep;
    if (deep < 0) return 0;
    return glm::smoothstep(DoorFrom - soft, DoorFrom + soft, x) *
           glm::smoothstep(DoorTo + soft, DoorTo - soft, x) * glm::smoothstep(11.5f, 5.5f, deep) *
           (1 - .04f * deep);
}

// Linear. One warm lamp hangs over the bay and draws its circle on the floor. Round it lies the blue of the
// evening, and tubes shine on the walls.
vec3 light(const Atlas::Spot& spot, const vec3& lamp) {
    const vec3 dusk(.18f, .33f, .60f);
    const float open = spot.whole.x > 0 ? spot.light.x / spot.whole.x : 1, up = std::max(0.f, spot.normal.z);
    const vec3 toLamp = vec3(0, 0, 9) - spot.at;
    const float away = glm::length(toLamp), turned = std::max(0.f, glm::dot(spot.normal, toLamp) / away);
    const float ring = 9 * glm::length(vec2(toLamp)) / std::max(.1f, toLamp.z);  // where it reaches the floor

    const float thing =
        glm::smoothstep(.05f, .2f, spot.at.z);  // what stands about is seen in the lamp's last light
    vec3 sum =
        dusk * (.1f + (.36f + .2f * thing) * open) * (1 - .85f * glm::smoothstep(2.2f, 5.f, spot.at.z));
    sum += lamp * turned *
           (7.4f * glm::smoothstep(7.4f, 4.6f, ring) * 81.f / (81 + away * away) + 1.1f * thing * open);
    sum += dusk * 3.2f * doorLight(vec2(spot.at)) * (.25f + .75f * up) * open *
           glm::smoothstep(3.f, 1.f, spot.at.z);
    for (const vec2 at : {glm::abs(vec2(spot.at)), glm::abs(vec2(spot.at.y, spot.at.x))}) {
        // The nearest tube counts for all of its row.
        const float along = std::abs(std::fmod(at.y, Pitch) - Pitch / 2);
        const vec3 way(at.x - Half + .5f, std::max(0.f, along - 1.2f), spot.at.z - LampHeight);
        const float near = glm::length(way);
        sum += vec3(2.3f, 1.75f, 1.15f) * (.3f + .7f * open) * (.9f + 1.2f * up) / (1 + 1.3f * near * near);
    }
    return sum;
}

// What stands round the tank stays behind it: greyer, and in the hall's cold air.
vec3 faded(vec3 color) {
    const float grey = glm::dot(color, vec3(.3f, .59f, .11f));
    return glm::mix(glm::mix(color, vec3(grey), .25f), rgb(0x22323F), .25f);
}

// Light in the air and on the polished floor, as soft pictures: `low` and `high` are their edges in metres,
// to the right and up. Each adds its colour to what lies behind, of which as much goes as its alpha says.
struct Glow {
    const char* mesh;
    vec2 low, high;
    vec4 (*light)(vec2 at);
};
float soft(float off, float inner, float outer) { return glm::smoothstep(outer, inner, std::abs(off)); }

constexpr Glow Glows[]{
    // What the eye spreads round a tube, and the haze below it that it shines through.
    {"glow",
     {-3.1f, -2.8f},
     {3.1f, 1.1f},
     [](vec2 at) {
         const float away = glm::length(glm::max(glm::abs(at) - vec2(1.3f, 0), 0.f));
         return vec4(tube.color, .3f) * soft(away, .3f, 1.1f) * .42f / (1 + 14 * away * away);
     }},
    {"glow",
     {-3.1f, -2.8f},
     {3.1f, 1.1f},
     [](vec2 at) {
         const float below = -at.y / 2.8f, wide = 1.4f + 1.6f * std::max(0.f, below);
         return vec4(tube.color, .6f) * .2f * soft(at.x / wide, .2f, 1) * glm::smoothstep(-.1f, .15f, below) *
                glm::smoothstep(1.f, .1f, below);
     }},
    // The floor mirrors a tube and the door, drawn out towards the eye, and the dark of a tank's foot.
    {"gleam",
     {-3, -9},
     {3, 0},
     [](vec2 at) {
         const float deep = -at.y / 9;
         return vec4(1, .72f, .42f, 0) * .09f * soft(at.x, 0, .7f + 2.1f * deep) *
                glm::smoothstep(0.f, .3f, deep) * glm::smoothstep(1.f, .25f, deep);
     }},
    {"gleam",
     {-8, -10},
     {8, 0},
     [](vec2 at) {
         const float deep = -at.y / 10;
         return vec4(.34f, .52f, .78f, 0) * .42f * soft(at.x, 4.4f - 2.4f * deep, 5.6f + 2.3f * deep) *
                glm::smoothstep(1.f, .1f, deep) * glm::smoothstep(0.f, .1f, deep);
     }},
    {"gleam",
     {-3.8f, -1},
     {3.8f, 0},
     [](vec2 at) {
         return vec4(.03f, .028f, .02f, .62f) * soft(at.x, 1.6f, 3.7f) * std::pow(1 + at.y, 1.6f);
     }},
    // The lamp's light in the air behind the tank.
    {"cone", {-7, 0}, {7, 9}, [](vec2 at) {
         const float half = .3f + .66f * (9 - at.y), high = at.y / 9;
         return vec4(1, .74f, .45f, .3f) * soft(at.x / half, .7f, 1) * (.015f + .17f * high * high) *
                glm::smoothstep(.2f, 2.8f, at.y);
     }}};
constexpr int GlowSize = 128;

Texture glow() {
    Texture pictures(int(std::size(Glows)) * GlowSize, GlowSize);
    for (int y = 0; y < pictures.height; ++y) {
        for (int x = 0; x < pictures.width; ++x) {
            const Glow& glow = Glows[x / GlowSize];
            pictures.at(x, y) = glow.light(
                glm::mix(glow.low, glow.high, vec2(x % GlowSize + .5f, y + .5f) / float(GlowSize)));
        }
    }
    return pictures;
}

// Its light round each place, by the picture's number; `across` is to the right there.
void addGlow(std::vector<ModelFile::Mesh>& meshes, int number, vec3 at, vec3 across) {
    const Glow& glow = Glows[number];
    auto mesh = std::ranges::find(meshes, glow.mesh, &ModelFile::Mesh::name);
    if (mesh == meshes.end()) {
        meshes.push_back({glow.mesh});
        mesh = meshes.end() - 1;
        mesh->culling = QXChunk::TRIANGLE_CULLING_NONE;
    }
    const uint16_t first = mesh->vertices.size();
    for (const vec2 corner : {vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 1)}) {
        const vec2 off = glm::mix(glow.low, glow.high, corner);
        // Half a pixel of the neighbour stays out.
        const vec2 uv = glm::mix(vec2(.5f), vec2(GlowSize - .5f), corner) / float(GlowSize);
        mesh->vertices.push_back({at + across * off.x + vec3(0, off.y, 0),
                                  glm::cross(across, vec3(0, 1, 0)),
                                  {(number + uv.x) / std::size(Glows), uv.y},
                                  vec2(0)});
    }
    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh->indices.push_back(first + corner);
}

std::vector<ModelFile::Mesh> glows() {
    std::vector<ModelFile::Mesh> meshes;
    for (int i = 0; i < 4; ++i) {
        const float turn = i * glm::half_pi<float>();
        const vec3 out(std::sin(turn), 0, -std::cos(turn)), across(out.z, 0, -out.x);
        const Wall wall = i == 3 ? Wall::Door : Wall::Plain;
        for (int tube = 0; tube < 8; ++tube) {
            const vec3 at = across * ((tube - 3.5f) * Pitch), lamp(0, LampHeight, 0);
            if (isOpen(wall, tube)) continue;
            addGlow(meshes, 0, at + out * (Half - .45f) + lamp, across);
            addGlow(meshes, 1, at + out * (Half - 1.4f) + lamp, across);
            addGlow(meshes, 2, at + out * (Half - .2f), across);
        }
        if (wall == Wall::Door) addGlow(meshes, 3, out * Half + across * (DoorFrom + DoorTo) / 2.f, across);
    }
    for (const float side : {-1.7f, 1.7f}) addGlow(meshes, 4, vec3(side, 0, 0), vec3(0, 0, 1));
    addGlow(meshes, 5, vec3(0, 0, 3.6f), vec3(1, 0, 0));
    return meshes;
}

vec3 stripes(float along) { return glm::fract(along) < .5f ? hazard.color : dark.color; }

}  // namespace

Solid hangarWalls() {
    Dice dice(4);
    Solid walls;
    // The two with gates are one and the same, and share their part of the texture.
    const Solid sides[] = {side(dice, Wall::Gate), side(dice, Wall::Plain), side(dice, Wall::Door)};
    for (int i = 0; i < 4; ++i) {
        const float turn = i * glm::half_pi<float>();
        walls.put(sides[i == 3 ? 2 : i % 2], vec3(-Half * std::cos(turn), -Half * std::sin(turn), 0), turn);
    }
    walls.put(hangarCorners());
    return walls;
}

// Seen through the door, out of focus: wet ground, a hangar and hills before the last light, and a lamp.
vec3 eveningColor(float x, float z) {
    const auto over = [z](float line) { return glm::smoothstep(-.07f, .07f, z - line); };
    const float hills = .98f + .2f * std::sin(.9f * x + 1) + .07f * std::sin(2.7f * x), off = x + 7.6f;
    const float roof = 1.5f + .2f * std::sqrt(std::max(0.f, 3.2f - off * off));
    vec3 color = glm::mix(rgb(0xF2B07C), rgb(0x7C9CBE), glm::smoothstep(.9f, 2.5f, z));
    color = glm::mix(rgb(0x39506A), color, over(hills));
    color = glm::mix(color, rgb(0x1E2D3C), (1 - over(roof)) * glm::smoothstep(1.78f, 1.64f, std::abs(off)));
    color =
        glm::mix(glm::mix(rgb(0x24384C), rgb(0x6E8496), glm::smoothstep(0.f, .62f, z)), color, over(.62f));
    return glm::mix(rgb(0xFFE2B0), color,
                    glm::smoothstep(.06f, .16f, glm::distance(vec2(x, z), vec2(-2.6f, 2.25f))));
}

vec3 hangarColor(const Atlas::Spot& spot) {
    const float along = spot.at.x + spot.at.y;
    if (&spot.paint == &hazard) return stripes((along + spot.at.z) * 1.4f);
    if (&spot.paint == &evening) return eveningColor(spot.at.x, spot.at.z);
    if (&spot.paint == &sheeting) return sheeting.color * (1 + .16f * std::sin(along * 13));
    return spot.paint.color;
}

// All tanks park in the same place and are about as large, so their shadow is painted on the floor.
float underTank(vec2 p) {
    const vec2 beyond = glm::max(glm::abs(p) - vec2(2.5f, 1.3f), 0.f);
    return 1 - .8f * glm::smoothstep(1.5f, 0.f, glm::length(beyond));
}

vec3 hangarGlow(const Atlas::Spot& spot) {
    if (&spot.paint == &tube) return vec3(7, 5.6f, 3.8f);
    return &spot.paint == &evening ? linear(hangarColor(spot)) : vec3(0);
}

// Concrete plates with their stains, the lane from gate to gate, and the painted frames in which tanks park.
// Lines fade over one pixel, `soft` metres wide.
vec3 hangarFloor(vec2 p, float soft) {
    const auto line = [&](float off, float half) {
        return std::clamp((half - std::abs(off)) / soft + .5f, 0.f, 1.f);
    };
    const auto outside = [](vec2 from, vec2 half) {
        const vec2 beyond = glm::abs(from) - half;
        return std::max(beyond.x, beyond.y);
    };
    const vec2 q = glm::abs(p), plate = glm::round(p / 4.f), inPlate = p - 4.f * plate;
    const float wear = glm::simplex(p * 2.3f);
    vec3 color = concrete.color * (1 + .05f * glm::simplex(plate * 7.3f) + .04f * glm::simplex(p * .45f) +
                                   .015f * wear + .02f * glm::simplex(p * 11.f));
    color *= 1 - .16f * glm::smoothstep(.62f, .95f, glm::simplex(p * .33f + 9.f) + .12f * wear);  // oil
    color *= 1 - line(q.y - 1.45f, .3f) * (.07f + .04f * wear + .04f * std::sin(p.x * 22));       // tracks
    color *= 1 - .42f * line(outside(inPlate, vec2(2)), .022f);

    const auto paint = [&](vec3 with, float cover) {
        color = glm::mix(color, with, cover * (.9f + .1f * wear));
    };
    const vec3 chalk = rgb(0x8D8A7C), yellow = rgb(0xA88434);
    const float walkway = outside(p, vec2(Half - 4));
    if (q.y > 3.6f) {
        if (walkway > 0) paint(rgb(0x3F4F48), .7f);
        paint(yellow, line(walkway, .08f));
    }
    if (q.x > 6 && (q.x < Half - 4 || q.y < 4)) paint(yellow, line(q.y - 3.6f, .07f));
    for (float x = 9; x < 13; x += 1.2f)
        paint(chalk, line(q.x - q.y - x, .24f) * line(q.y, .85f));  // chevrons
    for (const float x : {0, 11}) paint(chalk, line(outside(q - vec2(x, 12), {4.4f, 2.9f}), .06f));
    if (outside(q - vec2(0, 6.6f), {3, .22f}) < 0) color *= .62f + .25f * std::sin(p.x * 31);  // drains
    paint(stripes(p.x + p.y) * .85f, line(outside(p, {4.42f, 2.9f}), .09f));
    return color;
}

void makeHangar(const std::string& name, const Json& plan, const Ship& ship) {
    const Solid walls = hangarWalls();
    Solid bay, around;
    bay.sheet({8, 8}, 4, concrete);
    around.sheet({Half + .5f, Half + .5f}, 5, concrete);
    std::erase_if(around.faces, [](const Face& face) {
        return std::ranges::all_of(face.points,
                                   [](const vec3& p) { return std::max(std::abs(p.x), std::abs(p.y)) < 6; });
    });
    // The fine piece lies a hand's breadth higher, which nobody sees from above.
    for (Face& face : around.faces) {
        for (vec3& point : face.points) point.z = -.02f;
    }

    const auto sky = skyLight(80, [](vec3 from) { return vec3(from.z > 0); });
    const vec3 lamp = linear(rgb(std::stoul(plan["lamp"].text(), nullptr, 16)));
    const auto painted = [&](const Atlas::Spot& spot) {
        if (&spot.paint == &tube) return vec4(tube.color, 1);
        if (&spot.paint == &evening) return vec4(hangarColor(spot), 1);
        const vec3 color = &spot.paint == &concrete ? hangarFloor(vec2(spot.at), spot.at.z < 0 ? .06f : .025f)
                                                    : faded(hangarColor(spot));
        return vec4(film(linear(color * underTank(vec2(spot.at))) * light(spot, lamp)), 1);
    };
    // What lies further away may be out of focus.
    const Atlas hall({&walls}, 1024, sky), outer({&around}, 1024, sky, {&walls}),
        middle({&bay}, 1024, sky, {&walls});
    ModelFile model;
    const std::string models = "assets/model/scene/" + name + "/",
                      textures = "assets/texture/scene/" + name + "/";
    for (const auto& [atlas, part] : {std::pair(&hall, "walls"), {&outer, "floor"}, {&middle, "bay"}}) {
        model.meshes.push_back(atlas->mesh(0, part));
        model.meshes.back().material = model.materials.size();
        model.materials.push_back({part, {{QXChunk::HIERARCHY_DIFFUSE, part + std::string(".png")}}});
        ship(textures + part + ".atf", atlas->paint(painted).png());
    }
    for (const ModelFile::Mesh& mesh : glows()) {
        model.meshes.push_back(mesh);
        model.meshes.back().material = model.materials.size();
        model.materials.push_back({mesh.name, {{QXChunk::HIERARCHY_DIFFUSE, "glow.png"}}});
    }
    ship(textures + "glow.atf", glow().png(true));
    ship(models + name + ".QXM", model.write());
    ship(models + name + ".xml",
         span("<map><fog colorR=\"11\" colorG=\"14\" colorB=\"16\" start=\"30\" distance=\"160\"/></map>\n"));
}
