/*
 * Pins down how a window turns a screen's pixels, device kind and notch into a safe area in
 * pixels, a size in layout units, a size name and a set of flags. The first test feeds a table of
 * devices through a fresh Screen per row; the others resize one screen, hit points beside the safe
 * area and ask for picture paths. Pixels divided by units give the scale that positions and hits
 * then depend on.
 */
#include "ui/core/UIWindow.h"

#include <gtest/gtest.h>

#include "tests/ui/Screen.h"

TEST(UIWindow, FitsEveryKindOfDevice) {
    struct Case {
        DeviceKind device;
        int width, height;
        // Handed to Screen as it stands. On the Android rows the first number is a margin in
        // pixels that comes off both sides: "80,0" on 2340 leaves 2340 - 2 * 80 = 2180.
        const char* notch;
        const char* size;
        double units, unitsHigh;  // the window's size in layout units
        Box pixels;
        // The words are joined in the order of the checks below, each with a trailing space, so a
        // row has to list them in that order.
        const char* flags;
    };
    constexpr auto Desktop = DeviceKind::Desktop, Android = DeviceKind::Android, IOS = DeviceKind::IOS;
    // The two axes may have different scales: 1366x768 keeps 1024x640 units, which is 1.334 across
    // and 1.2 down. Other rows share one scale, as 2340x1080 does, where 1080 / 635.294 = 1.7 and
    // 2180 / 1.7 = 1282.353. The margin of the 2532x1170 row is that of the 1792x828 row in
    // proportion to the height: 64 * 1170 / 828 = 90.435.
    for (const Case& c : {
             Case{Desktop, 2048, 1280, "0,0", "M", 1024, 640, {0, 0, 2048, 1280}, ""},
             Case{Desktop, 1366, 768, "0,0", "M", 1024, 640, {0, 0, 1366, 768}, ""},
             Case{IOS, 2436, 1125, "0,0", "IPHONEX", 1280, 640, {88, 0, 2260, 1125}, "wide iphonex "},
             Case{IOS, 1792, 828, "0,0", "IPHONEXR", 1188.571, 640, {64, 0, 1664, 828}, "wide iphonex "},
             Case{IOS, 2688, 1242, "0,0", "IPHONEXSMAX", 1196.19, 640, {88, 0, 2512, 1242}, "wide iphonex "},
             Case{IOS, 2732, 2048, "0,0", "IPADPRO", 1024, 768, {0, 0, 2732, 2048}, "ipadpro "},
             Case{IOS, 2388, 1668, "0,0", "IPADPRO11", 1024, 768, {0, 0, 2388, 1668}, ""},
             Case{IOS, 1334, 750, "0,0", "IPHONE6", 1136, 640, {0, 0, 1334, 750}, "wide "},
             Case{IOS, 2208, 1242, "0,0", "IPHONE6P", 1280, 720, {0, 0, 2208, 1242}, "wide "},
             Case{Android, 1280, 720, "0,0", "M", 1280, 720, {0, 0, 1280, 720}, "wide "},
             Case{Android, 1480, 800, "0,0", "M", 1480, 800, {0, 0, 1480, 800}, "wide high "},
             Case{Android, 1920, 1080, "0,0", "B15", 1280, 720, {0, 0, 1920, 1080}, "wide "},
             Case{Android, 2560, 1440, "0,0", "B20", 1280, 720, {0, 0, 2560, 1440}, "wide "},
             Case{Android, 3040, 1440, "0,0", "S10", 1341.176, 635.294, {0, 0, 3040, 1440}, "wide "},
             Case{Android, 2340, 1080, "80,0", "P20", 1282.353, 635.294, {80, 0, 2180, 1080}, "wide notch "},
             Case{Android, 1600, 720, "0,0", "P20", 1411.765, 635.294, {0, 0, 1600, 720}, "wide "},
             Case{Android, 2436, 1125, "90,0", "S10", 1273.976, 635.294, {90, 0, 2256, 1125}, "wide notch "},
             Case{Android, 2560, 1800, "0,0", "B15", 1137.778, 800, {0, 0, 2560, 1800}, "wide high "},
             Case{Android, 2480, 2200, "0,0", "B15", 1024, 908.387, {0, 0, 2480, 2200}, "high "},
             Case{IOS,
                  2532,
                  1170,
                  "0,0",
                  "IPHONEXR",
                  1286.088,
                  640,
                  {90.435, 0, 2351.13, 1170},
                  "wide iphonex "},
             Case{Android, 960, 640, "0,0", "B15", 1024, 682.667, {0, 0, 960, 640}, ""},
             Case{Android, 800, 480, "0,0", "M", 1024, 640, {0, 0, 800, 480}, ""},
         }) {
        const std::string what = std::to_string(c.width) + "x" + std::to_string(c.height);
        Screen screen(c.width, c.height, c.device, c.notch);
        const UIWindow& window = screen.window();
        EXPECT_EQ(window.size(), c.size) << what;
        // The table is rounded to three decimals, hence the tolerance.
        EXPECT_NEAR(window.windowSize().x, c.units, 0.001) << what;
        EXPECT_NEAR(window.windowSize().y, c.unitsHigh, 0.001) << what;
        EXPECT_NEAR(window.x(), c.pixels.x, 0.001) << what;
        EXPECT_NEAR(window.width(), c.pixels.width, 0.001) << what;
        EXPECT_NEAR(window.height(), c.pixels.height, 0.001) << what;
        std::string flags;
        if (window.isWideScreen()) flags += "wide ";
        if (window.isHighScreen()) flags += "high ";
        if (window.isIPADPRO()) flags += "ipadpro ";
        if (window.isIPHONEX()) flags += "iphonex ";
        if (window.isNotch()) flags += "notch ";
        EXPECT_EQ(flags, c.flags) << what;
    }
}

