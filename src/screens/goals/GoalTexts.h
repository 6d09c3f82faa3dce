#pragma once

// What the text of this key says before its first "#{number}", and between that and the next.
std::pair<std::string, std::string> aroundNumber(const std::string& key);
