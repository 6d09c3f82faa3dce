/*
 * Shows the stage of the collection event, with the time left while the event is coming or
 * running, and opens the event's screen on a click. The stage is read once at construction, and
 * isOutdated compares it with the current one, while refresh uses the current stage directly.
 */
#include "screens/goals/BottomEntranceUI.h"

#include "game/goals/PickUpEventManager.h"
#include "lobby/DialogOpeners.h"
#include "screens/goals/CollectionParts.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"

using enum PICKUP_EVENT_STAGE;

const ScreenLayout BottomEntranceUI::Layout{LayoutName{"bottom_event_entrance"},
                                            {{"stage_text", &BottomEntranceUI::_stage},
                                             {"time_text", &BottomEntranceUI::_time},
                                             {"onButtonClicked", [] { enterFifthAnniversaryUI(0); }}}};

BottomEntranceUI::BottomEntranceUI(UIView* page) : MainSpecialUI(page), _eventStage(collection::stage()) {
    Layout.load(*this);
}

void BottomEntranceUI::onBuilt() { find("go_button")->enableSound = false; }

bool BottomEntranceUI::isOutdated() const { return _eventStage != collection::stage(); }

void BottomEntranceUI::refresh() {
    const PICKUP_EVENT_STAGE stage = collection::stage();
    const bool counts = stage == NEXT || stage == START;
    // Only the stages before and during the event have a countdown. After the event the text needs
    // no time, so it is shown although the time is hidden.
    _time->setVisible(counts && pickUpEvent().stageEnds());
    if (_time->visible()) showTimeLeft(*_time, "", pickUpEvent().stageEndTime());
    // The text would be incomplete without the time, so it is not shown.
    if (stage == CLOSE || (counts && !_time->visible())) return;
    _stage->show(LTString(stage == NEXT    ? "EVENT_ENTRANCE_COMING"
                          : stage == START ? "EVENT_ENTRANCE_LEFT"
                                           : "EVENT_ENTRANCE_OVER"));
}
