#pragma once
#include <string>
#include <vector>

// The replacement for one token in a localised text.
struct TextInfo {
    std::string key;                  // the token as written in the text: "#{num}"
    std::string target;               // what replaces it
    std::string style;                // a text style, "T22", or a number style, "number.military_glory"
    std::vector<std::string> custom;  // options of the style: "#d0cabd", "ALIGN_LEFT"
};
