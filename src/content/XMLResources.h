#pragma once
#include "runtime/base/Xml.h"

// A layout document, or one template in it.
struct LayoutName {
    const char* file = nullptr;
    const char* templateName = nullptr;
    constexpr LayoutName row(const char* name) const { return {file, name}; }
};

// The layouts of all screens, dialogs and rows, by the names of their files in assets/layouts/.
class XMLResources {
public:
    static const XmlDocument& document(LayoutName layout);  // read once and cached
    // A copy, for callers that change it before building views.
    static XmlDocument getXMLByName(LayoutName layout);
};
