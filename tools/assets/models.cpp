#include "Assets.h"
#include "runtime/Json.h"
#include "tools/models/Recipes.h"

namespace {

using Recipe = void (*)(const std::string& name, const Json& plan, const Ship& ship);

void makeMap(const std::string& name, const Json& plan, const Ship& ship) {
    (plan["stage"].boolean() ? makeHangar : makeField)(name, plan, ship);
}

Ship shipTo(Output& out) {
    return [&](const std::string& name, Span bytes) {
        name.ends_with(".atf") ? out.shipPlain(name, bytes)
                               : out.ship(name, bytes);  // pictures are packed already
    };
}
void make(Recipe recipe, const Source& source, Output& out) {
    recipe(source.name, readJson(source), shipTo(out));
}

}  // namespace

ASSETS(tanks, "models/tanks", ".json") { make(makeTank, sources[0], out); }
ASSETS(maps, "models/maps", ".json") { make(makeMap, sources[0], out); }
ASSETS(things, "models/things", ".json") { make(makeThing, sources[0], out); }
ASSETS(glows, "models/glows", ".json") { make(makeGlow, sources[0], out); }
ASSETS(noises, "models/noises", ".json") { make(makeNoise, sources[0], out); }
ASSETS(patterns, "tables", "/pattern_model.json") { makePatterns(readJson(sources[0]), shipTo(out)); }
