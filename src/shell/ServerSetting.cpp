/*
 * Turns the JSON text of the settings into a ServerSetting. parse() hands the struct to
 * SettingReader, whose overloads are chosen by each field's type and call each other for lists,
 * optionals and nested structs. A field that doesn't fit keeps its default and doesn't reject the
 * rest.
 */
#include "shell/ServerSetting.h"

#include <cmath>

#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"

namespace {

// Each overload leaves its field unchanged if the value has another type.
struct SettingReader {
    static bool read(const Json& from, bool& to) {
        if (from.kind() != Json::Kind::Bool && !from.isNumber()) return false;
        to = from.boolean() || from.number() != 0;
        return true;
    }
    static bool read(const Json& from, std::string& to) {
        if (from.isText()) to = from.text();
        return from.isText();
    }
    static bool read(const Json& from, double& to) {
        const double number = from.toNumber();  // some numbers arrive as strings
        if (!std::isnan(number)) to = number;
        return !std::isnan(number);
    }
    template <std::integral Whole>
    static bool read(const Json& from, Whole& to) {
        // Reading through the double overload lets whole numbers arrive as strings too.
        double number = 0;
        if (!read(from, number)) return false;
        to = static_cast<Whole>(toU32(number));
        return true;
    }
    template <class T>
    static bool read(const Json& from, std::vector<T>& to) {
        // An element that doesn't fit stays zero or empty instead of being dropped, so later
        // elements keep their index, which ffa_winner relies on.
        for (const Json& element : from.array()) read(element, to.emplace_back());
        return from.isArray();
    }
    template <class T>
    static bool read(const Json& from, std::optional<T>& to) {
        if (T value{}; read(from, value)) to = std::move(value);
        return to.has_value();
    }
    template <class Settings>
    static bool read(const Json& from, Settings& to) {
        if (!from.isObject()) return false;
        // Drops defaults given by the enclosing struct: Offers starts with isAllow true, but an
        // Offers object without that key makes it false.
        to = {};
        to.each([&](const char* key, auto& field) { read(from[key], field); });
        return true;
    }
};

}  // namespace

std::optional<ServerSetting> ServerSetting::parse(std::string_view text) {
    const auto json = Json::parse(text);
    ServerSetting setting;
    if (!json || !SettingReader::read(*json, setting)) return {};
    // Must follow the read, which resets the whole struct.
    setting.arrived = true;
    return setting;
}
