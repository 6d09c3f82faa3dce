#pragma once
#include "data/LegionCodes.h"
#include "ui/core/UISprite.h"

class LegionLandColorItem;
class MyLegionMainUI;
class UIScrollBar2D;
class UIText;
struct LegionColorInfo;

// Chooses and sells the colour of a legion's lands, and hands it back to the page that it came from.
class LegionLandColorUI : public UISprite {
public:
    LegionLandColorUI(MyLegionMainUI& host, std::optional<uint32_t> color_id);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void select(uint32_t color_id);
    std::optional<LEGION_COLOR_TYPE> getState() const;  // nothing can be done with the selection
    void setButtonState();
    void onColorClicked(LegionLandColorItem& item);
    void onUseBuyClicked();
    void setLegionColorOK();

    MyLegionMainUI& _host;
    const uint32_t _color_id;          // with which the page was opened
    Ref<LegionColorInfo> _selectInfo;  // null until a tap, when that colour is not on offer
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _time;
};
