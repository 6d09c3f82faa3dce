#include "runtime/base/Xml.h"

#include "runtime/base/Error.h"

namespace {

// Limits the nesting depth, since recursive code reads the document and could overflow the stack.
struct NestingLimit : pugi::xml_tree_walker {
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
    if (NestingLimit walker; !document.traverse(walker)) throw Error("[Xml] the document is nested too deep");
    return document;
}
