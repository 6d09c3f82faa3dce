#pragma once
#include "content/LT.h"
#include "ui/core/UISprite.h"

class ScreenLayout;
class UIImage2D;
class UIText;
struct XMO_Legion_Arena_Fight_Info;

// A banner that opens from its centre, stays for a while, closes and removes itself. Its parent's updates
// drive the animation.
//
//     _tips = BattleTipsUI::show(hud, LTString("DOMINATION_SCRAMBLE"));
class BattleTipsUI : public UISprite {
public:
    struct Style {
        double staySecs = 3;
        std::string icon = {};  // name of a picture such as "battletips/Fire_Small", or empty
        bool isBig = false;     // opaque, and as wide as possible
    };
    static Style rookie() { return {.staySecs = 2.5, .isBig = true}; }

    // `callback` is called when the banner disappears by itself or by setRemove(), but not when its parent is
    // disposed of.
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
    std::optional<double> showTime;  // seconds until the banner closes
    double _openWidth;
    Ref<UIImage2D> _background, _icon;
    Ref<UIView> _content;
    Ref<UIText> _text;
};
