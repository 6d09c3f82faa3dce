#pragma once
#include <optional>
#include <string>
#include <vector>

// Draws a stop of the tour: a page that tests/tour/ visits. For the name "tour", draws all stops of the
// groups in `rooms`, with contact sheets. `rooms` may also contain the player's language ("de", "zh-cn").
// Returns whether all went well, or nothing if there is no such stop.
std::optional<bool> drawTour(const std::string& name, std::vector<std::string> rooms, int width, int height);
