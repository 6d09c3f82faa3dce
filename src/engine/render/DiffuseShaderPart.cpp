/*
 * Builds the GLSL for a material's colour step by step, emitting code just for the properties that
 * the mesh has. begin() creates the colour variable and remembers its alpha as the share of paint.
 * Skin, alpha map, dye, pattern, light and decal then modify that variable in this order, and
 * end() applies the colour matrix and the alpha test. The order matters, since later steps cover
 * earlier ones and alpha changes its meaning on the way.
 */
#include "engine/render/DiffuseShaderPart.h"

#include "engine/render/BasicMapProperties.h"
#include "engine/render/BasicProperties.h"

using P = BasicProperties;
using Map = BasicMapProperties;

// Returns an expression, not a variable, so a caller that needs the texel more than once must
// store it in a local.
static std::string sample(ShaderBuilder& b, Name map, const std::string& uv) {
    return ShaderBuilder::fill("texture({}, {})",
                               {b.mesh.getTextureParameter(map, DiffuseShaderPart::sampler(b)), uv});
}

// Returns `uv` or, if it is empty, the mesh's own texture coordinates. Only call it if there is a texture to
// read, since a mesh in a single colour may have no coordinates.
static std::string place(ShaderBuilder& b, const std::string& uv) {
    if (!uv.empty()) return uv;
    std::string own = b.attribute(VertexComponent::UV);
    // Scales first, then shifts: with a scale of 4 and an offset of .25, the coordinate .5 becomes
    // 2.25.
    if (b.mesh.propertyExists(P::UV_SCALE)) own += " * " + b.mesh.getParameter(P::UV_SCALE, 2);
    if (b.mesh.propertyExists(P::UV_OFFSET)) own += " + " + b.mesh.getParameter(P::UV_OFFSET, 2);
    return b.vary(2, own);
}

std::string DiffuseShaderPart::coverage(ShaderBuilder& b, const std::string& color) {
    // Without a threshold, alpha may hold something other than opacity, such as the share of
    // paint.
    return b.mesh.propertyExists(P::ALPHA_THRESHOLD) ? color + ".a" : "1.";
}

GpuSampler DiffuseShaderPart::sampler(ShaderBuilder& b, int mipMapping) {
    // The values are constants read while the shader is built, and they must fit into 8 bits.
    const auto read = [&b](Name name, int otherwise) {
        return static_cast<uint8_t>(b.mesh.getConstant(name, otherwise).number());
    };
    return {read(P::DIFFUSE_FILTERING, 1), read(P::DIFFUSE_MIPMAPPING, mipMapping),
            read(P::DIFFUSE_WRAPPING, 1)};
}

std::string DiffuseShaderPart::begin(ShaderBuilder& b, const std::string& uv) {
    std::string base = "vec4(.3, .3, .3, 1)";
    // A texture takes precedence over a plain colour, and that over vertex colours. Vertex colours
    // tint a texture but are ignored beside a plain colour. Without any of these, the surface is
    // dark grey.
    if (b.mesh.propertyExists(P::DIFFUSE_MAP)) {
        base = sample(b, P::DIFFUSE_MAP, place(b, uv));
        if (b.mesh.propertyExists(P::VERTEX_COLORS))
            base += " * " + b.vary(4, b.attribute(VertexComponent::RGBA));
    } else if (b.mesh.propertyExists(P::DIFFUSE_COLOR)) {
        base = b.mesh.getParameter(P::DIFFUSE_COLOR, 4);
    } else if (b.mesh.propertyExists(P::VERTEX_COLORS)) {
        base = b.vary(4, b.attribute(VertexComponent::RGBA));
    }
    const auto color = b.local(ShaderBuilder::Pixel, 4, base);
    // A copy, because later steps overwrite the colour's alpha.
    _diffuseAlpha = b.local(ShaderBuilder::Pixel, 1, color + ".a");
    return color;
}

// Keeps part of the original colour and turns the rest grey before applying the dye.
void DiffuseShaderPart::tint(ShaderBuilder& b, const std::string& color) {
    if (b.mesh.getConstant("enable_specular", 0).number() != 1) return;
    const auto dye = b.mesh.getParameter("base_diffuse_color", 4), gray = b.mesh.getParameter("gray", 3);
    // The dot product is the grey part, and the dye's alpha is the share of the original colour
    // that is added to it. With an alpha of 0, just the dyed grey remains.
    b.fs("{}.rgb = (dot({}.rgb, {}) + {}.rgb * {}.a) * {}.rgb;", color, color, gray, color, dye, dye);
}

