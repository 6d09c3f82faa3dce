/*
 * Turns the XML text of an effect into a ParticleEffect. read() takes the scale from the first
 * root element and walks through the emitter nodes of the second. emitter() fills in one of them
 * with the help of particle() and affector(), and the keyframes go through curve(). Most absent
 * elements simply give empty curves or defaults, because looking up a child of a missing node in
 * pugixml yields an empty node again. `_kind` decides whether curves start from zero and which
 * blend factors are used.
 */
#include "engine/particle/ParticleReader.h"

#include <algorithm>
#include <cmath>

#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"

namespace {

// Limits all numbers in a file, so that their sums fit into an int. No effect needs such high values.
constexpr double MaxNumber = 1e8;
constexpr size_t MaxEmitters = 100;

double number(const pugi::xml_attribute& attribute) {
    const double value = toNumber(attribute.value());
    // clamp() would let NaN through, and converting that to an int is undefined.
    return std::isnan(value) ? 0 : std::clamp(value, -MaxNumber, MaxNumber);
}
// Cuts off fractions and negative numbers: 2.9 becomes 2 and -3 becomes 0.
int whole(const pugi::xml_attribute& attribute) { return std::max(0, int(number(attribute))); }

double number(const XmlElement& node, const char* name) {
    return number(node.child(name).attribute("value"));
}
int whole(const XmlElement& node, const char* name) { return whole(node.child(name).attribute("value")); }
// A missing setting counts as true; only a number equal to 0 turns it off.
bool flag(const XmlElement& node, const char* name) {
    const auto value = node.child(name).attribute("value");
    return !value || toNumber(value.value()) != 0;
}
dvec3 numbers(const XmlElement& node, const std::string& prefix, const std::string& suffix = "") {
    const auto axis = [&](const char* name) { return number(node, (prefix + name + suffix).c_str()); };
    return {axis("x"), axis("y"), axis("z")};
}

// `Code` can be deduced only from `otherwise`, not from the nested braces of `codes`. Calls
// without a fallback must therefore name the type, and get 0 for an unknown name.
template <class Code>
Code named(std::string_view name, std::initializer_list<std::pair<std::string_view, Code>> codes,
           Code otherwise = {}) {
    const auto* found =
        std::find_if(codes.begin(), codes.end(), [&](const auto& code) { return code.first == name; });
    return found == codes.end() ? otherwise : found->second;
}
// The result points into the document's memory, so it must not outlive the document.
std::string_view name(const XmlElement& node, const char* setting) {
    return node.child(setting).attribute("value").value();
}

}  // namespace

ParticleEffect ParticleReader::read(std::string_view text) const {
    const XmlDocument document = parseXml(text);
    const XmlElement asset = document.first_child(), effect = asset.next_sibling();
    if (!effect) throw Error("The effect needs two root elements");

    ParticleEffect result;
    result.globalScale = number(asset, "global_scale");
    // The file counts frames, 30 per second: 60 becomes 2 seconds. A maximum below the minimum is
    // raised to it, so the range of the delay has no negative width.
    result.delayTimeMin = number(effect.attribute("delay_time_min")) / 30;
    result.delayTimeMax = std::max(result.delayTimeMin, number(effect.attribute("delay_time_max")) / 30);
    for (const XmlElement& node : effect.children("node")) {
        if (node.attribute("type").value() != std::string_view("node_emitter")) continue;
        if (result.emitters.size() == MaxEmitters) throw Error("The effect has too many emitters");
        result.emitters.push_back(emitter(node));
    }
    // Drops emitters whose particles have an unsupported type, such as strips. Their `_orientation` is 0.
    std::erase_if(result.emitters, [](const ParticleEmitter& emitter) {
        if (!emitter._particles._orientation)
            logLine("[ParticleReader] " + emitter.name + " is ignored: unknown particle type");
        return !emitter._particles._orientation;
    });
    return result;
}

