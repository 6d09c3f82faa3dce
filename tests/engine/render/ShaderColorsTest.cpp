/*
 * Squares are drawn with one shader at a time, and a pixel read back from the picture is checked.
 * The first test goes through a table of materials and scene properties with the exact colour each
 * must give; the others compare colours with one another or with bounds, where only the impression
 * matters. Most textures have a single texel, so the texture coordinates have no influence. The
 * camera is a million units away, which makes the direction of view practically the same all over
 * the square.
 */
#include <gtest/gtest.h>

#include "engine/render/AlphaShader.h"
#include "engine/render/BasicFogShader.h"
#include "engine/render/BrushwoodShader.h"
#include "engine/render/NearTankShader.h"
#include "engine/render/ShieldShader.h"
#include "engine/render/UnlitRimShader.h"
#include "engine/render/UnlitShader.h"
#include "tests/engine/TestScene.h"

namespace {

// A square in front of the viewer, seen straight on unless the scene says otherwise. The picture has one
// colour throughout, except for tanks in the sun or in the lobby, whose lower parts are darker.
struct Case {
    const char* name;
    Ref<Shader> shader;
    // The material belongs to the case's own mesh, while the scene's properties are laid over the
    // common ones and taken back before the next case.
    PropertySet material, scene;
    vec3 color;
    // Goes to setFrameClock() before the picture is drawn. Marks and shields change with it: a
    // mark has half of its paint at 314 and a tenth at 942.
    int time = 0;
    // With all else equal, ShieldShader gives .325 of the paint at size 1 and .858 at sqrt(15), so
    // it depends on positions in the square's own space.
    float size = 1;  // the square's size in its own space; on the screen, it always fills the picture
};

// The parameter at shifts the square within its own space, for shaders that treat parts of a model
// differently by their position.
Ref<Geometry> square(float size, vec3 at = vec3(0)) {
    std::vector<float> corners;
    // The corners go round from the upper left. v grows downwards and y upwards, hence 1 - 2 * v.
    // A vertex has seven floats: the position, then the same pair for UV and for ST. There are no
    // normals.
    for (const vec2 uv : {vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 1)})
        corners.insert(corners.end(), {at.x + size * (2 * uv.x - 1), at.y + size * (1 - 2 * uv.y), at.z, uv.x,
                                       uv.y, uv.x, uv.y});
    const auto vertices = VertexStream::fromVector(
        StreamUsage::READ, {&VertexComponent::XYZ, &VertexComponent::UV, &VertexComponent::ST}, corners);
    return make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                          IndexStream::fromVector(StreamUsage::READ, {0, 2, 1, 0, 3, 2}));
}

