/*
 * Drives a text field as a player would, with keys, text and presses sent to the stage, and checks
 * its text, caret, focus and reports of changes. Typed text reaches the field only while it has
 * the focus, so the tests focus or press it first. A stage.text() call with true carries text that
 * an input method is still composing: the field shows it, and later input replaces or completes
 * it.
 */
#include "runtime/text/TextInput.h"

#include <gtest/gtest.h>

#include "runtime/display/Shape.h"
#include "tests/TestRuntime.h"

namespace {

struct TextInputTest : testing::Test {
    TestRuntime runtime;
    Stage stage;
    const Ref<TextInput> input = make<TextInput>();
    int changes = 0;

    TextInputTest() {
        runtime.services.stage = &stage;
        stage.root->add(input);
        input->setFormat({.size = 20});
        input->setSize(200, 30);
        input->onChange.add(input.get(), [this] { ++changes; });
    }
    // The field covers 200 by 30 from the stage's corner, so a press at x = 50 hits it and one at
    // x = 250 misses.
    void press(double x, double y) {
        stage.pointer({PointerEvent::Kind::Mouse, PointerEvent::Phase::Down, 0, x, y});
        stage.pointer({PointerEvent::Kind::Mouse, PointerEvent::Phase::Up, 0, x, y});
    }
    void key(uint32_t code, bool shift = false, bool control = false) {
        stage.key({code, true, shift, control});
        stage.key({code, false, shift, control});
    }
};

TEST_F(TextInputTest, HoldsTypingAndPastingToItsLimits) {
    input->setMaxChars(5);
    // Allows the range from a to c, the middle dot as an escape, and an emoji. Case counts, so
    // "xaz·B" loses x, z and B.
    input->setRestrict("a-c\\u00B7😀-");
    input->focus();
    stage.text({"xaz·B"});
    EXPECT_EQ(input->text(), "a·");
    stage.text({"b😀"});
    EXPECT_EQ(input->text(), "a·b😀");
    // The caret and the limit count UTF-16 units: three single ones and two for the emoji make 5.
    EXPECT_EQ(input->caret(), 5u);
    stage.text({"c"});
    EXPECT_EQ(changes, 2);  // the field is full, so the "c" is not added

    key(Key::Backspace);
    EXPECT_EQ(input->text(), "a·b");
    stage.clipboard->write("c😀");  // the emoji needs two UTF-16 units, but only one is free after the "c"
    key('V', false, true);
    EXPECT_EQ(input->text(), "a·bc");
    // With everything selected, the paste replaces the old text, so all five units are free and
    // the emoji fits.
    key('A', false, true);
    key('V', false, true);
    EXPECT_EQ(input->text(), "c😀");
    key(Key::Left);
    // One step to the left passes both units of the emoji, from 3 to 1, and never stops between
    // them.
    EXPECT_EQ(input->caret(), 1u);
    key(Key::Right, true);
    key('X', false, true);
    EXPECT_EQ(stage.clipboard->read(), "😀");

    changes = 0;
    input->setText("Anything goes");  // changes by the program are not limited and not reported
    EXPECT_EQ(input->text(), "Anything goes");
    EXPECT_EQ(changes, 0);
}

TEST_F(TextInputTest, KeepsSeveralLinesInOne) {
    input->focus();
    stage.clipboard->write("one\r\ntwo\u2028three");
    key('V', false, true);
    // "\r\n" counts as one line break and becomes a single space.
    EXPECT_EQ(input->text(), "one two three");
    input->setSize(0, 0);
    const double width = input->width();
    input->setText("one\ntwo\nthree");  // text from the program is kept in one line, too
    EXPECT_EQ(input->width(), width);
}

TEST_F(TextInputTest, MayBeRewrittenWhileItTellsOfAChange) {
    input->setText("1234");
    input->focus();
    input->select(2, 2);
    // The listener sets the text from inside the report. That must neither start another report,
    // which would recurse, nor move the caret: "x" makes "12x34", the reset restores "1234" with
    // the caret at 2, and the "5" then lands there.
    input->onChange.add(input.get(), [this] {
        if (input->text().find('x') != std::string::npos) input->setText("1234");
        input->setText(input->text());
    });
    stage.text({"x"});
    EXPECT_EQ(input->text(), "1234");
    EXPECT_EQ(input->caret(), 2u);
    stage.text({"5"});
    EXPECT_EQ(input->text(), "12534");
    EXPECT_EQ(input->caret(), 3u);
}

TEST_F(TextInputTest, HasTheFocusWhileItIsPressedAndShown) {
    int in = 0, out = 0;
    input->onFocusIn.add(input.get(), [&] { ++in; });
    input->onFocusOut.add(input.get(), [&] { ++out; });
    press(50, 10);
    EXPECT_TRUE(input->focused());
    EXPECT_TRUE(stage.typing);
    // A second press in the focused field must not report the focus again, so the counts stay at
    // one each.
    press(50, 10);
    press(250, 10);
    EXPECT_FALSE(input->focused());
    EXPECT_FALSE(stage.typing);
    EXPECT_EQ(std::pair(in, out), std::pair(1, 1));

    press(50, 10);
    const auto dialog = make<NodeGroup>();
    const auto ground = make<Shape>();
    ground->beginFill(0);
    ground->rect(0, 0, 300, 100);
    dialog->add(ground);
    stage.root->add(dialog);
    press(50, 10);
    EXPECT_FALSE(input->focused()) << "a press on what covers the field must not focus it";
    dialog->removeFromParent();

    press(50, 10);
    // Hiding the parent is enough to take the focus away once a frame has run.
    stage.root->visible = false;
    stage.frame();
    EXPECT_FALSE(input->focused());
    stage.root->visible = true;

    press(50, 10);
    input->removeFromParent();
    stage.text({"lost"});
    EXPECT_EQ(input->text(), "");
    EXPECT_FALSE(stage.typing);
    // The focus came with four presses on the field and went in four ways: a press outside, a
    // press on the dialog, the hidden root and the removal.
    EXPECT_EQ(std::pair(in, out), std::pair(4, 4));
}

TEST_F(TextInputTest, FloatsAboveEverythingElse) {
    stage.root->scaleX = 2;
    stage.root->scaleY = 1.5;
    auto page = make<NodeGroup>();
    stage.root->add(page);
    page->add(input);
    input->setViewport({100, 60, 80, 30});
    // The viewport takes the field out of the page and puts it into the root, after the page.
    EXPECT_EQ(stage.root->indexOf(input.get()), 1);
    EXPECT_EQ(input->toStage({0, 0}), glm::dvec2(100, 60));
    // The viewport is given in stage coordinates, so the root's scale must be undone: 80 units
    // stay 80 and do not become 160.
    EXPECT_EQ(input->toStage({80, 30}), glm::dvec2(180, 90));
    press(170, 80);
    EXPECT_TRUE(input->focused());
}

TEST_F(TextInputTest, HoldsWhatAnInputMethodStillComposes) {
    input->focus();
    stage.text({"にほ", true});
    EXPECT_EQ(input->text(), "にほ");
    key(Key::Backspace);  // handled by the input method, so the field must ignore it
    stage.text({"", true});
    stage.text({"日本"});
    EXPECT_EQ(input->text(), "日本");
    // Text that is still being composed is not reported; only the finished text counts as a
    // change.
    EXPECT_EQ(changes, 1);

    stage.text({"人", true});
    press(250, 10);  // a press outside the field, such as on a SEND button, completes the text
    EXPECT_EQ(input->text(), "日本人");
    EXPECT_EQ(changes, 2);
    // The press has already completed this text, so adding it again would give "日本人人".
    stage.text({"人"});  // the input method now sends the completed text, too
    EXPECT_EQ(input->text(), "日本人");

    input->focus();
    input->holdsFocus = true;
    stage.text({"の", true});
    press(250, 10);
    EXPECT_EQ(input->text(), "日本人の");
    stage.text({"の"});
    EXPECT_EQ(input->text(), "日本人の");
}

// Enter arrives before the input method sends the completed text.
TEST_F(TextInputTest, WhatHasBeenSentWhileItWasComposedDoesNotComeAgain) {
    input->focus();
    for (int line = 0; line < 2; ++line) {
        stage.text({"네", true});
        EXPECT_EQ(input->text(), "네");
        // Stands for a program that sends the text and clears the field during composition. The
        // finished text that follows must be dropped, or it would appear in the empty field.
        input->setText("");
        stage.text({"", true});
        stage.text({"네"});
        EXPECT_EQ(input->text(), "");
    }
    // Only the late copy is dropped. The same text without a composition before it is new input.
    stage.text({"네"});
    EXPECT_EQ(input->text(), "네");
}

}  // namespace
