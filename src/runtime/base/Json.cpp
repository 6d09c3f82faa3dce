/*
 * Converts JSON text to a tree of Json values and back. parse() lets a reader build its own
 * document and then copies that recursively through from(); write() walks the tree and appends to
 * a single string. The accessors in between don't fail on a wrong kind or a missing entry: they
 * return a neutral value or the shared `none`, so callers can chain lookups without checking each
 * step.
 */
#include "runtime/base/Json.h"

#include <cmath>

#include "runtime/base/JsonView.h"
#include "runtime/base/Numbers.h"

namespace {

Json from(JsonView value) {
    switch (value.kind()) {
        case JsonView::Kind::Null:
            return nullptr;
        case JsonView::Kind::True:
            return true;
        case JsonView::Kind::False:
            return false;
        case JsonView::Kind::Int:
            return value.integer();
        case JsonView::Kind::UInt:
            return value.unsignedInteger();
        case JsonView::Kind::Real:
            return value.real();
        case JsonView::Kind::Text:
            return value.text();
        case JsonView::Kind::Array: {
            Json::Array items;
            items.reserve(value.size());
            for (JsonView item = value.first(); !item.over(); item = item.next()) items.push_back(from(item));
            return items;
        }
        case JsonView::Kind::Object: {
            Json::Object members;
            members.reserve(value.size());
            // Keys and values alternate in one sequence of siblings, hence the double step: for
            // {"a":1,"b":2} the loop stops at "a" and "b". Duplicate keys are all kept, in their
            // order in the text.
            for (JsonView key = value.first(); !key.over(); key = key.next().next()) {
                members.emplace_back(key.text(), from(key.next()));
            }
            return members;
        }
    }
    return nullptr;
}

// Returns a reference, so the fallback has to outlive the call: it is one static, empty T, shared
// by all values of another kind.
template <class T, class Value>
const T& orDefault(const Value& value) {
    static const T neutral{};
    const T* present = std::get_if<T>(&value);
    return present ? *present : neutral;
}

const Json none;

}  // namespace

// An empty optional means that the text couldn't be read, while the text `null` gives a Json that
// holds null. The reader is reused by later calls on the same thread, so the result is converted
// here and no view of it leaves the function.
std::optional<Json> Json::parse(std::string_view text) {
    static thread_local JsonReader reader;
    const auto root = reader.read(text);
    if (!root) return std::nullopt;
    return from(*root);
}

bool Json::boolean() const { return orDefault<bool>(_value); }
const std::string& Json::text() const { return orDefault<std::string>(_value); }
const Json::Array& Json::array() const { return orDefault<Array>(_value); }
const Json::Object& Json::object() const { return orDefault<Object>(_value); }

// Unlike number(), which gives 0 for anything but a number, this also reads text and gives NaN for
// the other kinds. The `::` is needed because this member hides the free function of the same
// name.
double Json::toNumber() const {
    if (isNumber()) return number();
    return isText() ? ::toNumber(text()) : std::nan("");
}

// Integers beyond 2^53 may be rounded: 9007199254740993 becomes 9007199254740992.
double Json::number() const {
    switch (kind()) {
        case Kind::Int:
            return static_cast<double>(std::get<int64_t>(_value));
        case Kind::UInt:
            return static_cast<double>(std::get<uint64_t>(_value));
        case Kind::Real:
            return std::get<double>(_value);
        default:
            return 0;
    }
}

// A linear search, so the first of several equal keys wins. On a value that isn't an object,
// object() is empty and the result is `none`.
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

// A value of another kind is replaced by an empty object first, which drops its content. An
// existing member keeps its position, and so its place in the written text.
void Json::set(std::string_view member, Json value) {
    if (!isObject()) _value = Object();
    auto& members = std::get<Object>(_value);
    for (auto& [key, present] : members) {
        if (key == member) {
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

void Json::write(std::string& out) const {
    switch (kind()) {
        case Kind::Null:
            out += "null";
            break;
        case Kind::Bool:
            out += boolean() ? "true" : "false";
            break;
        case Kind::Int:
            // Integers are read straight from the variant and not through number(), so all 64 bits
            // survive.
            appendNumber(out, std::get<int64_t>(_value));
            break;
        case Kind::UInt:
            appendNumber(out, std::get<uint64_t>(_value));
            break;
        case Kind::Real:
            // JSON has no notation for NaN or infinity, so these become null and don't survive a
            // round trip.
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
                // The exchange yields an empty string for the first item and a comma from then on,
                // so [1,2] is built from `1` and `,2`.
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
