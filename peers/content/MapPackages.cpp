/*
 * Presents the scene models and textures of the assets folder as one package per map, although no
 * such package exists on disk. mapPackageIndex() indexes both folders separately, parses the
 * results and merges them under the map's name with new paths. packagedAsset() reverses the new
 * path when a file is requested, so the two must change together.
 */
#include "peers/content/MapPackages.h"

#include <map>

#include "runtime/base/Json.h"

ContentIndex mapPackageIndex(const std::filesystem::path& assets, const std::string& root) {
    std::map<std::string, Json::Array> packages;
    // A double holds microseconds since 1970 exactly up to 2^53, which lasts beyond the year 2200.
    double version = 0;
    uint64_t count = 0, size = 0;
    for (const std::string kind : {"model/scene", "texture/scene"}) {
        const ContentIndex index = packageIndex(assets / kind, "");
        const Json totals = Json::parse(index.version).value(), maps = Json::parse(index.list).value();
        version = std::max(version, totals["version"].number());
        for (const auto& [map, files] : maps.object()) {
            for (const Json& listed : files.array()) {
                Json::Array file = listed.array();
                // For map "m1", "m1/a.bin" becomes "m1/model/scene/m1/a.bin"; packagedAsset()
                // drops the first "m1/" again.
                file[1] = map + "/" + kind + "/" + file[1].text();
                ++count;
                size += static_cast<uint64_t>(file[2].number());
                packages[map].push_back(std::move(file));
            }
        }
    }
    Json list = Json::Object();
    for (auto& [map, files] : packages) list.set(map, std::move(files));
    return {Json(Json::Object{{"version", version},
                              {"url_root", root},
                              {"package_count", uint64_t{packages.size()}},
                              {"file_count", count},
                              {"file_size", size}})
                .write(),
            list.write()};
}

std::string packagedAsset(const std::string& file) { return "assets/" + file.substr(file.find('/') + 1); }
