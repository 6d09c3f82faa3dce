#pragma once
#include "screens/kit/PopUI.h"

class PatternDecalBaseInfo;
class PurchaseArea;
class UIImage2D;
class UIText;

// Offers to renew the pattern or the decal that the tank in use wears, before it runs out.
class PatternDecalCountdownUI : public PopUI {
public:
    static constexpr uint32_t PATTERN_MODE = 1, DECAL_MODE = 2;

    explicit PatternDecalCountdownUI(uint32_t mode);
    static const ScreenLayout Layout;

    void update(double dt) override;

private:
    void onBuilt() override;
    void refresh() override;
    void onBottomButtonClicked();
    const PatternDecalBaseInfo* worn() const;  // null if nothing with a time limit is worn
    bool canRenew() const;

    const bool _isPattern;
    Ref<UIText> _title, _value, _time, _originalPrice;
    Ref<UIImage2D> _icon, _redLine;
    Ref<UIView> _sale;
    Ref<PurchaseArea> _button;
};
