/*
 * Turns JSON text into a tree of values, reads and changes that tree, and writes it back as text.
 * parse() lets simdjson check the whole text, then from() copies the result, so nothing in the
 * tree refers to the parser or the input. Reading is lenient: a value of another kind reads as
 * false, 0 or empty, and a missing member or index yields `none`, so lookups can be chained
 * without checks. Objects keep the order of their members and are searched from the front.
 */
#include "runtime/Json.h"

#include <simdjson.h>

#include <array>
#include <cmath>

#include "runtime/Numbers.h"

namespace {

// Bounds the recursion of from() as well, since a text nested deeper already fails in the parser.
constexpr size_t DeepestNesting = 64;

Json from(simdjson::dom::element element) {
    using simdjson::dom::element_type;
    switch (element.type()) {
        case element_type::ARRAY: {
            const simdjson::dom::array items = element;
            Json::Array array;
            array.reserve(items.size());
            for (const auto item : items) array.push_back(from(item));
            return array;
        }
        case element_type::OBJECT: {
            const simdjson::dom::object members = element;
            Json::Object object;
            object.reserve(members.size());
            // Duplicate keys are kept: {"a":1,"a":2} becomes two members, and a lookup finds the
            // first.
            for (const auto [key, value] : members) {
                object.emplace_back(std::string(key), from(value));
            }
            return object;
        }
        case element_type::INT64:
            return element.get_int64().value_unsafe();
        // simdjson reports this type only for integers above the int64 range, such as
        // 9223372036854775808.
        case element_type::UINT64:
            return element.get_uint64().value_unsafe();
        case element_type::DOUBLE:
            return element.get_double().value_unsafe();
        case element_type::STRING:
            return std::string(element.get_string().value_unsafe());
        case element_type::BOOL:
            return element.get_bool().value_unsafe();
        case element_type::NULL_VALUE:
            break;
    }
    return nullptr;
}

// Handed out by reference, so it has to outlast the lookups that return it.
const Json none;

}  // namespace

std::optional<Json> Json::parse(std::string_view text) {
    simdjson::dom::parser parser;
    if (parser.allocate(std::max<size_t>(text.size(), 64), DeepestNesting)) return std::nullopt;
    simdjson::dom::element root;
    // By default simdjson copies the text into a padded buffer, so the view needs no spare bytes
    // after its end. Empty or malformed text gives no value.
    if (parser.parse(text.data(), text.size()).get(root)) return std::nullopt;
    return from(root);
}

bool Json::boolean() const {
    const bool* value = std::get_if<bool>(&_value);
    return value && *value;
}

double Json::number() const {
    switch (kind()) {
        case Kind::Int:
            // Integers beyond 2^53 may be rounded: 9007199254740993 becomes 9007199254740992.
            return static_cast<double>(std::get<int64_t>(_value));
        case Kind::UInt:
            return static_cast<double>(std::get<uint64_t>(_value));
        case Kind::Real:
            return std::get<double>(_value);
        default:
            return 0;
    }
}

const std::string& Json::text() const {
    static const std::string empty;
    const auto* value = std::get_if<std::string>(&_value);
    return value ? *value : empty;
}

const Json::Array& Json::array() const {
    static const Array empty;
    const auto* value = std::get_if<Array>(&_value);
    return value ? *value : empty;
}

const Json::Object& Json::object() const {
    static const Object empty;
    const auto* value = std::get_if<Object>(&_value);
    return value ? *value : empty;
}

const Json& Json::operator[](std::string_view member) const {
    for (const auto& [key, value] : object()) {
        if (key == member) return value;
    }
    return none;
}

const Json& Json::operator[](size_t index) const {
    const Array& items = array();
    return index < items.size() ? items[index] : none;
}

void Json::set(std::string_view member, Json value) {
    // A value of another kind is discarded here and becomes an object with this one member.
    if (!isObject()) _value = Object();
    auto& members = std::get<Object>(_value);
    for (auto& [key, present] : members) {
        if (key == member) {
            // A replaced member keeps its position; among duplicates only the first changes.
            present = std::move(value);
            return;
        }
    }
    members.emplace_back(std::string(member), std::move(value));
}

void appendJsonText(std::string& out, std::string_view text) {
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\b':
                out += "\\b";
                break;
            case '\f':
                out += "\\f";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    constexpr char hex[] = "0123456789abcdef";
                    out += "\\u00";
                    out += hex[c >> 4];
                    out += hex[c & 15];
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

// Appends to `out` without clearing it, so nested values build up one string.
void Json::write(std::string& out) const {
    switch (kind()) {
        case Kind::Null:
            out += "null";
            break;
        case Kind::Bool:
            out += boolean() ? "true" : "false";
            break;
        case Kind::Int:
            appendNumber(out, std::get<int64_t>(_value));
            break;
        case Kind::UInt:
            appendNumber(out, std::get<uint64_t>(_value));
            break;
        case Kind::Real:
            // JSON has no NaN or infinity; written as null, they read back as 0 through number().
            if (std::isfinite(number())) {
                appendNumber(out, number());
            } else {
                out += "null";
            }
            break;
        case Kind::Text:
            appendJsonText(out, text());
            break;
        case Kind::Array: {
            out += '[';
            const char* comma = "";
            for (const Json& item : array()) {
                // The first exchange returns the empty string and leaves a comma for later items:
                // [1,2] appends "1", then ",2".
                out += std::exchange(comma, ",");
                item.write(out);
            }
            out += ']';
            break;
        }
        case Kind::Object: {
            out += '{';
            const char* comma = "";
            for (const auto& [key, value] : object()) {
                out += std::exchange(comma, ",");
                appendJsonText(out, key);
                out += ':';
                value.write(out);
            }
            out += '}';
        }
    }
}

std::string Json::write() const {
    std::string out;
    write(out);
    return out;
}
