#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <optional>

#include "runtime/system/Files.h"

namespace {

namespace fs = std::filesystem;

// From the lowest floor up. A room may include those of its own line and of the lines before it.
const std::vector<std::vector<std::string>> Floors{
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

// Returns the floor of a path below src/, or nothing if its room is on no floor.
std::optional<size_t> floorOf(const fs::path& file) {
    const auto lists = [&](const fs::path& room) {
        const auto floor = std::ranges::find_if(
            Floors, [&](const auto& rooms) { return std::ranges::count(rooms, room.string()) > 0; });
        return floor == Floors.end() ? std::nullopt : std::optional<size_t>(floor - Floors.begin());
    };
    const fs::path room = *file.begin();
    const auto inner = lists(room / *std::next(file.begin()));
    return inner ? inner : lists(room);
}

// Returns what is wrong when `file` includes `header`, or an empty text. Both are paths below src/.
std::string fault(const fs::path& file, const fs::path& header) {
    const auto from = floorOf(file), to = floorOf(header);
    if (!from) return "lies on no floor";
    if (!to) return "includes " + header.string() + ", which is not the client's";
    return *to > *from ? "includes " + header.string() + " from a higher floor" : "";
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

TEST(Floors, NoTwoFilesBearOneName) {
    std::map<fs::path, fs::path> seen;
    for (const fs::path& file : sourcesIn(Sources)) {
        const auto [first, isNew] = seen.emplace(file.filename(), file);
        EXPECT_TRUE(isNew) << file << " and " << first->second;
    }
}

}  // namespace
