/*
 * Draws one sheet of small captioned pictures of shader variants by filling a single scene over
 * and over. The helpers tank, map and around add models with the properties to be shown, then call
 * show(), which renders the scene, places image and caption in the next cell and empties the scene
 * again. Textures for patterns, decals, glow and shadow are computed by drawn() from functions of
 * the place. Nothing is saved here, so main() saves the filled root.
 */
#include <glm/gtc/constants.hpp>

#include "Showcase.h"
#include "engine/render/AlphaShader.h"
#include "engine/render/BasicFogShader.h"
#include "engine/render/BrushwoodShader.h"
#include "engine/render/ShieldShader.h"
#include "engine/render/UnlitRimShader.h"
#include "engine/render/UnlitShader.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/display/Display.h"
#include "runtime/text/Text.h"
#include "shell/FrameClock.h"

namespace {

// Returns a texture with the colours that `color` returns for places from 0 to 1.
template <class Color>
Ref<TextureResource> drawn(const Color& color) {
    constexpr int Size = 128;
    Image image(Size, Size);
    uint8_t* bytes = image.edit();
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            // Places run from 0 to 127/128. Channels must stay within 0 and 1, as the cast to a
            // byte below does not clamp.
            const vec4 c = 255.f * color(vec2(x, y) / float(Size));
            // Bytes go out as blue, green, red, alpha: opaque red becomes 0, 0, 255, 255.
            for (const int channel : {2, 1, 0, 3}) *bytes++ = static_cast<uint8_t>(c[channel]);
        }
    }
    const auto texture = make<TextureResource>();
    texture->setContentFromBitmapData(image, true);
    return texture;
}

}  // namespace

