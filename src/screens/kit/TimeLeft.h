#pragma once
#include <cstdint>
#include <string>

class UIText;

// A countdown: the caption in the label's own look, and behind it "2d 5h" in the label's "ltSubSize" and
// "ltSubColor", if it has them.
void showTimeLeft(UIText& label, const std::string& caption, int64_t ms);