// On a desktop, the interface stretches with the window. The result must not depend on earlier sizes.
TEST(UIWindow, TurnsAndStretchesWithoutAJump) {
    Screen screen;
    const auto panel = makeView("panel", {10, 10, 200, 100}), close = makeView("close", {5, 5, 30, 30});
    // The borders make x count from the right edge and, for the panel, y from the bottom. At one
    // pixel per unit that gives 1024 - 10 - 200 = 814 and 640 - 10 - 100 = 530.
    panel->setLayoutBorder(std::string_view("eastsouth"));
    close->setLayoutBorder(std::string_view("eastnorth"));
    panel->addChild(close);
    screen.window().addChild(panel);
    EXPECT_EQ(panel->rect(), (Box{814, 530, 200, 100}));
    const std::string before = screen.window().tree();

    // The scales become 640 / 1024 = 0.625 across and 1024 / 640 = 1.6 down. The close button
    // starts 200 - 5 - 30 = 165 units from the panel's left edge.
    screen.viewport.resize(640, 1024);
    EXPECT_NEAR(panel->x() + panel->width(), 640 - 10 * 0.625, 1e-9);
    EXPECT_NEAR(close->absX(), panel->x() + 165 * 0.625, 1e-9);
    EXPECT_NEAR(close->height(), 30 * 1.6, 1e-9);
    // No scale can be worked back from a size of zero, so the layout must be rebuilt from the
    // original units, not from the last pixels.
    screen.viewport.resize(0, 0);  // minimised
    screen.viewport.resize(2048, 1280);
    screen.viewport.resize(1024, 640);
    EXPECT_EQ(screen.window().tree(), before);
}

TEST(UIWindow, TakesNoTouchesBesideTheSafeArea) {
    Screen screen(2436, 1125, DeviceKind::IOS);
    screen.window().addChild(makeView("edge", {0, 0, 20, 640}));
    // The safe area runs from 88 to 88 + 2260 = 2348, so 40 and 2400 lie outside. The view is 20
    // units wide, about 35 pixels at 2260 / 1280, and so covers 100.
    EXPECT_EQ(screen.hit(40, 500), "nothing");
    EXPECT_EQ(screen.hit(2400, 500), "nothing");
    EXPECT_EQ(screen.hit(100, 500), "edge");
    EXPECT_EQ(UIWindow::IPHONEX_SAFE_AREA, 49u);
}

TEST(UIWindow, KnowsWhichPictureIsMadeForIt) {
    Screen screen;
    // The size name, M here, goes in after an @ that stands right before the extension. An @
    // further forward stays as it is, even with a dot behind it.
    for (const auto& [path, found] :
         std::initializer_list<std::pair<const char*, const char*>>{{"a/bar@.png", "a/bar@M.png"},
                                                                    {"a/bar.png", "a/bar.png"},
                                                                    {"a@b.png", "a@b.png"},
                                                                    {"a@.b@.png", "a@.b@M.png"}})
        EXPECT_EQ(screen.window().getResourcePath(path), found);
}
