/*
 * Keeps records and counters by name and converts them to and from JSON with the help of field
 * descriptions. Restored records stay as JSON until their type is first requested, when record()
 * builds the object and fills it. saved() combines both forms, so it can be called at any time.
 */
#include "peers/hall/Memory.h"

#include "runtime/base/Error.h"
#include "shell/SetField.h"

namespace hall {

namespace {

using field::Kind;

// Null tells toJson() to leave the member out, as for 0 or an empty text.
template <class T>
Json unlessNeutral(const void* place) {
    const T& value = *static_cast<const T*>(place);
    return value == T() ? Json() : Json(value);
}

// The casts require that small integers are held as uint32_t and both floating-point kinds as
// double. A u64 is written as text, since a double is exact only up to 2^53.
Json written(const field::Field& member, const void* place) {
    switch (member.kind) {
        case Kind::u8:
        case Kind::u16:
        case Kind::u32:
            return unlessNeutral<uint32_t>(place);
        case Kind::i32:
            return unlessNeutral<int32_t>(place);
        case Kind::u64:
            return static_cast<const Amount*>(place)->text();
        case Kind::f32:
        case Kind::real:
            return unlessNeutral<double>(place);
        case Kind::text:
            return unlessNeutral<std::string>(place);
        default: {
            Json::Array elements;
            for (size_t i = 0; i < member.access->size(place); ++i)
                elements.push_back(toJson(member.element(), member.access->at(const_cast<void*>(place), i)));
            // Only an empty list is left out. An element with nothing but default values stays as
            // an empty object, so the length and positions survive.
            return elements.empty() ? Json() : Json(std::move(elements));
        }
    }
}

void read(const field::Field& member, const Json& json, void* place) {
    if (json.isText()) return field::set(member, place, json.text());
    if (!member.access) return field::set(member, place, json.number());
    member.access->resize(place, json.array().size());
    for (size_t i = 0; i < json.array().size(); ++i)
        fromJson(member.element(), json[i], member.access->at(place, i));
}

}  // namespace

Json toJson(const field::Type& type, const void* record) {
    Json::Object members;
    for (const field::Field& member : type.fields) {
        Json value = written(member, field::at(member, record));
        if (!value.isNull()) members.emplace_back(member.name, std::move(value));
    }
    return members;
}

// Members missing in the JSON keep their value, so the target should be a fresh record.
void fromJson(const field::Type& type, const Json& json, void* record) {
    for (const auto& [name, value] : json.object()) {
        if (const field::Field* member = type.find(name)) read(*member, value, field::at(*member, record));
    }
}

void* Memory::record(const field::Type& type, Ref<void> (*fresh)()) {
    auto& [known, record] = _records[type.name];
    // Records are saved under the type's name, so two types sharing one would overwrite each
    // other.
    if (known && known != &type) throw Error("[Hall] two records are called " + std::string(type.name));
    if (!record) {
        known = &type;
        record = fresh();
        if (const auto unread = _unread.find(type.name); unread != _unread.end()) {
            fromJson(type, unread->second, record.get());
            // From now on the object holds the data; keeping the JSON too would make saved() write
            // the name twice.
            _unread.erase(unread);
        }
    }
    return record.get();
}

Json Memory::saved() const {
    // Records that nobody has requested are passed on unchanged, so their data isn't lost at the
    // next save.
    Json::Object records(_unread.begin(), _unread.end()), counts;
    for (const auto& [name, record] : _records)
        records.emplace_back(name, toJson(*record.first, record.second.get()));
    for (const auto& [name, count] : _counts) {
        if (count) counts.emplace_back(name, count);
    }
    return Json::Object{{"records", std::move(records)}, {"counts", std::move(counts)}};
}

// Destroys the current records and counters, so references from savedRecord() and savedNumber()
// must not be used afterwards.
void Memory::restore(const Json& saved) {
    _records.clear();
    _unread = {saved["records"].object().begin(), saved["records"].object().end()};
    _counts.clear();
    for (const auto& [name, count] : saved["counts"].object())
        _counts[name] = static_cast<int64_t>(count.number());
}

}  // namespace hall
