#include "content/XMLResources.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

XmlDocument XMLResources::getXMLByName(Layout layout) {
    const std::string name = std::string("layouts/") + layout.file + ".xml";
    const auto bytes = rt().files.read(Root::App, name);
    if (!bytes) throw Error("[XMLResources] there is no " + name);
    return parseXml(view(*bytes));
}
