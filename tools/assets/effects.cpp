#include <bit>
#include <cmath>
#include <numbers>
#include <set>
#include <sstream>

#include "Assets.h"
#include "runtime/base/Xml.h"
#include "tools/effects/EffectPictures.h"

// An effect consists of emitters, whose particles all have the same picture (EffectPictures.cpp):
//
//     {"smoke": {"picture": "puff", "count": 3, "every": 2, "during": 20, "life": 45, "size": 1.5,
//                "grow": {"0": 0.4, "45": 2}, "color": "C9BBA8", "alpha": {"0": 0, "8": 0.7, "45": 0},
//                "along": [0, 1, 0], "push": 3, "tilt": 20, "drag": 0.95}}
//
// Times are in frames of 1/30 s, lengths in the world's units, speeds in units per second, angles in degrees.
// A value that may change over the particle's life or over the emission is a number, or an object with
// numbers by frame. Names that end in "Spread" are the greatest deviation, in percent.
//
//     picture, light                  "light": true adds the picture to what is behind
//     faces                           Billboard, Free (flat) or Directional (along its way)
//     anchor                          [x, y]: 1 is left or top, 2 right or bottom
//     count, every, during, after     number at a time, interval, duration (-1 for endless) and delay.
//                                     Without "every", all are emitted in the first frame that the game
//                                     draws within "during"
//     life, lifeSpread
//     radius, inner                   emits from the rim of a flat disc, whose radius may be [x, z], or from
//                                     up to "inner" percent inside the rim
//     sectors                         emits from a disc in this many directions only, one after the other
//     speed, speedSpread              away from the centre
//     along, push, pushSpread, tilt   a direction, the speed in it, and the angle of deviation
//     weight, drag                    pulls down; the share of the speed that is left after each frame
//     size, sizeSpread, grow          [width, height] or a number for both, also by the emission's frames; a
//                                     factor for them. A negative width mirrors the picture
//     color, alpha                    "FFC000", or colours by frame; 0 to 1, but up to 12 for smoke and
//                                     fire: as it falls, their thin parts disappear first
//     angle, turn                     greatest angle at the start, which is random; the turn from there
//     at, lies                        the emitter's position and rotation. With numbers by the emission's
//                                     frames, [{"0": -9, "8": 9}, 1, 0], it moves, and needs a radius
//
// Each of the folders battle/, skills/ and composedpattern/ has one texture with the pictures of its effects.
// All effects can use the texture of battle/, so the other two don't repeat its pictures.

namespace {

using Names = std::set<std::string>;

struct Kind {
    std::string_view folder, atlas, place;
};
constexpr std::array<Kind, 3> Kinds{{{"battle/", "effect", ""},
                                     {"skills/", "effect_skill", ""},
                                     {"composedpattern/", "composedpattern", "composedpattern/"}}};

std::string text(double number) {
    std::ostringstream out;
    out << std::round(number * 10000) / 10000;
    return out.str();
}

// Writes the settings of one emitter.
class Writer {
public:
    Writer(const Json& plan, Names& pictures) : _plan(plan), _pictures(pictures) {}
    void emitter(XmlElement node) {
        const Json& during = _plan["during"];
        value(node, "type", _plan["radius"].isNull() ? "Point" : walks() ? "Sphere" : "Disc");
        key(node.append_child("outer_y"), "0", number("sectors"));
        axes(node, "radius", {"outer_x", "outer_z"});
        keys(node, "inner", "inner");
        for (int i = 0; i < 3; ++i) {
            const std::string axis(1, "xyz"[i]);
            key(node.append_child(("rotate_" + axis).c_str()), "0", _plan["lies"][i].number() * Degree);
            place(node.append_child(("translate_" + axis).c_str()), _plan["at"][i]);
        }
        value(node, "emit_time", text(during.isNull() ? 6 : during.number()));
        value(node, "emit_start_time", text(number("after")));
        keys(node, "emit_volumn", "count", 1);
        value(node, "emit_interval", text(number("every", 100)));
        keys(node, "emit_speed_all", "speed");
        value(node, "emit_speed_all_random", text(number("speedSpread")));
        keys(node, "emit_speed_specified", "push");
        value(node, "emit_specified_random", text(number("pushSpread")));
        keys(node, "emit_speed_specified_angle", "tilt");
        vector(node.append_child("emit_specified_dir"), "along");
        particle(node.append_child("particle"));
        affectors(node.append_child("affectors"));
    }

private:
    static constexpr double Degree = std::numbers::pi / 180;

