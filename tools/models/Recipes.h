#pragma once
#include <functional>

#include "runtime/base/Bytes.h"
#include "runtime/base/Json.h"
#include "tools/models/Texture.h"

// The functions below convert the descriptions in assets/models/ to files of the application folder, which
// they pass to `ship` by name.
using FileSink = std::function<void(const std::string& name, Span bytes)>;

// Makes the folder of a tank: its body, its turret, both in one, and its plain skin.
void makeTank(const std::string& name, const Json& plan, const FileSink& ship);
// Makes the folder of a battle map: ground and cover, sky, bushes, the outlines that stop tanks, and the
// haze.
void makeBattleMap(const std::string& name, const Json& plan, const FileSink& ship);
// Renders a map for the lists of maps.
Texture mapCard(const Json& plan, int width, int height);
// Makes a small object from a few simple parts. The name includes its folder.
void makeThing(const std::string& name, const Json& plan, const FileSink& ship);
// Makes the texture of a soft spot of light or shadow.
void makeGlow(const std::string& name, const Json& plan, const FileSink& ship);
// Makes the camouflage patterns that `table` describes, which fit any tank, and their icons.
void makePatterns(const Json& table, const FileSink& ship);
Texture decalIcon(const Texture& sign);
// Makes the texture that drifts over a glowing tank.
void makeNoise(const std::string& name, const Json& plan, const FileSink& ship);
