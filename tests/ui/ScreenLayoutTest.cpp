/*
 * Builds screens from a small XML document and checks that their parts, handlers, pictures and
 * positions come out right. TestMail loads its pictures and calls `build` itself when they have
 * arrived, while TestPage leaves both to `load` and goes on in `onBuilt`. Both read the files that
 * the Mail fixture puts into the runtime, so the fixture must exist before the screens. The last
 * test does without these screens and loads texts straight from a document.
 */
#include "ui/core/ScreenLayout.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "tests/content/Installed.h"
#include "tests/ui/Screen.h"
#include "ui/core/UIViewFactory.h"

namespace {

// A screen with a layout, parts, handlers and pictures.
class TestMail : public UIViewContainer2D {
public:
    TestMail() { loadResources(Layout.pictures); }
    // Builds first, so that the views already exist when the base class goes on.
    void onloadResourcesCompleted() override {
        Layout.build(*this);
        UIViewContainer2D::onloadResourcesCompleted();
    }
    static const ScreenLayout Layout;
    std::string told;

private:
    void onClose() { views().destoryThisDialog(this); }
    // Gets the view that called the handler. A call from "panel" thus adds "title panel", which
    // also proves that `_title` was filled.
    void onLetter(UIViewContainer2D& letter) { told += _title->name() + " " + letter.name(); }
    Ref<UIViewContainer2D> _title;
};
const ScreenLayout TestMail::Layout{LayoutName{"test_mail"},
                                    {
                                        {"title", &TestMail::_title},
                                        {"onClose", &TestMail::onClose},
                                        {"onLetter", &TestMail::onLetter},
                                    },
                                    pictures("ui2d/mail/", {"BackGround"})};

// Three things must not show up in the tree at 1024x640: the banner marked as wide, the view of
// the unknown type together with its child, and the template, which only serves as a pattern for
// rows.
constexpr const char* MailLayout = R"(
    <view name="mail" type="sprite2d" x="0" y="0" width="600" height="400" layout="center" layer="front">
        <view name="panel" type="sprite2d" width="600" height="60">
            <view name="title" type="sprite2d" x="20" width="100" height="30"/>
            <view name="banner" type="sprite2d" wide="true" width="10" height="10"/>
        </view>
        <view name="odd" type="rainbow"><view name="inner" type="sprite2d"/></view>
        <view name="list" type="vector" y="60" width="600" height="300"/>
        <template name="row"><view name="letter" type="sprite2d" width="600" height="50"/></template>
    </view>)";

// A page that sets its own width and a child's position, both in layout units.
struct TestPage : UIViewContainer2D {
    // The document gives a width of 600, but the 700 set here before loading must win.
    TestPage() {
        setWidth(700);
        Layout.load(*this);
    }
    // Runs when `title` is filled, and replaces the x of 20 from the document.
    void onBuilt() override { title->setAlignPointX(30); }
    // Counts the updates, to show that a screen gets none before it is built.
    void update(double) override { ++frames; }
    static const ScreenLayout Layout;
    Ref<UIViewContainer2D> title;
    int frames = 0;
};
// Shares the document with TestMail but names only one part: a table needn't list everything in
// its document.
const ScreenLayout TestPage::Layout{
    LayoutName{"test_mail"}, {{"title", &TestPage::title}}, pictures("ui2d/mail/", {"BackGround"})};

struct Mail : Screen {
    explicit Mail(int width = 1024, int height = 640) : Screen(width, height) {
        runtime.files.app["assets/ui2d/mail/BackGround.png"] = Image(1, 1).png();
        shipLayout(MailLayout);
    }
    // Replaces the document of both screens, so call it before the screen in question is built.
    void shipLayout(std::string_view text) {
        runtime.files.app["layouts/test_mail.xml"] = Bytes(text.begin(), text.end());
    }
};

}  // namespace