    double number(const char* name, double otherwise = 0) const {
        return _plan[name].isNull() ? otherwise : _plan[name].number();
    }
    std::string textOf(const char* name, const char* otherwise) const {
        return _plan[name].isNull() ? otherwise : _plan[name].text();
    }
    static void value(XmlElement node, const char* name, const std::string& value) {
        node.append_child(name).append_attribute("value") = value.c_str();
    }
    static void key(XmlElement setting, const std::string& frame, double value) {
        XmlElement key = setting.append_child("key");
        key.append_attribute("key_frame") = frame.c_str();
        key.append_attribute("key_data") = text(value).c_str();
    }
    // Calls `each` with all frames and values of a setting, which may also be a single value.
    template <class Each>
    static void eachKey(const Json& setting, const Each& each) {
        if (!setting.isObject()) return each("0", setting);
        for (const auto& [frame, value] : setting.object()) each(frame, value);
    }
    void keys(XmlElement node, const char* name, const char* from, double otherwise = 0,
              double unit = 1) const {
        XmlElement setting = node.append_child(name);
        eachKey(_plan[from], [&](const std::string& frame, const Json& value) {
            key(setting, frame, (value.isNull() ? otherwise : value.number()) * unit);
        });
    }
    bool walks() const { return _plan["at"][0].isObject() || _plan["at"][2].isObject(); }
    // The game adds the first position of a moving emitter to its current position. Half of the first
    // position is subtracted from both, so that the sum is right.
    void place(XmlElement setting, const Json& at) const {
        const double counted = !walks() ? 0 : (at.isObject() ? at["0"] : at).number() / 2;
        eachKey(at, [&](const std::string& frame, const Json& value) {
            key(setting, frame, value.number() - counted);
        });
    }
    void vector(XmlElement setting, const char* from) const {
        XmlElement key = setting.append_child("key");
        key.append_attribute("key_frame") = "0";
        for (int i = 0; i < 3; ++i)
            key.append_attribute(std::string(1, "xyz"[i]).c_str()) = text(_plan[from][i].number()).c_str();
    }
    // Writes a setting that has one value for each axis, or a single value for both.
    void axes(XmlElement node, const char* from, std::array<const char*, 2> names) const {
        const Json& both = _plan[from];
        for (int axis = 0; axis < 2; ++axis) {
            XmlElement setting = node.append_child(names[axis]);
            eachKey(both.isArray() ? both[axis] : both, [&](const std::string& frame, const Json& value) {
                key(setting, frame, value.number());
            });
        }
    }
    void particle(XmlElement node) {
        const std::string picture = _plan["picture"].text();
        _pictures.insert(picture);
        value(node, "type", textOf("faces", "Billboard"));
        value(node, "blend_type", _plan["light"].boolean() ? "Addition" : "Alpha");
        value(node, "texture", picture + ".png");
        value(node, "pivot_x", text(_plan["anchor"][0].number()));
        value(node, "pivot_y", text(_plan["anchor"][1].number()));
        value(node, "life_time", text(number("life")));
        value(node, "life_time_random", text(number("lifeSpread")));
        for (const auto& [name, shift] :
             {std::pair("color_red", 16), {"color_green", 8}, {"color_blue", 0}}) {
            XmlElement channel = node.append_child(name);
            eachKey(_plan["color"], [&, shift = shift](const std::string& frame, const Json& color) {
                const uint32_t rgb = color.isNull() ? 0xFFFFFF : std::stoul(color.text(), nullptr, 16);
                key(channel, frame, rgb >> shift & 255);
            });
        }
        keys(node, "color_alpha", "alpha", 1, 255);
        axes(node, "size", {"base_size_x", "base_size_y"});
        value(node, "base_size_random", text(number("sizeSpread")));
        keys(node, "scale_x", "grow", 1);
        keys(node, "scale_y", "grow", 1);
        value(node, "keep_x_samewith_y_when_random", "1");
        // Particles of the kind "Free" are flat and turn about their normal, the y axis.
        const std::string axis = textOf("faces", "Billboard") == "Free" ? "y" : "z";
        value(node, ("base_angle_" + axis).c_str(), text(number("angle") * Degree));
        value(node, ("base_angle_" + axis + "_random").c_str(), "100");
        for (const std::string other : {"x", "y", "z"}) {
            if (other == axis) {
                keys(node, ("rotate_" + other).c_str(), "turn", 0, Degree);
            } else {
                key(node.append_child(("rotate_" + other).c_str()), "0", 0);
            }
        }
    }
    void affectors(XmlElement node) const {
        const auto add = [&](const char* type, double strength) {
            XmlElement affector = node.append_child("affector");
            affector.append_attribute("type") = type;
            key(affector.append_child("strength"), "0", strength);
            XmlElement key = affector.append_child("dir").append_child("key");
            for (const auto& [name, value] :
                 {std::pair("key_frame", "0"), {"x", "0"}, {"y", "-1"}, {"z", "0"}})
                key.append_attribute(name) = value;
        };
        if (const double weight = number("weight")) add("Gravity", weight / 30);
        if (const double drag = number("drag")) add("Accelerate", drag);
    }

