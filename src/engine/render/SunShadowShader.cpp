#include "engine/render/SunShadowShader.h"

#include "engine/render/BasicMapProperties.h"

std::string SunShadowShader::pixel(Build& b) {
    b.vs("vec2 ground = ({} * vec4({}, 1.)).xz;", b.mesh.getParameter("localToWorld", 16),
         b.attribute(VertexComponent::XYZ));
    // How far along and across the lower and the upper part, and across the sun's way.
    const auto turned = [&](Name part) {
        const auto place = b.mesh.getParameter(part, 4);  // its middle and the way ahead
        return b.vary(2,
                      Build::fill("vec2(dot(ground - {}.xy, {}.zw), dot(ground - {}.xy, vec2(-{}.w, {}.z)))",
                                  {place, place, place, place, place}));
    };
    const std::string parts[]{turned("lowerPart"), turned("upperPart")};
    const auto fall = b.mesh.getParameter("acrossSun", 4);
    const auto across = b.vary(1, Build::fill("dot(ground - {}.xy, {}.zw)", {fall, fall}));

    const auto sides = b.mesh.getParameter("boxSides", 16), bands = b.mesh.getParameter("boxBands", 16);
    b.fs("mat4 sides = {}, bands = {};", sides, bands);
    const auto shade = b.local(Build::Pixel, 1, "0.");
    for (int box = 0; box < 4; ++box) {
        const std::string i = std::to_string(box);
        b.fs(
            "{} = max({}, clamp(.5 - max(max(abs({}.x - sides[{}].x) - sides[{}].y, abs({}.y - sides[{}].z) "
            "- "
            "sides[{}].w), abs({} - bands[{}].x) - bands[{}].y) * bands[{}].z, 0., 1.));",
            shade, shade, parts[box / 2], i, i, parts[box / 2], i, i, across, i, i, i);
    }
    if (b.scene.propertyExists(BasicMapProperties::SHADOW_MAP)) {
        const auto area = b.scene.getParameter("shadowmapScale", 4);
        b.fs("{} *= texture({}, {}).g;", shade, b.scene.getTextureParameter(BasicMapProperties::SHADOW_MAP),
             b.vary(2, Build::fill("vec2(0, 1) + vec2(1, -1) * (ground - {}.xy) * {}.zw", {area, area})));
    }
    return Build::fill("vec4(mix(vec3(1), {}.rgb, {}), 1.)", {b.mesh.getParameter("shadeColor", 4), shade});
}
