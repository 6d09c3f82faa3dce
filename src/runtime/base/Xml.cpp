#include "runtime/base/Xml.h"

#include "runtime/base/Error.h"

XmlDocument parseXml(std::string_view text) {
    XmlDocument document;
    const auto result = document.load_buffer(text.data(), text.size());
    if (!result) {
        const auto line = 1 + std::ranges::count(text.substr(0, static_cast<size_t>(result.offset)), '\n');
        throw Error("[Xml] " + std::string(result.description()) + " in line " + std::to_string(line));
    }
    return document;
}
