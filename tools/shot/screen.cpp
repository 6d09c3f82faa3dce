#include <filesystem>
#include <fstream>

#include "Shot.h"
#include "content/LTOption.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Scene.h"
#include "runtime/Display.h"
#include "runtime/Error.h"
#include "runtime/Files.h"
#include "runtime/Runtime.h"
#include "runtime/SystemRuntime.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {

struct Interface {
    SystemRuntime system{{.version = "shot", .bundleId = "shot", .folder = "brakmoor-shots"}};
    Stage3D stage;
    Viewport viewport;
    const Ref<Scene> scene = make<Scene>();

    explicit Interface(Shot& shot) : stage(shot.window), viewport(stage, shot.width, shot.height, 4) {
        viewport.backgroundColor = 0x14191CFF;
        LTOption::init();
        LTOption::initLanguage();
        LTOption::setLanguage();
        rt().loop.runFor(200);
        UIWindow& window = *UIWindow::instance();
        window.setResolution(viewport, glm::dvec2(shot.width, shot.height));
        scene->addChild(window.group3D());
    }
    ~Interface() { dropSingles(); }
};

Image readPicture(const std::filesystem::path& file) {
    const auto bytes = rt().files.read(Root::App, file.string());
    const auto image = bytes ? Image::decode(*bytes) : std::nullopt;
    if (!image) throw Error("There is no " + file.string());
    return *image;
}

// The pictures that the layout's screens load; for a row, which takes those of its list, any file of the
// name.
void addPictures(UIView& view, const std::string& layout, const XmlDocument& document) {
    for (const ScreenLayout* screen : ScreenLayout::all()) {
        if (screen->document.file != layout) continue;
        for (const auto& picture : screen->pictures) view.addResource(picture.key, readPicture(picture.url));
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / "assets")) {
        const std::string name = entry.path().stem();
        if (entry.path().extension() != ".png" || view.getResourceOwner(name)) continue;
        if (document.find_node([&](const XmlElement& e) { return name == e.attribute("filename").value(); }))
            view.addResource(name, readPicture(std::filesystem::relative(entry.path(), appFolder())));
    }
}

// Texts that code would set show the names of their views.
void addTexts(XmlElement element) {
    for (XmlElement view : element.children("view")) {
        const bool isText =
            std::string_view(view.attribute("type").value()).find("text") != std::string_view::npos;
        if (isText && !view.attribute("text")) view.append_attribute("text") = view.attribute("name").value();
        addTexts(view);
    }
}

}  // namespace

// ./dev shot screen mail 1024x768
SHOT(screen) {
    if (shot.words.empty()) throw Error("Which layout? Say the name of its file in assets/layouts/");
    Interface interface(shot);
    const auto background = make<ImageNode>();
    shot.root->add(background);
    UIWindow& window = *UIWindow::instance();
    shot.root->add(window.group2D());
    for (const std::string& name : shot.words) {
        window.removeAllChildren(true);
        const XmlDocument document = XMLResources::getXMLByName({name.c_str()});
        addTexts(document);
        const XmlElement root = document.child("view");
        const auto type = UIViewFactory::types().find(root.attribute("type").value());
        if (type == UIViewFactory::types().end()) throw Error("no view type for the root of " + name);
        const auto view = type->second(root);
        addPictures(*view, name, document);
        UIViewFactory::instace()->loadFromXml(*view, document);
        if (view->name().empty()) view->setName(name);
        view->addToParent(&window);
        window.update(0.1);
        interface.scene->render(interface.viewport, &background->image);
        shot.save("screen-" + name + "-" + std::to_string(shot.width) + "x" + std::to_string(shot.height));
        std::printf("%s", view->tree().c_str());
    }
}
