/*
 * Turns a layout document into a tree of views and offers helpers that edit a layout before it is
 * built. Widgets put their constructors into a shared map by type name; loading looks up each
 * "view" element there, fills the new child recursively and then adds it to its container. After
 * the whole tree is ready, the outermost view alone is processed.
 */
#include "ui/core/UIViewFactory.h"

#include "content/LTOption.h"
#include "shell/QXUtility.h"
#include "ui/core/UISprite.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIWindow.h"

std::map<std::string, UIViewFactory::Make, std::less<>>& UIViewFactory::types() {
    // Widgets register from static objects in several source files, whose order of construction
    // isn't fixed. A local static is created on the first call, so the map exists for whichever
    // comes first.
    static std::map<std::string, Make, std::less<>> types;
    return types;
}

namespace {

bool fitsWindow(const XmlElement& element) {
    const auto only = [&](const char* what) {
        return std::string_view(element.attribute(what).value()) == "true";
    };
    const UIWindow& window = uiWindow();
    // Without "wide" or "high" an element fits every window; with both set to "true", the window
    // must meet both conditions.
    return (!only("wide") || window.isWideScreen()) && (!only("high") || window.isHighScreen());
}

// Returns the name of the layout attribute for the current language: the language code, with "_" instead of
// "-".
std::string languageAttribute() {
    std::string code = LTOption::getCurrentLanguageCode();
    // Also changes the code to lower case, so "pt-BR" becomes "pt_br".
    for (char& c : code) c = c == '-' ? '_' : static_cast<char>(std::tolower(c));
    return code;
}

}  // namespace

void UIViewFactory::loadFromXml(UIView& view, const XmlElement& element, bool root) {
    if (element.type() == pugi::node_document) return loadFromXml(view, element.child("view"), root);
    view.setFromXml(element);
    if (auto* container = dynamic_cast<UIContainer*>(&view)) {
        // Texts are set before the child views are built, so the children can already use them.
        for (const XmlElement& text : element.children("ltstring"))
            LTOption::setString(text.attribute("name").value(),
                                text.attribute(languageAttribute().c_str()).value());
        for (const XmlElement& part : element.children("view")) {
            if (!fitsWindow(part)) continue;
            const auto type = types().find(std::string_view(part.attribute("type").value()));
            if (type == types().end()) {
                QXUtility::Assert(false, "[UIViewFactory] [loadFromXml] unknown type.");
                continue;
            }
            const auto child = type->second(part);
            // The parent is set before loading, so the child can reach it while it reads its
            // attributes. addChild() follows once the child has its own children.
            child->_parent = &view;
            loadFromXml(*child, part, false);
            container->addChild(child);
        }
    }
    if (!root) return;
    if (dynamic_cast<UISprite*>(&view) || dynamic_cast<UIViewContainer2D*>(&view))
        view.haveCallbackFuncs = true;
    view.process();
}

XmlElement findView(const XmlElement& element, std::string_view name) {
    for (const XmlElement& view : element.children("view")) {
        // Compares a view before its descendants, so with duplicate names the first in document
        // order wins. `element` itself is not compared.
        if (name == view.attribute("name").value()) return view;
        if (const XmlElement below = findView(view, name)) return below;
    }
    return {};
}

XmlElement findTemplate(const XmlElement& document, std::string_view name) {
    return document.find_node([&](const XmlElement& node) {
        return std::string_view(node.name()) == "template" && name == node.attribute("name").value();
    });
}

namespace {

XmlDocument copyOf(const XmlElement& element) {
    XmlDocument copy;
    // An element that wasn't found gives an empty document.
    if (element) copy.append_copy(element);
    return copy;
}

XmlElement rootOf(const XmlElement& element) {
    return element.type() == pugi::node_document ? element.first_child() : element;
}

XmlElement place(const XmlElement& document, std::string_view name) {
    // The search starts below the root, so the root can be chosen only by an empty name.
    return name.empty() ? rootOf(document) : findView(rootOf(document), name);
}

}  // namespace

XmlDocument getTemplate(const XmlElement& document, std::string_view name) {
    return copyOf(findTemplate(document, name).child("view"));
}
void addTemplate(const XmlElement& element, XmlElement document, std::string_view name) {
    place(document, name).append_copy(rootOf(element));
}
