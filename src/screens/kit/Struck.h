#pragma once
#include <optional>

class UIImage2D;
class UIText;

// For a price that is not asked; the line is a <strike> beside its label.
// Lays the line over what a centred label says: all of it, or the part between these distances from its left.
void strikeThrough(const UIText& label, UIImage2D& line, double from = 0, std::optional<double> to = {});
