#include <pugixml.hpp>

#include "Assets.h"
#include "runtime/Json.h"

ASSETS(styles, "styles", ".json") {
    const auto sheet = Json::parse(sources[0].text);
    if (!sheet || !sheet->isObject()) throw Error("no JSON object");
    out.ship("assets/ui/style/" + sources[0].name + ".json", span(sheet->write()));
}

// Layouts are parsed each time a screen is built, so they are shipped as they are.
ASSETS(layouts, "layouts", ".xml") {
    pugi::xml_document document;
    const auto result = document.load_string(sources[0].text.c_str());
    if (!result) throw Error(std::string(result.description()) + " at byte " + std::to_string(result.offset));
    out.shipPlain("layouts/" + sources[0].name + ".xml", span(sources[0].text));
}
