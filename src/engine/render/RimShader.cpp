#include "engine/render/RimShader.h"

#include "engine/render/BasicMapProperties.h"

using Map = BasicMapProperties;

namespace {

// Factors for a colour in the sun, and in the shade, where light comes only from the sky.
constexpr char InSun[] = "vec3(2.1, 1.8, 1.4)", InShade[] = "vec3(1.15, 1.2, 1.28)";

// Whether this is the player's own tank, which must stand out from any background.
bool isOwnTank(ShaderBuilder& b) { return b.mesh.propertyExists("edgeColor"); }

bool hasSun(ShaderBuilder& b) { return b.scene.propertyExists("shadowFall"); }

// Defines "sun" in the vertex stage: the direction to the sun, with length 2, so that sunlight at 30 degrees
// to a face already lights it fully. In a shadow it is 0.
void defineSun(ShaderBuilder& b) {
    const auto fall = b.scene.getParameter("shadowFall", 2);
    b.vs("vec3 sun = 2. * normalize(vec3(-{}.x, 1, -{}.y));", fall, fall);
    if (b.scene.propertyExists(Map::SHADOW_MAP)) b.vs("sun *= {};", BasicShader::sunshine(b, "world.xz"));
}

// Returns additional light, as if the tank were one round body with one side in the sun and the other in the
// shade.
std::string roundBodyLight(ShaderBuilder& b) {
    return ShaderBuilder::fill("2.4 * dot((world - {}[3].xyz) * .3 - vec3(0, .55, 0), sun)",
                               {b.mesh.getParameter("localToWorld", 16)});
}

std::string sunlight(std::string_view share) {
    return ShaderBuilder::fill("mix({}, {}, {})", {InShade, InSun, share});
}

// Brightens dark paint in the shade, and keeps the edges of white paint visible in the sun. The bright red of
// enemies is reduced more; otherwise it would exceed the maximum brightness and show no details.
void limitBrightness(ShaderBuilder& b, const std::string& color) {
    const char* glare = b.mesh.propertyExists("sideColor") ? ".08" : ".154";
    b.fs("{}.rgb *= 1.35 - {}.rgb * (.573 - {} * {}.rgb);", color, color, glare, color);
}

}  // namespace

void RimShader::initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                   ShaderDataBindings& scene) {
    Shader::initializeSettings(settings, mesh, scene);
    settings.layer = 11;
}

std::string RimShader::position(ShaderBuilder& b) {
    const auto localToWorld = b.mesh.getParameter("localToWorld", 16);
    b.vs("vec3 world = ({} * vec4({}, 1.)).xyz;", localToWorld, b.attribute(VertexComponent::XYZ));
    b.vs("vec3 normal = mat3({}) * {};", localToWorld, b.attribute(VertexComponent::NORMAL));
    b.vs("vec3 eye = normalize({} - world);", b.scene.getParameter("cameraPosition", 3));
    return ShaderBuilder::fill("{} * vec4(world, 1.)", {b.scene.getParameter("worldToScreen", 16)});
}

std::string RimShader::pixel(ShaderBuilder& b) {
    const auto color = BasicShader::pixel(b),
               cover = b.local(ShaderBuilder::Pixel, 1, DiffuseShaderPart::coverage(b, color));
    isOwnTank(b) ? addOwnPaint(b, color) : addTeamColor(b, color);
    if (b.mesh.propertyExists("evenGloss")) {
        addEvenLight(b, color);
    } else if (b.mesh.propertyExists(Map::BUMP_MAP)) {
        addRelief(b, color);
    } else {
        addRim(b, color);
        addSun(b, color);
    }
    addPattern(b, color);
    addShadow(b, color);
    flash(b, color);
    const auto alpha = b.mesh.getParameter("alpha", 1, 1);
    // Brightens the tank while it is half transparent; otherwise it would be duller than its surroundings.
    if (isOwnTank(b)) b.fs("{}.rgb *= 2. - {};", color, alpha);
    return ShaderBuilder::fill("vec4({}.rgb, {} * {})", {color, alpha, cover});
}

// Brightens the surfaces at the tank's outline. Needs max(), since the normal of a scaled tank may be longer
// than 1, and pow() is undefined for negative numbers.
void RimShader::addRim(ShaderBuilder& b, const std::string& color) const {
    b.fs("{} += {} * {};", color, b.vary(1, ".4 * pow(max(0., 1. - dot(eye, normal)), 2.85)"),
         diffusePart.diffuseAlpha());
}

