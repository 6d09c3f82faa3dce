/*
 * Checks that the icons to load are derived from the game's tables and can then be found by name.
 * The test fills three small tables, asks for the list of files, puts a picture at each path and
 * lets the loop run while they load.
 */
#include "ui/widgets/native/UIImageNumber2DResources.h"

#include <gtest/gtest.h>

#include "content/UIImageNumber2D.h"
#include "data/GameQueries.h"
#include "data/Tables.h"
#include "tests/ui/widgets/Finger.h"

namespace {

struct Edition : GameQueries {
    Edition() { setCurrent(this); }
    // Odd values are on sale, so of the two techs below the first is offered and the second, with
    // 2, is not.
    bool onSale(uint32_t sale_in) const override { return sale_in & 1; }
};

void addTable(const std::string& name, const std::string& fields, const std::string& rows) {
    tables().addMapping(R"({"name":")" + name + R"(","version":"1","update":"","field":)" + fields +
                        R"(,"data":)" + rows + "}");
}

}  // namespace

TEST(UIImageNumber2DResources, BringsTheIconsOfWhatTheTablesName) {
    Screen screen;
    const Edition edition;
    addTable("tech", R"(["id","sale_in"])", "[[1,1],[2,2]]");
    addTable("tank_piece_model", R"(["model_id"])", "[[7]]");
    addTable("item", R"(["id","icon"])", R"([[1,"item/Oil.png"]])");
    const auto files = UIImageNumber2DResources::resourcesURL();
    ASSERT_EQ(files.size(), 10u);
    EXPECT_EQ(files.front(), "assets/ui2d/icon/COLLECTION_ICON_BIG.png");
    EXPECT_EQ(files.back(), "assets/ui2d/icon/item/Oil.png");
    // The list itself decides where the pictures are put, so a load can't fail for lack of a file.
    for (const std::string& file : files) screen.runtime.files.app[file] = picture(4, 4).png();

    UIImageNumber2DResources::createInstance();
    screen.runtime.loop.runFor(100);
    for (const char* name :
         {"Collection_Icon", "TANK_PIECE_7_Small_Icon", "TECH_PART_1_Big_Icon", "item/Oil.png"})
        EXPECT_TRUE(UIImageNumber2D::getImage(name)) << name;
    UIImageNumber2D price;
    // The type is given in lower case, unlike the picture's name TECH_PART_1_Big_Icon.
    price.setNum("", "tech_part_1", "big", "normal");
    EXPECT_EQ(price.size(), 1u);
    EXPECT_FALSE(UIImageNumber2D::typeToPath().contains("tech_part_2"));
    UIImageNumber2DResources::createInstance();  // as at the start of the next battle, which must not fail
}
