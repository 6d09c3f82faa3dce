/*
 * Runs a list screen, Letters, through loading, touches, scrolling and changes of its data, and
 * then checks some helpers that such screens use, among them row updates, the waiting sign,
 * dialogs and callbacks. Letters keeps the ids, and creatListItem() makes a LetterRow from an
 * index into them, so ids must be up to date before initList() or showList() is called. Rows are
 * 56 high, which is why scroll positions are written as a row number times 56. Recipe is fixture
 * and screen in one.
 */
#include <gtest/gtest.h>

#include "content/ResourceController.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/KitScreens.h"
#include "screens/kit/Scroll2DUI.h"
#include "screens/kit/ShowRows.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/animation/Juggler.h"
#include "ui/core/WaitingHold.h"
#include "ui/widgets/quads/UIImage.h"

// Tests a small screen that is written as src/screens/README.md recommends.
namespace {

constexpr LayoutName Gallery{"kit_gallery"};

struct LetterRow : Scroll2DListUI {
    LetterRow(uint32_t id, uint32_t index, const std::string& from) : Scroll2DListUI(id, index) {
        // build() sets sender from the layout, so it has to come before the first use of sender.
        Layout.build(*this);
        // literal() keeps the text from being read as markup: the characters #{playername} must
        // appear just as they are.
        sender->show(literal(from));
    }
    // Id 500 plays the player's own row, so the pinned row _mylist has to hide while this one is
    // in sight.
    bool isMyList() const override { return data_id == 500; }
    static const ScreenLayout Layout;
    Ref<UIText> sender;
};
const ScreenLayout LetterRow::Layout{Gallery.row("letter"), {{"sender", &LetterRow::sender}}};

struct Letters : Scroll2DUI, SingleView<Letters> {
    explicit Letters(uint32_t count, std::optional<PrevScrollStatus> status = {})
        : Scroll2DUI(56, 476, 1, 476, 348, status) {
        // With its pictures already loaded the screen is built by the time make() returns, and
        // onBuilt() reads ids, so they are filled before load().
        for (uint32_t id = 0; id < count; ++id) ids.push_back(id);
        Layout.load(*this);
    }
    void onBuilt() override {
        // Records whether instance() already led here during building, since handlers and rows may
        // ask for it that early.
        wasInstance = instance() == this;
        addToParent(UIWindow::instance());
        initList(0, ids.size());
    }
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override {
        return make<LetterRow>(ids.at(index), index, "#{playername} " + std::to_string(ids.at(index)));
    }
    void onRead(LetterRow& row) { read.push_back(row.data_id); }
    void onTab(UIButton2D& tab) { tab.select(); }
    void onButton() {}
    using Scroll2DUI::_mylist;

    static const ScreenLayout Buttons, Layout;
    std::vector<uint32_t> ids, read;
    bool wasInstance = false;
};
// Must stay above Letters::Layout, which is constructed from it: static objects in one source file
// are initialized in the order of their definitions.
const ScreenLayout Letters::Buttons{LayoutName{},
                                    {{"onButton", &Letters::onButton}, {"onTab", &Letters::onTab}}};
const ScreenLayout Letters::Layout{Buttons, Gallery, {{"onRead", &Letters::onRead}}};

struct Recipe : testing::Test, ShippedScreen {
    Recipe() {
        for (const char* folder :
             {"ui2d/kit", "ui2d/drawn", "ui2d/dialog", "ui2d/matching", "ui2d/scene", "ui/country"}) {
            // Files are stored under their path relative to the app folder, such as
            // assets/ui2d/dialog/Girl.png, the key that a test below erases. Subfolders are not
            // entered.
            for (const auto& file : std::filesystem::directory_iterator(appFolder() / "assets" / folder)) {
                std::ifstream in(file.path(), std::ios::binary);
                runtime.files.app[std::filesystem::relative(file.path(), appFolder())] =
                    Bytes(std::istreambuf_iterator<char>(in), {});
            }
        }
    }
    Letters& open(uint32_t count, std::optional<PrevScrollStatus> status = {}) {
        // Nobody keeps a reference, but the screen must stay alive while it loads.
        make<Letters>(count, status);
        rest();
        return *Letters::instance();
    }
    void rest() {
        // The comma makes both calls part of the loop body, so loading and drawing alternate three
        // times.
        for (int i = 0; i < 3; ++i) runtime.loop.runFor(100), frame();
    }
    // Fails a test that leaves reported errors behind. One that provokes errors on purpose has to
    // take them itself first.
    void TearDown() override { EXPECT_EQ(runtime.takeErrors(), std::vector<std::string>()); }
    Finger finger{*this};
};

// Lists the ids of the rows that exist at the moment, which for a long list are far fewer than its
// items.
std::vector<uint32_t> built(const Letters& letters) {
    std::vector<uint32_t> ids;
    for (const auto& row : letters.list()) ids.push_back(row->data_id);
    return ids;
}

}  // namespace

