/*
 * Feeds small handmade tables to the tank catalogue and checks the positions, colours and file
 * lists it makes of them.
 */
#include "world/TankInfoManager.h"

#include <gtest/gtest.h>

#include "data/Tables.h"
#include "tests/TestRuntime.h"

namespace {

using Vector = TankModelInfo::Vector;

TEST(TankInfoManager, MakesEntriesOfRowsAndTheirLooseNumbers) {
    TestRuntime runtime;
    // Of two rows for the same model the later one counts: the file list below has the folder
    // "ox".
    tables().addMapping(R"({"name": "tank_model",
        "field": ["model_id", "name", "body_width", "body_length", "turret_position", "gun_position", "diffuse_color"],
        "data": [[4, "old", "", "", "", "", ""],
                 [4, "ox", "4 m", "8", "1,2,3", "4,5,6", "0,0,0,0,255,51,0.9,0.5"]]})");
    // Here the first row is kept instead, so the scale is 1,2,3 and not 9,9,9.
    tables().addMapping(
        R"({"name": "composed_pattern_tank_particle_info", "field": ["tank_model_id", "gun_scale"],
        "data": [[4, "1,2,3"], [4, "9,9,9"]]})");
    tables().addMapping(R"({"name": "pattern_model", "field": ["model_id", "texture", "color_r", "color_g"],
        "data": [[1, "", "FFFFFF", "none"]]})");
    tables().addMapping(
        R"({"name": "decal_model", "field": ["model_id", "texture"], "data": [[400, "star.atf"]]})");
    TankInfoManager& catalogue = tankInfos();
    // Reads the tables, so the rows have to be added before.
    catalogue.init();

    const TankModelInfo& ox = *catalogue.getTankModelInfo(4);
    EXPECT_EQ(ox.turretPosition, Vector(0, 5, 3, 1));
    EXPECT_EQ(ox.gunBarrelPosition, Vector(0, 5, 4.5, 1));
    EXPECT_EQ(ox.trackPosition, Vector(-1, 1.25, 2, 1));
    // Made of the last four numbers: 255 and 51 are divided by 255, 0.9 is cut to 0, and the alpha
    // of 0.5 stays.
    EXPECT_EQ(ox.diffuseColorGold, Vector(1, 0.2, 0, 0.5));
    EXPECT_FALSE(ox.specularColorGold);
    EXPECT_EQ(ox.composedPatternGunScale, Vector(1, 2, 3, 1));
    // FFFFFF moves up by 8 bits to 0xFFFFFF00, which is 4294967040; "none" gives 0.
    EXPECT_EQ(catalogue.getTankPatternInfo(1)->patternColorR, 4294967040u);
    EXPECT_EQ(catalogue.getTankPatternInfo(1)->patternColorG, 0u);
    EXPECT_EQ(catalogue.getTankUrlList(4, 0, 1, 400),
              (std::vector<std::string>{
                  "assets/texture/tank/common/TankShadowsA.atf", "assets/model/tank/ox/tank_body.QXM",
                  "assets/model/tank/ox/tank_turret.QXM", "assets/texture/tank/star.atf"}));
    EXPECT_EQ(catalogue.getTankUrlList(5, 0, 1, 400).size(), 1u);
}

}  // namespace