// All shaders of the 3D world, with their features on and off.
SHOT(shaders) {
    constexpr int Columns = 6, Rows = 4, Caption = 22;
    // At 1280x720 a cell is 213x180 and its picture 211x158, with the caption in the 22 below. The
    // 24 cells hold the 23 pictures shown.
    const int width = shot.width / Columns, height = shot.height / Rows;
    Showcase world(shot.window, width - 2, height - Caption);
    world.viewport.backgroundColor = 0x566067FF;
    int place = 0;
    // Expects the scene to be filled already. Place 8, for example, is column 2 of row 1, at (426,
    // 180) for 1280x720.
    const auto show = [&](const char* caption, vec3 from, vec3 to = vec3(0, 1.2f, 0)) {
        const auto image = make<ImageNode>(world.picture(from, to, 30));
        TextBlock text;
        text.setContent({TextRun{caption, {.size = 17, .rgb = 0xD0CABD}}});
        const auto line = text.compose()[0];
        image->x = place % Columns * width;
        image->y = place / Columns * height;
        line->x = image->x + 6;
        line->y = image->y + height - 6;
        shot.root->add(image);
        shot.root->add(line);
        ++place;
        world.clear();
    };

    const float turn = glm::two_pi<float>();
    // Stays between 0 and 1, since the two sines add or take at most .25 each from .5. It repeats
    // after 1 in both directions, so a repeated texture shows no seam.
    const auto wave = [turn](vec2 p) {
        return .5f + .25f * std::sin(turn * (p.x + std::sin(turn * p.y) * .3f)) +
               .25f * std::sin(turn * (2 * p.y + std::sin(turn * p.x) * .4f));
    };
    const auto stripes =
        drawn([](vec2 p) { return std::fmod(p.x + p.y, .25f) < .12f ? vec4(1, 0, 0, 1) : vec4(0, 0, 0, 1); });
    const auto badge = drawn([](vec2 p) {
        // A disc and a ring around the centre: (.5, .85) is .35 away and lies in the ring, while a
        // place .25 away is transparent.
        const float r = glm::distance(p, vec2(.5));
        return r < .2f || (r > .3f && r < .45f) ? vec4(.94f, .49f, .1f, 1) : vec4(0);
    });
    const auto waves = drawn([&](vec2 p) { return vec4(wave(p), wave(p + .3f), 1, 1); });
    const auto spots = drawn([&](vec2 p) { return vec4(0, wave(p), 0, 1); });
    const PropertySet glow{{"emissiveMap", waves},
                           {"borderScale", vec4(.73, .4, 1.4, 0)},
                           {"timeScale", vec4(.1, .2, .3, .1)},
                           {"uvkkScale", vec4(1, .35, 1.5, 0)},
                           {"emissionColor", vec4(.94, .6, .1, 1)}};
    const auto rim = make<RimShader>();
    const auto unlit = make<UnlitRimShader>();
    const auto tank = [&](const char* caption, const Ref<RimShader>& shader, PropertySet look = {},
                          const PropertySet& scene = {}, bool relief = true) {
        // All pictures share one scene, so its properties are restored after the picture;
        // otherwise the flash, say, would carry over to the following ones.
        const PropertySet before = world.scene->properties;
        world.scene->properties.setProperties(scene);
        // Works on a copy of the lobby look, in which properties of the same name are replaced.
        world.addTank("taurus", shader, PropertySet(Showcase::lobby).setProperties(look), {}, 215);
        if (!relief) {
            for (const auto& mesh : world.scene->getDescendantsByType<Mesh>())
                mesh->material()->removeProperty("lightHeightMap");
        }
        show(caption, {4, 5, -15});
        world.scene->properties = before;
    };
    tank("Tank: outline", rim, {}, {}, false);
    tank("Relief", rim);
    tank("Pattern", rim, {{"patternMap", stripes}, {"patternColorR", 0xB3261A00}, {"patternFactor", .8}});
    tank("Decal", rim, {{"decalMap", badge}});
    tank(
        "Dyed", rim,
        {{"enable_specular", 1}, {"base_diffuse_color", vec4(1, .8, .6, .3)}, {"gray", vec3(.21, .41, .08)}});
    tank("Fading", rim, {{"alpha", .4}, {"blending", GpuBlending::Alpha}});
    tank("Glow 1", rim, PropertySet(glow).setProperties({{"enable_composed_pattern_sharde", 1}}));
    // The copy keeps glow unchanged; its emissionColor is replaced for this picture only.
    tank("Glow 2", rim,
         PropertySet(glow).setProperties(
             {{"enable_composed_pattern_sharde", 2}, {"emissionColor", vec4(4, 2.4, .4, 4)}}));
    tank("Ground shadow", rim, {}, {{"shadowmap", spots}, {"shadowmapScale", vec4(0, 0, .3, .3)}});
    tank("Flash", rim, {}, {{"boomTime", 1}, {"distance", .6}});
    tank("Unlit tank", unlit);
    tank("Shining", unlit, {{"enable_specular", 1}, {"base_diffuse_color", vec4(1)}, {"gray", vec3(0)}});

    const std::string saltmere = "assets/model/scene/saltmere/";
    const auto map = [&](const char* caption, Ref<Shader> shader, const PropertySet& scene = {}) {
        const PropertySet before = world.scene->properties;
        world.scene->properties.setProperties(scene);
        world.add(saltmere + "saltmere.QXM", std::move(shader), {{"layer", 5}});
        show(caption, {4, 14, -70}, {2, 0, -20});
        world.scene->properties = before;
    };
    const PropertySet fog{{"fogColor", vec4(.64, .69, .7, 1)}, {"fogStart", 30}, {"fogDistance", 100}};
    const auto haze = make<BasicFogShader>();
    map("Map", haze);
    map("Fog", haze, fog);
    map("Fog and flash", haze, PropertySet(fog).setProperties({{"boomTime", 1}, {"distance", .6}}));
    map("Unlit map", make<UnlitShader>());

    for (const double factor : {1., .3}) {
        world.addTank("lynx", rim, Showcase::lobby, {0, 4}, 120);
        world.add(saltmere + "Brushwood/cao_1.QXM", make<BrushwoodShader>(),
                  {{"blending", GpuBlending::Alpha},
                   {"layer", 20},
                   {"triangleCulling", 0},
                   {"brushwoodFactor", factor}});
        show(factor == 1 ? "Bush" : "One's own bush", {4, 7, -22});
    }

    // Without depth writes, the translucent shell does not hide what is drawn behind it later.
    const PropertySet clear{{"blending", GpuBlending::Alpha}, {"depthWriteEnabled", false}, {"layer", 40}};
    const auto around = [&](const char* caption, const char* thing, Ref<Shader> shader, int time) {
        // The clock is set to a fixed time before rendering, so the picture does not depend on
        // when it is drawn.
        setFrameClock(time);
        world.addTank("taurus", rim, Showcase::lobby, {}, 215);
        world.add("assets/model/item/" + std::string(thing) + ".QXM", std::move(shader), clear);
        show(caption, {4, 8, -28});
    };
    around("Shield", "Shield", make<ShieldShader>(), 314);
    around("Breathing out", "Shield", make<ShieldShader>(), 942);
    around("Halo", "Shield_Halo", make<AlphaShader>(), 314);
    around("Breathing out", "Shield_Halo", make<AlphaShader>(), 942);

    const auto sprite = [&](double x, double y) {
        // Steps of 66 leave gaps of 6 between sprites 60 wide. The quad is returned so that a call
        // can change one feature of it.
        const auto quad = make<Sprite2D>(x, y, 60, 60, badge, true);
        world.scene->addChild(quad);
        return quad;
    };
    sprite(10, 8);
    sprite(76, 8)->setDisable(true);
    sprite(142, 8)->setAlpha(.4);
    sprite(10, 78)->setHorizontalPercent(.6);
    sprite(76, 78)->setMask(86, 70, 40, 55);
    sprite(142, 78)->setRepeatU(2);
    // All six sprites share one picture, so show() comes once after them.
    show("Sprites", {0, 0, -1});
}
