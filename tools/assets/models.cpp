#include "Assets.h"
#include "runtime/Json.h"
#include "tools/models/Recipes.h"

namespace {

using Recipe = void (*)(const std::string& name, const Json& plan, const Ship& ship);

void makeMap(const std::string& name, const Json& plan, const Ship& ship) {
    (plan["stage"].boolean() ? makeHangar : makeField)(name, plan, ship);
}

void make(Recipe recipe, const Source& source, Output& out) {
    const auto plan = Json::parse(source.text);
    if (!plan) throw Error("this is no JSON");
    recipe(source.name, *plan, [&](const std::string& name, Span bytes) {
        name.ends_with(".atf") ? out.shipPlain(name, bytes)
                               : out.ship(name, bytes);  // pictures are packed already
    });
}

}  // namespace

ASSETS(tanks, "models/tanks", ".json") { make(makeTank, sources[0], out); }
ASSETS(maps, "models/maps", ".json") { make(makeMap, sources[0], out); }
ASSETS(things, "models/things", ".json") { make(makeThing, sources[0], out); }
ASSETS(glows, "models/glows", ".json") { make(makeGlow, sources[0], out); }
