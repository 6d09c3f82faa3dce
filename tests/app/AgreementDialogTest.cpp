/*
 * Opens the agreement dialog on a test device and checks its language and its layout. The pictures
 * and the language must be in place before the dialog is constructed, and the loop has to run
 * before the stage is examined.
 */
#include "app/AgreementDialog.h"

#include <gtest/gtest.h>

#include "content/LT.h"
#include "tests/content/Installed.h"

namespace {

// Adds the background and button pictures to the installed files, so that each test can open the
// dialog at once.
struct WithPictures : Installed {
    WithPictures() {
        for (const char* picture :
             {"ui/ExhibitionUI/loading_background.atf", "ui2d/dialog/BackGround_Big.png",
              "ui2d/dialog/Dialog_NoButton_BackGround.png", "ui2d/dialog/Dialog_NoButton_Pressed.png",
              "ui2d/dialog/Dialog_YesButton_BackGround.png", "ui2d/dialog/Dialog_YesButton_Pressed.png"})
            install(std::string("assets/") + picture);
    }
};

TEST(AgreementDialog, AsksInEnglishWhereTheTextsOfTheLanguageAreMissing) {
    for (const auto& [missing, accept] :
         {std::pair{"", "ANNEHMEN"}, std::pair{"assets/db/string_de.db", "ACCEPT"}}) {
        WithPictures device;
        // The German texts have to disappear before the dialog is built. Without them the button
        // must read ACCEPT instead of ANNEHMEN, although the device stays set to German.
        device.files.app.erase(missing);
        device.app.languageCode = "de";
        const AgreementDialog dialog(device.stage, "AGREEMENT_TEXT", [](bool) {});
        device.loop.runFor(1000);
        EXPECT_FALSE(device.stage.root->children().empty()) << missing;
        EXPECT_EQ(LTString("AGREEMENT_ACCEPT"), accept);
    }
}

TEST(AgreementDialog, ItsBackgroundFillsWindowsOfEveryShape) {
    WithPictures device;
    const AgreementDialog dialog(device.stage, "AGREEMENT_TEXT", [](bool) {});
    device.loop.runFor(1000);
    // The shapes are 16:9, 4:3, 5:4 and a very wide one. The same dialog is resized each time, so
    // it must adapt while open.
    for (const auto& [width, height] : {std::pair{1280, 720}, {1024, 768}, {1280, 1024}, {2560, 1080}}) {
        device.stage.resize(width, height);
        const Node& scene = *device.stage.root->children().front();
        const Box box = scene.contentBox();
        // Both corners of the content are converted to stage coordinates and may miss the window's
        // edge by less than half a pixel. At 1280x720, the far corner must lie beyond 1279.5 and
        // 719.5.
        const glm::dvec2 corner = scene.toStage({box.x, box.y}),
                         end = scene.toStage({box.x + box.width, box.y + box.height});
        EXPECT_TRUE(corner.x < 0.5 && corner.y < 0.5 && end.x > width - 0.5 && end.y > height - 0.5)
            << width << 'x' << height;
    }
}

}  // namespace
