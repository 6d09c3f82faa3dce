/*
 * Stores downloaded files in the cache folder and finds them again through an index keyed by web
 * address. The stored index is read first by loadByJSON; after that, adding or removing an entry
 * ends in save, which writes the whole index again. Entries leave the list only through remove, so
 * that the files, `count` and `memTotal` stay in step with it.
 */
#include "shell/NetCacheFileList.h"

#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"

namespace {

// In milliseconds: 3 days of 86,400,000 each.
constexpr int64_t Lifetime = 259'200'000;

Json toJson(const NetCacheFileList& index) {
    Json::Array list;
    for (const NetCacheFile& file : index.list) {
        list.push_back(Json::Object{{"filename", file.filename},
                                    {"url", file.url},
                                    {"endTime", file.endTime},
                                    {"size", file.size},
                                    {"hit", file.hit}});
    }
    return Json::Object{{"count", index.count}, {"memTotal", index.memTotal}, {"list", std::move(list)}};
}

}  // namespace

void NetCacheFileList::addFile(const std::string& url, Span bytes, bool fbicon) {
    if (!assetFiles().isAirSupported() || bytes.empty()) return;
    const int64_t now = rt().clock.wallMs();
    const auto name = [&](int64_t time) { return (fbicon ? "fbicon" : "") + std::to_string(time) + ".dat"; };
    // The name comes from the clock, so a second file within the same millisecond takes the next
    // free number instead of overwriting the first.
    int64_t time = now;
    while (assetFiles().isCacheFileExist(name(time))) ++time;
    if (!assetFiles().syncSaveFile(name(time), bytes)) return;
    list.push_back({name(time), url, std::to_string(now + Lifetime), static_cast<int32_t>(bytes.size()), 1});
    ++count;
    memTotal += static_cast<uint32_t>(bytes.size());
    save();
}

// Invalidates `file` and later iterators, and leaves saving to the caller, so that several
// removals need only one write.
void NetCacheFileList::remove(std::vector<NetCacheFile>::iterator file) {
    assetFiles().syncDeleteFile(file->filename);
    --count;
    memTotal -= static_cast<uint32_t>(file->size);
    list.erase(file);
}

void NetCacheFileList::deleteFile(const std::string& url) {
    const auto file = std::find_if(list.begin(), list.end(), [&](const auto& f) { return f.url == url; });
    if (file == list.end()) return;
    remove(file);
    save();
}

std::string NetCacheFileList::getCacheFile(const std::string& url) {
    const auto file = std::find_if(list.begin(), list.end(), [&](const auto& f) { return f.url == url; });
    if (file == list.end()) return "";
    if (!assetFiles().isCacheFileExist(file->filename)) {
        // The system may have deleted the file to free space. If its entry stayed, it would hide the entry of
        // the next download.
        remove(file);
        save();
        return "";
    }
    // This doesn't save; the new value is written with the next change of the index.
    ++file->hit;
    return file->filename;
}

// Expects an empty index, since entries and `memTotal` are added to what is there. The stored
// "hit" is not read, so it starts again at 0.
void NetCacheFileList::loadByJSON(const Json& stored) {
    if (!assetFiles().isAirSupported()) return;
    for (const Json& file : stored["list"].array()) {
        list.push_back({file["filename"].text(), file["url"].text(), file["endTime"].text(),
                        static_cast<int32_t>(file["size"].number())});
    }
    // Must be set before expired entries are removed below, because remove counts it down.
    count = static_cast<uint32_t>(list.size());
    for (const NetCacheFile& file : list) memTotal += static_cast<uint32_t>(file.size);

    const auto now = static_cast<double>(rt().clock.wallMs());
    const size_t before = list.size();
    for (size_t i = 0; i < list.size();) {
        if (toNumber(list[i].endTime) < now) {
            // The next entry moves into place `i`, so the index advances only when nothing was
            // removed.
            remove(list.begin() + static_cast<ptrdiff_t>(i));
        } else {
            ++i;
        }
    }
    if (list.size() < before) save();
}

void NetCacheFileList::clearHit() {
    for (NetCacheFile& file : list) file.hit = 0;
}

std::string NetCacheFileList::loadString(const std::string& key) { return assetFiles().syncLoadString(key); }

void NetCacheFileList::save() {
    std::string text = toJson(*this).write();
    // addFile appends, so the front entry is the oldest. The text is built again after each
    // removal to measure its new length.
    while (text.size() > MaxStringBytes && !list.empty()) {
        remove(list.begin());
        text = toJson(*this).write();
    }
    assetFiles().syncSaveString(AssetFile::NET_CACHE_FILE, text);
}
