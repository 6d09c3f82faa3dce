#include "screens/kit/TimeLeft.h"

#include "game/player/Labels.h"
#include "ui/widgets/text/UIText.h"

void showTimeLeft(UIText& label, const std::string& caption, int64_t ms) {
    LTValue time{Labels::getShowTimeString(ms)};
    // Ignores an unknown text size, since a page from the server may name one that this client does not have.
    const std::string size(LTOption::constant(label.xml("ltSubSize")));
    if (LTOption::style(size)) time.style = size;
    if (const std::string color = label.xml("ltSubColor"); !color.empty())
        time.custom = LTOptions{std::string(LTOption::constant(color)),
                                std::string(LTOption::constant(label.xml("ltAlign")))};
    label.show(caption + "#{time}", {{"time", time}});
}
