#pragma once
#include <optional>
#include <string>

// The pages of the game's site that its settings open in a browser, such as "/legal/terms/en".
std::optional<std::string> webPage(const std::string& path);