TEST(ShaderColors, FollowTheirFormulas) {
    TestScene test(8, 8);
    const auto texel = [](uint32_t color) { return TestScene::texture(1, {color}); };
    // The base is taken by value, so the shared sets below stay as they are. An entry in more
    // replaces one of the same name, as the cases with another fogStart or borderScale need.
    const auto with = [](PropertySet base, const PropertySet& more) { return base.setProperties(more); };
    // Without this entry, the alpha of the paint does not make a square transparent. With it, the
    // square is mixed with the black background: an alpha of a half turns .6, .4, .2 into .3, .2,
    // .1.
    const auto blending = GpuBlending::Alpha;

    const PropertySet plain{{"diffuseMap", texel(0xFF996633)}};      // the colour .6, .4, .2
    // 0x80 / 255 is .502, a little more than a half. It therefore passes an alphaThreshold of .5
    // and fails one of .51, which leaves the picture black.
    const PropertySet halfPaint{{"diffuseMap", texel(0x80996633)}};  // alpha is a half
    // For a flat colour, this flash multiplies red and green by 1.3 and blue by 1.15: .6, .4, .2
    // becomes .78, .52, .23.
    const PropertySet flash{{"boomTime", 1}, {"distance", .5}};
    // At a distance of 0, the fog's share is 10 / 20 = .5, so red is (.6 + .2) / 2 = .4. A
    // fogStart of -100 would give 5, but the share stops at .7: .6 * .3 + .2 * .7 = .32. In a
    // flash, the fog is mixed in first and the sum is brightened: .4 * 1.3 = .52.
    const PropertySet fog{{"fogStart", -10}, {"fogDistance", 20}, {"fogColor", vec4(.2, .4, .8, 1)}};
    // The square is seen at an angle of 60 degrees.
    const PropertySet aside{{"cameraPosition", vec3(866025, 0, -500000)}};
    // The map has one texel, so each point of the square reads the same shadow. It takes a tenth
    // of the paint: .6 becomes .54.
    const PropertySet shadow{{"shadowmap", texel(0xFF004000)}, {"shadowmapScale", vec4(1)}};
    // Three positions of the sun: behind the camera, behind the tank, and hidden by a house.
    const PropertySet sunlit{{"shadowFall", vec2(0, 1e6)}}, backlit{{"shadowFall", vec2(0, -1e6)}},
        shaded{{"shadowFall", vec2(0, 1e6)}, {"shadowmap", texel(0xFF000000)}, {"shadowmapScale", vec4(1)}};
    // The map's channels weigh the three colours, which are written as RGBA: red .5 and green .25
    // give the colour (.5, .25, 0). Their sum of .75 times the factor .8 is the pattern's share,
    // .6. Red is then .6 * .4 + .5 * .6 = .54. On half paint the share is halved to .3, which
    // gives .57.
    const PropertySet pattern{{"patternMap", texel(0xFF804000)},
                              {"patternColorR", 0xFF000000},
                              {"patternColorG", 0x00FF0000},
                              {"patternColorB", 0x0000FF00},
                              {"patternFactor", .8}};
    // The weights in gray turn the paint into one grey value: .6 * .22425 + .4 * .44025 + .2 *
    // .0855 = .328. A share of the paint, the alpha of .25, is added, and the sum is multiplied by
    // the colour. Red is (.328 + .25 * .6) * .5 = .239.
    const PropertySet dye{{"enable_specular", 1},
                          {"base_diffuse_color", vec4(.5, 1, .8, .25)},
                          {"gray", vec3(.22425, .44025, .0855)}};
    // With these values the dye leaves the paint as it is, since the grey is 0 and the paint's
    // share and colour are 1. What changes comes from base_spec_color.
    const PropertySet shine{{"enable_specular", 1},
                            {"base_diffuse_color", vec4(1)},
                            {"gray", vec3(0)},
                            {"base_spec_color", vec4(.2, .1, .3, 0)}};
    // The two colours average to .2 in each channel. A level relief faces neither sky nor ground
    // and gets this average, so its channels lie 1.2 times as far apart as those of the paint:
    // .751 - .511 = 1.2 * .2.
    const PropertySet sky{{"skyColor", vec4(.1, .2, .3, 1)}, {"groundColor", vec4(.3, .2, .1, 1)}};
    // The map's red of .7 lies below the border of .73, so the glow shows. The case that lowers
    // the border to .69 must get the plain paint. In the first glow, red is half of the paint plus
    // .3 of the emission colour: .3 + .24 = .54.
    const PropertySet glow{{"emissiveMap", texel(0xFFB380E6)},  // the colour .7, .5, .9
                           {"borderScale", vec4(.73, .23, 1.4, 0)},
                           {"timeScale", vec4(.1)},
                           {"uvkkScale", vec4(1, 1, 1.2, 0)}};
    // The shaders are shared by the cases, while each case gets an effect and a material of its
    // own.
    const auto basic = make<BasicShader>();
    const auto unlit = make<UnlitShader>();
    const auto haze = make<BasicFogShader>();
    const auto rim = make<RimShader>();
    const auto unlitRim = make<UnlitRimShader>();

    // Some of the sums: the skin is (.2, .4, .6) * .5 and has a share of a half, so red is .3 +
    // .05 = .35. The light map counts twice: .6 * .25 * 2 = .3. The decal's share is its alpha
    // times its factor, about .25, so green is .4 * .75 + .25 = .55. The moved texture is read
    // from u = .7 to .8, which is in the second, green texel. UnlitShader takes only ambientColor
    // from its long list: .2 * 2 = .4.
    const Case cases[] = {
        {"no material", basic, {}, {}, {.3, .3, .3}},
        {"a colour", basic, {{"diffuseColor", 0x3399CC80}, {"blending", blending}}, {}, {.1, .3, .4}},
        {"a texture", basic, plain, {}, {.6, .4, .2}},
        {"another place of it",
         basic,
         {{"diffuseMap", TestScene::texture(2, {0xFFFF0000, 0xFF00FF00})},
          {"uvScale", vec2(.1, 1)},
          {"uvOffset", vec2(.7, 0)},
          {"diffuseFiltering", 0}},
         {},
         {0, 1, 0}},
        {"a skin",
         basic,
         with(plain, {{"skinMap", texel(0xFF336699)}, {"skinColor", vec4(.5)}, {"skinFactor", .5}}),
         {},
         {.35, .3, .25}},
        {"an alpha map",
         basic,
         with(plain, {{"alphaMap", texel(0xFF800000)}, {"blending", blending}}),
         {},
         {.3, .2, .1}},
        {"dyed", basic, with(plain, dye), {}, {.239, .428, .302}},
        {"a pattern", basic, with(plain, pattern), {}, {.54, .31, .08}},
        {"a pattern on half paint", basic, with(halfPaint, pattern), {}, {.57, .355, .14}},
        {"a light map", basic, with(plain, {{"ambientMap", texel(0xFF4080C0)}}), {}, {.3, .4, .3}},
        {"a light for the third kind of ground",
         basic,
         {{"diffuseMap", texel(0xAA996633)}, {"ambientMap", texel(0xFF4080C0)}, {"lightKinds", 1}},
         {},
         {.635, .412, .208}},
        {"the second kind in a hole of the third",
         basic,
         {{"diffuseMap", texel(0xAA996633)}, {"ambientMap", texel(0x004080C0)}, {"lightKinds", 1}},
         {},
         {.482, .306, .141}},
        {"a light", basic, with(plain, {{"ambientColor", vec4(.5, 1, 2, 1)}}), {}, {.3, .4, .4}},
        {"a decal",
         basic,
         with(plain, {{"decalMap", texel(0x8000FF00)}, {"decalFactor", .5}}),
         {},
         {.449, .551, .15}},
        {"a colour matrix",
         basic,
         with(plain, {{"diffuseTransform",
                       mat4(vec4(0, 1, 0, 0), vec4(0, 0, 1, 0), vec4(1, 0, 0, 0), vec4(0, 0, 0, 1))}}),
         {},
         {.2, .6, .4}},
        {"just thick enough", basic, with(halfPaint, {{"alphaThreshold", .5}}), {}, {.6, .4, .2}},
        {"too thin", basic, with(halfPaint, {{"alphaThreshold", .51}}), {}, {0, 0, 0}},
        {"in a flash", basic, plain, flash, {.78, .52, .23}},

        {"unlit",
         unlit,
         with(with(plain, pattern), {{"skinMap", texel(0xFF336699)},
                                     {"ambientMap", texel(0xFF4080C0)},
                                     {"decalMap", texel(0x8000FF00)},
                                     {"ambientColor", vec4(.5, 1, 2, 1)}}),
         {},
         {.3, .4, .4}},
        {"unlit, in a flash", unlit, plain, flash, {.78, .52, .23}},

        {"without fog", haze, halfPaint, {}, {.6, .4, .2}},
        {"in fog", haze, with(halfPaint, {{"blending", blending}}), fog, {.4, .4, .5}},
        {"in thick fog", haze, plain, with(fog, {{"fogStart", -100}}), {.32, .4, .62}},
        {"fog in a flash", haze, plain, with(fog, flash), {.52, .52, .575}},

        {"a mark", make<AlphaShader>(), with(plain, {{"blending", blending}}), {}, {.3, .2, .1}, 314},
        {"a mark, later",
         make<AlphaShader>(),
         with(plain, {{"blending", blending}}),
         {},
         {.06, .04, .02},
         942},
        {"a shield", make<ShieldShader>(), with(plain, {{"blending", blending}}), {}, {.195, .13, .065}, 314},
        {"a shield's rim",
         make<ShieldShader>(),
         with(plain, {{"blending", blending}}),
         {},
         {.515, .343, .172},
         314,
         std::sqrt(15.f)},
        {"a bush", make<BrushwoodShader>(), with(halfPaint, {{"blending", blending}}), {}, {.6, .4, .2}},
        {"a bush round one's tank",
         make<BrushwoodShader>(),
         with(plain, {{"blending", blending}, {"brushwoodFactor", .3}, {"alphaThreshold", .5}}),
         {},
         {.193, .128, .064}},
        {"what is to be picked up near the eye",
         make<BrushwoodShader>(),
         with(plain, {{"blending", blending}, {"brushwoodFactor", .3}}),
         {},
         {.18, .12, .06}},

        {"a tank from ahead", rim, plain, {}, {.6, .4, .2}},
        {"a tank from the side", rim, plain, aside, {.655, .455, .255}},
        {"a tank without paint", rim, {{"diffuseMap", texel(0x00996633)}}, aside, {.6, .4, .2}},
        {"a tank in a flash", rim, plain, with(aside, flash), {1, .748, .328}},
        {"a fading tank", rim, with(plain, {{"alpha", .5}, {"blending", blending}}), {}, {.3, .2, .1}},
        {"one's own, half clear",
         rim,
         with(plain, {{"alpha", .5}, {"blending", blending}, {"edgeColor", vec4(0)}}),
         {},
         {.263, .157, .050}},
        {"a level relief",
         rim,
         with(with(plain, sky), {{"lightHeightMap", texel(0xFF8080FF)}}),
         {},
         {.751, .511, .271}},
        {"the same from afar", rim, with(with(plain, sky), {{"evenGloss", 1}}), {}, {.751, .511, .271}},
        {"a relief that looks up",
         rim,
         with(with(plain, sky), {{"lightHeightMap", texel(0xFF800080)}}),
         {},
         {.211, .111, .051}},
        {"a relief in any light",
         rim,
         with(plain, {{"lightHeightMap", texel(0x008080FF)}}),
         {},
         {1, .701, .295}},
        {"a glow",
         rim,
         with(with(plain, glow),
              {{"enable_composed_pattern_sharde", 1}, {"emissionColor", vec4(.8, .4, 0, 1)}}),
         {},
         {.54, .32, .1}},
        {"a glow beyond its border",
         rim,
         with(with(plain, glow), {{"enable_composed_pattern_sharde", 1},
                                  {"emissionColor", vec4(1)},
                                  {"borderScale", vec4(.69, .23, 1.4, 0)}}),
         {},
         {.6, .4, .2}},
        {"another glow",
         rim,
         with(with(plain, glow),
              {{"enable_composed_pattern_sharde", 2}, {"emissionColor", vec4(1.5, .9, 0, .6)}}),
         {},
         {.221, .103, .041}},
        {"a glow of no kind", rim, with(plain, glow), {}, {.6, .4, .2}},
        {"a tank in the shadow", rim, plain, shadow, {.54, .36, .18}},
        {"a tank in the sun", rim, with(with(plain, sky), {{"evenGloss", 0}}), sunlit, {.392, .259, .098}},
        {"a tank on show whose lamps are dark",
         make<NearTankShader>(),
         plain,
         with(aside, {{"lampColor", vec3(0)}, {"coolColor", vec3(0)}}),
         {.514, .341, .145}},
        {"a tank before the sun",
         rim,
         with(with(plain, sky), {{"evenGloss", 0}}),
         backlit,
         {.060, .087, .082}},
        {"one's own tank before the sun",
         rim,
         with(with(plain, sky), {{"evenGloss", 0}, {"fillColor", vec3(.5, .4, .3)}}),
         backlit,
         {.299, .217, .132}},
        {"a tank behind a house",
         rim,
         with(with(plain, sky), {{"evenGloss", 0}}),
         shaded,
         {.060, .087, .082}},
        {"a relief in the sun",
         rim,
         with(with(plain, sky), {{"lightHeightMap", texel(0x008080FF)}}),
         sunlit,
         {.804, .517, .227}},
        {"a foe", rim, with(plain, {{"sideColor", vec4(2, 1, .5, .5)}}), {}, {.781, .451, .228}},
        {"a foe in half a coat of his own",
         rim,
         with(halfPaint, {{"sideColor", vec4(2, 1, .5, .5)}}),
         {},
         {.754, .444, .224}},
        {"its number in the sun", rim, plain, sunlit, {.694, .392, .153}},

        {"an unlit tank",
         unlitRim,
         with(plain, {{"alpha", .5}, {"blending", blending}}),
         aside,
         {.655, .455, .255}},
        {"an unlit tank that shines", unlitRim, with(plain, shine), aside, {.865, .533, .598}, 242},
        {"half of its paint", unlitRim, with(halfPaint, shine), aside, {.691, .445, .336}, 242},
        {"an unlit tank in the shadow", unlitRim, plain, shadow, {.54, .36, .18}},
        {"an unlit tank before the sun", unlitRim, plain, backlit, {.380, .268, .141}},
    };
    test.scene->properties.setProperties({{"worldToView", mat4(1)}, {"cameraPosition", vec3(0, 0, -1e6)}});
    // A copy of the common properties, to which each case returns. Without it, fog, a flash or the
    // sun of one case would still act in the next.
    const PropertySet before = test.scene->properties;
    for (const Case& now : cases) {
        const auto mesh =
            make<Mesh>(square(now.size), make<Material>(make<Effect>(now.shader), now.material));
        test.scene->properties = before;
        test.scene->properties.setProperties(now.scene);
        test.scene->addChild(mesh);
        // Undoes the size on the screen only; the shader still gets the corners in their own
        // space.
        SceneNodeUtils::setLocalToWorld(mesh.get(), glm::scale(mat4(1), vec3(1 / now.size)));
        setFrameClock(now.time);
        const Image picture = test.frame(0);
        // The picture holds ARGB and gpuColor() takes RGBA. The shift drops alpha and moves the
        // rest up: 0xFF996633 becomes 0x99663300. The pixel's place matters for tanks in the sun,
        // which are not the same colour all over.
        const vec4 color = gpuColor(picture.at(3, 4) << 8);
        // The tolerance is a little more than two steps of an 8-bit channel, 2 / 255 = .0078.
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(color[i], now.color[i], .009) << now.name << ", "
                                                      << "rgb"[i];
        test.scene->removeChild(mesh);
    }
}

