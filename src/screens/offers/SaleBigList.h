#pragma once
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class SaleUI;
class UIText;
struct ActiveInfo;
struct SaleInfo;

// A page that the operators have laid out, for a sale or for an event.
class SaleBigList : public UIViewContainer2D {
public:
    SaleBigList(SaleUI& window, Ref<SaleInfo> sale, Ref<ActiveInfo> active);  // one of the two
    static const ScreenLayout Layout;

    // `built` comes at once if the layout is at hand, and never if it cannot be had or read.
    void fetch(Callback<> built);
    void refresh() override;

private:
    void onloadXMLCompleted(Loader& loader);
    void onBuyButtonClicked();
    void onShowButtonClick();
    void onHtmlButtonClick(UIView& button);
    void onForeignButton() {}

    Weak<SaleUI> _window;
    const Ref<SaleInfo> _sale;
    const Ref<ActiveInfo> _active;
    Callback<> _built;
    Ref<UIText> _time;
    std::string _timeCaption;  // a key
    Deal _deal;
};
