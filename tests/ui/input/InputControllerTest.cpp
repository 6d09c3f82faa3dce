/*
 * Plays fingers, mouse, wheel and keys into a Stage and records what InputController passes on to
 * the views. Touches wait in the controller until `update`, which picks their views and sends the
 * events; wheel turns and the phone's keys reach their listeners at once. Key states are renewed
 * by `update` too, so the answers depend on where the updates fall between the events.
 */
#include "ui/input/InputController.h"

#include <gtest/gtest.h>

#include "shell/NotifyCenter.h"
#include "tests/ui/Screen.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/input/UIMouseWheelEvent.h"

namespace {

using Phase = PointerEvent::Phase;

// Two buttons side by side on a board, on a phone with multitouch. Records each touch event with the touches
// that belong to its listener.
struct Hands : Tracked {
    Screen screen{1024, 640, DeviceKind::Android};
    // A stage of its own, apart from the one in the screen's runtime, so that a test can switch
    // the controller between two stages.
    Stage stage{1024, 640, 300, false};
    const Ref<UIViewContainer2D> board = makeView("board", {0, 0, 400, 100}), a = makeView("a"),
                                 b = makeView("b", {100, 0, 100, 100});
    std::string told;
    std::function<void()> then = [] {};  // called during an event of `a`

    Hands() {
        screen.runtime.services.stage = &stage;
        input().setStage(&stage);
        screen.window().addChild(board);
        for (const auto& view : {a, b}) {
            board->addChild(view);
            listen(view);
        }
    }
    static InputController& input() { return *InputController::instance(); }
    void listen(const Ref<UIViewContainer2D>& view) {
        // The listener captures a plain pointer. With a Ref, the view would own a listener that
        // owns the view, and neither would be freed.
        UIView* self = view.get();
        view->addEventListener(UITouchEvent::TOUCH, this, [this, self](UIEvent& event) {
            // Indexed by the value of the touch's phase, so the order must follow the enum.
            static constexpr const char* Phases[]{"hover",      "began", "moved",
                                                  "stationary", "ended", "deactived"};
            told += self->name() + ":";
            for (const auto& touch : static_cast<UITouchEvent&>(event).getTouches(self))
                told += std::to_string(touch->id()) + Phases[static_cast<int>(touch->phase)];
            told += " ";
            // Called after the event has been written down, so whatever `then` sets off appears
            // behind it in the record.
            if (self == a.get()) then();
        });
    }
    void finger(int id, Phase phase, double x) {
        stage.pointer({PointerEvent::Kind::Touch, phase, id, x, 50});
    }
    std::string update() {
        input().update(0);
        // Returns the record and empties it, so that the next call shows new events alone.
        return std::exchange(told, "");
    }
};

}  // namespace

TEST(InputController, TellsEveryStepOfEachFingerInItsOrder) {
    Hands hands;
    EXPECT_TRUE(InputController::multitouchEnabled());
    hands.finger(0, Phase::Down, 50);
    hands.finger(0, Phase::Move, 150);  // the touch still belongs to `a`
    hands.finger(1, Phase::Down, 150);
    hands.finger(0, Phase::Up, 150);
    EXPECT_EQ(hands.told, "");
    // Steps of one finger within a frame aren't merged, and the steps of both fingers keep the
    // order in which they came.
    EXPECT_EQ(hands.update(), "a:0began a:0moved b:1began a:0ended ");
    hands.finger(2, Phase::Down, 160);
    // An event carries all touches of its view. Finger 1 hasn't moved, but it is listed as
    // stationary beside the new one.
    EXPECT_EQ(hands.update(), "b:1stationary2began ");
    EXPECT_EQ(hands.update(), "");
    hands.finger(1, Phase::Up, 50);
    hands.finger(2, Phase::Up, 50);
    // Two fingers lifted in one frame make two events, and both events already show both touches
    // as ended.
    EXPECT_EQ(hands.update(), "b:1ended2ended b:1ended2ended ");
    hands.finger(3, Phase::Down, 50);
    hands.finger(3, Phase::Up, 50);
    // Set after the finger has come and gone, but before the update. The board gets the touch
    // because the view is looked up during the update.
    hands.a->setTouchable(false);
    hands.listen(hands.board);
    EXPECT_EQ(hands.update(), "board:3began board:3ended ");
}

TEST(InputController, TellsTheNotifyCenterBeforeTheView) {
    Hands hands;
    NotifyCenter::createInstance();
    NotifyCenter::instance()->touchEvent.add(&hands, [&](UITouch& touch) {
        hands.told += "center" + std::to_string(static_cast<int>(touch.pos().x)) + " ";
    });
    hands.finger(0, Phase::Down, 50);
    EXPECT_EQ(hands.update(), "center50 a:0began ");
}

TEST(InputController, PassesATouchOnWhenItsViewLeaves) {
    for (const bool dispose : {false, true}) {
        Hands hands;
        hands.listen(hands.board);
        hands.finger(0, Phase::Down, 50);
        // The event goes to the touched view first, then to its parent.
        EXPECT_EQ(hands.update(), "a:0began board:0began ");
        hands.a->removeFromParent(dispose);
        hands.finger(0, Phase::Move, 60);
        EXPECT_EQ(hands.update(), "board:0moved ");
    }
    Hands hands;
    hands.screen.window().setTouchable(false);
    hands.finger(0, Phase::Down, 50);
    EXPECT_EQ(hands.update(), "");
    hands.screen.window().setTouchable(true);
    hands.finger(0, Phase::Move, 60);
    EXPECT_EQ(hands.update(), "");  // the touch belongs to no view, since none took it at its start
}

