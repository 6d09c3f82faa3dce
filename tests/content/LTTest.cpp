/*
 * Checks how LT() and its relatives turn a text into pieces: runs with a font and a colour, inline
 * nodes for amounts, and words for the alignment. The fixture LTTest installs the real content,
 * sets a player and loads Russian, because there the caption font and the Latin font differ.
 * show() writes the pieces as one string, in which each change of font or colour can be seen.
 * Tests for other languages call speak() first, since fonts, number formats and texts all depend
 * on it.
 */
#include "content/LT.h"

#include <gtest/gtest.h>

#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/Texts.h"
#include "tests/content/Installed.h"
#include "tests/data/FakeGame.h"

namespace {

using namespace std::literals;

// Becomes the current player as soon as it is created, so that placeholders for the player's name
// and id have known values.
struct Ironfox : Player {
    Ironfox() { setCurrent(this); }
    std::string nickName() const override { return name; }
    uint32_t roleId() const override { return 77; }
    std::string name = "Ironfox";
};

// Tests with Russian texts. show() writes text in the Latin font in brackets, a new colour before its text,
// and an amount as <>.
struct LTTest : testing::Test {
    // The runtime must be declared first: the constructor loads the texts through it.
    Installed runtime;
    Ironfox player;

    void speak(const char* code) {
        LTOption::init();
        LTOption::setCurrentLanguageCode(code);
        LTOption::setLanguage();
        // The texts arrive only when the loop runs. Without this, the tests would see keys instead
        // of texts.
        runtime.loop.runFor(1);
    }
    LTTest() { speak("ru"); }

