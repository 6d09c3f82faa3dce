/*
 * Reads layout files from the application folder, parses each at its first use and keeps the
 * result for later calls.
 */
#include "content/XMLResources.h"

#include <map>

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/Single.h"

namespace {
struct Parsed : OnDemand<Parsed> {
    std::map<std::string, XmlDocument, std::less<>> documents;
};
}  // namespace

const XmlDocument& XMLResources::document(LayoutName layout) {
    auto& documents = Parsed::instance()->documents;
    // References handed out earlier stay valid when documents are added, since a std::map doesn't
    // move its elements.
    if (const auto found = documents.find(layout.file); found != documents.end()) return found->second;
    const std::string name = std::string("layouts/") + layout.file + ".xml";
    const auto bytes = rt().files.read(Root::App, name);
    if (!bytes) throw Error("[XMLResources] missing file: " + name);
    return documents[layout.file] = parseXml(view(*bytes));
}

XmlDocument XMLResources::getXMLByName(LayoutName layout) {
    XmlDocument copy;
    // Gives the caller its own copy, so that changes to it don't reach the kept document.
    copy.reset(document(layout));
    return copy;
}
