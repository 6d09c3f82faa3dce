#pragma once
#include "content/LT.h"
#include "ui/core/UISprite.h"

class ScreenLayout;
class UIImage2D;
class UIText;
struct XMO_Legion_Arena_Fight_Info;

// A banner: it opens from its middle, stays, closes and removes itself. Its stay runs on its parent's time.
//
//     _tips = BattleTipsUI::show(hud, LTString("DOMINATION_SCRAMBLE"));
class BattleTipsUI : public UISprite {
public:
    struct Style {
        double staySecs = 3;
        std::string icon = {};  // "battletips/Fire_Small"
        bool isBig = false;     // the tutorial's: solid, and as wide as can be
    };
    static Style rookie() { return {.staySecs = 2.5, .isBig = true}; }

    // The callback comes once, when it has been removed; not when it is only disposed.
    static Ref<BattleTipsUI> show(UIView& parent, const LTInput& text, Callback<> callback,
                                  const Style& style);
    static Ref<BattleTipsUI> show(UIView& parent, const LTInput& text) {
        return show(parent, text, {}, Style());
    }
    static void showFight(UIView& parent, XMO_Legion_Arena_Fight_Info& fight);  // which legion attacks
    BattleTipsUI(const LTInput& text, Callback<> callback, const Style& style);

    void setRemove();  // at once
    void update(double dt) override;
    Number number(std::string_view name) override;

    static const ScreenLayout Layout;

private:
    void open();
    void slide(double width, Callback<> then);
    void complete();

    Callback<> _callback;
    const double _staySecs;
    std::optional<double> showTime;  // left of the stay
    double _openWidth;
    Ref<UIImage2D> _background, _icon;
    Ref<UIView> _content;
    Ref<UIText> _text;
};
