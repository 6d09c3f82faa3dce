#include <pugixml.hpp>

#include "Assets.h"
#include "runtime/Json.h"

static void shipJson(const Source& source, const std::string& folder, Output& out) {
    const auto document = Json::parse(source.text);
    if (!document || !document->isObject()) throw Error("no JSON object");
    out.ship(folder + source.name + ".json", span(document->write()));
}
ASSETS(styles, "styles", ".json") { shipJson(sources[0], "assets/ui/style/", out); }
ASSETS(notes, "pictures", ".json") { shipJson(sources[0], "assets/", out); }  // what belongs to a picture

// Layouts are parsed each time a screen is built, so they are shipped as they are.
ASSETS(layouts, "layouts", ".xml") {
    pugi::xml_document document;
    const auto result = document.load_string(sources[0].text.c_str());
    if (!result) throw Error(std::string(result.description()) + " at byte " + std::to_string(result.offset));
    out.shipPlain("layouts/" + sources[0].name + ".xml", span(sources[0].text));
}
