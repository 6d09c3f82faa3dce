#include "UIHarness.h"
#include "runtime/base/Error.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewFactory.h"

namespace {

// Fills texts that the game's code would set: with the names of their views, or with a number.
void addTexts(XmlElement element) {
    for (XmlElement view : element.children("view")) {
        const bool isText =
            std::string_view(view.attribute("type").value()).find("text") != std::string_view::npos;
        const bool isAmount = std::string_view(view.attribute("ltSize").value()).starts_with("number.");
        const bool isCaption = view.attribute("ltDisabledColor");  // the text of a button, which may be empty
        if (isText && !isCaption && !view.attribute("text"))
            view.append_attribute("text") = isAmount ? "250" : view.attribute("name").value();
        addTexts(view);
    }
}

}  // namespace

// Renders the layouts with the given names: ./dev shot screen mail 1024x768
SHOT(screen) {
    if (shot.words.empty())
        throw Error("usage: ./dev shot screen NAME..., with names of files in assets/layouts/");
    UIHarness ui(shot);
    UIWindow& window = uiWindow();
    for (const std::string& name : shot.words) {
        window.removeAllChildren(true);
        const XmlDocument document = XMLResources::getXMLByName({name.c_str()});
        addTexts(document);
        const XmlElement root = document.child("view");
        const auto type = UIViewFactory::types().find(root.attribute("type").value());
        if (type == UIViewFactory::types().end()) throw Error("no view type for the root of " + name);
        const auto view = type->second(root);
        if (!root.attribute("name")) view->setName(name);
        for (const ScreenLayout* screen : ScreenLayout::all()) {
            if (screen->document.file && screen->document.file == name)
                ui.addPictures(*view, screen->pictures);
        }
        ui.load(view, document);
        ui.rest();
        shot.save("screen-" + name + "-" + std::to_string(shot.width) + "x" + std::to_string(shot.height));
        std::printf("%s", view->tree().c_str());
    }
}
