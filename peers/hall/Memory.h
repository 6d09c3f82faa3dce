#pragma once
#include <map>

#include "runtime/base/Json.h"
#include "shell/Record.h"

namespace hall {

// Convert any record to JSON, without fields that have their default values, and back. Unknown members are
// ignored.
Json toJson(const field::Type& type, const void* record);
void fromJson(const field::Type& type, const Json& json, void* record);

// Returns a copy that shares no list element with the original.
template <class T>
T copyOf(const T& record) {
    T copy;
    fromJson(T::describe(), toJson(T::describe(), &record), &copy);
    return copy;
}

// Data that outlasts a restart of the hall: one record of each requested type, and numbers by name.
class Memory {
public:
    template <class T>
    T& savedRecord() {
        return *static_cast<T*>(record(T::describe(), []() -> Ref<void> { return make<T>(); }));
    }
    int64_t& savedNumber(const std::string& name) { return _counts[name]; }  // initially 0

    Json saved() const;
    void restore(const Json& saved);

private:
    void* record(const field::Type& type, Ref<void> (*fresh)());

    std::map<std::string_view, std::pair<const field::Type*, Ref<void>>> _records;
    std::map<std::string, Json, std::less<>> _unread;  // restored, but not requested yet
    std::map<std::string, int64_t> _counts;
};

}  // namespace hall
