#include "engine/render/BasicFogShader.h"

#include <limits>

#include "engine/render/BasicShader.h"

std::string BasicFogShader::pixel(Build& b) {
    const auto depth = Build::fill("({} * ({} * vec4({}, 1.))).z", {b.scene.getParameter("worldToView", 16),
                                                                    b.mesh.getParameter("localToWorld", 16),
                                                                    b.attribute(VertexComponent::XYZ)});
    const auto fog =
        b.vary(1, Build::fill("clamp(({} - {}) / {}, 0., .7)",
                              {depth, b.scene.getParameter("fogStart", 1, 1000),
                               b.scene.getParameter("fogDistance", 1, std::numeric_limits<double>::max())}));
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    b.fs("{} = vec4(clamp(mix({}.rgb, {}.rgb, {}), 0., 1.), {});", color, color,
         b.scene.getParameter("fogColor", 4, vec4(1)), fog, DiffuseShaderPart::coverage(b, color));
    BasicShader::flash(b, color);
    return color;
}
