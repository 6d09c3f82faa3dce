#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <optional>

#include "runtime/system/Files.h"

namespace {

namespace fs = std::filesystem;

// The folders of src/ from the lowest layer to the highest. A file may include headers from the folders of
// its own line and of the lines before it.
const std::vector<std::vector<std::string>> Layers{
    {"runtime"},
    {"shell"},
    {"engine", "net", "data", "field"},
    {"ui", "content"},
    {"sound"},
    {"world"},
    {"game/requests"},
    {"platform"},
    {"analytics"},
    {"social"},
    {"lobby"},
    {"game"},
    {"screens", "battle"},
    {"app"},
};

// Returns the layer of a path below src/, or nothing if its folder belongs to none.
std::optional<size_t> layerOf(const fs::path& file) {
    const auto lists = [&](const fs::path& folder) {
        const auto layer = std::ranges::find_if(
            Layers, [&](const auto& folders) { return std::ranges::count(folders, folder.string()) > 0; });
        return layer == Layers.end() ? std::nullopt : std::optional<size_t>(layer - Layers.begin());
    };
    const fs::path folder = *file.begin();
    const auto inner = lists(folder / *std::next(file.begin()));
    return inner ? inner : lists(folder);
}

// Returns what is wrong when `file` includes `header`, or an empty text. Both are paths below src/.
std::string fault(const fs::path& file, const fs::path& header) {
    const auto from = layerOf(file), to = layerOf(header);
    if (!from) return "belongs to no layer";
    if (!to) return "includes " + header.string() + ", which does not belong to the client";
    return *to > *from ? "includes " + header.string() + " from a higher layer" : "";
}

std::vector<fs::path> sourcesIn(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path& path = entry.path();
        if (path.extension() == ".h" || path.extension() == ".cpp")
            files.push_back(fs::relative(path, folder));
    }
    return files;
}

const fs::path Sources = fs::canonical(appFolder() / "../../../src");

TEST(Layers, NoFileIncludesAHigherOne) {
    EXPECT_NE(fault("game/garage/TankManager.cpp", "screens/kit/PopUI.h"), "");
    EXPECT_NE(fault("game/requests/Request.cpp", "game/garage/TankManager.h"), "");
    const auto files = sourcesIn(Sources);
    ASSERT_FALSE(files.empty());
    for (const fs::path& file : files) {
        std::ifstream in(Sources / file);
        for (std::string line; std::getline(in, line);) {
            if (!line.starts_with("#include \"")) continue;
            const size_t begin = line.find('"') + 1;
            EXPECT_EQ(fault(file, line.substr(begin, line.find('"', begin) - begin)), "")
                << "src/" << file.string();
        }
    }
}

TEST(Layers, NoTwoFilesHaveTheSameName) {
    std::map<fs::path, fs::path> seen;
    for (const fs::path& file : sourcesIn(Sources)) {
        const auto [first, isNew] = seen.emplace(file.filename(), file);
        EXPECT_TRUE(isNew) << file << " and " << first->second;
    }
}

}  // namespace