TEST(ScreenLayout, BuildsAScreenWithItsPartsAndHandlers) {
    Mail mail;
    const auto screen = make<TestMail>();
    mail.manager().createThisDialog(screen);
    EXPECT_EQ(screen->parent(), nullptr);  // not shown yet, since the pictures are loaded first
    mail.runtime.loop.runFor(100);
    // The layout "center" gives x = (1024 - 600) / 2 = 212 and y = (640 - 400) / 2 = 120.
    EXPECT_EQ(mail.window().tree(),
              "window UIWindow (x=0, y=0, w=1024, h=640) layer 2\n"
              "  mail TestMail (x=212, y=120, w=600, h=400) layer 3\n"
              "    panel UIViewContainer2D (x=0, y=0, w=600, h=60) layer 2\n"
              "      title UIViewContainer2D (x=20, y=0, w=100, h=30) layer 2\n"
              "    list UIViewContainer (x=0, y=60, w=600, h=300) layer 2\n");
    EXPECT_EQ(mail.runtime.takeErrors().size(), 1u);  // the type "rainbow" doesn't exist

    screen->find("panel")->callHandler("onLetter");
    EXPECT_EQ(screen->told, "title panel");
    // The table has no "onReply", so the call is reported as an error and doesn't throw.
    screen->find("title")->callHandler("onReply");
    EXPECT_EQ(mail.runtime.takeErrors().size(), 1u);
    screen->find("title")->callHandler("onClose");
    EXPECT_TRUE(mail.window().children().empty());
}

TEST(ScreenLayout, AScreenThatIsAddedUnbuiltWaitsAndEndsUpLikeOneThatIsAddedBuilt) {
    // Twice 1024x640, so a layout unit is two pixels: the width of 700 becomes 1400 and the
    // title's x of 30 becomes 60.
    Mail mail(2048, 1280);
    const auto early = make<TestPage>();
    mail.window().addChild(early);
    mail.frame();
    ASSERT_FALSE(early->isBuilt());
    // The screen can be found by its name from the document even before it is built.
    EXPECT_EQ(mail.window().find("mail"), early);
    EXPECT_EQ(early->frames, 0);
    mail.runtime.loop.runFor(100);
    mail.frame();
    EXPECT_GT(early->frames, 0);
    EXPECT_EQ(early->width(), 1400);
    EXPECT_EQ(early->title->x(), 60);

    early->removeFromParent();
    const auto late = make<TestPage>();
    // The picture is still loaded from the first page, so this page is complete without a run of
    // the loop.
    ASSERT_TRUE(late->isBuilt());
    mail.window().addChild(late);
    EXPECT_EQ(early->tree(), late->tree());
    mail.runtime.takeErrors();
}

TEST(ScreenLayout, RepeatsTheRowsOfATemplate) {
    Mail mail;
    const auto document = XMLResources::getXMLByName(LayoutName{"test_mail"});
    auto row = getTemplate(document, "row");
    // Both rounds rename the same element, so `addTemplate` must put a copy of it into the list.
    // Otherwise both rows would end up as "second".
    for (const char* name : {"first", "second"}) {
        row.child("view").attribute("name") = name;
        addTemplate(row, document, "list");
    }
    const auto screen = make<TestMail>();
    // Builds from the changed document instead of the file. The loop never runs here, so the
    // screen doesn't build itself a second time.
    TestMail::Layout.build(*screen, document);
    EXPECT_EQ(screen->find("list")->children().size(), 2u);
    EXPECT_EQ(screen->find("list/second")->height(), 50);
    mail.runtime.takeErrors();
}

TEST(ScreenLayout, FailsLoudlyWithoutAPart) {
    Mail mail;
    mail.shipLayout(R"(<view name="mail" type="sprite2d"><view name="title" type="vector"/></view>)");
    const auto screen = make<TestMail>();
    EXPECT_THROW(TestMail::Layout.build(*screen), Error);  // the part exists, but has another type
}

TEST(ScreenLayout, BringsTextsInThePlayersLanguage) {
    Installed runtime;
    const auto document = parseXml(R"(
        <view name="page" type="sprite2d"><ltstring name="PAGE" en="Page" pt_br="Folha"/></view>)");
    // The code "pt-br" finds the attribute `pt_br`. There is no text for "ru", so the key itself
    // comes back.
    for (const auto& [language, text] : std::initializer_list<std::pair<const char*, const char*>>{
             {"en", "Page"}, {"pt-br", "Folha"}, {"ru", "PAGE"}}) {
        // Each round starts afresh and chooses the language before the document brings its texts.
        LTOption::init();
        LTOption::setCurrentLanguageCode(language);
        LTOption::setLanguage();
        runtime.loop.runFor(1);
        UIViewFactory::instace()->loadFromXml(*make<UIViewContainer2D>(), document);
        EXPECT_EQ(LTOption::getString("PAGE"), text) << language;
    }
}
