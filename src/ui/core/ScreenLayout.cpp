#include "ui/core/ScreenLayout.h"

#include "runtime/base/Error.h"
#include "ui/core/UIViewFactory.h"

ScreenLayout::ScreenLayout(XMLResources::Layout document, std::vector<Part> parts,
                           std::vector<UIViewResource> pictures)
    : document(document), parts(std::move(parts)), pictures(std::move(pictures)) {
    list().push_back(this);
}
ScreenLayout::~ScreenLayout() { std::erase(list(), this); }

const std::vector<const ScreenLayout*>& ScreenLayout::all() { return list(); }
std::vector<const ScreenLayout*>& ScreenLayout::list() {
    static std::vector<const ScreenLayout*> list;
    return list;
}

void ScreenLayout::build(UIView& screen) const { build(screen, XMLResources::getXMLByName(document)); }

void ScreenLayout::build(UIView& screen, const XmlDocument& changed) const {
    screen._layout = this;
    UIViewFactory::instace()->loadFromXml(screen, changed);
    for (const Part& part : parts) {
        if (part._bind && !part._bind(screen, screen.find(part._name)))
            throw Error(std::string("[ScreenLayout] ") + document.file + " has no such " + part._name);
    }
}

bool ScreenLayout::call(std::string_view handler, UIView& screen, UIView& control) const {
    const auto part =
        std::ranges::find_if(parts, [&](const Part& part) { return part._call && part._name == handler; });
    if (part == parts.end()) return false;
    part->_call(screen, control);
    return true;
}
