#pragma once
#include <functional>

#include "runtime/base/Bytes.h"
#include "runtime/base/Json.h"
#include "tools/models/Texture.h"

// What becomes of the descriptions in assets/models/: files of the application folder, by name.
using Ship = std::function<void(const std::string& name, Span bytes)>;

// The folder of a tank: its body, its turret, both in one, and its plain skin.
void makeTank(const std::string& name, const Json& plan, const Ship& ship);
// The folder of a battle map: ground and cover, sky, bushes, where one runs into things, and the haze.
void makeField(const std::string& name, const Json& plan, const Ship& ship);
// A view of it for the lists of maps.
Texture mapCard(const Json& plan, int width, int height);
// Anything small, put together from a few plain parts. The name says its folder, too.
void makeThing(const std::string& name, const Json& plan, const Ship& ship);
// A soft spot of light or shadow, as a texture alone.
void makeGlow(const std::string& name, const Json& plan, const Ship& ship);
// What can be painted on any tank, as the table of patterns describes it, with icons for the lists.
void makePatterns(const Json& table, const Ship& ship);
Texture decalIcon(const Texture& sign);
// What drifts over a tank that glows.
void makeNoise(const std::string& name, const Json& plan, const Ship& ship);
