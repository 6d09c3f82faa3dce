#include "engine/render/SunShadowShader.h"

#include "engine/render/BasicMapProperties.h"
#include "engine/render/BasicShader.h"

namespace {

// The position of a point on the ground, as GLSL expressions. `parts[0]` is the position relative to the
// tank's lower part: x along it, y across it. `parts[1]` is the same for the upper part. `across` is the
// coordinate at a right angle to the sun's direction.
struct Place {
    std::array<std::string, 2> parts;
    std::string across;

    static Place of(ShaderBuilder& b, const char* spot) {
        const auto turned = [&](Name part) {
            const auto at = b.mesh.getParameter(part, 4);  // centre and forward direction of the part
            return ShaderBuilder::fill("vec2(dot({} - {}.xy, {}.zw), dot({} - {}.xy, vec2(-{}.w, {}.z)))",
                                       {spot, at, at, spot, at, at, at});
        };
        const auto fall = b.mesh.getParameter("acrossSun", 4);
        return {{turned("lowerPart"), turned("upperPart")},
                ShaderBuilder::fill("dot({} - {}.xy, {}.zw)", {spot, fall, fall})};
    }
    // Returns the distance from a box's shadow, negative inside.
    std::string outside(int box) const {
        const std::string i = std::to_string(box), &part = parts[box / 2];
        return ShaderBuilder::fill(
            "max(max(abs({}.x - sides[{}].x) - sides[{}].y, abs({}.y - sides[{}].z) - sides[{}].w), "
            "abs({} - bands[{}].x) - bands[{}].y)",
            {part, i, i, part, i, i, across, i, i});
    }
};

}  // namespace

// The ground is divided into cells, and each vertex contains the centre of its cell. Most cells are outside
// all shadows; their corners are moved to one point, so that nothing is drawn.
std::string SunShadowShader::position(ShaderBuilder& b) {
    const auto localToWorld = b.mesh.getParameter("localToWorld", 16);
    b.vs("mat4 place = {}, sides = {}, bands = {};", localToWorld, b.mesh.getParameter("boxSides", 16),
         b.mesh.getParameter("boxBands", 16));
    b.vs("vec4 corner = place * vec4({}, 1.);", b.attribute(VertexComponent::XYZ));
    b.vs("vec2 ground = corner.xz, middle = (place * vec4({}, 0, 1)).xz;", b.attribute(VertexComponent::UV));
    const Place whole = Place::of(b, "middle");
    const Place cell{{b.local(ShaderBuilder::Vertex, 2, whole.parts[0]),
                      b.local(ShaderBuilder::Vertex, 2, whole.parts[1])},
                     b.local(ShaderBuilder::Vertex, 1, whole.across)};
    b.vs("float reach = .5 * length(place * vec4({}, {}, 0, 0)), nearest = reach;",
         ShaderBuilder::literal(1. / Columns, 1), ShaderBuilder::literal(1. / Rows, 1));
    for (int box = 0; box < 4; ++box)
        b.vs("nearest = min(nearest, {} - bands[{}].w);", cell.outside(box), std::to_string(box));
    return ShaderBuilder::fill("nearest < reach ? {} * corner : vec4(0, 0, 0, 1)",
                               {b.scene.getParameter("worldToScreen", 16)});
}

std::string SunShadowShader::pixel(ShaderBuilder& b) {
    const Place corner = Place::of(b, "ground");
    const Place spot{{b.vary(2, corner.parts[0]), b.vary(2, corner.parts[1])}, b.vary(1, corner.across)};
    b.fs("mat4 sides = {}, bands = {};", b.mesh.getParameter("boxSides", 16),
         b.mesh.getParameter("boxBands", 16));
    const auto shade = b.local(ShaderBuilder::Pixel, 1, "0.");
    for (int box = 0; box < 4; ++box)
        b.fs("{} = max({}, .5 - {} * bands[{}].z);", shade, shade, spot.outside(box), std::to_string(box));
    b.fs("{} = min({}, 1.);", shade, shade);
    if (b.scene.propertyExists(BasicMapProperties::SHADOW_MAP))
        b.fs("{} *= {};", shade, b.vary(1, BasicShader::sunshine(b, "ground")));
    return ShaderBuilder::fill("vec4(mix(vec3(1), {}.rgb, {}), 1.)",
                               {b.mesh.getParameter("shadeColor", 4), shade});
}
