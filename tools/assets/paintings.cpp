#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// The background of the main page. It is painted like a backdrop, but shipped as a plain picture without an
// atlas.
ASSETS(paintings, "paintings", ".json") {
    makeBackdrop("", readJson(sources[0]), [&](const std::string& name, Span bytes) {
        if (name.ends_with(".atf")) out.shipPlain("assets/ui2d/" + sources[0].name + ".png", bytes);
    });
}
