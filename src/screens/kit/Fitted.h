#pragma once
#include <functional>
#include <string>

class UIText;

// A text of more than `limit` characters becomes its first `limit` - 3 and "...".
std::string shortened(const std::string& text, size_t limit);

// Shows what somebody else has written on one line, cut so that it stays inside the label. `show` puts a text
// on the label; without it the label's own look is used.
void showFitted(UIText& label, const std::string& text,
                const std::function<void(const std::string&)>& show = {});
void showWrapped(UIText& paragraph, const std::string& text);  // the same on two lines
