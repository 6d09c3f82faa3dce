/*
 * Checks the text views: their size and alignment, when they lay out their lines again, their
 * filters, taps on them and the timed fade. Most tests add a view to a page, set its text and then
 * measure the line nodes inside its container, since these show what the layout really did. The
 * last test asks the view factory for each layout type and compares the class it makes.
 */
#include "ui/widgets/text/UIText.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/text/UITextFade.h"

namespace {

// A page on a screen with two pixels per layout unit.
struct Texts : Screen {
    Ref<UIViewContainer2D> page = makeView("page", {0, 0, 400, 300});
    Texts() : Screen(2048, 1280) { page->addToParent(&window()); }
    template <class Text = UIText>
    Ref<Text> add(const char* attributes = "") {
        const auto document = parseXml("<view name=\"text\" " + std::string(attributes) + "/>");
        const auto text = make<Text>();
        text->setFromXml(document.first_child());
        page->addChild(text);
        return text;
    }
};

LTPieces written(const std::string& text, double size = 20) { return {TextRun{text, {.size = size}}}; }

// Returns the vertical middle of the capital letters in the first line, in layout units from the view's top.
double middle(const UIText& text) {
    // The line's y is its baseline, so half the ascent above it is the middle of the capitals. The
    // cast is unchecked and needs a text with at least one line.
    const TextLine& line = static_cast<const TextLine&>(*text.container()->child(0));
    return line.y - line.ascent / 2;
}

}  // namespace

TEST(UIText, IsAsLargeAsItsText) {
    Texts texts;
    const auto text = texts.add();
    text->setText(written("READY"));
    const auto& line = static_cast<const TextLine&>(*text->container()->child(0));
    const Box box = line.contentBox();
    EXPECT_NEAR(text->textWidth(), box.width + 0.5 * box.height, 1e-9);
    EXPECT_NEAR(text->textHeight(), 1.5 * box.height - line.descent, 1e-9);
    // The view was given no width, so it takes that of its text, here with two pixels per layout
    // unit.
    EXPECT_NEAR(text->width(), 2 * text->textWidth(), 1e-9);
    EXPECT_NEAR(middle(*text), text->textHeight() / 2, 0.01);
    text->clear();
    EXPECT_EQ(text->width(), 0);
}

TEST(UIText, StandsWhereItsAlignmentSays) {
    Texts texts;
    struct Case {
        const char* align;
        double x, y;  // the shares of the free space that are left of the text and above it
    };
    for (const auto& [align, x, y] : {Case{"westnorth", 0, 0},
                                      {"north", 0.5, 0},
                                      {"eastsouth", 1, 1},
                                      {"center", 0.5, 0.5},
                                      {"south", 0.5, 1},
                                      {"east", 1, 0.5}}) {
        const auto text = texts.add(R"(width="200" height="100")");
        text->setTextAlign(align);
        text->setText(written("READY"));
        const auto& line = static_cast<const TextLine&>(*text->container()->child(0));
        const double beside = 0.25 * line.contentBox().height;
        const bool west = text->isTextAlign(UIView::WEST_BORDER);
        EXPECT_NEAR(line.x, west ? beside : x * (200 - line.width()) - (x == 1 ? beside : 0), 1e-6) << align;
        // A text 30 high leaves 70 of the 100 units free, so its middle lies at 15, 50 or 85.
        EXPECT_NEAR(middle(*text), y * (100 - text->textHeight()) + text->textHeight() / 2, 0.01) << align;
    }
    const auto text = texts.add();
    // An unknown name is reported once and leaves the text at the west border.
    text->setTextAlign("middle");
    EXPECT_EQ(texts.runtime.takeErrors().size(), 1u);
    EXPECT_TRUE(text->isTextAlign(UIView::WEST_BORDER));
}

TEST(UIText, FitsItsLinesIntoAGivenHeight) {
    Texts texts;
    const std::string words = "one two three four five six seven eight nine ten";
    const auto squeezed = texts.add(R"(width="100" height="40" wordWrap="true")");
    squeezed->setText(written(words));
    EXPECT_GT(squeezed->numLines(), 2u);
    EXPECT_NEAR(squeezed->textHeight(), 40, 1e-9);
    EXPECT_LT(squeezed->container()->child(squeezed->numLines() - 1)->y, 40);

    const auto stretched = texts.add(R"(width="100" height="300" wordWrap="true" vstretch="true")");
    stretched->setText(written(words));
    EXPECT_NEAR(stretched->textHeight(), 300, 1e-9);
    // The last line must lie far down, which shows that the added space went between the lines and
    // not below them.
    EXPECT_GT(stretched->container()->child(stretched->numLines() - 1)->y, 200);
}

