#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "content/LTOption.h"
#include "tests/content/Installed.h"

namespace {

// Every text that is shown must exist in assets/texts/en/.
TEST(TextKeys, HaveAnEnglishText) {
    Installed runtime;
    LTOption::setLanguage();
    runtime.loop.runFor(1);

    const std::filesystem::path root = appFolder().parent_path().parent_path().parent_path();
    const auto check = [](const std::filesystem::path& folder, const char* ending, const std::regex& key) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ending) continue;
            std::ifstream in(entry.path());
            const std::string text(std::istreambuf_iterator<char>(in), {});
            for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
                EXPECT_NE(LTOption::getString((*found)[1]), (*found)[1]) << entry.path();
        }
    };
    check(root / "src", ".cpp", std::regex(R"re(LTString\("(\w+)"\))re"));
    check(root / "assets/layouts", ".xml", std::regex(R"re(\b(?:text|ltSubText)="([A-Z][A-Z0-9_]+)")re"));
}

}  // namespace
