#include <algorithm>
#include <map>

#include "Atlas.h"
#include "Recipes.h"

namespace {

vec3 triple(const Json& list) { return {list[0].number(), list[1].number(), list[2].number()}; }

Solid::Side outline(const Json& points) {
    Solid::Side side;
    for (const Json& point : points.array()) side.emplace_back(point[0].number(), point[1].number());
    return side;
}

// Adds a part: a box by two corners, a side view with a thickness, or a profile that is rotated about an
// axis.
void add(Solid& solid, const Json& part, const Paint& paint) {
    const float cut = part["cut"].isNull() ? .03f : part["cut"].number();
    if (const Json& box = part["box"]; box.isArray()) {
        const vec3 a = triple(box[0]), b = triple(box[1]);
        solid.box({a.x, b.x}, {a.y, b.y}, {a.z, b.z}, paint, cut);
    } else if (const Json& slab = part["slab"]; slab.isArray()) {
        const Json& y = part["y"];
        solid.slab(outline(slab), {float(y[0].number()), float(y[1].number())}, paint, cut);
    } else {
        const int corners = part["corners"].isNull() ? 12 : part["corners"].number();
        solid.turn(outline(part["turn"]), triple(part["at"]), part["axis"].number(), paint, corners);
    }
}

constexpr float ShieldRadius = 5;

// A shield is a ball of light, with a flat pane through its middle that always faces the viewer. Returns the
// colour of the pane, which shows only the outline of the ball.
vec4 outline(const Atlas::Spot& spot) {
    const float out = glm::length(spot.at) - ShieldRadius,
                glow = std::clamp(1 - std::abs(out) / (out < 0 ? 1.3f : .3f), 0.f, 1.f),
                line = std::clamp(1.6f - std::abs(out) / .07f, 0.f, 1.f);
    return vec4(glm::mix(spot.paint.color, vec3(.75f, .95f, 1), line), std::max(.5f * glow * glow, line));
}

// Returns the colour of a shield. The ball consists of cells, which are brightest where they meet and near
// the ground.
vec4 cell(const Atlas::Spot& spot) {
    constexpr int Cells = 150;
    constexpr float GoldenTurn = 2.3999632f;
    if (glm::dot(spot.at, spot.normal) < 1) return outline(spot);
    float nearest = 4, next = 4;
    for (int i = 0; i < Cells; ++i) {
        const float z = 1 - (2 * i + 1.f) / Cells, r = std::sqrt(1 - z * z);
        const float away = glm::distance(glm::normalize(spot.at),
                                         vec3(r * std::cos(i * GoldenTurn), r * std::sin(i * GoldenTurn), z));
        next = std::min(next, std::max(away, nearest));
        nearest = std::min(nearest, away);
    }
    const float seam = std::clamp(1.3f - (next - nearest) / .05f, 0.f, 1.f),
                foot = std::clamp(1 - spot.at.z / 1.4f, 0.f, 1.f), light = std::max(seam, foot * foot);
    return vec4(glm::mix(spot.paint.color, vec3(.5f, .88f, 1), light), glm::mix(.3f, 1.f, light));
}

}  // namespace

void makeThing(const std::string& name, const Json& plan, const FileSink& ship) {
    std::map<std::string, Paint> paints;
    Solid solid;
    for (const Json& part : plan["parts"].array()) {
        const std::string& color = part["color"].text();
        const auto paint = paints.try_emplace(color, Paint{rgb(std::stoul(color, nullptr, 16)), .4f}).first;
        Solid piece;
        add(piece, part, paint->second);
        const int copies = part["round"].isNull() ? 1 : part["round"].number();  // placed in a circle
        const float yaw = glm::radians(part["yaw"].number());
        for (int i = 0; i < copies; ++i) solid.put(piece, vec3(0), yaw + i * 6.2831853f / copies);
    }
    if (!plan["size"].isNull()) {  // enlarges a floating pick-up, but keeps the height of its lower end
        const float size = plan["size"].number();
        solid = Solid().put(solid, vec3(0, 0, 2.5f * (size - 1)), 0, size);
    }
    const bool cells = plan["cells"].boolean();
    const Atlas atlas({&solid}, cells ? 512 : 256,
                      skyLight(100, [](vec3 from) { return vec3(.8f + .5f * from.z); }));
    const std::string file = name.substr(name.rfind('/') + 1);
    ModelFile model;
    model.materials = {{file, {{QXChunk::HIERARCHY_DIFFUSE, file + ".png"}}}};
    model.meshes = {atlas.mesh(0, file)};
    ship("assets/model/" + name + ".QXM", model.write());
    ship("assets/texture/" + name + ".atf",
         atlas
             .paint([cells, jewel = plan["jewel"].boolean()](const Atlas::Spot& spot) {
                 if (cells) return cell(spot);
                 // Varies the brightness of a jewel's facets, which would look alike in the light of the sky.
                 const float facet =
                     jewel ? .95f + .24f * std::sin(3 * std::atan2(spot.normal.y, spot.normal.x) +
                                                    4 * spot.normal.z)
                           : 1;
                 return vec4(spot.paint.color * facet * (.35f + .7f * spot.light) * (spot.edge ? 1.25f : 1),
                             1);
             })
             .png(cells));
}

void makeGlow(const std::string& name, const Json& plan, const FileSink& ship) {
    const vec3 color = rgb(std::stoul(plan["color"].text(), nullptr, 16));
    const float strength = plan["strength"].number(), soft = plan["soft"].number();
    const vec2 core(plan["core"][0].number(),
                    plan["core"][1].number());  // half the size of the part with full strength
    Texture texture(128, 128);
    for (int y = 0; y < 128; ++y) {
        for (int x = 0; x < 128; ++x) {
            const vec2 out = glm::max(glm::abs(vec2(x - 63.5f, y - 63.5f) / 63.f) - core, vec2(0));
            const float near = std::clamp(1 - glm::length(out) / soft, 0.f, 1.f);
            const float light = strength * near * near * (3 - 2 * near);
            texture.at(x, y) = vec4(color * light, light);
        }
    }
    ship("assets/texture/" + name + ".atf", texture.png(true));
}
