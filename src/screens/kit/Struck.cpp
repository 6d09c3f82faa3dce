/*
 * Stretches a line image over a label's text, from `from` to `to` or the text's end.
 */
#include "screens/kit/Struck.h"

#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

void strikeThrough(const UIText& label, UIImage2D& line, double from, std::optional<double> to) {
    // Assumes centred text: 120 wide in 200, it starts at 40.
    const double left = (label.composeWidth() - label.textWidth()) / 2;
    line.setXmlWidth(to.value_or(label.textWidth()) - from);
    line.setAlignPointX(label.x() + label.getAdaptX(left + from));
    line.setVisible(true);
}
