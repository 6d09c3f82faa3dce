#pragma once
#include "screens/kit/DialogUI.h"

// The message box in RATESTAR_MODE: asks for a rating, and reports the answer to the analytics.
class RateStarDialogUI : public DialogUI {
public:
    using DialogUI::DialogUI;
    static const ScreenLayout Layout;

private:
    void build() override;
    void answered(bool yes) override;
    Ref<UIText> _message, _yesText, _noText;
};
