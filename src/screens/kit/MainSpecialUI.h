#pragma once
#include <functional>

#include "ui/core/UISprite.h"

// The base of the widgets at the side of a page. Its document ties it to the left or the right edge. Once it
// is built, it adds itself to the page and slides in.
class MainSpecialUI : public UISprite {
public:
    static constexpr double SlideSeconds = 0.5;

    explicit MainSpecialUI(UIView* parentView) : _parentView(parentView) {}

    void playShowAnimation();
    void slideAway();                                  // it stays, out of sight, until it is shown again
    void playHideAnimation(Callback<> callback = {});  // and ends; only the first request counts

    virtual bool isOutdated() const { return false; }  // it was made from other data than there are now

    void onloadResourcesCompleted() override;
    void dispose() override;

protected:
    bool slidesIn = true;

private:
    Ref<Tween> slideTo(double offset);

    Weak<UIView> _parentView;
    std::optional<Callback<>> _hideCallback;
};

// The place of one widget on a page. `create` makes one from the present data, or none.
class WidgetSlot : public Tracked {
public:
    using Create = std::function<Ref<UIView>()>;
    explicit WidgetSlot(Create create) : _create(std::move(create)) {}

    MainSpecialUI* widget() const { return _widget.get(); }
    void create();  // at once, in place of the one that there is
    // Each frame: an outdated widget slides out, and a new one follows. Under the tutorial's lock all stays,
    // as what is built meanwhile could be pressed.
    void update();
    void close() { endLife(); }  // the page ends, and makes no more

private:
    Create _create;
    Weak<MainSpecialUI> _widget;
};