    const Json& _plan;
    Names& _pictures;
};

Bytes document(const Json& plan, Names& pictures) {
    XmlDocument document;
    document.append_child("asset").append_child("global_scale").append_attribute("value") = "1";
    XmlElement effect = document.append_child("effect");
    effect.append_attribute("delay_time_min") = "0";
    effect.append_attribute("delay_time_max") = "0";
    for (const auto& [name, emitter] : plan.object()) {
        XmlElement node = effect.append_child("node");
        node.append_attribute("type") = "node_emitter";
        node.append_attribute("name") = name.c_str();
        Writer(emitter, pictures).emitter(node);
    }
    std::ostringstream out;
    document.save(out, "", pugi::format_raw | pugi::format_no_declaration);
    const std::string text = out.str();
    return Bytes(text.begin(), text.end());
}

// Ships a texture with the pictures side by side, and a table of their places.
void shipAtlas(const std::string& name, const Names& pictures, Output& out) {
    constexpr int Size = EffectPictureSize;
    const size_t count = pictures.size(), columns = std::bit_ceil(size_t(std::ceil(std::sqrt(count)))),
                 rows = std::bit_ceil((count + columns - 1) / columns);
    Texture atlas(int(columns) * Size, int(rows) * Size, vec4(1, 1, 1, 0));
    Json frames = Json::Object{};
    size_t place = 0;
    for (const std::string& picture : pictures) {
        const int left = int(place % columns) * Size, top = int(place / columns) * Size;
        ++place;
        const Texture painted = effectPicture(picture);
        for (int y = 0; y < Size; ++y)
            std::copy_n(&painted.pixels[size_t(y) * Size], Size, &atlas.at(left, top + y));
        const Json size = Json::Object{{"w", Size}, {"h", Size}};
        const Json frame = Json::Object{{"x", left}, {"y", top}, {"w", Size}, {"h", Size}};
        frames.set(picture + ".png", Json::Object{{"frame", frame}, {"sourceSize", size}});
    }
    const Json size = Json::Object{{"w", atlas.width}, {"h", atlas.height}};
    const Json table = Json::Object{{"frames", frames}, {"meta", Json::Object{{"size", size}}}};
    out.ship("assets/effect/" + name + ".json", span(table.write()));
    out.shipPlain("assets/texture/effect/" + name + ".atf", atlas.png(true));
}

}  // namespace

ASSETS_TOGETHER(effects, "effects", ".json") {
    Names ofBattles;
    for (const auto& [folder, atlas, place] : Kinds) {
        Names used;
        for (const Source& source : sources) {
            if (!source.name.starts_with(folder)) continue;
            const std::string name = std::string(place) + source.name.substr(folder.size());
            out.ship("assets/effect/" + name + ".eff", document(readJson(source), used));
        }
        std::erase_if(used, [&](const std::string& name) { return ofBattles.contains(name); });
        shipAtlas(std::string(atlas), used, out);
        if (ofBattles.empty()) ofBattles = used;
    }
}