void DiffuseShaderPart::end(ShaderBuilder& b, const std::string& color, bool killOnAlphaThreshold) {
    // The matrix can change alpha too, so it has to come before the alpha test.
    if (b.mesh.propertyExists(P::DIFFUSE_TRANSFORM))
        b.fs("{} = {} * {};", color, b.mesh.getParameter(P::DIFFUSE_TRANSFORM, 16), color);
    if (killOnAlphaThreshold && b.mesh.propertyExists(P::ALPHA_THRESHOLD))
        b.fs("cut({}, {});", color, b.mesh.getParameter(P::ALPHA_THRESHOLD, 1));
}

std::string DiffuseShaderPart::groundBrightness(const std::string& nearness, const std::string& aside) {
    // Without `aside`, the result is -.5 up to depth 17, -.06 at depth 32 and .1 from about depth
    // 47, before the warm tint. The arguments are pasted in as they are, so a sum must be in
    // parentheses.
    return ShaderBuilder::fill("vec3(1, .95, .8) * clamp(.44 - 16. * {} - {} * {}, -.5, .1)",
                               {nearness, aside, aside});
}

// The alpha of `color` encodes the kind of ground: 0 is turf, 1/3 earth, 2/3 stone, and 1 ground without
// detail of its own. Where two kinds meet, grass and stones are drawn over the earth. Grass has sharp edges,
// stones have soft ones.
static void lightGround(ShaderBuilder& b, const std::string& color, const std::string& near) {
    // `share` tells how far the ground has passed turf, earth and stone: an alpha of 1/3 gives (1,
    // 0, -1). `seen` sharpens this with the detail texture. Halfway between turf and earth,
    // share.x is .5, so a detail red of .6 gives 0 and keeps the grass, while .4 gives 1 and shows
    // earth. The factor 12 makes a narrow transition, and 5 a wide one for stones.
    const auto share = b.local(ShaderBuilder::Pixel, 3,
                               ShaderBuilder::fill("3. * {}.a - vec3(0, 1, 2)", {color})),
               seen = b.local(
                   ShaderBuilder::Pixel, 3,
                   ShaderBuilder::fill(
                       "clamp(vec3(12, 5, 12) * ({} + vec3(.5 - 2. * {}.r, 1.2 * {}.a - 1.1, -.5)) + .5, "
                       "0., 1.)",
                       {share, near, near}));
    // Darkens the picture towards its sides. Objects such as houses get darker than the ground, since they
    // would attract more attention.
    b.fs("float aside = {} * ({}[0].x * gl_FragCoord.x - 1.) * gl_FragCoord.w;",
         b.mesh.propertyExists("ragged") ? "14." : "18.", b.scene.getParameter("viewport2DMatrix", 16));
    // Sunlit parts are warmer than the others.
    b.fs(
        "{}.rgb *= vec3(2.2, 2, 1.7) * mix(mix(mix({}.r, {}.g, {}.x), {}.b, {}.y), .5, {}.z) +"
        "vec3(-.1, 0, .15) + {} +"
        "mat3(.2, -.1, .1, -.3, -.24, -.1, -.45, -.1, .3) * ({} - clamp({}, 0., 1.));",
        color, near, near, seen, near, seen, seen,
        DiffuseShaderPart::groundBrightness("gl_FragCoord.w", "aside"), seen, share);
    // Until here alpha was the kind of ground, which must not reach the alpha test as opacity.
    b.fs("{}.a = 1.;", color);
}

