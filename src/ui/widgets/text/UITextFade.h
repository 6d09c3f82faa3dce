#pragma once
#include "ui/widgets/text/UIText.h"

// Shows a text for `showtime` seconds and lets it fade. Its owner may set another time after the text.
class UITextFade : public UIText {
public:
    bool isDisable = false;  // then a text does not show it
    void update(double dt) override;

protected:
    void textSet() override;
};
