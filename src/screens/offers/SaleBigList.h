#pragma once
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class SaleUI;
class UIText;
struct ActiveInfo;
struct SaleInfo;

// The page of a sale or an event whose layout the game's operators have written. It is fetched from the web.
class SaleBigList : public UIViewContainer2D {
public:
    // Either `sale` or `active` is null.
    SaleBigList(SaleUI& window, Ref<SaleInfo> sale, Ref<ActiveInfo> active);
    static const ScreenLayout Layout;

    // `built` is called at once if the layout is available, and never if it can't be loaded or parsed.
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
    std::string _timeCaption;  // a text key
    Deal _deal;
};
