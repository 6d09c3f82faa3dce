#pragma once
#include "ui/widgets/text/UIText.h"

// Shows a text for `showtime` seconds and then fades it out. The owner may change `showtime` after setting
// the text.
class UITextFade : public UIText {
public:
    bool isDisable = false;  // if true, a new text doesn't make it visible
    void update(double dt) override;

protected:
    void textSet() override;
};
