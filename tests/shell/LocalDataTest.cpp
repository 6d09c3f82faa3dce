/*
 * Checks that LocalData stores each text in a file named after its key, and that a save which
 * cannot be carried out leaves the earlier text readable.
 */
#include "shell/LocalData.h"

#include <gtest/gtest.h>

#include "tests/TestRuntime.h"

namespace {

TEST(LocalData, KeepsEachTextInAFileOfItsOwn) {
    TestRuntime runtime;
    LocalData::saveString("/RATE_INFO", "abc");
    // The slash before the key is dropped. The file starts with the length in two bytes, the high
    // byte first, so "abc" becomes 0, 3 and its letters.
    EXPECT_EQ(runtime.files.storage,
              (std::map<std::string, Bytes>{{"localdata/RATE_INFO", {0, 3, 'a', 'b', 'c'}}}));
    EXPECT_EQ(LocalData::loadString(LocalData::RATE_INFO), "abc");
    EXPECT_EQ(LocalData::loadString("MUSIC_MUTE"), "");
    EXPECT_EQ(LocalData::loadString(""), "");
}

TEST(LocalData, KeepsTheOldTextWhenTheNewOneCannotBeStored) {
    TestRuntime runtime;
    LocalData::saveString("key", "old");
    LocalData::saveString("key", "");
    // Two bytes of length reach up to 65535, so this text is one character too long.
    LocalData::saveString("key", std::string(65536, 'x'));
    runtime.files.full = true;
    LocalData::saveString("key", "new");
    EXPECT_EQ(LocalData::loadString("key"), "old");
}

}  // namespace
