#include "screens/kit/Fitted.h"

#include "runtime/base/Unicode.h"
#include "ui/widgets/text/UIText.h"

std::string shortened(const std::string& text, size_t limit) {
    const std::u32string characters = fromUtf8(text);
    return characters.size() <= limit ? text : toUtf8(characters.substr(0, limit - 3)) + "...";
}

void showFitted(UIText& label, const std::string& text, const std::function<void(const std::string&)>& show) {
    constexpr size_t Longest = 120, Shortest = 4;
    std::u32string characters = fromUtf8(text).substr(0, Longest + 1);
    std::ranges::replace_if(characters, endsLine, U' ');
    const std::string line = toUtf8(characters);
    for (size_t limit = std::clamp(characters.size(), Shortest, Longest);;) {
        const std::string cut = shortened(line, limit);
        show ? show(cut) : label.show(literal(cut));
        if (label.textWidth() <= label.composeWidth() || limit == Shortest) return;
        const auto share = static_cast<size_t>(double(limit) * label.composeWidth() / label.textWidth());
        limit = std::clamp(share + 1, Shortest, limit - 1);
    }
}
