#pragma once
#include <cstdint>
#include <string>

class UIText;

// A countdown: the caption in the label's own look, and behind it "2d 5h" in the label's "ltSubSize" and
// "ltSubColor", if it has them.
void showTimeLeft(UIText& label, const std::string& caption, int64_t ms);

// True once for each whole second of a countdown, so that a label is not written in every frame.
bool isNewSecond(UIText& label, int64_t ms);
