#pragma once
#include "data/LegionCodes.h"
#include "ui/core/UISprite.h"

class LegionLandColorItem;
class MyLegionMainUI;
class UIScrollBar2D;
class UIText;
struct LegionColorInfo;

// The editor for the colour of a legion's lands. The player chooses or buys one, which is returned to the
// settings page.
class LegionLandColorUI : public UISprite {
public:
    LegionLandColorUI(MyLegionMainUI& host, std::optional<uint32_t> color_id);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void select(uint32_t color_id);
    // Returns nothing if the selected colour can be neither used nor bought.
    std::optional<LEGION_COLOR_TYPE> getState() const;
    void setButtonState();
    void onColorClicked(LegionLandColorItem& item);
    void onUseBuyClicked();
    void setLegionColorOK();

    MyLegionMainUI& _host;
    const uint32_t _color_id;  // the colour with which the page was opened
    // The selected colour; null if `_color_id` isn't listed, until the player selects one.
    Ref<LegionColorInfo> _selectInfo;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _time;
};
