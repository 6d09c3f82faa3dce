#include "engine/render/StagedTankShader.h"

#include "engine/render/BasicMapProperties.h"

namespace {

// A white tank is photographed with less light than a dark one, so that both keep their forms and signs. The
// smallest picture of its skin is one pixel: its mean.
std::string exposure(Build& b) {
    if (!b.mesh.propertyExists(BasicMapProperties::DIFFUSE_MAP)) return "1.";
    const auto skin =
        b.mesh.getTextureParameter(BasicMapProperties::DIFFUSE_MAP, DiffuseShaderPart::sampler(b));
    b.vs("vec3 mean = textureLod({}, vec2(.5), 20.).rgb;", skin);
    return b.vary(1, "1. / (.3 + 5. * dot(mean, vec3(.33)))");
}

}  // namespace

std::string StagedTankShader::pixel(Build& b) {
    const auto color = BasicShader::pixel(b);
    b.vs("vec3 right = normalize(vec3(-eye.z, 0, eye.x));");
    b.vs("vec3 key = normalize(vec3(0, 1, 0) + right + .2 * eye);");
    // A weak lamp beside the camera, on the key's other side, reaches only what one sees close by.
    b.vs("float close = clamp(3.8 - .25 * length({} - world), 0., 1.);",
         b.scene.getParameter("cameraPosition", 3));
    b.vs("vec3 fill = close * normalize(eye - .8 * right);");
    std::string look, sky, lamp, hand;
    if (b.mesh.propertyExists(BasicMapProperties::BUMP_MAP)) {
        const auto toLocal = b.mesh.getParameter("worldToLocal", 16);
        b.vs("vec3 up = normalize({}), along = normalize({}), side = cross(up, along);",
             b.attribute(VertexComponent::NORMAL), b.attribute(VertexComponent::TANGENT));
        const auto seen = [&](const char* way) {
            return b.vary(3, Build::fill("(mat3({}) * {}) * mat3(along, side, up)", {toLocal, way}));
        };
        look = seen("eye"), sky = seen("vec3(0, 1, 0)"), lamp = seen("key"), hand = seen("fill");
        b.fs("vec4 relief = texture({}, {});",
             b.mesh.getTextureParameter(BasicMapProperties::BUMP_MAP, DiffuseShaderPart::sampler(b)),
             b.vary(2, b.attribute(VertexComponent::UV)));
        b.fs("vec3 n = 2. * relief.xyz - 1.;");
    } else {
        look = b.vary(3, "eye"), sky = "vec3(0, 1, 0)", lamp = b.vary(3, "key"), hand = b.vary(3, "fill");
        b.fs("vec4 relief = vec4(.2);");
        b.fs("vec3 n = normalize({});", b.vary(3, "normal"));
    }
    b.fs("float facing = clamp(dot(n, {}), 0., 1.), high = dot(n, {}), lit = max(0., dot(n, {}));", look, sky,
         lamp);
    b.fs("vec3 light = mix(vec3(.16, .15, .14), vec3(.2, .24, .3), .5 * high + .5);");
    // Roofs need little of the viewer's light, for they have the lamp's.
    b.fs(
        "light += vec3(3, 2.85, 2.65) * facing * (1. - .7 * max(0., high)) + vec3(3.8, 3.2, 2.55) * lit * "
        "lit;");
    b.fs("light += vec3(2.6, 2.1, 1.5) * max(0., dot(n, {}));", hand);
    // Light falls off from the lamp's side to the other, and the running gear lies in the hull's shade.
    b.vs("float near = clamp(1. + .08 * dot(world, right), .75, 1.4);");
    const auto above = b.vary(
        3, "vec3(eye.y, clamp(world.y - .9, 0., 1.), near * mix(.7, 1., clamp(1.4 * world.y - .4, 0., 1.)))");
    // Only what leans away from the eye has an outline: a roof's far edge, and the top of a barrel.
    b.fs("float rim = clamp(4. * ({}.x * high - facing) + .06, 0., 1.) * {}.y;", above, above);
    b.fs("float shine = max(0., dot(n, normalize({} + {})));", look, lamp);
    b.fs("shine *= shine, shine *= shine, shine *= shine;");
    b.fs("light *= {} * {}.z;", exposure(b), above);
    b.fs("{}.rgb = {}.rgb * light + vec3(1.2, 1.5, 1.8) * rim + vec3(3.2, 2.6, 1.9) * (shine * relief.a);",
         color, color);
    // As on film, white paint keeps its forms in the brightest light, and every paint its colour.
    b.fs("vec3 most = .4 * {}.rgb + 1.2 * max({}.r, max({}.g, {}.b)), film = 1. + most * (.5 + .17 * most);",
         color, color, color, color);
    b.fs("{}.rgb *= 1.6 * film / (1. + most * film);", color);
    b.fs("{}.rgb = mix(vec3(dot({}.rgb, vec3(.3, .6, .1))), {}.rgb, 1.1);", color, color, color);
    addPattern(b, color);
    flash(b, color);
    return Build::fill("vec4({}.rgb, {})", {color, b.mesh.getParameter("alpha", 1, 1)});
}
