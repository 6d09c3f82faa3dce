#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/render/Space.h"
#include "runtime/base/Ref.h"

class Effect;
class TextureResource;

// A property name that is compared as fast as a number. Creating one searches a table, so code that sets a
// property in each frame should store the Name.
class Name {
public:
    Name(std::string_view text);
    Name(const char* text) : Name(std::string_view(text)) {}
    Name(const std::string& text) : Name(std::string_view(text)) {}
    const std::string& text() const;
    friend bool operator==(Name, Name) = default;

private:
    uint16_t _id;
};

// The value of a property. Colours may also be numbers, 0xRRGGBBAA.
class Value {
public:
    using Any = std::variant<std::monostate, double, bool, vec4, mat4, Ref<TextureResource>, Ref<Effect>>;

    Value() = default;
    template <class T>
        requires(std::is_arithmetic_v<T> || std::is_enum_v<T>)
    Value(T value) : _any(static_cast<std::conditional_t<std::is_same_v<T, bool>, bool, double>>(value)) {}
    Value(const vec2& v) : _any(vec4(v, 0, 0)) {}
    Value(const vec3& v) : _any(vec4(v, 0)) {}
    Value(const vec4& v) : _any(v) {}
    Value(const mat4& m) : _any(m) {}
    Value(Ref<TextureResource> texture) {
        if (texture) _any = std::move(texture);
    }
    Value(Ref<Effect> effect) {
        if (effect) _any = std::move(effect);
    }

    explicit operator bool() const { return _any.index() != 0; }
    template <class T>
    const T* get() const {
        return std::get_if<T>(&_any);
    }
    double number(double otherwise = 0) const;  // `true` counts as 1
    // Writes the value as a shader reads it, as up to 16 floats.
    void write(float* floats, int count) const;
    friend bool operator==(const Value&, const Value&) = default;

private:
    Any _any;
};

// Named values of a material, a mesh or a scene. There is no change notification: drawing code compares
// revisions, so several writes in a row count as one change.
class PropertySet {
public:
    PropertySet() = default;
    PropertySet(const PropertySet& other) { *this = other; }
    PropertySet& operator=(const PropertySet& other);
    PropertySet(std::initializer_list<std::pair<Name, Value>> values) { setProperties(values); }

    PropertySet& setProperty(Name name, Value value);  // an empty value removes the property
    PropertySet& setProperties(std::initializer_list<std::pair<Name, Value>> values);
    PropertySet& setProperties(const PropertySet& others) {
        for (const Entry& entry : others._entries) setProperty(entry.name, entry.value);
        return *this;
    }
    void removeProperty(Name name) { setProperty(name, {}); }
    const Value& getProperty(Name name) const;  // an empty value if there is none
    bool propertyExists(Name name) const { return bool(getProperty(name)); }
    std::vector<Value> values() const;
    uint64_t revision() const { return _revision; }  // grows with each change; all sets share one counter

private:
    struct Entry {
        Name name;
        Value value;
    };
    std::vector<Entry> _entries;
    uint64_t _revision = 0;
};

// Combines the property sets of a mesh or a scene. The first set that has a property wins.
class BindingSet {
public:
    void add(const PropertySet& set);
    void add(const BindingSet& others);
    void remove(const PropertySet& set);
    const Value& getProperty(Name name) const;
    bool propertyExists(Name name) const { return bool(getProperty(name)); }
    uint64_t revision() const;  // grows with each change

private:
    std::vector<const PropertySet*> _sets;
    uint64_t _revision = 0;
};