ParticleEmitter ParticleReader::emitter(const XmlElement& node) const {
    using Type = ParticleEmitterType;
    const XmlElement particles = node.child("particle");
    if (!particles) throw Error("An emitter has no element <particle>");
    ParticleEmitter e;
    e.name = node.attribute("name").value();
    e._emissionType =
        named(name(node, "type"),
              {{"Sphere", Type::ELLIPSOID}, {"Disc", Type::DISC}, {"Cube", Type::CUBE}, {"Box", Type::BOX}},
              Type::POINT);
    if (e._emissionType != Type::POINT) {
        e._maxSize = axes(node, "outer_");
        e._minSize = curve(node.child("inner"));
    }
    e._rotation = axes(node, "rotate_");
    e._translation = axes(node, "translate_");
    // A negative time means an endless emitter: -1 sets `_loop`, and whole() then makes
    // `_emitLiftTime` 0.
    e._loop = int(number(node, "emit_time")) < 0;
    e._emitLiftTime = whole(node, "emit_time");
    e._emitDelayTime = whole(node, "emit_start_time");
    e._emission = curve(node.child("emit_volumn"));
    e._emissionInterval = whole(node, "emit_interval");
    e._velocity = curve(node.child("emit_speed_all"));
    e._velocityRandom = number(node, "emit_speed_all_random");
    e._specifiedVelocity = curve(node.child("emit_speed_specified"));
    e._specifiedAngle = curve(node.child("emit_speed_specified_angle"));
    e._specifiedDirection = vector(node.child("emit_specified_dir"));
    e._specifiedVelocityRandom = number(node, "emit_specified_random");

    e.blending = blending(particles);
    e._baseSize = {curve(particles.child("base_size_x")), curve(particles.child("base_size_y"))};
    e._baseSizeRandom = number(particles, "base_size_random");
    e._baseRotation = numbers(particles, "base_angle_");
    e._baseRotationRandom = numbers(particles, "base_angle_", "_random");
    e._particles = particle(particles);
    for (const XmlElement& force : node.child("affectors").children("affector"))
        e._particles._affectors.push_back(affector(force));
    return e;
}

Particle ParticleReader::particle(const XmlElement& node) const {
    Particle p;
    // An unknown type gives 0 instead of the field's default, which is how read() recognizes the
    // emitters to drop.
    p._orientation = named<uint32_t>(name(node, "type"),
                                     {{"Billboard", ParticleProperties::ORIENTATION_BILLBOARD},
                                      {"Free", ParticleProperties::ORIENTATION_FREE},
                                      {"Directional", ParticleProperties::ORIENTATION_DIRECTION},
                                      {"Directional_Free", ParticleProperties::ORIENTATION_DIRECTION_FREE}});
    p._texturePath = name(node, "texture");
    // The atlases are searched by this name, so `smoke.tga` is looked up as `smoke.png`.
    if (const size_t ending = p._texturePath.find(".tga"); ending != std::string::npos)
        p._texturePath.replace(ending, 4, ".png");
    // Each setting fills two bits: 1 is left or top, 2 is right or bottom, and 3 sets both flags.
    // Without `% 4`, a pivot_y of 4 would become 1024, which is PIVOT_LEFT.
    p._pivot = whole(node, "pivot_x") % 4 * ParticleProperties::PIVOT_LEFT |
               whole(node, "pivot_y") % 4 * ParticleProperties::PIVOT_TOP;
    p._liftTime = whole(node, "life_time");
    p._liftTimeRandom = number(node, "life_time_random");
    p._color = {curve(node.child("color_red")), curve(node.child("color_green")),
                curve(node.child("color_blue")), curve(node.child("color_alpha"))};
    p._size = {curve(node.child("scale_x")), curve(node.child("scale_y"))};
    p._sizeRandom = number(node, "scale_random");
    p._keepSizeRatio = flag(node, "keep_x_samewith_y_when_random");
    p._rotation = axes(node, "rotate_");
    p._rotationRandom = numbers(node, "rotate_", "_random");
    // Samples the curves for colour, size and rotation, so it has to come after they are filled
    // in.
    p.bakeLooks();
    return p;
}

