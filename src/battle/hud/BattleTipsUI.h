#pragma once
#include "content/LT.h"
#include "ui/core/UISprite.h"

class ScreenLayout;
class UIImage2D;
class UIText;
struct XMO_Legion_Arena_Fight_Info;

// A banner that opens from its centre, stays for a while, closes and removes itself. Its time is that of its
// parent.
//
//     _tips = BattleTipsUI::show(hud, LTString("DOMINATION_SCRAMBLE"));
class BattleTipsUI : public UISprite {
public:
    struct Style {
        double staySecs = 3;
        std::string icon = {};  // "battletips/Fire_Small"
        bool isBig = false;     // for the tutorial: opaque, and as wide as possible
    };
    static Style rookie() { return {.staySecs = 2.5, .isBig = true}; }

    // The callback is called once, after the banner was removed, but not if it is only disposed of.
    static Ref<BattleTipsUI> show(UIView& parent, const LTInput& text, Callback<> callback,
                                  const Style& style);
    static Ref<BattleTipsUI> show(UIView& parent, const LTInput& text) {
        return show(parent, text, {}, Style());
    }
    static void showFight(UIView& parent, XMO_Legion_Arena_Fight_Info& fight);  // shows which legion attacks
    BattleTipsUI(const LTInput& text, Callback<> callback, const Style& style);

    void setRemove();  // removes the banner at once
    void update(double dt) override;
    Number number(std::string_view name) override;

    static const ScreenLayout Layout;

private:
    void open();
    void slide(double width, Callback<> then);
    void complete();

    Callback<> _callback;
    const double _staySecs;
    std::optional<double> showTime;  // seconds until it closes
    double _openWidth;
    Ref<UIImage2D> _background, _icon;
    Ref<UIView> _content;
    Ref<UIText> _text;
};
