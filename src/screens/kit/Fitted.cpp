#include "screens/kit/Fitted.h"

#include "runtime/base/Unicode.h"
#include "ui/widgets/text/UIText.h"

std::string shortened(const std::string& text, size_t limit) {
    const std::u32string characters = fromUtf8(text);
    return characters.size() <= limit ? text : toUtf8(characters.substr(0, limit - 3)) + "...";
}

namespace {

// The text that a label showed last, and the length to which it was cut. It is stored in the label, so that
// showing the same text again doesn't need to search for the length.
struct Cut {
    std::string line;
    double room;
    size_t limit;
};

// Shortens the text until it fits. `show` displays a text, and `excess` returns the size of the displayed
// text divided by the available space; above 1, the text is too long.
void cutToFit(UIText& label, const std::string& text, const std::function<void(const std::string&)>& show,
              const std::function<double()>& excess) {
    constexpr size_t Longest = 120, Shortest = 4;
    std::u32string characters = fromUtf8(text).substr(0, Longest + 1);
    std::ranges::replace_if(characters, isLineBreak, U' ');
    const std::string line = toUtf8(characters);
    const auto* last = std::any_cast<Cut>(&label.param4);
    const bool isSame = last && last->line == line && last->room == label.composeWidth();
    for (size_t limit = isSame ? last->limit : std::clamp(characters.size(), Shortest, Longest);;) {
        show(shortened(line, limit));
        if (!(excess() > 1) || limit == Shortest) {
            if (!isSame) label.param4 = Cut{line, label.composeWidth(), limit};
            return;
        }
        limit = std::clamp(static_cast<size_t>(double(limit) / excess()) + 1, Shortest, limit - 1);
    }
}

}  // namespace

void showFitted(UIText& label, const std::string& text, const std::function<void(const std::string&)>& show) {
    cutToFit(
        label, text, [&](const std::string& cut) { show ? show(cut) : label.show(literal(cut)); },
        [&] { return label.textWidth() / label.composeWidth(); });
}

void showWrapped(UIText& paragraph, const std::string& text) {
    // This ratio is above 1 if there are more than two lines. For three lines it is only slightly above 1,
    // since the third may hold just one letter.
    cutToFit(
        paragraph, text, [&](const std::string& cut) { paragraph.show(literal(cut)); },
        [&] { return (double(paragraph.numLines()) - 0.95) / 2; });
}
