#pragma once
#include <functional>

#include "ui/core/UISprite.h"

// The base class of the widgets at the side of a page. The layout file aligns them to the left or the right
// edge. When a widget is built, it adds itself to the page and slides in.
class MainSpecialUI : public UISprite {
public:
    static constexpr double SlideSeconds = 0.5;

    explicit MainSpecialUI(UIView* parentView) : _parentView(parentView) {}

    void playShowAnimation();
    void slideAway();  // slides out of the window; playShowAnimation() brings it back
    void playHideAnimation(Callback<> callback = {});  // disposes it afterwards; repeated calls are ignored

    virtual bool isOutdated() const { return false; }  // whether its data has changed since it was created

    void onloadResourcesCompleted() override;
    void dispose() override;

protected:
    bool slidesIn = true;

private:
    Ref<Tween> slideTo(double offset);

    Weak<UIView> _parentView;
    std::optional<Callback<>> _hideCallback;
};

// Manages a widget of a page. `create` returns a widget for the current data, or null.
class WidgetSlot : public Tracked {
public:
    using Create = std::function<Ref<UIView>()>;
    explicit WidgetSlot(Create create) : _create(std::move(create)) {}

    MainSpecialUI* widget() const { return _widget.get(); }
    void create();  // creates a widget at once, and removes an existing one
    // Called in each frame. An outdated widget slides out, then a new one is created. Does nothing while the
    // tutorial locks the page, since a new widget would not be locked.
    void update();
    void close() { endLife(); }  // called when the page closes; creates no more widgets

private:
    Create _create;
    Weak<MainSpecialUI> _widget;
};
