#pragma once
#include <functional>
#include <optional>
#include <string>

#include "runtime/Bytes.h"

enum class Root {
    App,      // what the client was installed with; read only
    Storage,  // what must last
    Cache     // what can be fetched again
};

// Files by name below a root; one leading "/" is ignored, and a name that would leave the root is refused.
struct Files {
    virtual ~Files() = default;
    virtual std::optional<Bytes> read(Root root, const std::string& name) = 0;
    virtual bool write(Root root, const std::string& name,
                       Span bytes) = 0;  // whole, or the old content stays
    virtual bool exists(Root root, const std::string& name) = 0;
    virtual bool remove(Root root, const std::string& name) = 0;
    virtual bool removeTree(Root root, const std::string& folder) = 0;
};

// The name without its leading "/", or nothing when it is empty, absolute or would leave its root.
std::optional<std::string> safeName(std::string_view name);

// A text as one file: its length in bytes (16 bits, big-endian), then UTF-8. A text longer than 65,535 bytes
// is not written, and the old file stays.
std::optional<std::string> readString(Files& files, Root root, const std::string& name);
bool writeString(Files& files, Root root, const std::string& name, std::string_view text);

// Small settings of the device, by store and field; each store is one JSON file.
struct SharedStore {
    virtual ~SharedStore() = default;
    virtual std::optional<std::string> get(const std::string& store, const std::string& field) = 0;
    virtual bool set(const std::string& store, const std::string& field, const std::string& value) = 0;
};
