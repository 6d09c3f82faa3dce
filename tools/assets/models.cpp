#include "Assets.h"
#include "runtime/Json.h"
#include "tools/models/Recipes.h"

namespace {

void make(void (*recipe)(const std::string&, const Json&, const Ship&), const Source& source, Output& out) {
    const auto plan = Json::parse(source.text);
    if (!plan) throw Error("this is no JSON");
    recipe(source.name, *plan, [&](const std::string& name, Span bytes) {
        name.ends_with(".atf") ? out.shipPlain(name, bytes) : out.ship(name, bytes);  // pictures are packed already
    });
}

}  // namespace

ASSETS(tanks, "models/tanks", ".json") { make(makeTank, sources[0], out); }
ASSETS(maps, "models/maps", ".json") { make(makeField, sources[0], out); }
