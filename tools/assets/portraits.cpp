#include <algorithm>

#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/portraits/Glove.h"
#include "tools/portraits/Officer.h"

// The instructor, who speaks to the player, and the hand that shows what to press. A description in
// assets/portraits/ has the same path as its picture has below ui2d/.
//
// The instructor's description contains the colours of her skin, hair, cap, coat and scarf, and `moods`. Each
// mood makes one picture. It says by how many degrees she turns, leans her head to her left and nods, how far
// her eyelids are open and her eyebrows raised, and how much she smiles and laughs.

ASSETS(portraits, "portraits", ".json") {
    constexpr int Width = 336, Density = 3;
    const Json plan = readJson(sources[0]);
    const auto ship = [&](const std::string& mood, const Texture& photo) {
        auto picture = *Image::decode(photo.png(true));
        picture.setDensity(Density);
        out.ship("assets/ui2d/" + sources[0].name + mood + ".png", picture.png());
    };
    for (const auto& [mood, face] : plan["moods"].object())
        ship(mood, Officer(plan, face).render(Width, 360));
    if (plan["glove"].isText()) {
        Texture hand = Glove(plan).render(Width, 450);
        std::ranges::reverse(hand.pixels);  // turned upside down: the model points up, the picture down
        ship("", hand);
    }
}
