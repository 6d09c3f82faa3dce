/*
 * Checks the input view against the separate text field that does its work on the stage. The field
 * must lie over its view, hide behind dialogs and refuse text that breaks the view's pattern.
 * Typed text goes through the fixture's own stage, and the tests run a frame after moving a view
 * or opening a dialog, before they look at the field.
 */
#include "ui/widgets/text/UIInputText.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/Finger.h"

namespace {

struct Typing : Screen {
    Stage stage;
    Ref<UIInputText> input;

    explicit Typing(DeviceKind device) : Screen(2048, 1280, device), stage(2048, 1280) {
        runtime.services.stage = &stage;
        stage.root->add(window().group2D());
        input = viewFrom<UIViewContainer>(R"(<view name="page" width="400" height="300">
            <view name="input" type="inputtext" x="50" y="20" width="100" height="30"/></view>)",
                                          *this)
                    ->find<UIInputText>("input");
    }
    std::string type(const std::string& text) {
        // The stage's text names no receiver, so the field needs the focus first. Taking the focus
        // leaves the caret and the selection where a test has put them.
        input->textField()->focus();
        stage.text({text});
        return input->textField()->text();
    }
};

}  // namespace

TEST(UIInputText, LiesOverItsViewOnEveryDevice) {
    for (const DeviceKind device : {DeviceKind::Desktop, DeviceKind::Android}) {
        Typing typing(device);
        const TextInput& field = *typing.input->textField();
        EXPECT_EQ(transform(field.matrixToStage(), field.contentBox()), typing.input->absRect());
        typing.input->parent()->setX(300);
        typing.frame();
        EXPECT_EQ(transform(field.matrixToStage(), field.contentBox()), typing.input->absRect());
    }
}

TEST(UIInputText, HidesFromDialogsOnPhones) {
    Typing typing(DeviceKind::Android);
    const auto shown = [&] {
        typing.frame();
        return typing.input->textField()->visible;
    };
    EXPECT_TRUE(shown());
    typing.manager().createWaiting();
    EXPECT_TRUE(shown());
    typing.manager().destoryWaiting();
    const auto dialog = makeView("dialog", {0, 0, 100, 100}, 6);
    typing.manager().createThisDialog(dialog);
    EXPECT_FALSE(shown());
    typing.manager().destoryThisDialog(dialog);
    EXPECT_TRUE(shown());
    // Emptying the window must also take the field off the stage. What remains is the window's own
    // group, which the fixture added.
    typing.window().removeAllChildren(true);
    EXPECT_EQ(typing.stage.root->size(), 1u);
}

TEST(UIInputText, OfADialogHidesFromANoticeOnPhones) {
    Typing typing(DeviceKind::Android);
    const auto naming = viewFrom<UIViewContainer2D>(
        R"(<view name="naming"><view name="input" type="inputtext" width="100" height="30"/></view>)",
        typing);
    naming->removeFromParent();
    const TextInput& field = *naming->find<UIInputText>("input")->textField();
    // The dialog that holds the field does not hide it; the later notice does, until it is closed.
    typing.manager().createThisDialog(naming);
    typing.frame();
    EXPECT_TRUE(field.visible);
    const auto notice = makeView("notice", {0, 0, 100, 100}, UIViewManager::DIALOG_LAYER);
    typing.manager().createThisDialog(notice);
    typing.frame();
    EXPECT_FALSE(field.visible);
    typing.manager().destoryThisDialog(notice);
    typing.frame();
    EXPECT_TRUE(field.visible);
}

TEST(UIInputText, TakesBackWhatThePatternForbids) {
    Typing typing(DeviceKind::Android);
    TextInput& field = *typing.input->textField();
    typing.input->inputLimitReg = std::wregex(L"^[0-9\u0416]*$");
    EXPECT_EQ(typing.type("12"), "12");
    // The pattern has to match the whole text: "12a" fails, so the field goes back to "12".
    EXPECT_EQ(typing.type("a"), "12");
    EXPECT_EQ(typing.type("Ж"), "12Ж");
    field.select(1, 1);
    // The 5 goes in after the first character of "12Ж", and the caret follows it to 2 instead of
    // jumping to the end.
    EXPECT_EQ(typing.type("5"), "152Ж");
    EXPECT_EQ(field.caret(), 2u);
    field.blur();
    field.setText("70");  // set by the screen, not typed
    // The screen's "70" stands, and the 1 lands before it because the caret is at the start.
    EXPECT_EQ(typing.type("1"), "170");
}

TEST(UIInputText, AWholeWordTakesThePlaceOfWhatIsSelected) {
    Typing typing(DeviceKind::Android);
    TextInput& field = *typing.input->textField();
    field.setText("Recruit");
    for (const char* name : {"Alexander", "Katharina", "Bo"}) {
        field.select(0, field.text().size());
        EXPECT_EQ(typing.type(name), name);
    }
    // Selects the "o" of "Bo". The caret then stays behind "ert", where the "a" is added.
    field.select(1, 2);
    EXPECT_EQ(typing.type("ert"), "Bert");
    EXPECT_EQ(typing.type("a"), "Berta");
}