TEST_F(Recipe, AScreenOpensAlikeWithColdAndWarmPictures) {
    const auto cold = make<Letters>(3);
    EXPECT_FALSE(cold->isBuilt());
    rest();
    const auto warm = make<Letters>(3);
    EXPECT_TRUE(warm->isBuilt() && warm->wasInstance && cold->wasInstance);
    EXPECT_EQ(warm->find("letters")->tree(), cold->find("letters")->tree());
    cold->removeFromParent(true);
    // Removing the older screen must not clear instance(), which leads to the newer one by now.
    EXPECT_EQ(Letters::instance(), warm.get());
    warm->removeFromParent(true);
    EXPECT_EQ(Letters::instance(), nullptr);
}

TEST_F(Recipe, ARowShowsOthersTextAsItIsAndHandsItselfToTheScreensHandler) {
    Letters& letters = open(20);
    const auto second = letters.list()[1];
    EXPECT_EQ(second->find<UIText>("sender")->text(), "#{playername} 1");
    finger.tap(second->find("read")->absCenterPos());
    finger.down(second->find("read")->absCenterPos());  // a drag that starts on the button is not a press
    finger.move({0, -8}, 5);
    finger.move({0, 0}, 5);  // stops the list; otherwise the next touch would only stop it
    finger.up();
    EXPECT_EQ(letters.read, std::vector<uint32_t>{1});
    finger.down(second->find("read")->absCenterPos());  // a small sideways slip still counts as a press
    finger.move({10, 0}, 4);
    finger.up();
    EXPECT_EQ(letters.read, (std::vector<uint32_t>{1, 1}));

    for (const char* tab : {"all", "none"}) finger.tap(letters.find(tab)->absCenterPos());
    EXPECT_FALSE(letters.find<UIButton2D>("all")->isFocused());
    EXPECT_TRUE(letters.find<UIButton2D>("none")->isFocused());
}

TEST_F(Recipe, ALongListBuildsWhatIsInSightAndComesBackToItsPlace) {
    Letters& letters = open(1000);
    letters._mylist = makeView("own", {0, 408, 476, 52});
    letters._mylist->addToParent(letters.find("letters").get());
    frame();
    EXPECT_TRUE(letters._mylist->visible());
    letters.scrollbar().scroller().setVerticalScrollPosition(498 * 56 + 0.7);
    frame();
    // Row 498 is at the top edge, and two more are kept above it, so the first row built is 496.
    // Only 12 of the 1000 rows exist.
    EXPECT_EQ(built(letters).front(), 496u);
    EXPECT_EQ(built(letters).size(), 12u);
    // Index 2 is row 498, after the two rows above the edge.
    EXPECT_NEAR(letters.list()[2]->absY(), letters.scrollbar().absY(), 1);
    EXPECT_FALSE(letters._mylist->visible());  // hidden, since the player's own row is visible

    const PrevScrollStatus status = letters.getCurrentScrollStatus();
    letters.removeFromParent(true);
    // The saved place comes back at the exact top of row 498, without the 0.7 that was scrolled
    // beyond it.
    EXPECT_EQ(open(1000, status).scrollbar().content()->y(), -498 * 56);
    EXPECT_EQ(built(open(13, status)).back(), 12u);  // the list has become shorter than the saved position
}