// The single pixel of the skin's smallest mipmap is its average colour. If the tank has a pattern, the
// brightest colour of the pattern counts.
void RimShader::defineMeanPaint(ShaderBuilder& b) {
    b.vs("vec3 mean = textureLod({}, vec2(.5), 20.).rgb;",
         b.mesh.getTextureParameter(Map::DIFFUSE_MAP, DiffuseShaderPart::sampler(b)));
    if (b.mesh.propertyExists(Map::PATTERN_MAP))
        b.vs("mean = max(mean, .7 * {}.rgb * {});", b.mesh.getParameter("patternColorB", 4),
             b.mesh.getParameter("patternFactor", 1, 1));
}

// The player's own tank has the paint that it has in the garage. Its colours and contrast are stronger here,
// since daylight weakens both. Dark tanks are lightened, so that they stand out from the ground, and white
// ones are darkened, so that their pattern stays visible. There is dust on the lower parts.
void RimShader::addOwnPaint(ShaderBuilder& b, const std::string& color) {
    std::string exposure = ".7";
    if (b.mesh.propertyExists(Map::DIFFUSE_MAP)) {
        defineMeanPaint(b);
        exposure = b.vary(1, "1.05 / (1. + 2. * dot(mean, vec3(.3, .6, .1)))");
    }
    b.fs("float tone = dot({}.rgb, vec3(.3, .59, .11));", color);
    b.fs("{}.rgb = max(mix(vec3(tone), {}.rgb, 1.5), 0.) * ((.8 + .6 * tone) * {});", color, color, exposure);
    b.fs("{}.rgb = mix({}.rgb, vec3(.2, .165, .12), {});", color, color,
         b.vary(1, ".45 * clamp(1.2 - 1.15 * world.y, 0., 1.)"));
}

// Tints other tanks in the colour of their team, and keeps the contrast of their camouflage. Distant ones get
// some sand colour, since bright red alone would show no details. Near ones have a grey gun, and their
// darkest parts get the full colour; otherwise these parts would look brown.
void RimShader::addTeamColor(ShaderBuilder& b, const std::string& color) const {
    if (!b.mesh.propertyExists("sideColor")) return;
    const bool fromNear = b.mesh.propertyExists(Map::BUMP_MAP);
    auto side = b.mesh.getParameter("sideColor", 4);
    if (fromNear) {
        // Recognises the gun by its position: on every model, only the gun is so far forward and so high.
        const auto gun = b.vary(2, b.attribute(VertexComponent::XYZ) + ".zy - vec2(1.95, 1.65)");
        side =
            b.local(ShaderBuilder::Pixel, 4,
                    ShaderBuilder::fill("min({}.x, {}.y) > 0. ? vec4(vec3(.73), .9) : {}", {gun, gun, side}));
    }
    b.fs("float tone = dot({}.rgb, vec3(.3, .5, .2)) + .04;", color);
    const auto coat = ShaderBuilder::fill(
        fromNear ? "(.7 + .95 * tone) * {}.rgb" : "({}.rgb + vec3(.2, .2, .12) * tone)", {side});
    const auto share = ShaderBuilder::fill(fromNear ? "mix(1., {}.a, min(6. * tone, 1.))" : "{}.a", {side});
    b.fs("{}.rgb = mix({}.rgb, tone * {}, min(1.7 * {}, 1.) * {});", color, color, coat,
         diffusePart.diffuseAlpha(), share);
}

void RimShader::readRelief(ShaderBuilder& b) {
    b.vs("vec3 up = normalize({}), side = normalize(cross(up, {})), along = cross(side, up);",
         b.attribute(VertexComponent::NORMAL), b.attribute(VertexComponent::TANGENT));
    b.fs("vec4 relief = texture({}, {});",
         b.mesh.getTextureParameter(Map::BUMP_MAP, DiffuseShaderPart::sampler(b)),
         b.vary(2, b.attribute(VertexComponent::UV)));
    b.fs("vec3 n = 2. * relief.xyz - 1.;");
}

std::string RimShader::seenFromSurface(ShaderBuilder& b, const char* way) {
    return ShaderBuilder::fill("(mat3({}) * {}) * mat3(along, side, up)",
                               {b.mesh.getParameter("worldToLocal", 16), way});
}

