/*
 * Checks how the cost of a frame grows with the length of a list, by timing 200 rows against 8.
 * Two kinds of list are measured: one of 2D sprites, and one of quads that also renders a 3D
 * scene. UIHarness sets up the runtime, window and UI for both. The lists are made after it and so
 * destroyed before it, which lets them leave the UI window before the singletons are dropped. A
 * frame nudges the list, updates it and draws it.
 */
#include <cstdlib>

#include "bench/Bench.h"
#include "content/LTOption.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Group.h"
#include "engine/scene/Scene.h"
#include "runtime/base/Xml.h"
#include "runtime/display/ScreenPainter.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"
#include "runtime/system/Window.h"
#include "shell/Single.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/quads/UIScrollBarView.h"

namespace {

// The images' filename is the name under which List adds its picture to the row.
constexpr const char* Row = R"(
    <view name="row" type="sprite2d" width="460" height="52">
        <view name="plate" type="image2d" width="460" height="52" filename="picture"/>
        <view name="flag" type="image2d" x="60" y="13" width="36" height="26" filename="picture"/>
        <view name="place" type="text" x="8" width="40" height="52" text="12"/>
        <view name="player" type="text" x="112" height="52" text="Old Drummer"/>
        <view name="score" type="text" x="340" width="108" height="52" text="11,240"/>
    </view>)";

// The order of the members matters, since they are initialized from top to bottom: the video
// driver is chosen before the window opens, and the painter needs the window.
struct UIHarness {
    const int offscreen = setenv("SDL_VIDEODRIVER", "offscreen", 0);
    const SystemRuntime system{{.version = "bench", .bundleId = "bench", .folder = "brakmoor-bench"}};
    // An eighth of the 1024 by 640 UI below in both directions, which fits the scale of 0.125 that
    // the lists are drawn at.
    Window window{"bench", 128, 80};
    ScreenPainter painter{window};

    UIHarness() {
        LTOption::init();
        LTOption::initLanguage();
        LTOption::setLanguage();
        uiWindow().initRect({0, 0, 1024, 640});
    }
    // The body of a destructor runs before the members are destroyed, so the singletons go while
    // the painter, window and runtime are still there.
    ~UIHarness() { dropSingles(); }
};

// A list that shows eight rows at a time.
class List {
public:
    List(ScreenPainter& painter, int rows) : _painter(painter) {
        _list->setName("list");
        UIViewFactory::instace()->loadFromXml(
            *_list, parseXml("<view type=\"scrollbar2d\"><view name=\"content\" type=\"sprite2d\"/></view>"));
        _list->addToParent(UIWindow::instance());
        _list->init(460, 440);
        // Parsed once and used for every row.
        const XmlDocument document = parseXml(Row);
        for (int i = 0; i < rows; ++i) {
            const auto row = make<UIViewContainer2D>();
            // Has to come before the layout is loaded, because the layout refers to this image by
            // name.
            row->addResource("picture", Image(32, 32));
            UIViewFactory::instace()->loadFromXml(*row, document);
            // Rows are 52 high with a gap of 4. The eighth starts at 7 * 56 = 392 and ends at 444,
            // about the 440 given to init().
            row->setY(i * 56);
            _list->addList(row);
        }
        // Draws the list small, so that filling pixels takes little of the measured time.
        _root->scaleX = _root->scaleY = 0.125;
        _root->add(_list->group2D());
    }
    ~List() { _list->removeFromParent(true); }
    // Moves by 3 one way and by 3 back in the next frame. The list thus changes in every frame but
    // never drifts away, however often the benchmark calls this.
    void frame() {
        _list->moveContent(_down ? -3 : 3);
        _down = !_down;
        _list->update(0.016);
        _painter.draw(*_root);
    }

private:
    // A reference, so the painter has to outlive the list.
    ScreenPainter& _painter;
    const Ref<NodeGroup> _root = make<NodeGroup>();
    const Ref<UIScrollBar2D> _list = make<UIScrollBar2D>();
    bool _down = false;
};

const Bench lists("a frame of a moving list of 200 rows, beside one of 8", [](const Compare& compare) {
    UIHarness ui;
    // Both lists stay in the UI window together, but frame() updates and draws just its own.
    List few(ui.painter, 8), many(ui.painter, 200);
    compare([&] { few.frame(); }, [&] { many.frame(); });
});

constexpr const char* QuadRow = R"(
    <view name="row" type="scrollbarsprite" width="460" height="52">
        <view name="plate" type="image" width="460" height="52" filename="Row_460.png"/>
        <view name="flag" type="image" x="60" y="13" width="36" height="26" filename="Icon_Garage.png"/>
        <view name="place" type="text" x="8" width="40" height="52" text="12"/>
        <view name="player" type="text" x="112" height="52" text="Old Drummer"/>
        <view name="score" type="text" x="340" width="108" height="52" text="11,240"/>
    </view>)";

// Like List, but its rows consist of quads, and it shows as many of them as fit into the window.
class QuadList {
public:
    // The atlas with the rows' pictures should be loaded by now, as the benchmark below sees to
    // before it makes a list.
    explicit QuadList(int rows) {
        UIWindow& window = uiWindow();
        _list->setName("list");
        const XmlDocument document = parseXml(QuadRow);
        UIViewFactory::instace()->loadFromXml(
            *_list, parseXml("<view type=\"scrollbarview\" info=\"vertical\" noPages=\"true\" offset=\"4\" "
                             "looped=\"false\" isDynamic=\"true\" width=\"460\" height=\"640\"/>"));
        _list->addToParent(&window);
        for (int i = 0; i < rows; ++i) {
            const auto row = make<UIScrollBarSprite>();
            UIViewFactory::instace()->loadFromXml(*row, document);
            _list->addChild(row);
        }
        // The layout sets isDynamic to true, and it stays so while rows are added. It is switched
        // off before process() runs once for the finished list.
        _list->isDynamic = false;
        _list->process();
        // The list has two parts: the 3D group is drawn by the scene, the 2D group by the painter.
        // frame() has to draw both.
        _scene->addChild(_list->group3D());
        _root->scaleX = _root->scaleY = 0.125;
        _root->add(_list->group2D());
    }
    ~QuadList() { _list->removeFromParent(true); }
    void frame(Viewport& viewport, ScreenPainter& painter) {
        // Goes back and forth by 3, as in List, so that the position stays bounded.
        _list->scroller().changeVerticalScrollPosition(_down ? -3 : 3);
        _down = !_down;
        _list->update(0.016);
        _scene->render(viewport);
        painter.draw(*_root);
    }

private:
    const Ref<Scene> _scene = make<Scene>();
    const Ref<NodeGroup> _root = make<NodeGroup>();
    const Ref<UIScrollBarView> _list = make<UIScrollBarView>();
    bool _down = false;
};

const Bench quadLists(
    "a frame of a moving list of 200 rows of quads, beside one of 8", [](const Compare& compare) {
        UIHarness ui;
        Stage3D card([](const std::string&) { return std::make_unique<GpuDevice>(); });  // draws nothing
        Viewport viewport(card, 128, 80);
        uiWindow().addAtlasTextureRes("assets/ui/ExhibitionUI/ui.json", "assets/ui/ExhibitionUI/ui.png", 0);
        // Runs the loop at least once, then until the library has nothing left to load. The rows
        // are built after that, so no loading falls into the measured frames.
        do rt().loop.runFor(20);
        while (!ResourceLibrary::instance()->isCompleted());
        QuadList few(8), many(200);
        compare([&] { few.frame(viewport, ui.painter); }, [&] { many.frame(viewport, ui.painter); });
    });

}  // namespace
