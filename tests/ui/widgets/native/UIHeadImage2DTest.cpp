/*
 * Tests which pictures a head image and a legion emblem put together for a given player or legion.
 * Gallery adds plain pictures at the paths that the widgets load from, and answers who is famous
 * and who has a friend's photo. Loading takes time, so a test asks for an icon, lets the loop run
 * with wait(), and then compares the names of the visible pictures in drawing order.
 */
#include "ui/widgets/native/UIHeadImage2D.h"

#include <gtest/gtest.h>

#include "content/ResourceController.h"
#include "content/StaticDataMapping.h"
#include "net/messages/SharedMessages.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

struct Famous : HallOfFame {
    Famous() { setCurrent(this); }
    // Id 7 is famous as a player and as a legion; the tests use other ids for the plain look.
    bool isHOFPlayer(uint32_t id) const override { return id == 7; }
    bool isHOFArmy(uint32_t id) const override { return id == 7; }
};

struct Friends : HeadImages {
    Friends() { setCurrent(this); }
    HeadImage headImageData(const std::string& code, uint32_t role_id, bool isNpc) const override {
        // Player 9 alone has a photo on the web, with the French flag to show without it. Others
        // get the usual answer of the base class.
        if (role_id != 9) return HeadImages::headImageData(code, role_id, isNpc);
        return {"friend", "https://photos.brakmoor.example/9.png", "assets/ui/country/fr.png"};
    }
};

struct Gallery : ShippedScreen {
    Famous famous;
    Friends friends;
    Gallery() {
        const auto add = [&](const std::string& name, int width, int height) {
            runtime.files.app["assets/" + name + ".png"] = picture(width, height).png();
        };
        for (const char* frame : {"Normal_Frame", "FaceBook_Frame", "NP_Frame", "Legion_30", "Legion_50",
                                  "Legion_80", "Hof_30", "Hof_50", "Hof_80", "Hof_150"})
            add(std::string("ui2d/hof/") + frame, 60, 60);
        for (const char* flag : {"fr", "no", "XB"}) add(std::string("ui/country/") + flag, 48, 32);
        // The part is joined to the folder without a slash, so the first path is
        // assets/ui/legionshape/Shape_101_50.png.
        for (const char* part : {"shape/Shape_101", "background/Background_102", "pattern/Pattern_103",
                                 "pattern/Pattern_131", "flag/3"})
            add(std::string("ui/legion") + part + "_50", 50, 50);
        add("ui2d/hof/legionflag/3_150", 150, 150);
    }
    void wait() {
        runtime.loop.runFor(200);
        frame();
    }
};

// Expects each visible child to be a UIImage2D; the cast to a reference throws for another kind.
std::string seen(const UIView& view) {
    std::string text;
    for (const auto& child : view.children()) {
        if (child->visible()) text += dynamic_cast<UIImage2D&>(*child).imagename() + " ";
    }
    return text;
}

}  // namespace

TEST(UIHeadImage2D, ShowsAFlagOrTheFriendsPicture) {
    Gallery test;
    const auto head = viewFrom<UIHeadImage2D>(
        R"(<view name="head" x="55" y="14" width="44" height="33" mode="facebook"
                 facebookIconX="54" facebookIconY="8" facebookIconWidth="44" facebookIconHeight="44"/>)",
        test);
    // Two requests without a wait between them: the later one has to win, whichever picture
    // arrives first.
    head->loadHeadIcon("no", 7);
    head->loadHeadIcon("fr", 7);
    test.wait();
    EXPECT_EQ(seen(*head), "Normal_Frame fr ");
    // The frame is centred on the head and larger: 44 x 1.25 = 55 wide and 33 x 1.375 = 45.375
    // high. Half of the extra width, 5.5, puts its left edge at 55 - 5.5 = 49.5.
    EXPECT_EQ(head->find("background")->absRect(), (Box{49.5, 7.8125, 55, 45.375}));
    head->loadHeadIcon("fr", 8);
    EXPECT_EQ(seen(*head), "fr ") << "the flag must appear for another player, too";
    // Without a country code the XB flag is shown.
    head->loadHeadIcon("", 8);
    test.wait();
    EXPECT_EQ(seen(*head), "XB ");

    head->loadHeadIcon("fr", 9);
    test.wait();
    EXPECT_EQ(seen(*head), "fr ");
    EXPECT_EQ(head->height(), 33) << "the flag replaces a missing picture";
    // The web request has had no answer so far. Once the photo arrives, the head changes from its
    // own box to the one given by the facebookIcon attributes.
    const Bytes photo = picture(100, 100).png();
    test.runtime.http.answer("https://photos.brakmoor.example/9.png", {.body = photo, .status = 200});
    test.wait();
    EXPECT_EQ(head->absRect(), (Box{54, 8, 44, 44}));
}

TEST(UILegionIcon, FillsInWhatARecordLacks) {
    Gallery test;
    // Has to come before the first emblem, whose parts are looked up in this table.
    StaticDataMapping::instance()->syncLoadMapping("new_army_icon");
    const auto emblem = viewFrom<UILegionIcon>(R"(<view name="emblem"/>)", test);
    // No record at all gives the default parts 101, 102 and 103.
    emblem->loadLegionIcon(nullptr, "50", 42);
    test.wait();
    EXPECT_EQ(seen(*emblem), "Legion_shape_101_50 Legion_background_102_50 Legion_pattern_103_50 ");
    EXPECT_EQ(emblem->width(), 50);

    XMO_Army_Icon icon;
    icon.shape = 101;
    icon.pattern = 131;
    emblem->loadLegionIcon(&icon, "50", 7);
    test.wait();
    // The missing background is written back into the caller's record, while the pattern that was
    // set stays 131.
    EXPECT_EQ(icon.background, 102u);
    EXPECT_EQ(seen(*emblem), "Hof_50 Legion_shape_101_50 Legion_background_102_50 Legion_pattern_131_50 ");
    // There is no wait here: the parts are already loaded, and only the frame for the famous
    // legion has to go.
    emblem->loadLegionIcon(&icon, "50", 8);
    EXPECT_EQ(seen(*emblem), "Legion_shape_101_50 Legion_background_102_50 Legion_pattern_131_50 ")
        << "the same emblem of another legion";

    XMO_Army_Icon old;
    // A record with army_icon shows one flag instead of three parts. For a famous legion, size 50
    // adds a separate frame, while size 150 uses a single picture from the hof folder.
    old.army_icon = 3;
    emblem->loadLegionIcon(&old, "50", 7);
    test.wait();
    EXPECT_EQ(seen(*emblem), "Legion_50 Legion_Flag_3_50 ");
    emblem->loadLegionIcon(&old, "150", 7);
    test.wait();
    EXPECT_EQ(seen(*emblem), "Legion_Flag_Hof3_150 ");
}

// Screens set the icon four times a second, but a missing picture must be reported only once.
TEST(UILegionIcon, ReportsAMissingPictureOnce) {
    Gallery test;
    const auto emblem = viewFrom<UILegionIcon>(R"(<view name="emblem"/>)", test);
    XMO_Army_Icon unknown;
    unknown.army_icon = 77;
    for (int i = 0; i < 3; ++i) {
        emblem->loadLegionIcon(&unknown, "50", 42);
        // Waits in each round, so that the load has already failed when the next request for the
        // same picture comes.
        test.wait();
    }
    EXPECT_EQ(test.runtime.takeErrors().size(), 1u);
}
