/*
 * Runs the real UI on a stage of its own, so that a shot can load layouts, advance time and play
 * touches. The constructor loads the language and the static data before it attaches the window to
 * the scene and to the shot. After that, build() or load() fills a view, and frame() or rest()
 * brings the picture up to date. Each frame renders the 3D scene into `background`, which lies
 * below the 2D part of the window.
 */
#include "UIHarness.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "content/LTOption.h"
#include "content/StaticDataMapping.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/Group.h"
#include "runtime/base/Error.h"
#include "runtime/system/Files.h"
#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"
#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouchProcessor.h"

namespace {

// Throws the same error for a file that is missing and for one that can't be decoded.
Image readPicture(const std::filesystem::path& file) {
    const auto bytes = assetFiles().syncLoadFileFromAppFolder(file.string());
    const auto image = bytes ? Image::decode(*bytes) : std::nullopt;
    if (!image) throw Error("There is no " + file.string());
    return *image;
}

}  // namespace

UIHarness::UIHarness(Shot& shot)
    : input(shot.width, shot.height), stage(shot.window), viewport(stage, shot.width, shot.height, 4) {
    rt().stage = &input;
    viewport.backgroundColor = 0x14191CFF;
    LTOption::init();
    LTOption::initLanguage();
    LTOption::setLanguage();
    StaticDataMapping::instance()->loadAll();
    // The loop runs at least once before the first check, and goes on until neither the library
    // nor the asset files have work left.
    do rt().loop.runFor(200);
    while (!ResourceLibrary::instance()->isCompleted() || assetFiles().getCurrentTaskCount());
    UIWindow& window = uiWindow();
    window.setResolution(viewport, glm::dvec2(shot.width, shot.height));
    scene->addChild(window.group3D());
    shot.root->add(background);
    shot.root->add(window.group2D());
}

// The members are destroyed only after this body, so `system` and the stages still exist while the
// singles are dropped.
UIHarness::~UIHarness() { dropSingles(); }

void UIHarness::addPictures(UIView& view, const std::vector<UIViewResource>& pictures) {
    for (const UIViewResource& picture : pictures) view.addResource(picture.key, readPicture(picture.url));
}

Image UIHarness::picture(const std::string& name) {
    // Filled on the first call and kept for the whole run. The folder isn't part of the key: of
    // two files with the same name, the one visited later wins. An unknown name gives an empty
    // image.
    static std::map<std::string, std::string> files;  // paths by file name, without the extension
    if (files.empty()) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / "assets")) {
            if (entry.path().extension() == ".png")
                files[entry.path().stem()] = std::filesystem::relative(entry.path(), appFolder());
        }
    }
    return files.contains(name) ? readPicture(files[name]) : Image();
}

void UIHarness::build(UIView& view, const XmlDocument& document) {
    for (const auto& place : document.select_nodes("//view[@filename]")) {
        const std::string name = place.node().attribute("filename").value();
        // Pictures must be in the view before loadFromXml() runs. One that already has an owner is
        // left alone, so addPictures() can supply a different picture beforehand.
        if (!isPicturePath(name) && !view.getResourceOwner(name)) view.addResource(name, picture(name));
    }
    UIViewFactory::instace()->loadFromXml(view, document);
}

void UIHarness::load(const Ref<UIView>& view, const XmlDocument& document) {
    build(*view, document);
    view->addToParent(UIWindow::instance());
}

void UIHarness::frame(double seconds) {
    uiWindow().update(seconds);
    scene->render(viewport, &background->image);
}

void UIHarness::rest() {
    do rt().loop.runFor(20);
    while (!ResourceLibrary::instance()->isCompleted());
    frame();
}

void UIHarness::fling(glm::dvec2 finger, double pace, const std::function<void(const char*)>& take) {
    UITouchProcessor hand;
    // If `phase` is empty, the finger doesn't touch the screen.
    const auto frames = [&](int count, std::optional<UITouchPhase> phase, double step = 0) {
        // `finger` keeps its position between calls, so each touch starts where the last one
        // ended. With a pace of -30, the eight moves carry it 240 pixels up; the later eight moves
        // of 40 bring it 320 pixels down.
        for (int i = 0; i < count; ++i) {
            finger.y += step;
            if (phase) hand.enqueue(0, *phase, finger);
            hand.update(0);
            rt().loop.runFor(16);
            frame(0.016);
        }
    };
    take("at rest");
    frames(1, UITouchPhase::BEGAN);
    frames(8, UITouchPhase::MOVED, pace);
    take("under the finger");
    frames(1, UITouchPhase::ENDED);
    frames(20, {});
    take("gliding");
    frames(1, UITouchPhase::BEGAN);
    // The finger rests for four frames without a step, so that the picture shows the list being
    // held.
    frames(4, UITouchPhase::MOVED);
    take("caught");
    frames(8, UITouchPhase::MOVED, 40);
    frames(1, UITouchPhase::ENDED);
    frames(6, {});
    take("flung back");
    frames(160, {});
    take("at its head again");
}

XmlDocument readLayout(const std::string& name) {
    std::ifstream in("tools/shot/" + name + ".xml");
    std::ostringstream text;
    text << in.rdbuf();
    return parseXml(text.str());
}
