#pragma once
#include <optional>
#include <string>

// Returns a page of the game's web site, which the settings open in a browser, such as "/legal/terms/en".
std::optional<std::string> webPage(const std::string& path);