TEST_F(Recipe, AListHearsTheFingerLiftHoweverFarItsRowHasGone) {
    Letters& letters = open(1000);
    Scroller& scroller = letters.scrollbar().scroller();
    scroller.setVerticalScrollPosition(5000);
    frame();
    const Box seen = letters.scrollbar().absRect();
    finger.down({seen.x + 30, seen.y + 300});
    finger.move({0, -50}, 8);  // scrolls so far that the touched row leaves the list at the top
    finger.move({0, 0}, 6);
    // The finger travels 8 × 50 = 400 and the list 350, one step less.
    EXPECT_NEAR(scroller.verticalScrollPosition(), 5350, 1);
    finger.up();
    EXPECT_FALSE(scroller.isPressed());
    // The touched row left the visible part during the drag; once the finger is up, no extra row
    // may remain for its sake.
    EXPECT_EQ(letters.list().size(), letters.showCount());

    finger.down({seen.x + 30, seen.y + 300});
    letters.initList(0, 1000);  // removes the row that the finger touches
    finger.move({-600, 0});
    finger.up();
    scroller.setVerticalScrollPosition(700);
    finger.down({seen.x + 30, seen.y + 100});
    finger.move({0, -11});
    // A move of 11 may shift the list by about as much. A larger jump would mean that the 600 wide
    // move or the old starting point still counted.
    EXPECT_NEAR(scroller.verticalScrollPosition(), 700, 12)
        << "the list must not continue the interrupted drag";
    finger.up();
}

TEST_F(Recipe, AThrownListHidesThePinnedRowOnlyWhileThePlayersRowIsVisible) {
    Letters& letters = open(1000);
    letters._mylist = makeView("own", {0, 408, 476, 52});
    letters._mylist->addToParent(letters.find("letters").get());
    Scroller& scroller = letters.scrollbar().scroller();
    scroller.setVerticalScrollPosition(480 * 56);
    frame();
    scroller.throwTo({}, 520 * 56, 1);
    bool unpinned = false;
    // 90 frames outlast the throw of one second. On the way from row 480 to 520 the list passes
    // row 500, so the pinned row has to hide and then return.
    for (int i = 0; i < 90; ++i) frame(), unpinned |= !letters._mylist->visible();
    EXPECT_TRUE(unpinned && letters._mylist->visible());
    EXPECT_EQ(scroller.verticalScrollPosition(), 520 * 56);
}

TEST_F(Recipe, RowsComeAndGoWhileTheListIsShown) {
    Letters& letters = open(4);
    // The assignment happens before the call, as creatListItem() looks up new rows in ids. The
    // three lists keep everything, drop a row from the middle and add one at the front.
    for (const auto& ids : std::vector<std::vector<uint32_t>>{{0, 1, 2, 3}, {0, 2, 3}, {9, 0, 2, 3}})
        letters.showList(letters.ids = ids);
    EXPECT_EQ(built(letters), letters.ids);
    // Rows that stay must also get their new index and place, not just those that are made anew.
    for (const auto& row : letters.list()) EXPECT_EQ(row->y(), row->index * 56);
    EXPECT_EQ(letters.scrollbar().content()->height(), 4 * 56);
}

