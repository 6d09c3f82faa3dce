#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "runtime/base/Bytes.h"

class Json;

enum class Root {
    App,      // files that were installed with the client; read only
    Storage,  // data to keep
    Cache     // data that can be downloaded again
};

// Files by name below a root. One leading "/" is ignored, and a name that would leave the root is refused.
struct Files {
    virtual ~Files() = default;
    virtual bool available() const { return true; }  // false on a system where the client can't use files
    virtual std::optional<Bytes> read(Root root, const std::string& name) = 0;
    // Writes all or nothing: on failure the old content stays. Creates missing folders.
    virtual bool write(Root root, const std::string& name, Span bytes) = 0;
    virtual bool exists(Root root, const std::string& name) = 0;        // false for a folder
    virtual bool remove(Root root, const std::string& name) = 0;        // true if it doesn't exist afterwards
    virtual bool removeTree(Root root, const std::string& folder) = 0;  // true if it doesn't exist afterwards
};

// Returns the folder with the installed files: "app", beside the program or in a folder above it.
std::filesystem::path appFolder();

// Returns the name without its leading "/", or nullopt if it is empty or could lead out of its root.
std::optional<std::string> safeName(std::string_view name);

class DiskFiles : public Files {
public:
    DiskFiles(std::filesystem::path app, std::filesystem::path storage, std::filesystem::path cache);
    std::optional<Bytes> read(Root root, const std::string& name) override;
    bool write(Root root, const std::string& name, Span bytes) override;
    bool exists(Root root, const std::string& name) override;
    bool remove(Root root, const std::string& name) override;
    bool removeTree(Root root, const std::string& folder) override;

private:
    std::optional<std::filesystem::path> path(Root root, const std::string& name) const;
    std::filesystem::path _app, _storage, _cache;
};

// Read and write a text as one file: its length in bytes (16 bits, big-endian), then UTF-8. A text that is
// too long is not written, and the old file stays.
constexpr size_t MaxStringBytes = 65535;
std::optional<std::string> readString(Files& files, Root root, const std::string& name);
bool writeString(Files& files, Root root, const std::string& name, std::string_view text);

// Small settings of the device, by store and field. One of them gives access to the player's account, so each
// store is a JSON file with a checksum and a copy: a damaged file is renamed and restored from its copy.
class DeviceSettings {
public:
    explicit DeviceSettings(Files& files) : _files(files) {}
    std::optional<std::string> get(const std::string& store, const std::string& field);
    bool set(const std::string& store, const std::string& field, const std::string& value);

private:
    std::optional<Json> load(const std::string& store);
    std::optional<Json> read(const std::string& name);
    bool save(const std::string& store, Json fields);

    Files& _files;
};
