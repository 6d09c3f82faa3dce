/*
 * Composes text and inline pictures into lines and checks their measures, their breaks and the
 * pixels they draw. Positions are relative to the baseline and y grows downwards, so whatever
 * stands above the baseline has a negative y. Where measures are not enough, a line is drawn into
 * an Image with a matrix that places its baseline, and the pixels are read back.
 */
#include "runtime/text/Text.h"

#include <gtest/gtest.h>

#include "runtime/display/Shape.h"

namespace {

constexpr auto Latin = "AlternateGothic2 BT CFF";
using Baseline = TextFormat::Baseline;

Ref<Node> square(double size) {
    auto shape = make<Shape>();
    shape->beginFill(0xFF0000);
    shape->rect(0, 0, size, size);
    return shape;
}

// The block ends with this function, while the returned references keep its lines for the caller.
std::vector<Ref<TextLine>> compose(std::vector<TextPiece> pieces, double width = TextBlock::Unwrapped) {
    TextBlock block;
    block.setContent(std::move(pieces));
    return block.compose(width);
}

TEST(Text, TakesItsSizeFromItsFontsAndPicturesNotFromItsLetters) {
    const auto digits = compose({TextRun{"1,111", {.size = 40}}})[0];
    const auto accents = compose({TextRun{"ÅÇ,gj", {.size = 40}}})[0];
    EXPECT_EQ(digits->ascent, accents->ascent);
    EXPECT_EQ(digits->height(), accents->height());
    EXPECT_DOUBLE_EQ(digits->height(), digits->ascent + digits->descent);

    const auto level = square(60), bottom = square(10);
    const auto mixed = compose(
        {TextRun{"A", {.size = 40}}, TextInline{level, 60, 60, {.baseline = Baseline::IdeographicCenter}},
         TextInline{bottom, 10, 10, {.baseline = Baseline::IdeographicBottom}, 5, 7}})[0];
    // The tall picture raises the line's height to 60 but leaves the ascent to the font.
    EXPECT_EQ(mixed->ascent, digits->ascent);
    EXPECT_EQ(mixed->height(), 60);
    EXPECT_NEAR(level->y + 30, -digits->ascent / 2, 0.01);  // the centres are aligned
    EXPECT_GT(bottom->y + 10, 0);                           // this picture reaches below the baseline
    // The second picture has a margin of 5 before it and 7 after it: it starts at 60 + 5 from the
    // first one, and the line ends 10 + 7 after its start.
    EXPECT_DOUBLE_EQ(bottom->x, level->x + 65);
    EXPECT_DOUBLE_EQ(mixed->width(), bottom->x + 17);
    // A glow is drawn around the line but must not change its measured height.
    mixed->filters = {Glow{0, 1, 20, 20, 8}};
    EXPECT_EQ(mixed->height(), 60);

    const auto alone = square(30);
    const auto picture = compose({TextInline{alone, 30, 30, {.baseline = Baseline::IdeographicBottom}}})[0];
    // Without any text there is no font to measure, so ascent and descent cancel out and the
    // height comes from the picture, which stands on the baseline.
    EXPECT_EQ(picture->ascent + picture->descent, 0);
    EXPECT_EQ(picture->height(), 30);
    EXPECT_EQ(alone->y, -30);
}

TEST(Text, BreaksAtTheSamePlacesAtEveryScale) {
    const char* texts[]{
        "The quick brown fox jumps over the lazy dog, again and again, until Friday-afternoon.",
        "次の戦闘の前に、戦車に燃料が必要です。「補給」しますか？",
        "다음 전투 전에 전차에 연료가 필요합니다."};
    for (const char* text : texts) {
        // Scales the font and the wrapping width together, then divides the widths by the scale
        // again. Rounding to a millionth hides floating-point noise, so the results can be
        // compared exactly.
        const auto shape = [&](double scale) {
            std::vector<std::pair<size_t, double>> lines;
            for (const auto& line :
                 compose({TextRun{text, {.family = Latin, .size = 17 * scale}}}, 190 * scale))
                lines.emplace_back(line->atoms(), std::round(line->width() / scale * 1e6));
            return lines;
        };
        const auto once = shape(1);
        // With a single line there would be no break to compare.
        EXPECT_GT(once.size(), 1u);
        EXPECT_EQ(shape(1.37), once);
        EXPECT_EQ(shape(3), once);
    }
}

TEST(Text, BreaksAtWordsThenAnywhereAndAtLineBreaks) {
    const auto widths = [](const std::string& text, double width) {
        std::vector<size_t> atoms;
        for (const auto& line : compose({TextRun{text, {.size = 20}}}, width)) atoms.push_back(line->atoms());
        return atoms;
    };
    const double ab = compose({TextRun{"aabb", {.size = 20}}})[0]->width();
    // The space counts as an atom of the line that it ends, which makes five.
    EXPECT_EQ(widths("aabb aabb", ab), (std::vector<size_t>{5, 4}));
    EXPECT_EQ(widths("aabbaabb", ab), (std::vector<size_t>{4, 4}));
    // The lines are "ab", two empty ones and "ab": "\r\n" is one break, not two.
    EXPECT_EQ(widths("ab\n\r\n\nab\n", 1000).size(), 4u);    // a last line break adds no line
    EXPECT_EQ(widths("ffi", 1000), std::vector<size_t>{3});  // three letters, not one ligature
    EXPECT_TRUE(widths("", 1000).empty());

    const auto lines = compose({TextRun{"aabb aabb", {.size = 20}}}, ab);
    EXPECT_DOUBLE_EQ(lines[0]->width(), ab);  // the space at the end of the line doesn't count
    TextBlock justified;
    justified.setJustify(true);
    justified.setContent({TextRun{"aa bb aabb", {.size = 20}}});
    const auto spread = justified.compose(ab * 1.5);
    ASSERT_EQ(spread.size(), 2u);
    // Only the line that wraps is stretched to the full width; the last one keeps its natural
    // width.
    EXPECT_DOUBLE_EQ(spread[0]->width(), ab * 1.5);
    EXPECT_DOUBLE_EQ(spread[1]->width(), ab);
}

// Names and chat may contain any character.
TEST(Text, SetsEmojiAndLeavesOutTheSignsThatNoFaceHas) {
    const auto width = [](const char* text) { return compose({TextRun{text, {.size = 20}}})[0]->width(); };
    EXPECT_GT(width("😀"), 10);
    EXPECT_GT(width("🇩🇪"), 10);
    // The skin tone must not show up as a second sign beside the hand.
    EXPECT_EQ(width("👍🏽"), width("👍"));
    // Neither the combining stroke nor the private-use character may add any width.
    EXPECT_EQ(width("W\u0337\uE000"), width("W"));
    EXPECT_GT(width("ไทย"), width("ไ"));  // letters are never left out
}

// Phones type a curly apostrophe, which is as wide as a whole character in East Asian fonts.
TEST(Text, KeepsTheApostropheInItsWord) {
    const auto width = [](const char* text, const char* family) {
        return compose({TextRun{text, {.family = family, .size = 20}}})[0]->width();
    };
    for (const char* family : {"NotoSans CFF", "Qnix CFF", "MotoyaLMaru"})
        EXPECT_DOUBLE_EQ(width("Don’t shoot", family), width("Don’t shoot", Latin)) << family;
    // Between Chinese characters the same sign keeps its full width: five signs of 20 each.
    EXPECT_DOUBLE_EQ(width("他说‘好’", "NotoSans CFF"), 5 * 20);
}

// A text view leaves a quarter of the line's height free above and below the text. In some font families, it
// raises the text by 7 % of the line's height.
TEST(Text, StandsInTheMiddleOfATextView) {
    struct Case {
        const char *family, *text;
        double raised;
    } const cases[]{{Latin, "HE", 0},
                    {"ALTERNAN CFF", "НЕ", 0.07},
                    {"Qnix CFF", "전투시작", 0},
                    {"Qnix CFF", "戦車東国", 0},
                    {"MotoyaLMaru", "戦車東国", 0.07},
                    {"MotoyaLMaru", "OK", 0},
                    {"Noto Sans SC Regular", "坦克东国", 0}};
    for (const auto& [family, text, raised] : cases) {
        const auto line = compose({TextRun{text, {.family = family, .size = 100}}})[0];
        const double height = line->height(), all = 1.5 * height - line->descent;
        Image image(400, 200);
        // Puts the baseline a quarter of the height plus the ascent below the top, less the
        // family's raise, rounded to a whole pixel row.
        image.draw(*line, {1, 0, 0, 0, 1, 0, 0, std::round(line->ascent + (0.25 - raised) * height), 1});
        int top = 200, bottom = 0;
        // Finds the first and last rows with ink. The bottom is one past the last row, so ink in
        // rows 40 to 109 gives 40 and 110, with the middle at 75.
        for (int i = 0; i < 400 * 200; ++i) {
            if (image.at(i % 400, i / 400) == 0) continue;
            top = std::min(top, i / 400);
            bottom = i / 400 + 1;
        }
        EXPECT_NEAR((top + bottom) / 2.0, all / 2, 3) << text;
    }
}

TEST(Text, TurnsWithItsNode) {
    const auto line = compose({TextRun{"turned", {.size = 30}}})[0];
    const auto ink = [&](const glm::dmat3& matrix) {
        Image image(120, 120);
        image.draw(*line, matrix);
        double sum = 0;
        // Adds up the alpha values, so a half-covered pixel counts as half. The total should
        // hardly depend on the direction of the text.
        for (int i = 0; i < 120 * 120; ++i) sum += (image.at(i % 120, i / 120) >> 24) / 255.0;
        return sum;
    };
    const double upright = ink({1, 0, 0, 0, 1, 0, 10.3, 60, 1});
    EXPECT_GT(upright, 500);
    // This matrix is a quarter turn: the text runs down the image from 60,10.3 instead of to the
    // right.
    EXPECT_NEAR(ink({0, 1, 0, -1, 0, 0, 60, 10.3, 1}), upright, 20);
}

TEST(Text, GlowsWithinHalfItsBlur) {
    const auto line = compose({TextRun{"I", {.size = 40, .rgb = 0xFFFFFF}}})[0];
    const auto draw = [&] {
        Image image(60, 60);
        image.draw(*line, {1, 0, 0, 0, 1, 0, 20, 50, 1});
        return image;
    };
    // Returns the first column in row 35 that is more than half opaque, or 60 if there is none.
    // The row lies 15 above the baseline and crosses the letter.
    const auto firstInk = [](const Image& image) {
        for (int x = 0; x < 60; ++x) {
            if (image.at(x, 35) >> 24 > 128) return x;
        }
        return 60;
    };
    const int letter = firstInk(draw());
    line->filters = {Glow{0x00FF00, 1, 8, 8, 16}};
    const Image glowing = draw();
    // A blur of 8 reaches 4 pixels beyond the letter. Two pixels out the glow is fully opaque, and
    // six pixels out there is nothing.
    EXPECT_NEAR(firstInk(glowing), letter - 4, 1);
    EXPECT_EQ(glowing.at(letter - 2, 35), 0xFF00FF00u);
    EXPECT_EQ(glowing.at(letter - 6, 35), 0u);
    // Filters work in the order of the list, so Grey receives the letter together with its glow.
    line->filters.push_back(Grey{});
    EXPECT_EQ(draw().at(letter - 2, 35), 0xFF9B9B9Bu);  // the filter affects the glow as well
}

}  // namespace
