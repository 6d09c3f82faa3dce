#include "engine/render/NearTankShader.h"

#include "engine/render/BasicMapProperties.h"

using Map = BasicMapProperties;

namespace {

// The parts of the lighting that depend on where the tank is shown.
struct TankLighting {
    vec3 lamp, cool, rim;
    const char* gloss;
    const char* high;   // height of the lamp relative to its horizontal distance
    const char* below;  // factor for the lamp's light near the ground
    const char* fill;   // strength of a cool light from the camera on parts that the lamp doesn't reach
    const char* least;  // minimum brightness assumed for a tank's paint
};
// In the hangar, players choose paint, so the lamp is white, and a dark tank stays darker than others.
const TankLighting HangarLight{{1.4, 1.35, 1.26},
                               {1.1, .62, .32},
                               {1.7, .95, .42},
                               "vec3(1.5, 1.4, 1.3)",
                               "2.",
                               "clamp(.6 + .3 * world.y, .6, 1.)",
                               "6.",
                               ".14"};
// Outdoors, the lamp has the warm colour of the sun, and the other lights have the cool colour of the sky.
const TankLighting OutdoorLight{{1.15, .86, .52},
                                {.42, .66, .98},
                                {.8, 1.1, 1.4},
                                "vec3(1.9, 1.4, .9)",
                                "1.3",
                                "clamp(.35 + .4 * world.y, .4, 1.)",
                                "clamp(1.4 * (16. - distance(eyeAt, world)), 0., 9.)",
                                ".06"};
// In battle, highlights are weak, so that they don't hide the paint that marks enemies.
const TankLighting BattleLight{OutdoorLight.lamp,
                               OutdoorLight.cool,
                               OutdoorLight.rim,
                               "vec3(.4, .3, .2)",
                               OutdoorLight.high,
                               HangarLight.below,
                               "3.5",
                               OutdoorLight.least};

const TankLighting& lightingOf(ShaderBuilder& b) {
    return b.mesh.propertyExists("sideColor")     ? BattleLight
           : b.scene.propertyExists("shadowFall") ? OutdoorLight
                                                  : HangarLight;
}

// Defines variables of the vertex stage: "key" is the direction to the lamp, "back" is the direction to the
// light behind the tank, and "from" is the horizontal direction of "key".
void defineLights(ShaderBuilder& b, const TankLighting& lighting) {
    const auto place = b.mesh.getParameter("localToWorld", 16);
    b.vs("vec3 eyeAt = {};", b.scene.getParameter("cameraPosition", 3));
    b.vs("vec2 ahead = normalize(eyeAt.xz - {}[3].xz);", place);
    // In the hangar, the lamp is 50 degrees to the left of the camera. Outdoors, it is on the side of the
    // sun.
    if (&lighting == &HangarLight)
        b.vs("const float turn = .87;");
    else
        b.vs("float turn = clamp(1.5 * dot({}, vec2(-ahead.y, ahead.x)), -.87, .87);",
             b.scene.getParameter("shadowFall", 2));
    b.vs("vec2 from = mat2(cos(turn), -sin(turn), sin(turn), cos(turn)) * ahead;");
    b.vs("vec3 key = normalize(vec3(from, {}).xzy), back = normalize(vec3(-from, .6).xzy);", lighting.high);
}

// Defines "open" in the pixel stage: the shares of the light from "key" (x) and from "back" (y) that other
// parts of the tank don't block.
void readOcclusion(ShaderBuilder& b) {
    b.fs("vec2 open = vec2(1);");
    if (!b.mesh.propertyExists(Map::SPECULAR_MAP)) return;
    // The texture contains the occlusion for four directions; they are weighted by how close they are to
    // "from".
    b.vs("vec4 four = max(vec4(from, -from), 0.);");
    b.vs("four *= four, four *= four, four /= dot(four, vec4(1));");
    const auto four = b.vary(4, "four");
    b.fs("vec4 lamps = texture({}, {});",
         b.mesh.getTextureParameter(Map::SPECULAR_MAP, DiffuseShaderPart::sampler(b)),
         b.vary(2, b.attribute(VertexComponent::UV)));
    b.fs("open = vec2(dot(lamps, {}), dot(lamps.zwxy, {}));", four, four);
}

// Adds patches of soot, most of them on the upper parts of the tank.
void addSoot(ShaderBuilder& b, const std::string& color) {
    const auto spot = b.vary(3, "world");
    b.fs("vec3 spot = 1.7 * {} + sin(2.6 * {}.zxy) + .4 * sin(9. * {}.yzx);", spot, spot, spot);
    b.fs("float soot = sin(spot.x) * sin(spot.z) + .3 * spot.y - .7;");
    b.fs("{}.rgb = mix({}.rgb, vec3(.07, .065, .06), .85 * smoothstep(-.1, .6, soot));", color, color);
}

// Applies a film-like tone curve but keeps the colour of the paint. Pale paints get less saturation;
// otherwise they would seem to glow.
void applyToneCurve(ShaderBuilder& b, const std::string& color, const std::string& saturation) {
    b.fs("{}.rgb = sqrt({}.rgb * (2.51 * {}.rgb + .03) / ({}.rgb * (2.43 * {}.rgb + .59) + .14));", color,
         color, color, color, color);
    b.fs("{}.rgb = mix(vec3(dot({}.rgb, vec3(.3, .6, .1))), {}.rgb, {});", color, color, color, saturation);
}

}  // namespace