    static std::string show(const LTPieces& pieces) {
        std::string text;
        // Starts with black, so black text at the beginning gets no colour in front.
        uint32_t color = 0;
        for (const auto& piece : pieces) {
            if (const auto* word = std::get_if<std::string>(&piece)) text += "|" + *word;
            if (std::holds_alternative<TextInline>(piece)) text += "<>";
            const auto* run = std::get_if<TextRun>(&piece);
            if (!run) continue;
            // Compares the run's colour with the last one and stores it in the same step. A red
            // "Ann" and a black "!" become "D10700:Ann000000:[!]".
            if (run->format.rgb != std::exchange(color, run->format.rgb)) {
                char hex[8];
                std::snprintf(hex, sizeof hex, "%06X:", run->format.rgb);
                text += hex;
            }
            const std::string& font = run->format.family;
            // The comparison is case-sensitive, so "ALTERNAN CFF" is written plainly and
            // "AlternateGothic2 BT CFF" gets "[". Any other font gets "{", and both kinds end with
            // "]".
            text +=
                font == "ALTERNAN CFF" ? run->text : (font.starts_with("Alt") ? "[" : "{") + run->text + "]";
        }
        return text;
    }
};

// The brackets also show where one run ends and the next begins, so "[ 3:][45]" are two runs. A
// space before a number belongs to the number's run.
TEST_F(LTTest, WritesNumbersTimesAndSignsInTheLatinFont) {
    const std::pair<const char*, const char*> cases[]{
        {"Level 12", "Level[ 12]"},
        {"3:45 left", "[3:45] left"},
        {"1:02:03", "[1:02:03]"},
        {"Time 3:45", "Time[ 3:][45]"},
        {"50%", "[50%]"},
        {"30s, 12km, 4 min", "[30s],[ 12km],[ 4] min"},
        {"1.5x", "[1.5]x"},
        {"LVL.5", "[LVL.][5]"},
        {"MAX!", "[MAX][!]"},
        {"1 000 000", "[1 000][ 000]"},
        {"a-b/c+d. e", "a[-]b[/]c[+]d. e"},
        {"10\u00A0000", "[10\u00A0000]"},
        {"", ""},
    };
    for (const auto& [text, pieces] : cases)
        EXPECT_EQ(show(LT(text, "T24")), pieces + std::string("|center"));
}

// The caption font has only capitals, so a player's text with small letters needs another font.
TEST_F(LTTest, ShowsEvenASingleSmallLetterOfAPlayersTextAsHeWroteIt) {
    // Composes the text and returns the width of its first line. Different widths reveal that a
    // text was not drawn as its capitals.
    const auto width = [](const LTInput& text) {
        std::vector<TextPiece> runs;
        for (const auto& piece : LT(text, "T24")) {
            if (const auto* run = std::get_if<TextRun>(&piece)) runs.emplace_back(*run);
        }
        TextBlock block;
        block.setContent(runs);
        return block.compose()[0]->width();
    };
    speak("en");
    // literal() marks a text as the player's own. Even one small letter in it must give another
    // width than the capitals do.
    for (const char* text : {"a1", "k", "Mr T", "B 4 u"})
        EXPECT_NE(width(literal(text)), width(literal(LTCapitals(text)))) << text;
    // An ordinary text stays in the caption font, where small letters look like capitals, so both
    // widths are equal.
    EXPECT_EQ(width("2d 5h"), width("2D 5H"));
}

TEST_F(LTTest, FillsPlaceholders) {
    FakeGame game;
    // Created after the FakeGame, so that this player is the current one whatever the game has set
    // up.
    Ironfox again;
    game.profile->rank_level = 3;
    speak("ru");
    // A value may be just a value, an amount with a number style, which becomes an inline node, or
    // a text with its own style and colour.
    const LTValues count{
        {"count", {5}}, {"price", {1200, "number.diamond"}}, {"name", {"Ann", "T30", "COLOR_RED"}}};
    const std::tuple<const char*, LTValues, const char*> cases[]{
        {"#{playername} wins", {}, "FFC000:Ironfox000000: wins"},
        {"#{roleid}", {}, "75D3F5:77"},
        {"#{RANK}", {}, "FFC000:Ефрейтор"},
        {"#{count} left for #{price}", count, "[5] left for <>"},
        {"#{name}!", count, "D10700:Ann000000:[!]"},
        {"#{diamond_icon}", {}, "<>"},
        {"#{unknown} and #{open", {}, "[unknown] and #{open"},
    };
    // An unknown placeholder is written as its bare name, and one that isn't closed stays in the
    // text as it is.
    for (const auto& [text, values, pieces] : cases)
        EXPECT_EQ(show(LT(text, "T24", {}, values)), pieces + std::string("|center"));

    // With a list of values, the first entry that has the name wins: a is 1 and not 2, b comes
    // from the second entry, and c, which is in neither, disappears.
    const std::vector<LTValues> list{{{"a", {1}}}, {{"a", {2}}, {"b", {3}}}};
    EXPECT_EQ(show(LT("#{a}#{b}#{c} of 4", "T24", {}, list)), "[1][3] of[ 4]|center");
}

TEST_F(LTTest, NamesTheKeysAsThePlayersKeyboardDoes) {
    struct {
        const char *language, *name;
        std::u32string_view letters;  // on the keys W, A, S and D of a US keyboard
        const char* shown;
    } const keyboards[]{
        {"en", "US", U"wasd", "Hold W; A, S, D; 1"},
        {"fr", "French", U"zqsd", "Hold Z; Q, S, D; 1"},
        {"tr", "Turkish F", U"guie", "Hold G; U, \u0130, E; 1"},
        {"fr", "Bépo", U"\u00E9aui", "Hold \u00C9; A, U, I; 1"},
        {"ru", "Russian", U"\u0446\u0444\u044B\u0432", "Hold W; A, S, D; 1"},
        {"en", "Hebrew", U"'\u05E9\u05D3\u05D2", "Hold W; A, S, D; 1"},
        {"en", "with unknown characters", U"\0\0\0\0"sv, "Hold W; A, S, D; 1"},
    };
    for (const auto& [language, name, letters, shown] : keyboards) {
        speak(language);
        // The position in "WASD" selects the letter: S has index 2 and gets the third one.
        runtime.stage.characterOn = [&](char letter) {
            return letters[std::string_view("WASD").find(letter)];
        };
        std::string text;
        // Only the letters matter here, so the runs are joined without their fonts.
        for (const auto& piece : LT("Hold #{key_W}; #{key_A}, #{key_S}, #{key_D}; #{key_1}", "T24")) {
            if (const auto* run = std::get_if<TextRun>(&piece)) text += run->text;
        }
        EXPECT_EQ(text, shown) << name;
    }
}

TEST_F(LTTest, LetsOptionsOverrideTheStyle) {
    EXPECT_EQ(show(LT("x", "T24", {"#817e79", "ALIGN_LEFT"})), "817E79:x|left");
    // Unknown options are ignored, and of two colours the last one counts.
    EXPECT_EQ(show(LT("x", "T24", {"COLOR_RED", "", "nonsense", "COLOR_GREEN"})), "A3D119:x|center");
    // The player's name keeps its own colour although the options ask for red. The Chinese and the
    // Korean letter each get a font that has them.
    EXPECT_EQ(show(LT("#{playername}\u4e00 \uac00!", "T24", {"FONT_MIX", "COLOR_RED"})),
              "FFC000:[Ironfox]D10700:{\u4e00 ]{\uac00][!]|center");
    EXPECT_THROW(LT("x", "T99"), Error);

    // In Korean on a phone, even FONT_EN gives the Korean font.
    speak("ko");
    runtime.app.kind = DeviceKind::Android;
    // The configuration has to be built anew for the changed device. The second reset below keeps
    // the phone's settings out of the following tests.
    Configuration::reset();
    const auto pieces = LT("A", "T24", {"COLOR_WHITE", "FONT_EN"});
    EXPECT_EQ(std::get<TextRun>(pieces[0]).format.family, "Qnix CFF");
    Configuration::reset();
}

TEST_F(LTTest, WritesChineseLettersAsThePlayersCountryDoes) {
    const std::pair<const char*, const char*> faces[]{{"zh-cn", "NotoSans CFF"},
                                                      {"zh-tw", "Noto Sans TC Regular"},
                                                      {"ja", "Noto Sans JP Regular"},
                                                      {"de", "NotoSans CFF"}};
    for (const auto& [language, face] : faces) {
        // This letter has one code for all countries but is drawn differently in each, so the font
        // has to follow the language.
        speak(language);
        const auto pieces = LT("\u9AA8", "T24", "FONT_MIX");
        EXPECT_EQ(std::get<TextRun>(pieces[0]).format.family, face) << language;
    }
}

// The server may send goods that this version of the client doesn't know. They get a placeholder icon.
TEST_F(LTTest, WritesAmountsOfUnknownGoods) {
    for (const char* style : {"number.tech_part_9999", "number.tank_piece_4294967295", "number.", ""}) {
        const auto pieces = LT(7, style, "ALIGN_RIGHT");
        EXPECT_EQ(show(pieces), "<>|right") << style;
        // The amount is a single digit, 7, so the group has exactly two nodes.
        EXPECT_EQ(static_cast<const NodeGroup&>(*std::get<TextInline>(pieces[0]).node).size(), 2u)
            << "a placeholder icon and one digit";
    }
    // Unlike the names above, this one has no dot after "number", so it isn't the style of an
    // amount and is an error.
    EXPECT_THROW(LT(7, "numbers"), Error);
}

TEST_F(LTTest, ReplacesTokensFromAList) {
    LTOption::setString("OF", "#{num} of #{num}#{other}.");
    // Both entries have the same token, but different texts and colours.
    const TextInfo one{"#{num}", "1", "T24", {}}, two{"#{num}", "2", "T24", {"COLOR_RED"}};
    // Each part of the text keeps its own alignment word. The token #{other} has no entry and is
    // left out.
    EXPECT_EQ(show(LTReplace("OF", "T24", {}, {one})), "[1]|center of |center[1]|center.|center");
    // Entries with the same token are all inserted, in the order of the list, at each place where
    // the token stands.
    EXPECT_EQ(show(LTReplace("OF", "T24", {}, {one, two})),
              "[1]|centerD10700:[2]|center000000: of |center[1]|centerD10700:[2]|center000000:.|center");
}

TEST_F(LTTest, KeepsNicknamesExceptTheReservedOnes) {
    // The nickname is also the key of a text now. It must still be shown as the player wrote it.
    LTOption::setString("Anna", "a text");
    EXPECT_EQ(LTName("Anna"), "Anna");
    EXPECT_EQ(LTName("NEW_NICKNAME"), LTString("SERVER_ROOKIE"));
    EXPECT_NE(LTName("NEW_NICKNAME"), "NEW_NICKNAME");
}

// The words contain letters whose capitals depend on the language: ß becomes SS, and Turkish has i
// with İ as well as ı with I.
TEST_F(LTTest, WritesNumbersTimesAndCapitalsAsTheLanguageDoes) {
    struct {
        const char *code, *number, *percent, *time, *word, *capitals;
    } const cases[]{
        {"en", "900/10,000", "50%", "2d 5h 3m 10s", "Lynx, 2nd", "LYNX, 2ND"},
        {"de", "900/10.000", "50%", "2T 5h 3m 10s", "größer", "GRÖSSER"},
        {"fr", "900/10\u00A0000", "50\u00A0%", "2j 5h 3m 10s", "Où ça ? À Noël", "OÙ ÇA ? À NOËL"},
        {"tr", "900/10.000", "%50", "2g 5sa 3dk 10sn", "ılık içki, şeker", "ILIK İÇKİ, ŞEKER"},
        {"ru", "900/10\u00A0000", "50%", "2д 5ч 3м 10с", "ёлка, Юг", "ЁЛКА, ЮГ"},
        {"ja", "900/10,000", "50%", "2日5時間3分10秒", "戦車 tank", "戦車 TANK"},
    };
    // The percent sign is placed by LT() and not by LTNumber(), so the letters are collected from
    // the finished runs.
    const auto lettersOf = [](const std::string& text) {
        std::string letters;
        for (const auto& piece : LT(text, "T24"))
            if (const auto* run = std::get_if<TextRun>(&piece)) letters += run->text;
        return letters;
    };
    for (const auto& [code, number, percent, time, word, capitals] : cases) {
        speak(code);
        // Each number in the text is treated by itself: 900 has no group of thousands, while 10000
        // gets the separator of the language.
        EXPECT_EQ(LTNumber("900/10000"), number);
        EXPECT_EQ(lettersOf("50%"), percent);
        EXPECT_EQ(localizeTimeUnits("2d 5h 3m 10s"), time);
        EXPECT_EQ(LTCapitals(word), capitals);
    }
    speak("tr");
    // The sign is added after the formatted number, and LT() must move it in front of the whole
    // "78,7", not only of the digits after the comma. The next line checks the same within a
    // longer text.
    EXPECT_EQ(lettersOf(LTNumber(78.7) + "%"), "%78,7");
    EXPECT_EQ(lettersOf("A: " + LTNumber(78.7) + "%"), "A: %78,7");
}

}  // namespace
