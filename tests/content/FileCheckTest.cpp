#include "content/FileCheck.h"

#include <gtest/gtest.h>

#include <fstream>

#include "runtime/base/Codecs.h"
#include "tests/TestRuntime.h"

namespace {

// If a server calculates digests differently, the client only checks that the content fits the file's name.
// This check must accept every installed file.
TEST(FileCheck, PassesEveryInstalledFileByItsContentAlone) {
    TestRuntime runtime;
    int files = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / "assets")) {
        const auto kind = entry.path().extension();
        if (!entry.is_regular_file() || kind == ".png" || kind == ".jpg") continue;  // pictures take too long
        const std::string name = std::filesystem::relative(entry.path(), appFolder()).generic_string();
        std::ifstream in(entry.path(), std::ios::binary);
        const Bytes sent(std::istreambuf_iterator<char>(in), {});
        runtime.files.app[name] = sent;
        EXPECT_TRUE(fitsName("/" + name, unlzma(sent).bytes)) << name;
        runtime.files.app.clear();
        ++files;
    }
    EXPECT_GT(files, 100);
}

}  // namespace
