#pragma once
#include <optional>
#include <string>
#include <vector>

// Draws the stop of that name, or for "tour" all those of these rooms, with contact sheets. A language among
// the rooms ("de", "zh-cn") is the player's. Whether all went well; nothing when there is no such stop.
std::optional<bool> drawTour(const std::string& name, std::vector<std::string> rooms, int width, int height);