TEST(ShaderColors, AreLightAtTheEdgesOfTheOwnTanksPlates) {
    // With nine rows, row 4 is exactly in the middle, where the normal is halfway between up and
    // towards the viewer.
    TestScene test(8, 9);
    // The upper edge faces the sky, the lower edge the viewer.
    std::vector<float> corners;
    for (const vec2 at : {vec2(-1, 1), vec2(1, 1), vec2(1, -1), vec2(-1, -1)}) {
        const bool up = at.y > 0;
        // Eight floats per vertex: position, normal, UV. The normals differ between the upper and
        // lower corners, so they turn gradually over the square, like a rounded edge between two
        // plates.
        corners.insert(corners.end(), {at.x, at.y, 0, 0, up ? 1.f : 0.f, up ? 0.f : -1.f, 0, 0});
    }
    const auto vertices = VertexStream::fromVector(
        StreamUsage::READ, {&VertexComponent::XYZ, &VertexComponent::NORMAL, &VertexComponent::UV}, corners);
    const auto edge = make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                                     IndexStream::fromVector(StreamUsage::READ, {0, 2, 1, 0, 3, 2}));
    test.scene->properties.setProperties(
        {{"worldToView", mat4(1)}, {"cameraPosition", vec3(0, 0, -1e6)}, {"shadowFall", vec2(0, 1)}});
    // The paint is almost black, about .13 in each channel, so a bright blue can only come from
    // the light on the edge, whose blue is 1.
    const auto material = make<Material>(make<Effect>(make<RimShader>()),
                                         PropertySet{{"diffuseMap", TestScene::texture(1, {0xFF202020})},
                                                     {"evenGloss", 0},
                                                     {"edgeColor", vec4(.2, .8, 1, 1)}});
    test.scene->addChild(make<Mesh>(edge, material));
    const Image picture = test.frame(0);
    const auto blue = [&](int y) { return gpuColor(picture.at(3, y) << 8).b; };
    // Row 0 is at the top. The middle, where the normal is turning, must be bright, while both
    // ends, which stand for the flat plates, stay darker.
    EXPECT_GT(blue(4), .8);
    EXPECT_LT(blue(0), .5);
    EXPECT_LT(blue(8), .3);
}

