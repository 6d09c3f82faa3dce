#include "Assets.h"
#include "tools/backdrops/Backdrop.h"

// Painted like a backdrop, and shipped as a picture of the native layer: the wall of the main page.
ASSETS(paintings, "paintings", ".json") {
    makeBackdrop("", readJson(sources[0]), [&](const std::string& name, Span bytes) {
        if (name.ends_with(".atf")) out.shipPlain("assets/ui2d/" + sources[0].name + ".png", bytes);
    });
}
