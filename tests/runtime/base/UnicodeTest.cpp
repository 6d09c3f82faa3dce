#include "runtime/base/Unicode.h"

#include <gtest/gtest.h>

TEST(Unicode, ReadsSoundTextAndMarksDamagedBytes) {
    const std::pair<std::string, std::u32string> cases[]{
        {"a·€😀", U"a·€😀"},
        {"\xE2\x82", U"\uFFFD\uFFFD"},                        // cut off
        {"\xC0\xAF", U"\uFFFD\uFFFD"},                        // longer than it needs to be
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},              // half a character of UTF-16
        {"\xF4\x90\x80\x80x", U"\uFFFD\uFFFD\uFFFD\uFFFDx"},  // beyond the last one
    };
    for (const auto& [bytes, text] : cases) EXPECT_EQ(fromUtf8(bytes), text) << bytes;
    EXPECT_EQ(toUtf8(toUtf16("a·€😀")), "a·€😀");
    EXPECT_EQ(toUtf16("😀").size(), 2u);
}
