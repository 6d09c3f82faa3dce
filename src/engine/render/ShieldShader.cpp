/*
 * Brightens and fades the diffuse colour with a vertex's squared distance from the z axis; up to
 * about 4.5 units, the square root of 20, the width stays at .8.
 */
#include "engine/render/ShieldShader.h"

#include "engine/render/AlphaShader.h"

std::string ShieldShader::pixel(ShaderBuilder& b) {
    const auto place = b.attribute(VertexComponent::XYZ) + ".xy";
    const auto width = b.vary(1, ShaderBuilder::fill("max(.8, dot({}, {}) / 25.)", {place, place}));
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    b.fs("float shine = {} * {};", width, width);
    b.fs("{}.rgb *= 1. + pow(.4 * shine, 3.);", color);
    b.fs("{}.a *= shine * {};", color, AlphaShader::pulsatingOpacity(b));
    return color;
}