TEST(InputController, TakesAllTouchesAwayInTheMiddleOfOne) {
    Hands hands;
    // `clear` runs inside the event for finger 0. The lift still waiting is dropped, and both
    // touches end as deactived. The deactived event of `a` calls `clear` a second time, which must
    // neither repeat an event nor loop.
    hands.then = [&] { hands.input().clear(); };
    hands.finger(1, Phase::Down, 150);
    hands.finger(0, Phase::Down, 50);
    hands.finger(0, Phase::Up, 50);
    EXPECT_EQ(hands.update(), "b:1began a:0began b:1deactived a:0deactived ");
    hands.finger(1, Phase::Up, 150);
    EXPECT_EQ(hands.update(), "");
}

TEST(InputController, SendsThePhonesKeysToWhoListens) {
    Hands hands;
    std::string told;
    // `b` lies inside the board, which is a direct child of the window. Keys reach the board but
    // not `b`.
    hands.b->addEventListener(UIKeyBoardEvent::KEYBOARD, &hands,
                              [&](UIEvent&) { told += "inside a 2D view "; });
    hands.board->addEventListener(UIKeyBoardEvent::KEYBOARD, &hands, [&](UIEvent& event) {
        const auto* key = static_cast<UIKeyBoardEvent&>(event).getKeyBoard(hands.board.get());
        told += std::to_string(key->keycode) + " ";
        EXPECT_EQ(static_cast<UIKeyBoardEvent&>(event).getKeyBoard(hands.b.get()), nullptr);
    });
    bool prevented = true;
    // Added after the controller took the stage, so it sees the flag as the controller left it.
    // One key without the flag would turn the result false for good.
    hands.stage.onKey.add(&hands, [&](KeyEvent& event) { prevented &= event.preventDefault; });
    hands.stage.key({Key::Back, true});
    // Pressing Back tells the listener nothing; the release does. Back arrives as 27 and Menu as
    // 16777234.
    EXPECT_EQ(told, "");
    hands.stage.key({Key::Back, false});
    EXPECT_TRUE(prevented);
    hands.stage.key({Key::Menu, false});
    EXPECT_EQ(told, "27 16777234 ");
    hands.update();
    EXPECT_FALSE(hands.input().isKeyReleased(Key::Escape));
}

TEST(InputController, KnowsHowLongKeysAreDown) {
    // d: key down, u: key up, x: the game goes to the background, |: update
    const struct {
        // The states are read after the last update. With "du|" the key went down and up within
        // one frame, so it counts as released and as having been down, but not as pressed. With
        // "d||ud|" it was let go and pressed again, and the new press wins. Going to the
        // background forgets the key without reporting a release.
        const char* keys;
        bool down, pressed, released, haveDown;
    } cases[]{
        {"|", false, false, false, false},     {"d|", true, true, false, true},
        {"dd|d|", true, false, false, true},  // a key that is held repeats automatically
        {"du|", false, false, true, true},     {"du||", false, false, false, false},
        {"d|||u|", false, false, true, false}, {"d||ud|", true, true, false, true},
        {"d|x|", false, false, false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.keys);
        TestRuntime runtime;
        InputController& input = *InputController::instance();
        input.setStage(&runtime.stage);
        for (const char key : std::string(c.keys)) {
            if (key == '|') input.update(0);
            if (key == 'd' || key == 'u') runtime.stage.key({Key::Space, key == 'd'});
            if (key == 'x') runtime.stage.activate(false);
        }
        EXPECT_EQ(input.isKeyDown(Key::Space), c.down);
        EXPECT_EQ(input.isKeyPressed(Key::Space), c.pressed);
        EXPECT_EQ(input.isKeyReleased(Key::Space), c.released);
        EXPECT_EQ(input.isKeyHaveDown(Key::Space), c.haveDown);
        EXPECT_FALSE(input.isKeyHaveDown(Key::Menu));
    }
}

TEST(InputController, TakesTheMouseWhereThereIsOne) {
    Hands hands;
    Stage& desk = hands.screen.runtime.stage;
    hands.input().setStage(&desk);
    const auto mouse = [&](Phase phase) { desk.pointer({PointerEvent::Kind::Mouse, phase, 0, 50, 50}); };
    // A mouse that moves with no button down makes no touch event, either before the click or
    // after it.
    mouse(Phase::Move);
    EXPECT_EQ(hands.update(), "");
    for (const Phase phase : {Phase::Down, Phase::Move, Phase::Up, Phase::Move}) mouse(phase);
    hands.finger(0, Phase::Down, 50);  // an event on the previous stage is ignored
    EXPECT_EQ(hands.update(), "a:0began a:0moved a:0ended ");

    std::vector<int32_t> turns;
    // The wheel still reaches a view that takes no touches. The second turn, at 500, is beside the
    // board, which ends at 400.
    hands.board->setTouchable(false);
    hands.board->addEventListener(UIMouseWheelEvent::MOUSE_WHEEL, &hands, [&](UIEvent& event) {
        const auto* wheel = static_cast<UIMouseWheelEvent&>(event).getMouseWheel(hands.board.get());
        EXPECT_EQ(wheel->pos, glm::dvec2(150, 50));
        turns.push_back(wheel->delta);
    });
    desk.wheel({150, 50, -3});
    desk.wheel({500, 50, 1});
    EXPECT_EQ(turns, std::vector{-3});
}
