/*
 * Keeps files below three root folders and builds two small formats on top: length-prefixed texts
 * and JSON settings. A name given to DiskFiles passes through path() and safeName() before it
 * reaches the disk. New content goes to a temporary file first and takes its final name by a
 * rename. DeviceSettings holds no fields in memory: get() and set() load the store from its files,
 * which also repairs them.
 */
#include "runtime/system/Files.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <libdeflate.h>
#include <signal.h>
#include <unistd.h>

#include <fstream>

#include "runtime/base/Error.h"
#include "runtime/base/Json.h"

namespace fs = std::filesystem;

fs::path appFolder() {
    // If the search throws, the static stays uninitialised, and the next call searches again.
    static const fs::path folder = [] {
        const std::unique_ptr<char, void (*)(void*)> program(SDL_GetBasePath(), SDL_free);
        // SDL's path ends in a separator, which the first parent_path() merely drops:
        // "/opt/game/bin/" is followed by "/opt/game/bin", "/opt/game" and "/opt". The loop ends
        // at "/", which has no relative part.
        for (fs::path up = program ? program.get() : "."; up.has_relative_path(); up = up.parent_path()) {
            if (fs::is_directory(up / "app/fonts")) return up / "app";
        }
        throw Error("[Files] there is no application folder \"app\" beside the program or above it");
    }();
    return folder;
}

std::optional<std::string> safeName(std::string_view name) {
    if (name.starts_with('/')) name.remove_prefix(1);
    // A second leading slash would make the rest absolute. A backslash separates folders on some
    // systems, and a zero byte would cut the name short in system calls.
    if (name.starts_with('/') || name.find('\\') != name.npos || name.find('\0') != name.npos) return {};
    std::string safe;
    while (!name.empty()) {
        // "/a//b/" becomes "a/b", while "a/../b" is refused although it would stay inside.
        const auto segment = name.substr(0, name.find('/'));
        name.remove_prefix(std::min(name.size(), segment.size() + 1));
        if (segment == "." || segment == "..") return {};
        if (segment.empty()) continue;
        if (!safe.empty()) safe += '/';
        safe += segment;
    }
    if (safe.empty()) return {};
    return safe;
}

// The name of a file that is being written consists of this prefix and the thread's id. The file lies
// directly in its root, where the next start finds and removes it if the program was killed.
static constexpr std::string_view Unfinished = ".writing-";

DiskFiles::DiskFiles(fs::path app, fs::path storage, fs::path cache)
    : _app(std::move(app)), _storage(std::move(storage)), _cache(std::move(cache)) {
    for (const fs::path& root : {_storage, _cache}) {
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(root, error)) {
            const std::string name = entry.path().filename();
            if (!name.starts_with(Unfinished)) continue;
            // Signal 0 sends nothing and only tests whether the id exists. Any failure except
            // ESRCH, such as a missing permission, counts as alive, so a file that another running
            // client is writing stays.
            const bool writerLives =
                kill(std::atoi(name.c_str() + Unfinished.size()), 0) == 0 || errno != ESRCH;
            if (!writerLives) fs::remove(entry.path(), error);
        }
    }
}

std::optional<fs::path> DiskFiles::path(Root root, const std::string& name) const {
    const auto safe = safeName(name);
    if (!safe) return {};
    // The name must be relative here, since operator/ drops the root when its right side is
    // absolute.
    return (root == Root::App ? _app : root == Root::Storage ? _storage : _cache) / *safe;
}

std::optional<Bytes> DiskFiles::read(Root root, const std::string& name) {
    const auto file = path(root, name);
    std::error_code error;
    if (!file || !fs::is_regular_file(*file, error)) return {};
    // Opened at the end, so that tellg() gives the size. If the file shrinks before it is read,
    // the short read fails and gives nullopt. An empty file gives empty bytes instead.
    std::ifstream in(*file, std::ios::binary | std::ios::ate);
    if (!in) return {};
    Bytes bytes(in.tellg());
    in.seekg(0).read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!in) return {};
    return bytes;
}

namespace {

bool writeAll(int file, Span bytes) {
    while (!bytes.empty()) {
        // A call may take only part of the bytes: if 4 of 10 are taken, the next one offers the
        // remaining 6. An interrupted call is repeated.
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes = bytes.subspan(written);
    }
    return true;
}

}  // namespace

bool DiskFiles::write(Root root, const std::string& name, Span bytes) {
    const auto target = path(root, name);
    if (!target || root == Root::App) return false;
    std::error_code error;
    // The error needs no check: without the folder, the rename below fails and the function
    // returns false.
    fs::create_directories(target->parent_path(), error);
    const fs::path fresh = *path(root, std::string(Unfinished) + std::to_string(gettid()));
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    // Synced before the rename: otherwise a power cut could leave an empty file under the final name.
    const bool written = writeAll(file, bytes) && fsync(file) == 0;
    // close() comes first in the condition so that it also runs after a failed write. The rename
    // replaces the old file in one step, so a reader finds either the old or the new content.
    if (close(file) == 0 && written) {
        fs::rename(fresh, *target, error);
        if (!error) return true;
    }
    fs::remove(fresh, error);
    return false;
}