TEST_F(Recipe, AReaderOfALongListKeepsHisLinesToo) {
    Letters& letters = open(0);
    letters.ids.resize(200);
    std::iota(letters.ids.begin(), letters.ids.end(), 0);
    letters.showList(letters.ids);
    Scroller& scroller = letters.scrollbar().scroller();
    scroller.setVerticalScrollPosition(50 * 56 + 7);
    frame();
    const auto lineOf = [&](uint32_t id) {
        // The result of find() is dereferenced unchecked, so the id must belong to a row that is
        // built at the moment.
        return *std::ranges::find(letters.list(), id, &LetterRow::data_id);
    };
    const Ref<UIView> read = lineOf(52);
    const double seen = read->absY();
    letters.ids.insert(letters.ids.begin(), {901, 902, 903});
    std::erase(letters.ids, 51);
    // Moves 50 to the front and leaves everything from 52 on where it is. The ids then begin 50,
    // 901, 902, 903, 0, so 52 goes from index 52 to 54 and the list has to scroll on by two rows
    // to keep it in place.
    std::ranges::rotate(letters.ids.begin(), std::ranges::find(letters.ids, 50),
                        std::ranges::find(letters.ids, 52));
    letters.showList(letters.ids);  // the first visible line has moved to the top, the second is removed
    EXPECT_EQ(letters.ids.front(), 50u);
    // Compares the objects: the row must be reused, not replaced by an equal one.
    EXPECT_EQ(lineOf(52), read);
    EXPECT_NEAR(read->absY(), seen, 0.01);
}

TEST_F(Recipe, AReaderKeepsHisLinesThoughOthersComeAndGo) {
    struct Line : UIViewContainer2D {
        explicit Line(uint32_t id) : id(id) {
            setName("line");
            setHeight(50);
        }
        const uint32_t id;
    };
    const auto list = open(0).find<UIScrollBar2D>("list");
    std::vector<uint32_t> items(30);
    std::iota(items.begin(), items.end(), 0);
    const auto show = [&] {
        // Items are matched to existing rows by id; the last function makes a row for an id that
        // has none. The items are ids themselves, hence std::identity.
        showRows(*list, items, std::identity(), &Line::id, [](uint32_t id) { return make<Line>(id); });
    };
    show();
    Scroller& scroller = list->scroller();
    // The place is counted at 54 a row, 4 more than a Line's own height, plus 7 into row 10.
    scroller.setVerticalScrollPosition(10 * 54 + 7);
    const Ref<UIView> read = rowsOf(*list)[10];
    const double seen = read->absY();
    items.insert(items.begin(), {101, 102, 103});
    std::erase(items, 4);
    show();
    // Three ids came in before it and one was erased, so 10 + 3 − 1 = 12.
    EXPECT_EQ(rowsOf(*list)[12], read);
    EXPECT_NEAR(read->absY(), seen, 0.01);

    const Ref<UIView> next = rowsOf(*list)[13];
    const double below = next->absY();
    std::erase(items, 10);
    items.push_back(10);  // the list must not follow a single line that moves away
    show();
    EXPECT_NEAR(next->absY(), below, 0.01);

    scroller.setVerticalScrollPosition(scroller.maxVerticalScrollPosition());
    items.resize(20);  // removes the visible lines at the end
    show();
    // Of 32 items 20 are left, so the old position lies beyond the new end and has to be pulled
    // back to it.
    EXPECT_EQ(scroller.verticalScrollPosition(), scroller.maxVerticalScrollPosition());
    list->clearList();
    show();
    // After clearList() no line is left to follow, so the list starts at the top.
    EXPECT_EQ(scroller.verticalScrollPosition(), 0);
}

TEST_F(Recipe, ARowStaysInSightWhenItsTextHasGrown) {
    const auto list = open(0).find<UIScrollBar2D>("list");
    const auto row = makeView("row", {0, 0, 400, 60}), text = makeView("text", {0, 0, 400, 20});
    row->addChild(text);
    list->addList(row);
    text->setHeight(788);
    // The row's own 60 would end at −110, out of sight, but its text reaches down to 788 − 170 =
    // 618. Hiding the row by its own height would make visible text vanish.
    list->content()->setY(-170);
    frame();
    EXPECT_TRUE(row->group2D()->visible);
}