std::string NearTankShader::pixel(ShaderBuilder& b) {
    const auto color = BasicShader::pixel(b);
    const TankLighting& lighting = lightingOf(b);
    const bool isInHangar = &lighting == &HangarLight, inBattle = &lighting == &BattleLight;
    addTeamColor(b, color);
    defineLights(b, lighting);
    std::string look, sky, lamp, rear, plain = "n";
    if (b.mesh.propertyExists(Map::BUMP_MAP)) {
        readRelief(b);
        const auto seen = [&](const char* way) { return b.vary(3, seenFromSurface(b, way)); };
        look = seen("eye"), sky = seen("vec3(0, 1, 0)"), lamp = seen("key"), rear = seen("back");
        plain = "vec3(0, 0, 1)";
    } else {
        look = b.vary(3, "eye"), sky = "vec3(0, 1, 0)", lamp = b.vary(3, "key"), rear = b.vary(3, "back");
        b.fs("vec4 relief = vec4(.2);");
        b.fs("vec3 n = normalize({});", b.vary(3, "normal"));
    }
    readOcclusion(b);
    b.fs("float high = dot(n, {}), facing = clamp(dot(n, {}), 0., 1.);", sky, look);
    // The lamp's light decreases towards the far side and downwards.
    b.vs("float near = clamp(1. + .12 * dot(world.xz - {}[3].xz, from), .5, 1.5) * {};",
         b.mesh.getParameter("localToWorld", 16), lighting.below);
    if (b.scene.propertyExists(Map::SHADOW_MAP)) b.vs("near *= .4 + .6 * {};", sunshine(b, "world.xz"));
    b.fs("float lit = max(0., dot(n, {})) * open.x * {}, cool = max(0., dot(n, {})) * open.y;", lamp,
         b.vary(1, "near"), rear);
    b.vs("float fill = {} * clamp(2.6 - world.y, .4, 1.);", lighting.fill);
    b.fs(
        "vec3 light = mix(vec3(.12, .1, .09), vec3(.08, .12, .17), .5 * high + .5) + vec3(.12, .15, .19) * "
        "(facing * (1. + {} * max(0., 1. - lit)));",
        b.vary(1, "fill"));
    if (b.scene.propertyExists("soot")) addSoot(b, color);
    // A white tank gets less light than a dark one, so that both keep their shapes and markings.
    std::string exposed = "1.";
    if (b.mesh.propertyExists(Map::DIFFUSE_MAP)) {
        defineMeanPaint(b);
        exposed = b.vary(
            1, ShaderBuilder::fill(".95 / ({} + 5.5 * dot(mean * mean, vec3(.33)))", {lighting.least}));
    }
    // White paint reflects less; otherwise its surfaces would be indistinguishable in so much light.
    if (isInHangar)
        b.fs("{}.rgb *= 1. - .34 * dot({}.rgb * {}.rgb, vec3(.33)), light *= vec3(1.65, 1.6, 1.55);", color,
             color, color);
    b.fs("light = {} * (light + {} * lit + {} * cool);", exposed,
         b.scene.getParameter("lampColor", 3, lighting.lamp),
         b.scene.getParameter("coolColor", 3, lighting.cool));
    // Draws a bright outline only on surfaces at a grazing angle, such as the far edge of the turret's roof
    // and the top of the gun. Scratches and joints are too fine for an outline.
    const auto above = b.vary(2, "vec2(eye.y, clamp(world.y - .9, 0., 1.))");
    b.fs("float rim = clamp(4. * ({}.x * high - max(facing, dot({}, {}))) + .06, 0., 1.) * {}.y;", above,
         plain, look, above);
    b.fs("float shine = max(0., dot(n, normalize({} + {})));", look, lamp);
    b.fs("shine *= shine, shine *= shine, shine *= shine;");
    // In battle dark patches of the paint are lightened; otherwise they would look like holes.
    const std::string deep = ShaderBuilder::fill(inBattle ? "(.98 * {}.rgb + .035)" : "{}.rgb", {color});
    b.fs("{}.rgb = {}.rgb * {} * light + {} * rim + {} * (shine * relief.a * open.x);", color, color, deep,
         b.scene.getParameter("rimColor", 3, lighting.rim), lighting.gloss);
    applyToneCurve(b, color, inBattle ? "1.15" : "clamp(.7 * " + exposed + ", 1., 1.35)");
    addPattern(b, color);
    flash(b, color);
    return ShaderBuilder::fill("vec4({}.rgb, {})", {color, b.mesh.getParameter("alpha", 1, 1)});
}
