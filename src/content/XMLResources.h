#pragma once
#include "runtime/base/Xml.h"

// The name of a layout document, or of one template in it.
struct LayoutName {
    const char* file = nullptr;
    const char* templateName = nullptr;
    constexpr LayoutName row(const char* name) const { return {file, name}; }
};

// The layouts of all screens, dialogs and rows, by the names of their files in assets/layouts/.
class XMLResources {
public:
    static const XmlDocument& document(LayoutName layout);  // read once and cached
    // Returns a copy of the document, for callers that change it before they create views from it.
    static XmlDocument getXMLByName(LayoutName layout);
};
