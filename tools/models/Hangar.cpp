#include <algorithm>

#include "Atlas.h"
#include "Dice.h"
#include "Recipes.h"

namespace {

const Paint wall{rgb(0x4C555D)}, rib{rgb(0x3A434A)}, beam{rgb(0x555B5C)}, crate{rgb(0x6A6447)},
    drum{rgb(0x8A3F22)}, canvas{rgb(0x7C6D4C)}, dark{rgb(0x26292B)}, tube{rgb(0xFFF0D2)},
    floorPaint{rgb(0x3B3E41)};

constexpr float Half = 25;  // of the hall
constexpr float Lamps = 4.6f, LampHeight = 3.9f;

// One long wall with all that stands at it, seen from x above 0.
Solid side(Dice& dice) {
    Solid s;
    for (int i = -8; i <= 8; ++i) {
        s.box({-.12f, .14f}, {i * 3 - .16f, i * 3 + .16f}, {0, 9}, beam, .04f);
        for (int k = 0; k < 5; ++k)
            s.box({-.3f, -.2f}, {i * 3 + .24f + k * .54f, i * 3 + .66f + k * .54f}, {0, 9},
                  i % 3 ? wall : rib, 0);
    }
    s.box({-.4f, -.3f}, {-Half, Half}, {0, 9}, rib, 0);
    for (const float z : {1.2f, 3.5f}) s.box({-.05f, .2f}, {-Half, Half}, {z, z + .14f}, rib, 0);
    for (int i = -5; i <= 5; ++i)
        s.box({0, .26f}, {i * Lamps - 1.4f, i * Lamps + 1.4f}, {LampHeight, LampHeight + .12f}, tube, 0);
    for (int i = -7; i <= 7; ++i) {  // shelves with crates, drums between them
        const float y = i * 3.1f + dice(0, .6f);
        if (i % 3 == 0) {
            for (const float z : {0.f, 1.05f, 2.15f}) {
                s.box({.5f, 1.7f}, {y - 1.3f, y + 1.3f}, {z + .98f, z + 1.05f}, beam, 0);
                const Paint* const goods[] = {&crate, &canvas, &dark, &rib};
                for (int k = 0; k < 3; ++k)
                    s.box({.6f, 1.5f}, {y - 1.2f + k * .82f, y - .5f + k * .82f}, {z, z + dice(.4f, .8f)},
                          *goods[int(dice(0, 4))], .04f);
            }
        } else {
            const Paint* const colors[] = {&drum, &crate, &dark};
            for (int k = 0; k < 3; ++k)
                s.turn({{0, .3}, {.04, .32}, {.92, .32}, {.96, .29}},
                       {1.1f + .3f * (k % 2), y - .8f + k * .72f, 0}, 2, *colors[(i + k + 9) % 3], 10);
        }
    }
    return s;
}

// One warm lamp hangs over the bay, rows of tubes shine on the walls.
vec3 light(const Atlas::Spot& spot, const vec3& lamp) {
    const float open = spot.whole.x > 0 ? spot.light.x / spot.whole.x : 1;
    const float pool = std::clamp((10.5f - glm::length(vec2(spot.at))) / 7, 0.f, 1.f);
    vec3 sum = vec3(.42f, .48f, .55f) * open;
    sum += lamp * 1.3f * pool * pool * (3 - 2 * pool) * std::max(0.f, spot.normal.z);
    for (int side = 0; side < 4; ++side) {
        // The nearest tube counts for all of its row.
        const float x = side % 2 ? spot.at.y : spot.at.x, y = side % 2 ? spot.at.x : spot.at.y;
        const float wallPlace = side < 2 ? -Half + .3f : Half - .3f;
        const float along = y - Lamps * std::round(y / Lamps);
        const float away =
            glm::length(vec3(x - wallPlace, std::max(0.f, std::abs(along) - 1.4f), spot.at.z - LampHeight));
        sum += vec3(1, .86f, .62f) * open * 2.f / (1 + .7f * away * away);
    }
    return sum;
}

// Concrete plates, and the painted frame in which a tank parks.
vec3 ground(vec2 p) {
    const auto joint = [](float t) { return std::abs(t - 4 * std::round(t / 4)) < .03f; };
    vec3 color = floorPaint.color;
    if (joint(p.x + 2) || joint(p.y + 2)) color *= .45f;
    const vec2 q = glm::abs(p);
    const bool frame =
        (std::abs(q.y - 2.9f) < .08f && q.x < 4.5f) || (std::abs(q.x - 4.42f) < .08f && q.y < 2.98f);
    if (frame) color = std::fmod(p.x + p.y + 100, 1.f) < .5f ? rgb(0xB8651C) : rgb(0x2A2A29);
    return color * (1 + .12f * std::sin(3.1f * p.x + std::sin(2.3f * p.y)) *
                            std::sin(2.7f * p.y + std::sin(1.7f * p.x)));
}

}  // namespace

void makeHangar(const std::string& name, const Json& plan, const Ship& ship) {
    Dice dice(4);
    Solid walls, bay, around;
    for (int i = 0; i < 4; ++i) {
        const float turn = i * glm::half_pi<float>();
        walls.put(side(dice), vec3(-Half * std::cos(turn), -Half * std::sin(turn), 0), turn);
    }
    bay.sheet({8, 8}, 4, floorPaint);
    around.sheet({Half, Half}, 5, floorPaint);
    std::erase_if(around.faces, [](const Face& face) {
        return std::ranges::all_of(face.points,
                                   [](const vec3& p) { return std::max(std::abs(p.x), std::abs(p.y)) < 6; });
    });
    // The fine piece lies a hand's breadth higher, which nobody sees from above.
    for (Face& face : around.faces) {
        for (vec3& point : face.points) point.z = -.02f;
    }

    const auto sky = skyLight(80, [](vec3 from) { return vec3(from.z > 0); });
    const vec3 lamp = rgb(std::stoul(plan["lamp"].text(), nullptr, 16));
    const auto painted = [&](const Atlas::Spot& spot) {
        if (&spot.paint == &tube) return vec4(tube.color, 1);
        return vec4(
            (&spot.paint == &floorPaint ? ground(vec2(spot.at)) : spot.paint.color) * light(spot, lamp), 1);
    };
    // What lies further away may be out of focus.
    const Atlas hall({&walls}, 1024, sky), outer({&around}, 512, sky, {&walls}),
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
    ship(models + name + ".QXM", model.write());
    ship(models + name + ".xml",
         span("<map><fog colorR=\"11\" colorG=\"14\" colorB=\"16\" start=\"30\" distance=\"160\"/></map>\n"));
}
