/*
 * Builds screens from XML layout documents and ties the views found there to members and methods
 * of the screen through a table of parts. load() gathers the pictures, has the screen load them,
 * then builds it and tells it so, while build() does the building step at once. In the other
 * direction, call() leads from a handler name to a method. A table may extend a base table, and
 * the chain is followed for pictures, children and handlers. Each table is also listed in a static
 * list for as long as it exists.
 */
#include "ui/core/ScreenLayout.h"

#include "engine/resource/ByteArrayLoader.h"
#include "runtime/base/Error.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIViewFactory.h"

namespace {

// Searches the whole tree below `element`. A key that is already in `list` keeps its first path,
// so pictures that the caller put there win over those of the document.
void addPictures(const XmlElement& element, std::vector<UIViewResource>& list) {
    const auto add = [&](std::string_view key, std::string_view path) {
        if (std::ranges::find(list, key, &UIViewResource::key) == list.end())
            list.push_back({std::string(key), pictureUrl(path)});
    };
    for (const XmlElement& child : element.children()) {
        const std::string_view file = child.attribute("filename").value();
        if (child.name() == std::string_view("preload"))
            add(child.attribute("name").as_string(file.data()), file);
        else if (child.attribute("type").value() == std::string_view("image2d") && isPicturePath(file) &&
                 !child.attribute("isicon").as_bool())
            add(file, file);
        addPictures(child, list);
    }
}

// An absent template and a template without a "view" both end in the error, since the row is
// tested only after both lookups.
XmlElement rootOf(const LayoutName& document) {
    const XmlDocument& whole = XMLResources::document(document);
    if (!document.templateName) return whole.child("view");
    const XmlElement row = findTemplate(whole, document.templateName).child("view");
    if (!row)
        throw Error(std::string("[ScreenLayout] ") + document.file + " has no template " +
                    document.templateName);
    return row;
}

}  // namespace

ScreenLayout::ScreenLayout(LayoutName document, std::vector<Part> parts, std::vector<UIViewResource> pictures)
    : document(document), parts(std::move(parts)), pictures(std::move(pictures)) {
    list().push_back(this);
}
ScreenLayout::ScreenLayout(const ScreenLayout& base, LayoutName document, std::vector<Part> parts)
    : document(document), parts(std::move(parts)), base(&base) {
    // Only the address of `base` is kept, so the base table must outlive this one.
    list().push_back(this);
}
ScreenLayout::~ScreenLayout() { std::erase(list(), this); }

const std::vector<const ScreenLayout*>& ScreenLayout::all() { return list(); }
std::vector<const ScreenLayout*>& ScreenLayout::list() {
    // Created on first use, so that global tables in different source files can register in
    // whatever order they are initialized. It is complete before the first table's constructor
    // ends, so static tables can still remove themselves from it at exit.
    static std::vector<const ScreenLayout*> list;
    return list;
}

std::vector<UIViewResource> ScreenLayout::allPictures() const {
    std::vector<UIViewResource> all;
    for (const ScreenLayout* table = this; table; table = table->base)
        all.insert(all.end(), table->pictures.begin(), table->pictures.end());
    // Only the document of this table is read, not those of its bases. It comes last, so that the
    // tables' entries take precedence.
    addPictures(XMLResources::document(document), all);
    return all;
}

void ScreenLayout::preload() const {
    for (const UIViewResource& picture : allPictures()) ByteArrayLoader::load(picture.url);
}

void ScreenLayout::load(UIView& screen, std::vector<UIViewResource> morePictures) const {
    if (screen.name().empty()) screen.setName(rootOf(document).attribute("name").value());
    // Until build() clears this, UIContainer::update() skips the screen.
    screen._awaitsLayout = true;
    std::ranges::move(allPictures(), std::back_inserter(morePictures));
    // The function keeps a pointer to this table, which must therefore still exist when the
    // pictures have arrived.
    const auto onLoaded = [this, &screen] {
        // The layout's sizes are in layout units. If the screen already has a parent, its size is in pixels
        // and must be converted back first.
        if (screen.parent()) screen.screenAdapt(1, 1);
        build(screen);
        screen.onBuilt();
        screen.refreshTree();
        // onBuilt() or refreshTree() may have disposed the screen, and then it must not be scaled
        // or notified.
        if (screen.disposed()) return;
        // Applies the parent's ratio, which was set to 1 before building, now to the new children
        // as well.
        if (const UIView* parent = screen.parent())
            screen.screenAdapt(parent->screenAdaptRatio().x, parent->screenAdaptRatio().y);
        screen.onloadResourcesCompleted();
    };
    screen.loadResources(morePictures, {&screen, onLoaded});
}

void ScreenLayout::build(UIView& screen) const { build(screen, rootOf(document)); }

void ScreenLayout::build(UIView& screen, const XmlElement& changed) const {
    screen._awaitsLayout = false;
    screen._layout = this;
    UIViewFactory::instace()->loadFromXml(screen, changed);
    // This table is bound before its bases. If two tables bind the same member, the value from the
    // base remains.
    for (const ScreenLayout* table = this; table; table = table->base) {
        for (const Part& part : table->parts) {
            if (!part._bind) continue;
            // For "icon?", `optional` counts as 1 in the subtraction, so 5 - 1 = 4 characters are
            // looked up: "icon".
            const bool optional = part._name.ends_with('?');
            const auto child =
                screen.find(std::string_view(part._name).substr(0, part._name.size() - optional));
            // Binding fails both for a missing child and for one of another class. The "?" excuses
            // only the missing child; one of the wrong class still throws.
            if (!part._bind(screen, child) && (child || !optional))
                throw Error(std::string("[ScreenLayout] ") + document.file +
                            " has no child of the right type at " + part._name);
        }
    }
}

Ref<UIViewContainer2D> ScreenLayout::make(std::string name) const {
    // The `::` is needed because the member make() hides the global function.
    const auto view = ::make<UIViewContainer2D>();
    build(*view);
    if (!name.empty()) view->setName(std::move(name));
    return view;
}

bool ScreenLayout::call(std::string_view handler, UIView& screen, UIView& control) const {
    // Testing `_call` first lets a child and a handler share a name. A handler found here hides
    // one of the same name in the base table.
    const auto part =
        std::ranges::find_if(parts, [&](const Part& part) { return part._call && part._name == handler; });
    if (part == parts.end()) return base && base->call(handler, screen, control);
    part->_call(screen, control);
    return true;
}
