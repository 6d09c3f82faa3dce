#pragma once
#include "screens/kit/LegionWatch.h"
#include "screens/kit/PopUI.h"

class UIButton2D;
class UIViewContainer2D;

// The legion's war reports, with a tab for each zone and one for all other reports.
class LandWarLogUI : public PopUI, public SingleView<LandWarLogUI> {
public:
    explicit LandWarLogUI(uint32_t log_type);
    static const ScreenLayout Layout;

    void setContent(uint32_t log_type);  // LAND_WAR_LOG_TYPE
    void update(double dt) override;

private:
    void onBuilt() override { setContent(_type); }
    void showContent(const Ref<UIView>& list);
    void onTapButtonClick(UIButton2D& tab);

    uint32_t _type;
    LegionWatch _legion;
    Ref<UIViewContainer2D> _group;
    Ref<UIView> _content;
};
