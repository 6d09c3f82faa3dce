/*
 * Puts the game's interface into a shot. The constructor prepares the stage, the language and the
 * UIWindow, whose 3D group goes into the scene and whose 2D group goes into the shot's root.
 * load() then fills a view from XML, rest() waits for its resources, and frame() renders the scene
 * into the background picture.
 */
#include "Interface.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "content/LTOption.h"
#include "engine/resource/ResourceLibrary.h"
#include "runtime/Error.h"
#include "runtime/Files.h"
#include "runtime/Runtime.h"
#include "ui/core/UIViewFactory.h"

namespace {

Image readPicture(const std::filesystem::path& file) {
    const auto bytes = rt().files.read(Root::App, file.string());
    // A missing file and one that can't be decoded end in the same error.
    const auto image = bytes ? Image::decode(*bytes) : std::nullopt;
    if (!image) throw Error("There is no " + file.string());
    return *image;
}

}  // namespace

Interface::Interface(Shot& shot) : stage(shot.window), viewport(stage, shot.width, shot.height) {
    stage.request();
    rt().loop.runFor(1);
    stage.context()->configureBackBuffer(shot.width, shot.height, 4);
    viewport.backgroundColor = 0x14191CFF;
    LTOption::init();
    LTOption::initLanguage();
    LTOption::setLanguage();
    rt().loop.runFor(200);
    UIWindow& window = *UIWindow::instance();
    window.setResolution(viewport, glm::dvec2(shot.width, shot.height));
    scene->addChild(window.group3D());
    // The background is added first, so that the 2D group is drawn over the 3D picture.
    shot.root->add(background);
    shot.root->add(window.group2D());
}

Interface::~Interface() { dropSingles(); }

void Interface::addPictures(UIView& view, const std::vector<UIViewResource>& pictures) {
    for (const UIViewResource& picture : pictures) view.addResource(picture.key, readPicture(picture.url));
}

void Interface::load(const Ref<UIView>& view, const XmlDocument& document) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / "assets")) {
        const std::string name = entry.path().stem();
        // A picture that the view already has, such as one from addPictures(), takes precedence
        // over the file of that name.
        if (entry.path().extension() != ".png" || view->getResourceOwner(name)) continue;
        if (document.find_node([&](const XmlElement& e) { return name == e.attribute("filename").value(); }))
            view->addResource(name, readPicture(std::filesystem::relative(entry.path(), appFolder())));
    }
    // The pictures are added before this, so that the view has them while it is being built.
    UIViewFactory::instace()->loadFromXml(*view, document);
    // A view that is already part of another one stays there.
    if (!view->parent()) view->addToParent(UIWindow::instance());
}

void Interface::frame(double seconds) {
    UIWindow::instance()->update(seconds);
    scene->render(viewport, &background->image);
}

void Interface::rest() {
    // Runs the loop at least once, even if nothing is loading yet, and draws only when the
    // resources are complete.
    do rt().loop.runFor(20);
    while (!ResourceLibrary::instance()->isCompleted());
    frame();
}

XmlDocument sample(const std::string& name) {
    // The path is relative to the working directory, so the program must start in the project's
    // folder.
    std::ifstream in("tools/shot/" + name + ".xml");
    std::ostringstream text;
    text << in.rdbuf();
    return parseXml(text.str());
}