TEST(ShaderColors, KeepThePatchesOfAnEnemysRedPaintVisibleInTheSun) {
    TestScene test(8, 8);
    test.scene->properties.setProperties(
        {{"worldToView", mat4(1)}, {"cameraPosition", vec3(0, 0, -1e6)}, {"shadowFall", vec2(0, 1e6)}});
    // Draws a square in the given paint with the enemy's colour over it. The mesh is removed again
    // so that the next call sees only its own square.
    const auto seen = [&](uint32_t patch) {
        const auto material = make<Material>(make<Effect>(make<RimShader>()),
                                             PropertySet{{"diffuseMap", TestScene::texture(1, {patch})},
                                                         {"evenGloss", 0},
                                                         {"sideColor", vec4(1.6, .1, .12, 1)}});
        const auto mesh = make<Mesh>(square(1), material);
        test.scene->addChild(mesh);
        // A row near the top is read, since a tank in the sun is darker in its lower part.
        const vec4 color = gpuColor(test.frame(0).at(3, 1) << 8);
        test.scene->removeChild(mesh);
        return color;
    };
    const vec4 dark = seen(0xFF403028), pale = seen(0xFFA08070);
    // The usual weights for brightness, in which green counts most and blue least.
    const auto brightness = [](vec4 color) { return glm::dot(vec3(color), vec3(.3, .59, .11)); };
    // The two paints must stay clearly apart under the red, and yet both must look red: the red
    // channel has to be more than three times each of the others.
    EXPECT_GT(brightness(pale), 1.4 * brightness(dark));
    for (const vec4 color : {dark, pale}) EXPECT_GT(color.r, 3 * std::max(color.g, color.b));
}

