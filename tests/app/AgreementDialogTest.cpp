#include "app/AgreementDialog.h"

#include <gtest/gtest.h>

#include "content/LT.h"
#include "tests/content/Installed.h"

namespace {

TEST(AgreementDialog, AsksInEnglishWhereTheTextsOfTheLanguageAreMissing) {
    for (const auto& [missing, accept] :
         {std::pair{"", "ANNEHMEN"}, std::pair{"assets/db/string_de.db", "ACCEPT"}}) {
        Installed device;
        for (const char* picture :
             {"ui/ExhibitionUI/loading_background.atf", "ui2d/dialog/BackGround_Big.png",
              "ui2d/dialog/Dialog_NoButton_BackGround.png", "ui2d/dialog/Dialog_NoButton_Pressed.png",
              "ui2d/dialog/Dialog_YesButton_BackGround.png", "ui2d/dialog/Dialog_YesButton_Pressed.png"})
            device.install(std::string("assets/") + picture);
        device.files.app.erase(missing);
        device.app.languageCode = "de";
        const AgreementDialog dialog(device.stage, "AGREEMENT_TEXT", [](bool) {});
        device.loop.runFor(1000);
        EXPECT_FALSE(device.stage.root->children().empty()) << missing;
        EXPECT_EQ(LTString("AGREEMENT_ACCEPT"), accept);
    }
}

}  // namespace