// Adds light from the camera and from above to a surface that has a normal map. Outdoors, the sun replaces
// most of the light from the camera, and causes the highlights.
void RimShader::addRelief(ShaderBuilder& b, const std::string& color) {
    readRelief(b);
    b.vs("vec3 look = normalize({});", seenFromSurface(b, "eye"));
    const auto sky = b.vary(3, "normalize(vec3(along.y, side.y, up.y))");
    b.fs("float lamp = max(0., dot(n, {}));", b.vary(3, "look"));
    b.fs("vec4 light = mix({}, {}, .5 * dot(n, {}) + .5);", b.mesh.getParameter("skyColor", 4, Sunlight),
         b.mesh.getParameter("groundColor", 4, Sunlight), sky);
    if (hasSun(b)) {
        defineSun(b);
        b.vs("vec3 bright = {};", seenFromSurface(b, "sun"));
        b.fs("float sunny = clamp(dot(n, {}), 0., 1.);", b.vary(3, "bright"));
        b.fs("light = (light + .45 * lamp) * vec4({}, 1.);", sunlight("sunny"));
        b.fs("relief.a *= sunny;");
    } else {
        b.vs("vec3 bright = normalize(vec3(along.y, side.y, up.y));");
        b.fs("light += lamp;");
    }
    // Calculates the tenth power with multiplications, which is faster than pow().
    b.fs("float shine = max(0., dot(n, {})), twice = shine * shine, fourth = twice * twice;",
         b.vary(3, "normalize(look + bright)"));
    b.fs("{} = {} * light + fourth * fourth * twice * relief.a;", color, color);
    if (hasSun(b)) limitBrightness(b, color);
}

// Like addRelief(), but calculates the light per vertex, for a surface without a normal map. Outdoors, the
// camera adds only little light, so that the tank's top is far lighter than its sides.
void RimShader::addEvenLight(ShaderBuilder& b, const std::string& color) {
    b.vs("vec3 up = normalize({}), look = normalize(mat3({}) * eye), bright = vec3(0, 1, 0);",
         b.attribute(VertexComponent::NORMAL), b.mesh.getParameter("worldToLocal", 16));
    b.vs("float lamp = max(0., dot(up, look)), sunny = 1.;");
    b.vs("float high = .5 * up.y + .5;");
    b.vs("vec4 light = mix({}, {}, {});", b.mesh.getParameter("skyColor", 4, Sunlight),
         b.mesh.getParameter("groundColor", 4, Sunlight), hasSun(b) ? "high * high" : "high");
    if (hasSun(b)) {
        defineSun(b);
        b.vs("bright = mat3({}) * sun;", b.mesh.getParameter("worldToLocal", 16));
        b.vs("sunny = clamp(dot(up, bright) + {}, {}, 1.15);", roundBodyLight(b),
             b.mesh.getParameter("leastSun", 1, 0));
        // Surfaces at a grazing angle reflect the sky or the sun.
        b.vs("float rim = .5 * pow(1. - lamp, 4.) * clamp(world.y - .7, 0., 1.);");
        // Exaggerates the difference between the sunny and the shaded side of the tank; otherwise both would
        // have the colour of the ground.
        b.vs("light = (light + .15 * lamp + rim) * vec4({}, 1.);", sunlight("2.2 * sunny - .8"));
        b.vs("light.rgb += (rim * vec3(.1, .5, 1.) + lamp * {}) * (1. - min(sunny, 1.));",
             b.mesh.getParameter("fillColor", 3, vec3(0)));
        // Darkens the tracks; otherwise the tank would seem to float above the ground.
        b.vs("light.rgb *= .5 + .5 * clamp(1.2 * world.y - .45, 0., 1.);");
        // Cools the sunlight on the player's tank, since green and grey paint would look beige, and lightens
        // the turret.
        if (isOwnTank(b)) b.vs("light.rgb *= vec3(.92, 1.02, 1.02) + .35 * clamp(world.y - 1.2, 0., 1.);");
    } else {
        b.vs("light += lamp;");
    }
    b.vs("float shine = sunny * pow(max(0., dot(up, normalize(look + bright))), 10.);");
    // A transparent tank loses contrast to the background, so its own contrast is increased.
    b.vs("float through = 1. - {};", b.mesh.getParameter("alpha", 1, 1));
    b.vs("light.rgb *= 1. + 2.4 * through, shine -= 3. * through;");
    b.fs("{} = {} * {} + {} * {};", color, color, b.vary(4, "light"), b.vary(1, "shine"),
         b.mesh.getParameter("evenGloss", 1));
    if (hasSun(b)) limitBrightness(b, color);
    if (isOwnTank(b)) addEdges(b, color);
}