TEST_F(Recipe, EachHolderOfTheWaitingSignReleasesOnlyItsOwnHold) {
    WaitingHold late;
    late.hold();
    manager().destoryWaiting();
    {
        WaitingHold other;
        other.hold();
        // The sign that late was holding has already been removed, so this release must not end
        // the hold that other has taken since.
        late.release();
        frame();
        EXPECT_TRUE(manager().haveWaitingView());
    }
    frame();
    // other released its hold when its scope ended.
    EXPECT_FALSE(manager().haveWaitingView());
}

TEST_F(Recipe, ADialogOpensWithoutItsPictureAndAnswersNoWhereItGivesUp) {
    KitScreens screens;
    runtime.files.app.erase("assets/ui2d/dialog/Girl.png");
    std::string answers;
    const auto listener = makeView("listener");
    for (const uint32_t mode : {DialogModes::DIALOG_YES_MODE, DialogModes::ALERT_MODE}) {
        manager().createDialog("KEY", mode, "", "",
                               {.callback1 = {listener.get(), [&] { answers += "yes "; }},
                                .callback2 = {listener.get(), [&] { answers += "no "; }}});
        rest();
        ASSERT_EQ(manager().dialogViews().size(), 1u);
        const Ref<UIView> dialog = manager().dialogViews().back();
        EXPECT_TRUE(dialog->find("yes"));
        // Giving up must still answer, so that the asker isn't left waiting: "no " for a question,
        // and "yes " for a notice, as when the back key is pressed.
        dialog->giveUp();
        EXPECT_TRUE(manager().dialogViews().empty());
    }
    EXPECT_EQ(answers, "no yes ");
    // Taking the errors, which the erased picture has caused, also keeps TearDown() from failing.
    EXPECT_FALSE(runtime.takeErrors().empty());
}

TEST_F(Recipe, APictureThatNobodyHasLoadedIsReported) {
    make<UIImage2D>()->setFileName("Nowhere");
    EXPECT_EQ(runtime.takeErrors().size(), 1u);
    // The result has the spelling of the flag itself: DE gives de, while NP stays NP. An unknown
    // code, an empty one and a path all give XB.
    for (const auto& [code, flag] : {std::pair{"de", "de"},
                                     {"DE", "de"},
                                     {"NP", "NP"},
                                     {"zz", "XB"},
                                     {"", "XB"},
                                     {"../rank/Rank_1", "XB"}})
        EXPECT_EQ(shippedFlag(code), flag);
}

TEST_F(Recipe, AViewThatIsBeingDestroyedIsNotFound) {
    struct Child : UIViewContainer2D {
        Callback<> atEnd;
        // Runs atEnd before the base class cleans up, while the parent is in the middle of its own
        // dispose().
        void dispose() override { atEnd(), UIViewContainer2D::dispose(); }
    };
    const auto parent = makeView("parent");
    const auto child = makeView<Child>("child");
    child->atEnd = {parent.get(),
                    [] { ADD_FAILURE() << "a callback was called on a parent that is being destroyed"; }};
    parent->addChild(child);
    parent->dispose();
    EXPECT_TRUE(child->disposed() && parent->children().empty());
    // The Ref named parent still holds the object, yet a Weak or Callback made from it must be
    // empty: being disposed of counts, not the remaining references.
    EXPECT_FALSE(Weak<UIView>(parent));
    EXPECT_FALSE(Callback<>(parent.get(), [] {}));
}

TEST_F(Recipe, AQuadsShareOfItsWidthCanBeTweened) {
    const auto bar = make<UIImage>();
    window().juggler().tween(bar.get(), 1, {{"widthPercent", 0.25}});
    // One update as long as the whole tween must land exactly on the target value.
    window().update(1);
    EXPECT_EQ(bar->widthPercent(), 0.25);
}
