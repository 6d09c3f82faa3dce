#pragma once
#include "data/GoalCodes.h"
#include "screens/kit/MainSpecialUI.h"

class UIText;

// The collection event's tile at the side of the garage hub. It is replaced when the event's stage changes.
class BottomEntranceUI : public MainSpecialUI {
public:
    explicit BottomEntranceUI(UIView* page);
    static const ScreenLayout Layout;
    bool isOutdated() const override;
    void refresh() override;

private:
    void onBuilt() override;

    const PICKUP_EVENT_STAGE _eventStage;
    Ref<UIText> _stage, _time;
};
