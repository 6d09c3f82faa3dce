/*
 * Lays out numbers with UIImageNumber2D and checks which pictures it chose and where they stand.
 * The first two tests go through expectRow(), which walks the children from left to right and
 * compares images and gaps. The last one takes the number out of a formatted text and counts its
 * glyphs.
 */
#include "content/UIImageNumber2D.h"

#include <gtest/gtest.h>

#include "content/LT.h"
#include "tests/content/Installed.h"

namespace {

using Names = std::vector<const char*>;

// Expects these pictures in a row. `gaps` contains the distance of each from the end of the previous one.
void expectRow(const UIImageNumber2D& number, const Names& names, const std::vector<double>& gaps) {
    // A failed ASSERT leaves this helper but not the test that called it.
    ASSERT_EQ(number.size(), names.size());
    double end = 0;
    for (size_t i = 0; i < names.size(); ++i) {
        const auto expected = UIImageNumber2D::getImage(names[i]);
        ASSERT_TRUE(expected) << names[i];
        const Node& shown = *number.child(i);
        // Compares the image objects themselves, so an equal copy of the picture would not pass.
        EXPECT_EQ(static_cast<const ImageNode&>(shown).image.shared(), expected->image.shared()) << names[i];
        EXPECT_NEAR(shown.x, end + gaps[i], 1e-9) << names[i];
        end = shown.x + shown.width();
    }
}

TEST(UIImageNumber2D, SetsGlyphsBesideTheIcon) {
    const Installed runtime;
    UIImageNumber2D price, gain, icon;
    price.setNum("1,250", "diamond", "small", "normal");
    // Glyphs overlap by 2, while the first one after an icon stands 3 away from it.
    expectRow(price,
              {"Diamond_Small_Icon", "Number_Small_1", "Number_Small_Comma", "Number_Small_2",
               "Number_Small_5", "Number_Small_0"},
              {0, 3, -2, -2, -2, -2});
    gain.setNum("+3.5", "fund", "", "none");
    expectRow(gain, {"Number_Add", "Number_3", "Number_Point", "Number_5"}, {0, -2, -2, -2});
    icon.setNum("12", "exp", "big", "only");
    expectRow(icon, {"Xp_Big_Icon"}, {0});

    UIImageNumber2D last;
    last.setNum("12", "exp", "normal", "last");
    // With "last" the icon is still child 0 but stands at the right: the digits start at 0 and the
    // icon follows 3 after their end.
    EXPECT_EQ(last.child(1)->x, 0);
    EXPECT_NEAR(last.child(0)->x, last.child(2)->x + last.child(2)->width() + 3, 1e-9);
}

TEST(UIImageNumber2D, TakesTheNextBestPictureWhereASetHasNone) {
    const Installed runtime;
    UIImageNumber2D blue, share, unknown;
    // The blue set supplies X and 2 here, but the 0 comes from the plain set.
    blue.setNum("X20", "fund", "normal", "none", "number_blue");
    expectRow(blue, {"Number_Blue_X", "Number_Blue_2", "Number_0"}, {0, -2, -2});
    share.setNum("1/2", "active_point", "big", "none");
    expectRow(share, {"Number_Big_1", "Number_Slash", "Number_Big_2"}, {0, -2, -2});
    // An unknown kind gets a substitute icon, and the digits are set as usual.
    unknown.setNum("7", "no such thing", "normal", "normal");
    expectRow(unknown, {"TECH_PART_X_Icon", "Number_7"}, {0, 3});
}

TEST(UIImageNumber2D, ShowsAmountsInGroups) {
    Installed runtime;
    LTOption::init();
    // Separators count as glyphs: 1234567 becomes 1,234,567 with 9, and both sides of 1000/2000
    // are grouped, 5 + 1 + 5 = 11.
    const std::pair<const char*, size_t> cases[]{
        {"1234567", 9}, {"+1000", 6}, {"1000/2000", 11}, {"-5/10", 5}, {"", 0}};
    for (const auto& [amount, glyphs] : cases) {
        const auto pieces = LT(amount, "number.fund", "NUMBER_ICON_NONE");
        const auto& number = std::get<TextInline>(pieces.at(0)).node;
        EXPECT_EQ(static_cast<const UIImageNumber2D&>(*number).size(), glyphs) << amount;
    }
}

}  // namespace
