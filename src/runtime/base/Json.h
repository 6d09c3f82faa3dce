#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/base/Bytes.h"

// A JSON value. Members keep the order of the document; whole numbers are exact.
class Json {
public:
    enum class Kind { Null, Bool, Int, UInt, Real, Text, Array, Object };
    using Array = std::vector<Json>;
    using Member = std::pair<std::string, Json>;
    using Object = std::vector<Member>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : _value(value) {}
    Json(int value) : _value(int64_t{value}) {}
    Json(uint32_t value) : _value(uint64_t{value}) {}
    Json(int64_t value) : _value(value) {}
    Json(uint64_t value) : _value(value) {}
    Json(double value) : _value(value) {}
    Json(const char* value) : _value(std::string(value)) {}
    Json(std::string_view value) : _value(std::string(value)) {}
    Json(std::string value) : _value(std::move(value)) {}
    Json(Array value) : _value(std::move(value)) {}
    Json(Object value) : _value(std::move(value)) {}

    static std::optional<Json> parse(std::string_view text);  // nullopt if invalid or nested deeper than 64

    Kind kind() const { return static_cast<Kind>(_value.index()); }
    bool isNull() const { return kind() == Kind::Null; }
    bool isNumber() const { return kind() == Kind::Int || kind() == Kind::UInt || kind() == Kind::Real; }
    bool isText() const { return kind() == Kind::Text; }
    bool isArray() const { return kind() == Kind::Array; }
    bool isObject() const { return kind() == Kind::Object; }

    // The functions below return the value if it is of their kind, else an empty value or 0.
    bool boolean() const;
    double number() const;
    double toNumber() const;  // also converts a text; NaN if there is no number
    const std::string& text() const;
    const Array& array() const;
    const Object& object() const;

    const Json& operator[](std::string_view member) const;  // a null value if there is none
    const Json& operator[](size_t index) const;             // a null value if there is none
    void set(std::string_view member, Json value);          // if this isn't an object, it becomes one

    std::string write() const;  // without whitespace
    void write(std::string& out) const;

private:
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, Array, Object> _value;
};

// Appends the text in double quotes and with escapes.
void appendJsonText(std::string& out, std::string_view text);
