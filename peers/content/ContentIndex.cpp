/*
 * Walks a folder, computes the MD5 digest of its files and turns the result into two JSON texts, a
 * short version record and the file list. Both index functions start with scan(), whose newest
 * modification time becomes the version number. One then writes a flat list, the other groups the
 * files by their first folder. Nothing is kept between calls, so a call reads the whole folder
 * again.
 */
#include "peers/content/ContentIndex.h"

#include <glib.h>

#include <chrono>
#include <fstream>
#include <map>

#include "runtime/base/Json.h"

namespace fs = std::filesystem;

namespace {

struct Folder {
    struct File {
        std::string md5;
        uint64_t size;
    };
    // Keyed by the path relative to the scanned folder, with forward slashes. The sorted keys give
    // the lists a stable order.
    std::map<std::string, File> files;
    // Time of the last change, in microseconds. Folders count too, so that a removed file is noticed.
    int64_t newest = 0;
};

std::string md5(const fs::path& file) {
    // Reads the whole file at once, which is fastest: a client may have to wait until all files are read.
    std::string bytes(fs::file_size(file), '\0');
    std::ifstream(file, std::ios::binary).read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    const std::unique_ptr<char, void (*)(void*)> digest(
        g_compute_checksum_for_string(G_CHECKSUM_MD5, bytes.data(), static_cast<gssize>(bytes.size())),
        g_free);
    return digest.get();
}

Folder scan(const fs::path& folder) {
    Folder found;
    // A missing folder counts as empty with version 0, while the iterator below would throw.
    if (!fs::exists(folder)) return found;
    const auto note = [&](const fs::path& path) {
        const auto time = std::chrono::file_clock::to_sys(fs::last_write_time(path)).time_since_epoch();
        found.newest =
            std::max(found.newest, std::chrono::duration_cast<std::chrono::microseconds>(time).count());
    };
    note(folder);
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        note(entry.path());
        if (entry.is_regular_file())
            found.files[fs::relative(entry.path(), folder).generic_string()] = {md5(entry.path()),
                                                                                entry.file_size()};
    }
    return found;
}

}  // namespace

ContentIndex contentIndex(const fs::path& assets, const std::string& root, const Renewed& renewed) {
    Folder folder = scan(assets);
    Json::Array files;
    bool newer = false;
    for (auto& [name, file] : folder.files) {
        if (renewed && renewed(name)) {
            // Another text of the same length, such as "ba10" for "01ab", makes the digest differ
            // from the one a client has stored.
            std::ranges::reverse(file.md5);
            newer = true;
        }
        files.push_back(Json::Array{file.md5, name});
    }
    // Adds 1 at most, however many files were renewed, so 1000 becomes 1001.
    folder.newest += newer;
    return {
        Json(Json::Object{{"ver", folder.newest}, {"count", uint64_t{files.size()}}}).write(),
        Json(Json::Object{
                 {"version", std::to_string(folder.newest)}, {"root", root}, {"resource", std::move(files)}})
            .write()};
}

ContentIndex packageIndex(const fs::path& packages, const std::string& root) {
    const Folder folder = scan(packages);
    Json list = Json::Object();
    std::map<std::string, Json::Array> files;
    uint64_t size = 0;
    for (const auto& [name, file] : folder.files) {
        // "a/b/c.png" goes to package "a". A file without a slash forms a package under its own
        // name, since substr then takes all of it.
        files[name.substr(0, name.find('/'))].push_back(
            Json::Array{file.md5, name, file.size, folder.newest});
        size += file.size;
    }
    // Moving the entries out leaves the keys in place, so files.size() below still counts the
    // packages.
    for (auto& [package, entries] : files) list.set(package, std::move(entries));
    return {Json(Json::Object{{"version", folder.newest},
                              {"url_root", root},
                              {"package_count", uint64_t{files.size()}},
                              {"file_count", uint64_t{folder.files.size()}},
                              {"file_size", size}})
                .write(),
            list.write()};
}