ParticleAffector ParticleReader::affector(const XmlElement& node) const {
    using Type = ParticleAffectorType;
    // An unknown type becomes 0, which matches no ParticleAffectorType; the affector still goes
    // into the list.
    return {._type = named<int>(node.attribute("type").value(), {{"Gravity", Type::GRAVITY},
                                                                 {"Accelerate", Type::ACCELERATOR},
                                                                 {"Random", Type::RANDOM},
                                                                 {"Vortex", Type::VORTEX}}),
            ._strength = curve(node.child("strength")),
            ._direction = vector(node.child("dir")),
            ._affectType = whole(node, "affect_type"),
            ._interval = number(node, "interval"),
            ._randomStrength = numbers(node, "strength_")};
}

GpuBlending ParticleReader::blending(const XmlElement& node) const {
    // Blend factors: the source's in the lower 16 bits, the destination's in the upper ones.
    constexpr int DestinationAlpha = 0, DestinationColor = 1, One = 2, LessAlpha = 5, LessColor = 6,
                  Alpha = 7, Zero = 9;
    // Premultiplied colours already contain the opacity, so the "Alpha" mode uses One for their
    // source where straight colours need Alpha. For straight colours, that mode gives 7 | 5 << 16
    // = 327687.
    const auto factors = [this](int premultiplied, int premultipliedUnder, int straight, int straightUnder) {
        return static_cast<GpuBlending>(_kind.premultipliedAlpha ? premultiplied | premultipliedUnder << 16
                                                                 : straight | straightUnder << 16);
    };
    // An unknown or missing name gets the last pair of factors.
    return named(name(node, "blend_type"),
                 {{"Normal", factors(One, Zero, One, Zero)},
                  {"Alpha", factors(One, LessAlpha, Alpha, LessAlpha)},
                  {"Screen", factors(One, LessColor, Alpha, One)},
                  {"Multiply", factors(DestinationColor, LessAlpha, DestinationColor, LessAlpha)},
                  {"Erase", factors(Zero, LessAlpha, Zero, LessAlpha)}},
                 factors(One, One, Alpha, DestinationAlpha));
}

ParticleCurve ParticleReader::curve(const XmlElement& setting, const char* value) const {
    ParticleCurve curve;
    auto& keys = curve.keys;
    for (const XmlElement& key : setting.children("key")) {
        const int frame = whole(key.attribute("key_frame"));
        // Drops keys that don't come after the one before: the frames 0, 10, 10, 5, 20 become 0,
        // 10, 20. ParticleCurve::at() needs ascending frames for its binary search.
        if (keys.empty() || frame > keys.back().frame) keys.push_back({frame, number(key.attribute(value))});
    }
    // Keys at 10 and 20 get a key at 0 with the value 0 before them. A single key that isn't at
    // frame 0 is replaced by it, so the whole curve is 0.
    if (_kind.fromZero && !keys.empty() && keys[0].frame) {
        if (keys.size() == 1) keys.clear();
        keys.insert(keys.begin(), {0, 0});
    }
    return curve;
}

// Each axis has its own element, such as `rotate_x`, so the three curves may have different keys.
ParticleCurves ParticleReader::axes(const XmlElement& node, const std::string& prefix) const {
    const auto axis = [&](const char* name) { return curve(node.child((prefix + name).c_str())); };
    return {axis("x"), axis("y"), axis("z")};
}

// One element holds the three axes as attributes of the same keys, so the curves share their
// frames.
ParticleCurves ParticleReader::vector(const XmlElement& setting) const {
    return {curve(setting, "x"), curve(setting, "y"), curve(setting, "z")};
}