bool DiskFiles::exists(Root root, const std::string& name) {
    std::error_code error;
    const auto file = path(root, name);
    return file && fs::is_regular_file(*file, error);
}

bool DiskFiles::remove(Root root, const std::string& name) {
    std::error_code error;
    const auto file = path(root, name);
    if (!file || root == Root::App) return false;
    if (fs::is_regular_file(*file, error)) fs::remove(*file, error);
    return !fs::is_regular_file(*file, error);
}

bool DiskFiles::removeTree(Root root, const std::string& folder) {
    std::error_code error;
    const auto tree = path(root, folder);
    // An empty name or "/" gives no path, so a whole root can't be deleted this way.
    if (!tree || root == Root::App) return false;
    fs::remove_all(*tree, error);
    return !fs::exists(*tree, error);
}

std::optional<std::string> readString(Files& files, Root root, const std::string& name) {
    const auto bytes = files.read(root, name);
    if (!bytes || bytes->size() < 2) return {};
    // The bytes 0x01 0x2C mean a length of 300. Bytes beyond that length are ignored.
    const size_t length = (*bytes)[0] << 8 | (*bytes)[1];
    if (bytes->size() - 2 < length) return {};
    return std::string(view(*bytes).substr(2, length));
}

bool writeString(Files& files, Root root, const std::string& name, std::string_view text) {
    if (text.size() > MaxStringBytes) return false;
    Bytes bytes{static_cast<uint8_t>(text.size() >> 8), static_cast<uint8_t>(text.size())};
    bytes.insert(bytes.end(), text.begin(), text.end());
    return files.write(root, name, bytes);
}

// --- Small settings ---

namespace {

constexpr const char* Checksum = "checksum";

std::string fileOf(const std::string& store) { return "shared/" + store + ".json"; }
std::string copyOf(const std::string& store) { return "shared/" + store + ".copy.json"; }

// Leaves out the checksum field itself, so the result is the same before and after save() adds it.
// It covers the text that write() produces, not the file's own bytes.
std::string checksumOf(const Json& fields) {
    Json::Object others = fields.object();
    std::erase_if(others, [](const Json::Member& member) { return member.first == Checksum; });
    const std::string text = Json(std::move(others)).write();
    return std::to_string(libdeflate_crc32(0, text.data(), text.size()));
}

// Returns nullopt if the file is damaged. One without a checksum is accepted, since older clients wrote none.
std::optional<Json> fieldsOf(const std::optional<Bytes>& file) {
    auto fields = file ? Json::parse(view(*file)) : std::nullopt;
    if (!fields || !fields->isObject()) return {};
    const Json& checksum = (*fields)[Checksum];
    if (checksum.isText() && checksum.text() != checksumOf(*fields)) return {};
    return fields;
}

}  // namespace

std::optional<Json> DeviceSettings::load(const std::string& store) {
    // A file that exists but can't be read at the moment is not replaced. Its copy is used instead.
    if (_files.exists(Root::Storage, fileOf(store)) && !_files.read(Root::Storage, fileOf(store)))
        return fieldsOf(_files.read(Root::Storage, copyOf(store)));
    const auto file = read(fileOf(store)), copy = read(copyOf(store));
    const auto& fields = file ? file : copy;
    // Repairs whichever file is missing, damaged or different. If the program stopped between the
    // two writes of save(), the main file is the newer one: it wins here and the copy catches up.
    if (fields && (!file || !copy || file->write() != copy->write())) save(store, *fields);
    return fields;
}

// Renames a damaged file instead of deleting it, since some of its data may still be recovered by hand.
std::optional<Json> DeviceSettings::read(const std::string& name) {
    const auto bytes = _files.read(Root::Storage, name);
    auto fields = fieldsOf(bytes);
    if (!bytes || fields) return fields;
    const auto aside = [&](int number) { return name + ".damaged-" + std::to_string(number); };
    int number = 1;
    while (_files.exists(Root::Storage, aside(number))) ++number;
    // The damaged file is removed only once its bytes are stored under the new name.
    if (_files.write(Root::Storage, aside(number), *bytes)) _files.remove(Root::Storage, name);
    return {};
}

bool DeviceSettings::save(const std::string& store, Json fields) {
    fields.set(Checksum, checksumOf(fields));
    const std::string text = fields.write();
    // Only the main file decides the result, because load() prefers it. A copy that could not be
    // written is made up for by the next load().
    const bool kept = _files.write(Root::Storage, fileOf(store), span(text));
    _files.write(Root::Storage, copyOf(store), span(text));
    return kept;
}

std::optional<std::string> DeviceSettings::get(const std::string& store, const std::string& field) {
    const Json fields = load(store).value_or(Json());
    if (!fields[field].isText()) return {};
    return fields[field].text();
}

bool DeviceSettings::set(const std::string& store, const std::string& field, const std::string& value) {
    Json fields = load(store).value_or(Json());
    // Overwriting a file that can't be read at the moment would lose its other fields.
    if (_files.exists(Root::Storage, fileOf(store)) && !_files.read(Root::Storage, fileOf(store)))
        return false;
    fields.set(field, value);
    return save(store, std::move(fields));
}
