/*
 * Reads the program's own sources, layouts and text files from the source tree and compares the
 * text keys in them. One test collects keys by regular expression and looks them up in English.
 * The other gathers the keys of each language folder and lists those that English has and another
 * language lacks.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <regex>
#include <set>

#include "content/LTOption.h"
#include "runtime/base/Json.h"
#include "tests/content/Installed.h"

namespace {

namespace fs = std::filesystem;

// Works only while the app folder lies exactly three levels below the folder that contains src and
// assets.
const fs::path Root = appFolder().parent_path().parent_path().parent_path();

std::string read(const fs::path& file) {
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

// Every text that is shown must exist in assets/texts/en/.
TEST(TextKeys, HaveAnEnglishText) {
    Installed runtime;
    LTOption::setLanguage();
    runtime.loop.runFor(1);

    // A lookup that returns the key itself counts as a missing text, so a text equal to its key
    // would fail too.
    const auto check = [](const fs::path& folder, const char* ending, const std::regex& key) {
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ending) continue;
            const std::string text = read(entry.path());
            for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
                EXPECT_NE(LTOption::getString((*found)[1]), (*found)[1]) << entry.path();
        }
    };
    // Finds literal keys alone; a key held in a variable or built at run time is not checked.
    check(Root / "src", ".cpp", std::regex(R"re(LTString\("(\w+)"\))re"));
    // Only values in capitals count as keys: "OK_2" is looked up, while "Hello" and "12" are taken
    // as plain text.
    check(Root / "assets/layouts", ".xml", std::regex(R"re(\b(?:text|ltSubText)="([A-Z][A-Z0-9_]+)")re"));
}

// Where a translation is missing, the build uses the English text. So only this test finds missing
// translations.
TEST(TextKeys, AreTranslatedIntoEveryLanguage) {
    std::map<std::string, std::set<std::string>> keys;  // the keys that each language has
    std::map<std::string, std::string> files;           // the file of each English key
    for (const auto& entry : fs::recursive_directory_iterator(Root / "assets/texts")) {
        if (entry.path().extension() != ".json") continue;
        const std::string language = entry.path().parent_path().filename();
        auto& translated = keys[language];
        const auto texts = Json::parse(read(entry.path()));
        ASSERT_TRUE(texts) << entry.path();
        for (const auto& [key, text] : texts->object()) {
            translated.insert(key);
            if (language == "en") files[key] = entry.path().filename();
        }
    }
    // With no English keys, the loop below would find nothing to report and the test would pass.
    ASSERT_FALSE(files.empty());

    std::string missing;
    // Goes through the English keys, so a key that exists only in another language is not
    // reported.
    for (const auto& [key, file] : files) {
        std::string languages;
        for (const auto& [language, translated] : keys) {
            if (!translated.contains(key)) languages += ' ' + language;
        }
        if (!languages.empty()) missing += "\n  " + key + " in" + languages + " (" + file + ")";
    }
    EXPECT_TRUE(missing.empty()) << "Translations are missing in assets/texts/, so the game shows English:"
                                 << missing;
}

}  // namespace
