#include "screens/kit/Fitted.h"

#include "runtime/base/Unicode.h"
#include "ui/widgets/text/UIText.h"

std::string shortened(const std::string& text, size_t limit) {
    const std::u32string characters = fromUtf8(text);
    return characters.size() <= limit ? text : toUtf8(characters.substr(0, limit - 3)) + "...";
}

namespace {

// How far a label's text was cut. It is stored with the label, so that setting the same text again is cheap.
struct Cut {
    std::string line;
    double room;
    size_t limit;
};

// `excess` returns how many times the available space the text just shown takes.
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
    // The last line may hold a single letter, so it counts for little.
    cutToFit(
        paragraph, text, [&](const std::string& cut) { paragraph.show(literal(cut)); },
        [&] { return (double(paragraph.numLines()) - 0.95) / 2; });
}
