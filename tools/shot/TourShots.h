#pragma once
#include <optional>
#include <string>
#include <vector>

// Draws the stop with this name, or for "tour" all stops of these rooms, with contact sheets. The rooms may
// include the player's language ("de", "zh-cn"). Returns whether all went well, or nothing if there is no
// such stop.
std::optional<bool> drawTour(const std::string& name, std::vector<std::string> rooms, int width, int height);
