/*
 * Swaps the three views of the event window. showTab() is the one place that creates the content,
 * from _mode, which the constructor and the tab buttons set. A stage signal also leads there, so
 * the visible view is built anew for the new stage. The help window below is separate and just
 * lays out its texts.
 */
#include "screens/goals/FifthAnniversaryTabUI.h"

#include "game/goals/PickUpEventManager.h"
#include "screens/goals/CollectionParts.h"
#include "screens/goals/FifthCollectionTaskUI.h"
#include "screens/goals/PickUpRankUI.h"
#include "screens/kit/Kit.h"

const ScreenLayout FifthAnniversaryTabUI::Layout{
    LayoutName{"fifth_main"},
    {{"onButtonClicked", &FifthAnniversaryTabUI::onButtonClicked},
     {"onCloseButtonClicked", &FifthAnniversaryTabUI::closeUI}}};

FifthAnniversaryTabUI::FifthAnniversaryTabUI(uint32_t mode) : _mode(FIFTH_UI_TYPE{mode}) {
    pickUpEvent().signalStageChanged.add(this, &FifthAnniversaryTabUI::onStageChanged);
    Layout.load(*this, FifthCollectionTaskUI::Layout.allPictures());
}

void FifthAnniversaryTabUI::onBuilt() {
    pickUpEvent().getPickUpEventStage();
    showTab();
}

void FifthAnniversaryTabUI::onButtonClicked(UIButton2D& tab) {
    _mode = FIFTH_UI_TYPE{tab.serialNO};
    showTab();
}

void FifthAnniversaryTabUI::showTab() {
    // Button names count from 1 and modes from 0, so mode 0 belongs to "button_tab_1". The loop
    // relies on RANK being the highest mode.
    for (uint32_t tab = 0; tab <= num(FIFTH_UI_TYPE::RANK); ++tab)
        find<UIButton2D>("button_tab_" + std::to_string(tab + 1))->setEnabled(tab != _mode);
    removeChild(std::exchange(_content, nullptr), true);
    if (_mode == FIFTH_UI_TYPE::TASK) _content = make<FifthCollectionTaskUI>();
    if (_mode == FIFTH_UI_TYPE::REWARD) _content = make<FifthRankingsRawardUI>();
    if (_mode == FIFTH_UI_TYPE::RANK) _content = make<PickUpRankUI>();
    if (_content) addChild(_content);
}

void FifthAnniversaryTabUI::onStageChanged(PICKUP_EVENT_STAGE stage) {
    // Rebuilding matters because PickUpRankUI reads the stage in its constructor.
    stage == PICKUP_EVENT_STAGE::CLOSE ? closeUI() : showTab();
}

const ScreenLayout FifthTaskHelpUI::Layout{LayoutName{"fifth_task_help"},
                                           {{"onCloseButtonClicked", &FifthTaskHelpUI::closeUI}}};

FifthTaskHelpUI::FifthTaskHelpUI() { Layout.load(*this); }

// Places the parts below each other, since their heights depend on the language.
void FifthTaskHelpUI::onBuilt() {
    constexpr double Gap = 12;
    constexpr uint32_t HoursOfABoxPeriod = 24;
    double y = 66;
    for (const auto& part : find("about")->children()) {
        part->setAlignPointY(getAdaptY(y));
        const auto paragraph = part->find<UIText>("paragraph");
        if (paragraph) paragraph->show(LTString(part->name()), collection::values(HoursOfABoxPeriod));
        // The text must be set before its height is read. A paragraph 40 high at 66 puts the next
        // part at 66 + 12 + 40 = 118.
        y += Gap + (paragraph ? paragraph->textHeight() : getAntiAdaptY(part->height()));
    }
}
