#pragma once
#include <optional>
#include <string>
#include <vector>

// Draws the stop of that name, or for "tour" all those of these rooms, with contact sheets. Whether all went
// well; nothing when there is no such stop.
std::optional<bool> drawTour(const std::string& name, const std::vector<std::string>& rooms, int width,
                             int height);
