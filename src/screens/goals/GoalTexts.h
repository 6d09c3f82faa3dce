#pragma once

// Splits a text at each "#{number}", and returns the first two parts.
std::pair<std::string, std::string> aroundNumber(const std::string& key);