TEST(UIText, LaysOutOnlyWhatHasChanged) {
    Texts texts;
    const auto text = texts.add();
    auto isNew = [&, last = Ref<Node>()](const auto& set) mutable {
        set();
        // A layout makes new line nodes, so a different first line means that the text was laid
        // out again. The reference in last keeps the old node alive; otherwise a new one might get
        // the same address and look unchanged.
        return std::exchange(last, text->container()->child(0)) != text->container()->child(0);
    };
    const auto say = [&] { text->setText("12 km/h"); };
    const auto sayRich = [&] { text->setText(written("12 km/h")); };
    EXPECT_TRUE(isNew(say));
    EXPECT_FALSE(isNew(say));
    // The compose width, the width and the alignment shape the lines, so the same text must be
    // laid out again after each of these changes.
    text->setComposeWidth(300);
    EXPECT_TRUE(isNew(say));
    text->setWidth(100);
    EXPECT_TRUE(isNew(say));
    text->setTextHAlign("right");
    EXPECT_TRUE(isNew(say));
    // Plain and rich text with the same words count as different, in both directions.
    EXPECT_TRUE(isNew(sayRich));
    EXPECT_FALSE(isNew(sayRich));
    EXPECT_TRUE(isNew(say));
}

TEST(UIText, TurnsGreyOnlyWhenItsLayoutAllowsIt) {
    Texts texts;
    for (const bool colorfull : {false, true}) {
        const auto text = texts.add(colorfull ? R"(outline="0x102030" colorfull="true")" : R"(outline="7")");
        text->setShadow(Shadow());
        text->setText(written("SOLD OUT"));
        text->setDisable(true);
        const auto& filters = static_cast<const TextLine&>(*text->container()->child(0)).filters;
        // The outline and the shadow make two filters. With colorfull, the grey of a disabled text
        // is added right after the outline.
        ASSERT_EQ(filters.size(), colorfull ? 3u : 2u);
        EXPECT_EQ(std::get<Glow>(filters[0]).rgb, colorfull ? 0x102030u : 7u);
        EXPECT_EQ(std::holds_alternative<Grey>(filters[1]), colorfull);
    }
}

TEST(UIText, RefusesTheInputAttribute) {
    Texts texts;
    EXPECT_THROW(texts.add(R"(isinput="true")"), Error);
}

namespace {

class Notice : public UIViewContainer2D {
public:
    static const ScreenLayout Layout;
    static inline int taps = 0;

private:
    void onRead() {
        ++taps;
        // The notice leaves its parent in the midst of its own callback. The test's reference
        // keeps the object alive until the tap is handled.
        removeFromParent(true);
    }
};
const ScreenLayout Notice::Layout{{"notice_of_a_test"}, {{"onRead", &Notice::onRead}}};

}  // namespace

TEST(UIText, ForgivesASmallSlipOfATap) {
    for (const double slip : {40, 60}) {
        Screen screen;
        Notice::taps = 0;
        const auto notice = make<Notice>();
        Notice::Layout.build(*notice, parseXml(R"(<view name="notice" width="400" height="300">
            <view name="read" type="text" x="100" y="100" width="100" height="40" callback="onRead"/></view>)"));
        notice->addToParent(&screen.window());
        Finger finger{screen};
        // The tap starts in the middle of the text, which reaches from 100 to 200. A slip of 40
        // lifts the finger at 240, which is 40 units beyond the edge, and still counts; one of 60
        // does not.
        finger.down({150, 120});
        finger.move({50 + slip, 0});
        finger.up();
        EXPECT_EQ(Notice::taps, slip < 50) << slip;
    }
}

TEST(UITextFade, ShowsEachTextForItsTime) {
    Texts texts;
    const auto text = texts.add<UITextFade>();
    text->setText("+10");
    text->update(0.5);
    EXPECT_EQ(text->alpha(), 1);
    text->update(0.125);
    // The half second of full opacity is over, and 0.125 s of fading costs half of the alpha.
    EXPECT_EQ(text->alpha(), 0.5);
    text->setText("+10");  // setting the same text shows it again from the beginning
    // A new show time also applies to the text already on show. The step from 0.9 to 1.15 s passes
    // its end, and the text is gone after it.
    text->showtime = 1;
    text->update(0.9);
    EXPECT_EQ(text->alpha(), 1);
    text->update(0.25);
    EXPECT_FALSE(text->visible());
    text->isDisable = true;
    text->setText("+20");
    EXPECT_FALSE(text->visible());
}

TEST(Texts, HaveTheirLayoutTypes) {
    const Screen screen;
    const std::pair<const char*, const char*> types[]{
        {"text", "UIText"},
        {"simpletext", "UIText"},
        {"scrolltext2d", "UIText"},
        {"textfade", "UITextFade"},
        {"imagetext", "UIImageText"},
        {"simpleimagetext", "UISimpleImageText"},
        {"textcontainer", "UITextContainer"},
        {"inputtext", "UIInputText"},
        {"textArea2d", "UITextArea2D"},
    };
    const auto document = parseXml("<view/>");
    for (const auto& [type, name] : types) {
        ASSERT_TRUE(UIViewFactory::types().contains(type)) << type;
        const auto view = UIViewFactory::types().at(type)(document.first_child());
        // For a reference to a polymorphic base, typeid gives the class of the object itself, here
        // the one the factory made.
        const UIView& made = *view;
        EXPECT_EQ(typeName(typeid(made)), name);
    }
}
