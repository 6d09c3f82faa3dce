/*
 * Blends the material's colour with haze. The vertex stage computes the haze from the view depth
 * and passes it on as `air`, whose rgb is added to the colour and whose alpha is the share of the
 * colour that remains.
 */
#include "engine/render/BasicFogShader.h"

#include <limits>

#include "engine/render/BasicShader.h"

std::string BasicFogShader::pixel(ShaderBuilder& b) {
    const auto depth =
        ShaderBuilder::fill("({} * ({} * vec4({}, 1.))).z",
                            {b.scene.getParameter("worldToView", 16), b.mesh.getParameter("localToWorld", 16),
                             b.attribute(VertexComponent::XYZ)});
    b.vs("float depth = {};", depth);
    // At most 70% haze, so distant objects never vanish completely. The default distance is so
    // large that there is practically no fog.
    b.vs("float fog = clamp((depth - {}) / {}, 0., .7);", b.scene.getParameter("fogStart", 1, 1000),
         b.scene.getParameter("fogDistance", 1, std::numeric_limits<double>::max()));
    const auto haze = b.scene.getParameter("fogColor", 4, vec4(1));
    b.vs("vec4 air = vec4(fog * {}.rgb, 1. - fog);", haze);
    // The map's objects lose contrast already at a short distance, so that tanks stand out.
    if (b.mesh.propertyExists("calm")) {
        // Grows from depth 12 up to the limit `calm`: a limit of .2 is reached at depth 19.2.
        b.vs("float calm = clamp((depth - 12.) / 36., 0., {});", b.mesh.getParameter("calm", 1));
        b.vs("air = mix(air, vec4({}.rgb * vec3(.5, .43, .42), 0), calm);", haze);
    }
    const auto air = b.vary(4, "air");
    const auto color = DiffuseShaderPart().getDiffuseColor(b);
    b.fs("{} = vec4(clamp({}.rgb * {}.a + {}.rgb, 0., 1.), {});", color, color, air, air,
         DiffuseShaderPart::coverage(b, color));
    // Comes after the haze, so the flash brightens that too.
    BasicShader::flash(b, color);
    return color;
}
