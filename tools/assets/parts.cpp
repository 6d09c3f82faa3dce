#include <deque>

#include "Assets.h"
#include "Studio.h"
#include "runtime/display/Image.h"
#include "tools/models/Atlas.h"

// The parts of a tank that can be upgraded are 3D models, rendered to pictures. One is described in
// assets/parts/:
//
//     {"from": [7, 4, 5], "shapes": [{"paint": "8A8F8C", "box": [-1, 1, -0.4, 0.4, 0, 0.5]}, ...]}
//
// `from` is the position of the camera: to the side, up and forward. A shape is a `box` (x, y and z, each
// from and to), a `slab` (an outline in x and z, and its extent `y`) or a `turn` (a profile rotated about its
// `axis`), as in Solid. It is repeated at each place in `at`, which is x, y, z and optionally a pitch in
// degrees, or `count` times along a closed `belt`.

namespace {

constexpr int Size = 256;
// The part fills at most this share of the picture's width and height. Cards cut off the top and the bottom.
constexpr vec2 Filled{.97f, .64f};

float number(const Json& value, float otherwise = 0) {
    return value.isNull() ? otherwise : float(value.number());
}

Solid::Side sideView(const Json& points) {
    Solid::Side side;
    for (const Json& point : points.array()) side.emplace_back(number(point[0]), number(point[1]));
    return side;
}

Solid shaped(const Json& shape, const Paint& paint) {
    const auto extent = [](const Json& list, size_t at) {
        return Solid::Extent(number(list[at]), number(list[at + 1]));
    };
    const float cut = number(shape["cut"], .025f);
    Solid solid;
    if (const Json& box = shape["box"]; !box.isNull())
        solid.box(extent(box, 0), extent(box, 2), extent(box, 4), paint, cut);
    else if (!shape["slab"].isNull())
        solid.slab(sideView(shape["slab"]), extent(shape["y"], 0), paint, cut);
    else
        solid.turn(sideView(shape["turn"]), vec3(0), int(number(shape["axis"])), paint,
                   int(number(shape["corners"], 12)));
    return solid;
}

// Returns the places at which a shape is repeated: x, y, z and the pitch in radians.
std::vector<vec4> places(const Json& shape) {
    std::vector<vec4> found;
    if (!shape["belt"].isNull()) {
        const Solid::Side belt = sideView(shape["belt"]);
        const auto stretch = [&](size_t i) { return belt[(i + 1) % belt.size()] - belt[i]; };
        float length = 0, along = 0;
        for (size_t i = 0; i < belt.size(); ++i) length += glm::length(stretch(i));
        for (size_t i = 0; i < belt.size(); along -= glm::length(stretch(i++))) {
            for (const vec2 way = stretch(i); along < glm::length(way) - .001f;
                 along += length / number(shape["count"])) {
                const vec2 at = belt[i] + glm::normalize(way) * along;
                found.emplace_back(at.x, 0, at.y, std::atan2(way.y, way.x));
            }
        }
    } else if (!shape["at"].isNull()) {
        for (const Json& at : shape["at"].array()) {
            const float pitch = at.array().size() > 3 ? glm::radians(number(at[3])) : 0;
            found.emplace_back(number(at[0]), number(at[1]), number(at[2]), pitch);
        }
    } else {
        found.emplace_back(0);
    }
    return found;
}

// Returns a camera at `from` that shows the whole mesh in the middle of its picture.
ModelRenderer framing(const ModelFile::Mesh& mesh, vec3 from) {
    const mat4 view = glm::lookAtLH(from, vec3(0), vec3(0, 1, 0));
    vec2 low(INFINITY), high(-INFINITY);
    for (const ModelFile::Vertex& vertex : mesh.vertices) {
        const vec3 seen = transformPoint(view * mesh.transform, vertex.position);
        low = glm::min(low, vec2(seen) / seen.z);
        high = glm::max(high, vec2(seen) / seen.z);
    }
    const vec2 half = (high - low) / 2.f / Filled;
    const vec3 middle = transformPoint(glm::inverse(view), vec3((low + high) / 2.f, 1));
    return {Size, Size, from, middle, glm::degrees(2 * std::atan(std::max(half.x, half.y)))};
}

Texture photograph(const Json& plan) {
    std::deque<Paint> paints;  // faces keep pointers to them, which stay valid in a deque
    Solid part;
    for (const Json& shape : plan["shapes"].array()) {
        const Solid piece =
            shaped(shape, paints.emplace_back(rgb(std::stoul(shape["paint"].text(), nullptr, 16))));
        for (const vec4& place : places(shape))
            part.put(piece, glm::rotate(glm::translate(mat4(1), vec3(place)), place.w, vec3(0, -1, 0)));
    }
    const Atlas atlas({&part}, 512, skyLight(60, [](vec3 from) { return vec3(from.z > -.5f); }));
    const Texture skin = atlas.paint([](const Atlas::Spot& spot) {
        const float open = std::min(1.f, spot.light.x / std::max(.05f, spot.whole.x));
        return vec4((spot.edge ? spot.paint.color * 1.25f + .03f : spot.paint.color) * (.35f + .65f * open),
                    1);
    });
    const ModelFile::Mesh mesh = atlas.mesh(0, "part");
    const Json& from = plan["from"];
    ModelRenderer renderer = framing(mesh, {number(from[0]), number(from[1]), number(from[2])});
    renderer.add(mesh, [&](const ModelRenderer::Spot& spot) {
        return vec4(vec3(sample(skin, spot.uv)) * studioLight(spot), 1);
    });
    return renderer.picture();
}

}  // namespace

ASSETS(parts, "parts", ".json") {
    auto picture = *Image::decode(photograph(readJson(sources[0])).png(true));
    picture.setDensity(2);
    out.ship("assets/ui/upgradeicon/" + sources[0].name + ".png", picture.png());
}