TEST(ShaderColors, ShowAnEnemyInTheScopeWithRedShadowsAndAnUnpaintedGun) {
    TestScene test(8, 8);
    test.scene->properties.setProperties(
        {{"worldToView", mat4(1)}, {"cameraPosition", vec3(0, 0, -1e6)}, {"shadowFall", vec2(0, 1e6)}});
    // The square is built around the place at, and the node moves it back by the same amount. The
    // picture's outline is thus the same for each call, and only the position within the model
    // differs.
    const auto seen = [&](uint32_t patch, vec3 at) {
        const auto material =
            make<Material>(make<Effect>(make<NearTankShader>()),
                           PropertySet{{"diffuseMap", TestScene::texture(1, {patch})},
                                       {"lightHeightMap", TestScene::texture(1, {0x008080FF})},
                                       {"sideColor", vec4(1.36, .22, .25, .35)}});  // the colour of a hull
        const auto mesh = make<Mesh>(square(1, at), material);
        SceneNodeUtils::setLocalToWorld(mesh.get(), glm::translate(mat4(1), -at));
        test.scene->addChild(mesh);
        const vec4 color = gpuColor(test.frame(0).at(3, 1) << 8);
        test.scene->removeChild(mesh);
        return color;
    };
    // Both squares get the same sideColor. The one at the model's origin is coloured as hull, the
    // one at (0, 3, 3) as gun.
    const vec4 dark = seen(0xFF181C14, vec3(0)), gun = seen(0xFF605848, vec3(0, 3, 3));
    // The hull's paint is nearly black and slightly green, so the red must come from sideColor.
    EXPECT_GT(dark.r, 2 * std::max(dark.g, dark.b));
    // In the gun's paint, red is 0x60 / 0x48 = 1.33 times blue. The bound of 1.3 therefore leaves
    // no room for added red.
    EXPECT_LT(gun.r, 1.3 * std::min(gun.g, gun.b));
}

}  // namespace
