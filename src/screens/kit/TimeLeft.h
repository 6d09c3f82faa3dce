#pragma once
#include <cstdint>
#include <string>

class UIText;

// Shows a countdown: the caption in the label's style, followed by "2d 5h" in the label's "ltSubSize" and
// "ltSubColor", if it has them.
void showTimeLeft(UIText& label, const std::string& caption, int64_t ms);
