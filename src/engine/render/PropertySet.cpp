/*
 * Stores named values and lets drawing code detect changes. Names become small numbers through one
 * shared table, and sets search their entries by these numbers. Each change takes a new number
 * from one counter, so the largest revision in a group of sets reveals a change in any of them.
 */
#include "engine/render/PropertySet.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include <glm/gtc/type_ptr.hpp>

#include "runtime/gpu/GpuDevice.h"

namespace {

struct Names {
    // A deque doesn't move its strings when it grows, so the views that serve as keys in `ids`
    // stay valid.
    std::deque<std::string> texts;
    std::unordered_map<std::string_view, uint16_t> ids;
};
Names& names() {
    static Names all;
    return all;
}

uint64_t nextRevision() {
    static uint64_t last = 0;
    return ++last;
}

const Value none;

}  // namespace

Name::Name(std::string_view text) {
    auto& [texts, ids] = names();
    const auto known = ids.find(text);
    if (known != ids.end()) {
        _id = known->second;
        return;
    }
    _id = static_cast<uint16_t>(texts.size());
    ids.emplace(texts.emplace_back(text), _id);
}

const std::string& Name::text() const { return names().texts[_id]; }

double Value::number(double otherwise) const {
    if (const auto* number = get<double>()) return *number;
    if (const auto* on = get<bool>()) return *on ? 1 : 0;
    return otherwise;
}

// An empty value leaves the floats untouched, unless `count` is 1: then it writes 0.
void Value::write(float* floats, int count) const {
    if (const auto* matrix = get<mat4>()) {
        std::copy_n(glm::value_ptr(*matrix), count, floats);
    } else if (const auto* vector = get<vec4>()) {
        std::copy_n(glm::value_ptr(*vector), std::min(count, 4), floats);
    } else if (count == 1) {
        *floats = static_cast<float>(number());
    } else if (_any.index() != 0) {
        // For three floats the number is 0xRRGGBB, so 0x336699 becomes 0x33669900. Negative
        // numbers need the step through int64_t: a direct cast to an unsigned type would be
        // undefined.
        const auto packed = static_cast<uint32_t>(static_cast<int64_t>(number()));
        const vec4 color = gpuColor(count == 3 ? packed << 8 : packed);
        std::copy_n(glm::value_ptr(color), std::min(count, 4), floats);
    }
}

PropertySet& PropertySet::operator=(const PropertySet& other) {
    _entries = other._entries;
    // The other set's revision may be older than the one this set had, so copying it could hide
    // the change.
    _revision = nextRevision();
    return *this;
}

PropertySet& PropertySet::setProperty(Name name, Value value) {
    const auto entry =
        std::find_if(_entries.begin(), _entries.end(), [name](const Entry& e) { return e.name == name; });
    if (entry != _entries.end()) {
        if (entry->value == value) return *this;
        // An empty value stays here as an entry, so values() still returns it.
        entry->value = std::move(value);
    } else {
        if (!value) return *this;
        _entries.push_back({name, std::move(value)});
    }
    _revision = nextRevision();
    return *this;
}

PropertySet& PropertySet::setProperties(std::initializer_list<std::pair<Name, Value>> values) {
    for (const auto& [name, value] : values) setProperty(name, value);
    return *this;
}

const Value& PropertySet::getProperty(Name name) const {
    for (const Entry& entry : _entries) {
        if (entry.name == name) return entry.value;
    }
    return none;
}

std::vector<Value> PropertySet::values() const {
    std::vector<Value> all;
    for (const Entry& entry : _entries) all.push_back(entry.value);
    return all;
}

void BindingSet::add(const PropertySet& set) {
    // Only the address is kept, so the set must outlive this object or be removed first.
    _sets.push_back(&set);
    _revision = nextRevision();
}

void BindingSet::add(const BindingSet& others) {
    for (const PropertySet* set : others._sets) add(*set);
}

void BindingSet::remove(const PropertySet& set) {
    std::erase(_sets, &set);
    // Without a new number, revision() could stay the same or even fall.
    _revision = nextRevision();
}

const Value& BindingSet::getProperty(Name name) const {
    for (const PropertySet* set : _sets) {
        if (const Value& value = set->getProperty(name)) return value;
    }
    return none;
}

uint64_t BindingSet::revision() const {
    uint64_t newest = _revision;
    for (const PropertySet* set : _sets) newest = std::max(newest, set->revision());
    return newest;
}
