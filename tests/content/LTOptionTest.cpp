/*
 * Checks which language the client starts in, and which texts, fonts, sizes and colours it then
 * uses. The client's own files are installed in the test runtime, so the expected values are those
 * of the real content. setLanguage() only starts the loading: the new texts are there after the
 * event loop has run, which is what load() takes care of.
 */
#include "content/LTOption.h"

#include <gtest/gtest.h>

#include "shell/LocalData.h"
#include "tests/content/Installed.h"

namespace {

void load(Installed& runtime) {
    LTOption::setLanguage();
    runtime.loop.runFor(1);
}

TEST(LTOption, StartsInThePickedLanguageElseTheDevicesElseEnglish) {
    const struct {
        std::string picked, device, code;
    } cases[]{{"", "pt", "pt-br"},
              {"", "zh-TW", "zh-tw"},
              {"", "yy", "en"},
              {"ja", "de", "ja"},
              {"xx", "de", "en"}};
    // The player's choice comes first. If it is unknown, as "xx", English is used and not the
    // device's language. A device's "pt" is completed to "pt-br".
    for (const auto& [picked, device, code] : cases) {
        Installed runtime;
        runtime.app.languageCode = device;
        LocalData::saveString(LocalData::LANGUAGE_CODE, picked);
        LTOption::initLanguage();
        EXPECT_EQ(LTOption::getCurrentLanguageCode(), code) << picked << " " << device;
        // The stored choice must stay as it was. A language that was only a fallback may not be
        // saved as if the player had picked it.
        EXPECT_EQ(LocalData::loadString(LocalData::LANGUAGE_CODE), picked);
    }
}

TEST(LTOption, GivesEachScriptItsSizesAndFonts) {
    Installed runtime;
    LTOption::init();
    const struct {
        const char *code, *font;
        uint32_t t16, t24;
    } cases[]{{"en", "AlternateGothic2 BT CFF", 16, 24},
              {"ko", "Qnix CFF", 12, 20},
              {"ja", "MotoyaLMaru", 12, 24},
              {"ru", "ALTERNAN CFF", 14, 22},
              {"de", "AlternateGothic2 BT CFF", 16, 24}};
    // The same style has its own size in each script: T16 is 12 in Korean and Japanese, 14 in
    // Russian and 16 in the others.
    for (const auto& [code, font, t16, t24] : cases) {
        LTOption::setCurrentLanguageCode(code);
        load(runtime);
        EXPECT_EQ(LTOption::defaultFont().fontFamily, font);
        EXPECT_EQ(LTOption::getSize("T16"), t16) << code;
        EXPECT_EQ(LTOption::getSize("T24"), t24) << code;
        // FONT_EN names the Latin font and must not change with the language.
        EXPECT_EQ(LTOption::style("FONT_EN")->fontFamily, "AlternateGothic2 BT CFF");
    }
}

TEST(LTOption, ShowsTheOldTextsUntilTheNewOnesAreThere) {
    Installed runtime;
    // Before the texts are loaded, a key stands for itself. A text set that early is replaced by
    // the loaded one.
    EXPECT_EQ(LTOption::getString("DIALOG_YES"), "DIALOG_YES");
    LTOption::setString("DIALOG_YES", "too early");
    load(runtime);
    EXPECT_EQ(LTOption::getString("DIALOG_YES"), "YES");
    EXPECT_EQ(LTOption::getString("NO_SUCH_KEY"), "NO_SUCH_KEY");
    EXPECT_EQ(LTOption::getString(""), "");

    struct Screen : Tracked {
        // The texts of all calls are joined, so "JA" at the end proves that the callback ran once,
        // and only after the German texts had arrived.
        std::string seen;
        void rebuild() { seen += LTOption::getString("DIALOG_YES"); }
    } screen;
    LTOption::setCurrentLanguageCode("fr");
    LTOption::setLanguage(Callback<>(&screen, &Screen::rebuild));
    // The language is changed again before the French texts have arrived.
    LTOption::setCurrentLanguageCode("de", true);
    // Two changes are pending, but the English text must stay until one of them has been loaded.
    EXPECT_EQ(LTOption::getString("DIALOG_YES"), "YES");
    load(runtime);
    EXPECT_EQ(screen.seen, "JA");
    EXPECT_EQ(LTOption::getString("TANK_NAME_LYNX"), "Lynx");  // the name is the same in German
    EXPECT_EQ(LocalData::loadString(LocalData::LANGUAGE_CODE), "de");

    // Once the texts are loaded, a new key can be added and is found at once.
    LTOption::setString("FROM_A_LAYOUT", "now");
    EXPECT_EQ(LTOption::getString("FROM_A_LAYOUT"), "now");
}

TEST(LTOption, KnowsTheConstantsThatLayoutsName) {
    Installed runtime;
    LTOption::init();
    // constant() turns a name from a layout into something that getColor() understands. The name
    // of a size stands for itself.
    EXPECT_EQ(LTOption::getColor(LTOption::constant("COLOR_LIGHTPURPLE")), "#F8A7EA");
    EXPECT_EQ(LTOption::constant("T24"), "T24");
    EXPECT_EQ(LTOption::getColor("COLOR_RED"), "#D10700");
    // A style without a colour counts as black, and an unknown style has size 1, so a wrong name
    // in a layout doesn't stop the client.
    EXPECT_EQ(LTOption::getColor("T32"), "#000000");
    EXPECT_EQ(LTOption::getSize("NO_SUCH_STYLE"), 1u);

    load(runtime);
// The header is a list of STYLE and ALIAS entries. With these two macros each entry becomes a
// check that its style was loaded. COMMA_SPACING is the one name that may be missing.
#define STYLE(name) EXPECT_TRUE(LTOption::style(#name) || !std::strcmp(#name, "COMMA_SPACING")) << #name;
#define ALIAS(name, value) EXPECT_TRUE(LTOption::style(value)) << value;
#include "content/StyleNames.h"
#undef STYLE
#undef ALIAS
}

}  // namespace
