#pragma once
#include <functional>

#include "runtime/Bytes.h"
#include "runtime/Json.h"

// What becomes of the descriptions in assets/models/: files of the application folder, by name.
using Ship = std::function<void(const std::string& name, Span bytes)>;

// The folder of a tank: its body, its turret, both in one, and a skin.
void makeTank(const std::string& name, const Json& plan, const Ship& ship);
// The folder of a battle map: ground and cover, sky, bushes, where one runs into things, and the haze.
void makeField(const std::string& name, const Json& plan, const Ship& ship);
