#include "runtime/base/Xml.h"

#include "runtime/base/Error.h"

namespace {

// Who reads a document goes down into it, and so does whoever ends what it has described.
struct Shallow : pugi::xml_tree_walker {
    bool for_each(XmlElement&) override { return depth() < 64; }
};

}  // namespace

XmlDocument parseXml(std::string_view text) {
    XmlDocument document;
    const auto result = document.load_buffer(text.data(), text.size());
    if (!result) {
        const auto line = 1 + std::ranges::count(text.substr(0, static_cast<size_t>(result.offset)), '\n');
        throw Error("[Xml] " + std::string(result.description()) + " in line " + std::to_string(line));
    }
    if (Shallow walker; !document.traverse(walker)) throw Error("[Xml] the document is nested too deep");
    return document;
}