// Lightens the player's tank at its bevelled edges and on top of its turret; in the sun, the light is golden.
// At such an edge, the normal is interpolated between those of two plates, so it is shorter than 1.
void RimShader::addEdges(ShaderBuilder& b, const std::string& color) {
    b.vs(
        "float sheen = clamp(.6 - 1.6 * lamp, 0., .3) * clamp(2. * normal.y - .6, 0., 1.) * "
        "clamp(2. * world.y - 3.2, 0., 1.);");
    const auto way = b.vary(3, "normal"), sheen = b.vary(1, "sheen"),
               edge = b.mesh.getParameter("edgeColor", 4);
    b.fs("float edge = max({}, clamp(4. - 4. * dot({}, {}), 0., 1.) * clamp(2. * {}.y, 0., 1.));", sheen, way,
         way, way);
    b.fs("{}.rgb = mix({}.rgb, {}, edge * {}.a);", color, color,
         b.vary(3, ShaderBuilder::fill("mix({}.rgb, vec3(1, .8, .45), clamp(1.6 * sunny - .6, 0., 1.))",
                                       {edge})),
         edge);
}

// Projects a texture onto the tank from three sides. The shader reads the texture twice: the first value
// shifts the coordinates for the second reading.
void RimShader::addPattern(ShaderBuilder& b, const std::string& color) {
    const double kind = b.mesh.getConstant("enable_composed_pattern_sharde", 0).number();
    if ((kind != 1 && kind != 2) || !b.mesh.propertyExists(Map::EMISSIVE_MAP)) return;

    const auto texture = b.mesh.getTextureParameter(Map::EMISSIVE_MAP, DiffuseShaderPart::sampler(b, 0));
    const auto normal = b.attribute(VertexComponent::NORMAL), scale = b.mesh.getParameter("uvkkScale", 4),
               glow = b.mesh.getParameter("emissionColor", 4);
    const auto border = b.mesh.getParameter("borderScale", 4, vec4(.73, .23, 1.4, 0));
    b.fs("vec3 at = {} * {}.y;",
         b.vary(3, ShaderBuilder::fill("{} + {} * {}.z / 100.",
                                       {b.attribute(VertexComponent::XYZ), normal, border})),
         scale);
    b.fs("vec3 part = abs({});", b.vary(3, normal));
    b.fs("part /= (part.x + part.y + part.z){};", kind == 2 ? " * 1.1" : "");
    const auto tex2DTriplanar = [&](const char* offset) {
        return b.local(
            ShaderBuilder::Pixel, 4,
            ShaderBuilder::fill("texture({}, at.zy + {}) * part.x + texture({}, at.xz + {}) * part.y + "
                                "texture({}, at.xy + {}) * part.z",
                                {texture, offset, texture, offset, texture, offset}));
    };
    b.fs("vec4 moved = {} * {}.x;", b.mesh.getParameter("timeScale", 4), scale);
    const auto mask = tex2DTriplanar("moved.xy");
    b.fs("moved.zw = moved.zz + {}.xy;", mask);
    const auto shown = tex2DTriplanar("moved.zw");
    if (kind == 1) {
        b.fs("float band = {}.r >= {}.x - {}.y && {}.r < {}.x ? {}.g : 0.;", shown, border, border, shown,
             border, shown);
        b.fs("vec4 glow = clamp({} * band, 0., 1.);", glow);
        b.fs("{} = mix({}, glow * {}.z, glow.a * {}.a);", color, color, scale, color);
    } else {
        b.fs("vec4 glow = {} * {}.r * {}.r * {}.b;", glow, shown, mask, tex2DTriplanar("vec2(.3)"));
        b.fs("{} = mix({}, glow * glow * glow, clamp(4. * glow.a, 0., 1.) * {}.a);", color, color, color);
    }
}

void RimShader::addSun(ShaderBuilder& b, const std::string& color) {
    if (!hasSun(b)) return;
    defineSun(b);
    // A fixed factor instead of the light from the sky and the camera, which isn't calculated here.
    constexpr const char* Unlit = ".55 * ";
    b.fs("{}.rgb *= {};", color, b.vary(3, Unlit + sunlight("clamp(dot(normalize(normal), sun), 0., 1.)")));
}

// Darkens a tank in the shadows of the map. Reads the shadow map per vertex, since a lookup per pixel is
// noticeably slow with software rendering.
void RimShader::addShadow(ShaderBuilder& b, const std::string& color) {
    if (hasSun(b) || !b.scene.propertyExists(Map::SHADOW_MAP)) return;
    b.fs("{} *= {};", color, b.vary(1, ShaderBuilder::fill(".8 + .4 * {}", {sunshine(b, "world.xz")})));
}
