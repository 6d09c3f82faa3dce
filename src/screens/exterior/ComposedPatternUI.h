#pragma once
#include "screens/exterior/LookPage.h"

class ComposedPatternInfo;
struct DB_COMPOSED_PATTERN_DATA;

// The tab of the composed patterns, each of which is bought for one of two durations.
class ComposedPatternUI : public LookPage {
public:
    static constexpr uint32_t FIRST_TIME = 1, SECOND_TIME = 2;

    ComposedPatternUI();
    static const ScreenLayout Layout;

    void beforePlace() override;
    void dispose() override;

private:
    void onBuilt() override;
    void showLooks() override;
    void showCards();
    void showOptions(const ComposedPatternInfo& look);
    void showPrice(const DB_COMPOSED_PATTERN_DATA& option);
    void showLock(const ComposedPatternInfo& look);
    void onBuyHourButton_Clicked(UIButton2D& button);
    void onBuyButton_Clicked();

    Ref<UIView> _options;
    Ref<UIButton2D> _firstTime, _secondTime;
    Ref<UIText> _tankPiece, _modeText;
};
