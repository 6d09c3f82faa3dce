#pragma once

// Returns the part of a text before its first "#{number}", and the part between that and the next one.
std::pair<std::string, std::string> aroundNumber(const std::string& key);
