#include "runtime/base/Unicode.h"

#include <gtest/gtest.h>

TEST(Unicode, ReadsSoundTextAndMarksDamagedBytes) {
    const std::pair<std::string, std::u32string> cases[]{
        {"a·€😀", U"a·€😀"},
        {"\xE2\x82", U"\uFFFD\uFFFD"},                        // incomplete
        {"\xC0\xAF", U"\uFFFD\uFFFD"},                        // overlong encoding
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},              // half of a UTF-16 pair
        {"\xF4\x90\x80\x80x", U"\uFFFD\uFFFD\uFFFD\uFFFDx"},  // beyond the last code point
    };
    for (const auto& [bytes, text] : cases) EXPECT_EQ(fromUtf8(bytes), text) << bytes;
    EXPECT_EQ(toUtf8(toUtf16("a·€😀")), "a·€😀");
    EXPECT_EQ(toUtf16("😀").size(), 2u);
}