std::string DiffuseShaderPart::getDiffuseColor(ShaderBuilder& b, bool killOnAlphaThreshold,
                                               const std::string& uv) {
    // A function, so that ST is requested just for materials with a texture that uses it.
    const auto st = [&] { return b.vary(2, b.attribute(VertexComponent::ST)); };
    // For such ground, the ambient map holds fine detail instead of light.
    const bool isGround =
        b.mesh.getConstant("lightKinds", 0).number() == 1 && b.mesh.propertyExists(Map::AMBIENT_MAP);
    std::string near, at = uv;
    if (isGround) near = b.local(ShaderBuilder::Pixel, 4, sample(b, Map::AMBIENT_MAP, st()));
    // Displaces the texture coordinates by the ground's fine detail, to hide the coarse edges of shadows and
    // colours.
    if (isGround && b.mesh.propertyExists("ragged"))
        at = ShaderBuilder::fill("{} + {} * ({}.rg - .5)",
                                 {place(b, uv), b.mesh.getParameter("ragged", 1), near});
    // The displaced coordinates apply to the base texture alone. The other maps below use the
    // undisplaced ones.
    const auto color = begin(b, at);
    // A missing factor counts as 1, the full effect.
    const auto factor = [&b](Name name) { return b.mesh.getParameter(name, 1, 1); };

    if (b.mesh.propertyExists(P::SKIN_MAP)) {
        const auto skin = b.local(ShaderBuilder::Pixel, 4, sample(b, P::SKIN_MAP, place(b, uv)));
        b.fs("{}.rgb = mix({}.rgb, {}.rgb * {}.rgb, {});", color, color, skin,
             b.mesh.getParameter("skinColor", 4, vec4(1)), factor("skinFactor"));
        // The skin's alpha replaces the share of paint, even where skinFactor hides the skin's
        // colour.
        b.fs("{} = {}.a;", _diffuseAlpha, skin);
    }
    // Changes the opacity but not the share of paint, which is already stored.
    if (b.mesh.propertyExists(P::ALPHA_MAP))
        b.fs("{}.a = texture({}, {}).r;", color, b.mesh.getTextureParameter(P::ALPHA_MAP, {.mip = 0}),
             place(b, uv));
    // Precedes the pattern, so that the dye doesn't change the pattern's colours.
    tint(b, color);
    if (b.mesh.propertyExists(Map::PATTERN_MAP)) {
        const auto share = b.local(ShaderBuilder::Pixel, 4, sample(b, Map::PATTERN_MAP, place(b, uv)));
        // Each channel is the mask of one colour. A texel of (0, 1, 0) gives patternColorG on full
        // paint, and a black one leaves the colour unchanged.
        const auto paint = b.local(ShaderBuilder::Pixel, 3,
                                   ShaderBuilder::fill("{}.rgb * {}.r + {}.rgb * {}.g + {}.rgb * {}.b",
                                                       {b.mesh.getParameter("patternColorR", 4), share,
                                                        b.mesh.getParameter("patternColorG", 4), share,
                                                        b.mesh.getParameter("patternColorB", 4), share}));
        b.fs("{}.rgb = mix({}.rgb, {}, {} * dot({}.rgb, vec3(1)) * {});", color, color, paint, _diffuseAlpha,
             share, factor("patternFactor"));
    }
    // The light and decal textures use their own texture coordinates (ST).
    if (isGround) {
        lightGround(b, color, near);
    } else if (b.mesh.propertyExists(Map::AMBIENT_MAP)) {
        // A map value of .5 keeps the colour, 0 makes it black and 1 doubles it. This affects
        // alpha too.
        b.fs("{} *= 2. * {};", color, sample(b, Map::AMBIENT_MAP, st()));
    } else if (b.mesh.propertyExists("ambientColor")) {
        b.fs("{} *= {};", color, b.mesh.getParameter("ambientColor", 4));
    }
    if (b.mesh.propertyExists(Map::DECAL_MAP)) {
        // Applied after the light, so the ambient map doesn't darken the decal.
        const auto decal = b.local(ShaderBuilder::Pixel, 4, sample(b, Map::DECAL_MAP, st()));
        b.fs("{}.rgb = mix({}.rgb, {}.rgb, {}.a * {});", color, color, decal, decal, factor("decalFactor"));
    }
    end(b, color, killOnAlphaThreshold);
    return color;
}

std::string UnlitDiffuseShaderPart::getDiffuseColor(ShaderBuilder& b, bool killOnAlphaThreshold,
                                                    const std::string& uv) {
    // Skips skin, alpha map, pattern, ambient map and decal, so at most one texture is read. The
    // share of paint is the base colour's alpha.
    const auto color = begin(b, uv);
    tint(b, color);
    if (b.mesh.propertyExists("ambientColor"))
        b.fs("{} *= {};", color, b.mesh.getParameter("ambientColor", 4));
    end(b, color, killOnAlphaThreshold);
    return color;
}
