/*
 * Sets up a page on the quad layer for widget tests. Constructing Quads registers a small atlas
 * with the window, builds the page from a layout string, attaches it and draws one frame, so a
 * test can use its Finger at once. What happens then collects in two strings: the page's handlers
 * add view names to told, and the sound hook adds sound names to heard.
 */
#pragma once
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Json.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UISprite.h"
#include "ui/widgets/quads/UIImage.h"

// Returns the description of an atlas with pictures of these names, each 40 x 20 pixels.
inline Json atlasOf(std::initializer_list<const char*> names) {
    Json frames = Json::Object{};
    int x = 0;
    for (const char* name : names) {
        const Json size = Json::Object{{"w", 40}, {"h", 20}};
        frames.set(name, Json::Object{{"frame", Json::Object{{"x", x}, {"y", 0}, {"w", 40}, {"h", 20}}},
                                      {"sourceSize", size}});
        x += 40;
    }
    // After the loop, x is the width of the whole atlas: three names lie at 0, 40 and 80 and give
    // a size of 120 x 20.
    return Json::Object{{"frames", frames},
                        {"meta", Json::Object{{"size", Json::Object{{"w", x}, {"h", 20}}}}}};
}

struct Sounds : Screens {
    Sounds() { setCurrent(this); }
    void playSound(const std::string& name) override { heard += name + " "; }
    std::string heard;
};

// A page on the quad layer that records which handlers were called.
class QuadPage : public UISprite {
public:
    static const ScreenLayout Layout;
    std::string told;

private:
    void onPress(UIView& view) { told += view.name() + " "; }
};
inline const ScreenLayout QuadPage::Layout{{"quads_of_a_test"}, {{"onPress", &QuadPage::onPress}}};

struct Quads : Screen {
    Sounds sounds;
    Ref<QuadPage> page = make<QuadPage>();
    Finger finger{*this};

    explicit Quads(const std::string& layout, int width = 1024, int height = 640,
                   const std::string& notch = "0,0")
        : Screen(width, height, DeviceKind::Android, notch) {
        runtime.files.app["atlas.png"] = Image(1, 1).png();
        window().addAtlasTextureRes(atlasOf({"up.png", "down.png", "off.png"}), "atlas.png", 0, 70);
        // The pictures have to be registered before the layout that may name them is built.
        QuadPage::Layout.build(*page, parseXml(layout));
        page->addToParent(&window());
        frame();
    }
    template <class View>
    Ref<View> get(const char* name) const {
        return page->find<View>(name);
    }
    // Reading also empties the record, so each check sees just what came after the previous one.
    std::string told() { return std::exchange(page->told, ""); }
    void rest() {
        for (int i = 0; i < 100; ++i) runtime.clock.advance(16), frame();
    }
};
