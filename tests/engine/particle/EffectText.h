/*
 * Small string functions nest into one another and give the XML text that the particle tests feed
 * to the readers. Settings and curves are joined with + and passed to emitter(), and its result
 * goes to effect(), which adds the two root elements, <asset> and <effect>. Nothing is escaped, so
 * names and values must not contain quotes or angle brackets.
 */
#pragma once
#include <string>
#include <vector>

// Builds the document of an effect from settings.
namespace effect_text {

using Keys = std::vector<std::pair<int, double>>;

inline std::string value(const std::string& name, const std::string& value) {
    return "<" + name + " value=\"" + value + "\"/>";
}
// std::to_string() writes a double with six decimals, so 0.9 becomes 0.900000 and finer digits are
// lost. An empty list gives an element without keys.
inline std::string keys(const std::string& name, const Keys& keys) {
    std::string text = "<" + name + ">";
    for (const auto& [frame, data] : keys) {
        text +=
            "<key key_frame=\"" + std::to_string(frame) + "\" key_data=\"" + std::to_string(data) + "\"/>";
    }
    return text + "</" + name + ">";
}
inline std::string vector(const std::string& name, double x, double y, double z) {
    return "<" + name + "><key key_frame=\"0\" x=\"" + std::to_string(x) + "\" y=\"" + std::to_string(y) +
           "\" z=\"" + std::to_string(z) + "\"/></" + name + ">";
}
inline std::string affector(const std::string& type, const std::string& settings) {
    return "<affector type=\"" + type + "\">" + settings + "</affector>";
}
inline std::string emitter(const std::string& settings, const std::string& particle,
                           const std::string& affectors = "", const std::string& name = "") {
    return "<node type=\"node_emitter\" name=\"" + name + "\">" + settings + "<particle>" + particle +
           "</particle><affectors>" + affectors + "</affectors></node>";
}
// The attributes go into the tag of <effect> as they stand, so the caller writes their quotes.
inline std::string effect(const std::string& emitters, const std::string& attributes = "") {
    return "<asset>" + value("global_scale", "1") + "</asset><effect " + attributes + ">" + emitters +
           "</effect>";
}
// A particle that faces the camera, white, one unit wide and high.
inline std::string plain(int life) {
    std::string text = value("type", "Billboard") + value("life_time", std::to_string(life));
    // One key at frame 0 holds a value for the whole life; 255 is the full strength of a channel.
    for (const char* color : {"color_red", "color_green", "color_blue", "color_alpha"})
        text += keys(color, {{0, 255}});
    for (const char* size : {"base_size_x", "base_size_y", "scale_x", "scale_y"})
        text += keys(size, {{0, 1}});
    return text;
}

}  // namespace effect_text
