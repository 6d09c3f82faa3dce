/*
 * Fills the rating dialog from its layout and the caller's content, and passes the answer to the
 * analytics.
 */
#include "screens/kit/RateStarDialogUI.h"

#include "analytics/Trackers.h"
#include "screens/kit/Kit.h"

const ScreenLayout RateStarDialogUI::Layout{LayoutName{"dialog_rate_star"},
                                            {{"content", &RateStarDialogUI::_message},
                                             {"yes/text", &RateStarDialogUI::_yesText},
                                             {"no/text", &RateStarDialogUI::_noText},
                                             {"onYesClicked", &DialogUI::onYesClicked},
                                             {"onNoClicked", &DialogUI::onNoClicked}}};

void RateStarDialogUI::answered(bool yes) { Trackers::logRatingsPrompt(yes); }

void RateStarDialogUI::build() {
    // Binds the text fields used below, so it must come first.
    Layout.build(*this);
    const auto& more = content().more;
    // An empty text in the content leaves the button's label from the layout unchanged.
    if (!more.yesText.empty()) _yesText->show(LTString(more.yesText));
    if (!more.noText.empty()) _noText->show(LTString(more.noText));
    showMessage(*_message);
}
