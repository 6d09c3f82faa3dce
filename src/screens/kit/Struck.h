#pragma once
#include <optional>

class UIImage2D;
class UIText;

// Strikes out a price that no longer applies: the whole text of a centred label, or the part from `from` to
// `to`, in layout units from the text's left edge. `line` is a <strike> beside the label.
void strikeThrough(const UIText& label, UIImage2D& line, double from = 0, std::optional<double> to = {});
