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
    static const XmlDocument& document(LayoutName layout);  // read once, and kept
    static XmlDocument getXMLByName(LayoutName layout);     // a copy, for whoever changes it before he builds
};
