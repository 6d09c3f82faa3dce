/*
 * Puts team colour, a pulsing gloss or a rim, sun, shadow and flash, in that order, on the colour
 * from BasicShader, and drops its alpha.
 */
#include "engine/render/UnlitRimShader.h"

void UnlitRimShader::initializeSettings(PassSettings& settings, ShaderDataBindings&, ShaderDataBindings&) {
    settings.layer = 11;
}

std::string UnlitRimShader::pixel(ShaderBuilder& b) {
    const auto color = BasicShader::pixel(b);
    addTeamColor(b, color);
    if (b.mesh.getConstant("enable_specular", 0).number() == 1) {
        b.vs("float shine = clamp(dot(eye, normal), 0., 1.);");
        // The sine moves the factor between .1 and 1.5, so the fifth power gives short peaks: up
        // to about 13.7 where shine is 1.
        const auto pulse = b.vary(1, ShaderBuilder::fill("1.8 * pow(shine * (.8 + .7 * sin(.0065 * {})), 5.)",
                                                         {b.scene.getParameter("time", 1)}));
        const auto paint = diffusePart.diffuseAlpha();
        // The pulse shows only where the paint's alpha exceeds .5.
        b.fs("{} += {} * ({} * 2. * clamp({} - .5, 0., 1.) + {} * {});", color,
             b.mesh.getParameter("base_spec_color", 4, Sunlight), pulse, paint, b.vary(1, "1.8 * shine"),
             paint);
    } else {
        addRim(b, color);
    }
    addSun(b, color);
    addShadow(b, color);
    flash(b, color);
    return ShaderBuilder::fill("vec4({}.rgb, 1.)", {color});
}
