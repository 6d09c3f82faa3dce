#pragma once
#include "content/LT.h"
#include "data/Rows.h"
#include "screens/kit/PopUI.h"

class UIButton2D;
class UIScrollBar2D;
class UIText;
struct DB_MARKET_BOX_MODEL;
struct DB_MARKET_BOX_MODEL_SHOW_NUMBER;

// The possible contents of a box, with their amounts and probabilities. The arrows switch between the boxes
// of the group.
class MarketBoxDetailUI : public PopUI, public SingleView<MarketBoxDetailUI> {
public:
    explicit MarketBoxDetailUI(uint32_t market_box_id);
    static const ScreenLayout Layout;

    static std::string rateText(int32_t rate);  // `rate` is in hundredths of a percent
    static std::string amountsText(const std::vector<Row<DB_MARKET_BOX_MODEL_SHOW_NUMBER>>& ranges);

private:
    void onBuilt() override { setTexts(); }
    void setTexts();
    void addAboutText(const std::string& name, const LTPieces& text, double gap);
    void onSwitchButtonClicked(UIButton2D& arrow);

    std::vector<Row<DB_MARKET_BOX_MODEL>> _box_arry;
    size_t _cut_box_array_index = 0;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIText> _name;
};
