/*
 * Measures building a large view tree from XML, updating it for one frame and finding the view
 * under a touch. The cases share Lobby, which sets up the window and builds the tree from the text
 * of page(). The baselines for the frame and the touch walk a plain vector of Bare instead.
 */
#include "bench/Bench.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Single.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace {

// A lobby page of 400 views: ten panels, each with three rows of thirteen items.
std::string page() {
    const auto view = [](const std::string& name, const char* type, int x, int y, int width, int height) {
        const auto number = [](const char* key, int value) {
            return std::string(" ") + key + "=\"" + std::to_string(value) + "\"";
        };
        // The tag stays open, so that callers can add attributes and then close it with ">" or
        // "/>".
        return "<view name=\"" + name + "\" type=\"" + type + "\"" + number("x", x) + number("y", y) +
               number("width", width) + number("height", height);
    };
    std::string text = view("page", "sprite2d", 0, 0, 1024, 640) + ">";
    for (int panel = 0; panel < 10; ++panel) {
        // Five panels form a row: panel 7 gets x = 400 and y = 300.
        text += view("panel" + std::to_string(panel), "vector", panel % 5 * 200, panel / 5 * 300, 200, 300) +
                " layout=\"westnorth\">";
        // Item 20 is in the second row, at x = 105 and y = 100.
        for (int item = 0; item < 39; ++item)
            text += view("item" + std::to_string(item), "sprite2d", item % 13 * 15, item / 13 * 100, 14, 90) +
                    " touchable=\"true\"/>";
        text += "</view>";
    }
    return text + "</view>";
}

struct Lobby {
    // Declared first, so it is built before the window is used and destroyed after ~Lobby() has
    // dropped the singletons.
    SystemRuntime system{{.version = "bench", .bundleId = "bench", .folder = "brakmoor-bench"}};
    const std::string text = page();
    Lobby() { uiWindow().initRect({0, 0, 1024, 640}); }
    ~Lobby() { dropSingles(); }
    // Some callers ignore the result and rely on the window to keep the view.
    Ref<UIView> build() const {
        auto view = make<UIViewContainer2D>();
        UIViewFactory::instace()->loadFromXml(*view, parseXml(text));
        view->addToParent(UIWindow::instance());
        return view;
    }
};

// Baseline: the minimal data of a view, stored contiguously.
struct Bare {
    virtual ~Bare() = default;
    // Virtual, so that the baseline also has an indirect call per view.
    virtual void update() {
        if (changed) doNotOptimize(place);
    }
    bool changed = false;
    Box place{5000, 0, 10, 10};
};

const Bench building("400 views from their document", [](const Compare& compare) {
    const Lobby lobby;
    compare([&] { doNotOptimize(parseXml(lobby.text)); },
            [&] {
                lobby.build()->removeFromParent(true);
                // Part of each round, so that removed views don't pile up while the case is
                // repeated.
                views().freeRemovedViews();
            });
});

const Bench frames("a frame in which 400 views stay", [](const Compare& compare) {
    const Lobby lobby;
    lobby.build();
    const std::vector<Bare> bare(400);
    compare(
        [&] {
            for (const Bare& view : bare) const_cast<Bare&>(view).update();
        },
        [&] { uiWindow().update(0.01); });
});

const Bench hits("a touch among 400 views", [](const Compare& compare) {
    const Lobby lobby;
    lobby.build();
    // The views that must be tested: the page, its panels and the items of one panel.
    const std::vector<Bare> bare(50);
    compare(
        [&] {
            for (const Bare& view : bare) doNotOptimize(view.place.contains({5, 5}));
        },
        [&] { doNotOptimize(uiWindow().hitTest({5, 5})); });
});

}  // namespace
