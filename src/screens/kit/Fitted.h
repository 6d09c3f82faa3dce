#pragma once
#include <functional>
#include <string>

class UIText;

// Shortens a text of more than `limit` characters to `limit` - 3 of them and "...".
std::string shortened(const std::string& text, size_t limit);

// Shows a player's text on one line, cut to the width of the label. `show` sets the cut text. Without `show`,
// the text appears in the label's own style.
void showFitted(UIText& label, const std::string& text,
                const std::function<void(const std::string&)>& show = {});
void showWrapped(UIText& paragraph, const std::string& text);  // like showFitted(), on two lines
