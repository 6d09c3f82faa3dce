/*
 * Checks a message box with a fixed number of lines, where a line without a key fades after a
 * while and one with a key stays until it is removed by that key. The fixture adds messages, moves
 * time on by hand with pass(), and reads the visible lines back as one string.
 */
#include "ui/widgets/text/UITextContainer.h"

#include <gtest/gtest.h>

#include "runtime/base/Xml.h"
#include "tests/ui/Screen.h"

namespace {

struct Messages : Screen {
    const Ref<UITextContainer> messages = make<UITextContainer>();
    explicit Messages(const char* layout) {
        messages->setFromXml(parseXml(layout).first_child());
        messages->addToParent(&window());
    }
    void add(const std::string& text, const std::string& key = {}) {
        messages->addText({TextRun{text, {.size = 20}}}, key);
    }
    void pass(double seconds) { messages->update(seconds); }
    // The visible lines from top to bottom.
    std::string shown() const {
        std::vector<std::pair<double, std::string>> lines;
        for (const auto& child : messages->children()) {
            // Hidden and fully faded lines may still be children, so they are left out here.
            const auto* line = dynamic_cast<UIText*>(child.get());
            if (line && line->visible() && line->alpha() > 0) lines.push_back({line->y(), line->text()});
        }
        std::ranges::sort(lines);
        std::string text;
        for (const auto& [y, words] : lines) text += words + " ";
        return text;
    }
};

constexpr const char* Three = R"(<view name="messages" width="300" height="90" line="3"/>)";

}  // namespace

TEST(UITextContainer, RemovesTheOldestOfThreeLinesForANewOne) {
    Messages screen(Three);
    for (const char* text : {"a", "b", "c", "d"}) screen.add(text);
    EXPECT_EQ(screen.shown(), "b c d ");
}

TEST(UITextContainer, LetsEachLineFadeInItsTurn) {
    Messages screen(Three);
    screen.add("a");
    screen.pass(0.5);
    screen.add("b");
    screen.pass(0.25);
    // After 0.75 s both lines show. After one second "a" is gone, while "b" has had only half of
    // that time. The update of zero seconds runs the container once more without ageing "b".
    EXPECT_EQ(screen.shown(), "a b ");
    const double second = screen.messages->children()["UITextContainer1"]->y();
    screen.pass(0.25);
    screen.pass(0);
    EXPECT_EQ(screen.shown(), "b ");
    EXPECT_EQ(screen.messages->children().size(), 1u);
    // "b" keeps its place until the next message.
    EXPECT_EQ(screen.messages->children()["UITextContainer1"]->y(), second);
    screen.add("c");
    EXPECT_EQ(screen.messages->children()["UITextContainer1"]->y(), 0);
}

TEST(UITextContainer, KeepsALineWithAKeyBehindThePassingOnes) {
    Messages screen(Three);
    screen.add("passing");
    screen.add("waiting", "wait");
    screen.add("more");
    EXPECT_EQ(screen.shown(), "passing more ");
    // The keyed line stayed hidden behind the passing ones. Four seconds take those away and let
    // it appear, until "again" covers it.
    screen.pass(2);
    screen.pass(2);
    EXPECT_EQ(screen.shown(), "waiting ");
    screen.add("again");
    EXPECT_EQ(screen.shown(), "again ");
    // A key that no line has comes first and must do no harm. The second call takes out the kept
    // line, so nothing comes back once "again" has faded.
    screen.messages->removeText("other");
    screen.messages->removeText("wait");
    screen.pass(2);
    screen.pass(2);
    EXPECT_EQ(screen.shown(), "");
}

TEST(UITextContainer, DropsAMessageWhenAllItsLinesStay) {
    Messages screen(R"(<view name="messages" width="300" height="90" line="1"/>)");
    screen.add("waiting", "wait");
    screen.add("passing");
    EXPECT_EQ(screen.shown(), "waiting ");
}
