#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "runtime/system/Files.h"

namespace {

namespace fs = std::filesystem;

const std::map<std::string, int> Floors{
    {"runtime", 0},  {"shell", 1},   {"engine", 2},    {"net", 2},     {"data", 2},   {"field", 2},
    {"ui", 3},       {"content", 3}, {"game", 4},      {"lobby", 4},   {"world", 4},  {"sound", 4},
    {"platform", 4}, {"social", 4},  {"analytics", 4}, {"screens", 5}, {"battle", 5}, {"app", 6},
};

// What is wrong when `file` includes `header`; empty when nothing is. Both are paths below src/.
std::string fault(const fs::path& file, const fs::path& header) {
    const auto from = Floors.find(*file.begin()), to = Floors.find(*header.begin());
    if (from == Floors.end()) return "lies on no floor";
    if (to == Floors.end()) return "includes " + header.string() + ", which is not the client's";
    return to->second > from->second ? "includes " + header.string() + " from a higher floor" : "";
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

TEST(Floors, NoIncludeRunsUpwards) {
    EXPECT_NE(fault("game/garage/TankManager.cpp", "screens/kit/PopUI.h"), "");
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

TEST(Floors, NoTwoFilesBearOneName) {
    std::map<fs::path, fs::path> seen;
    for (const fs::path& file : sourcesIn(Sources)) {
        const auto [first, isNew] = seen.emplace(file.filename(), file);
        EXPECT_TRUE(isNew) << file << " and " << first->second;
    }
}

}  // namespace
