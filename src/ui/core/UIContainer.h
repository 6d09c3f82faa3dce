#pragma once
#include "shell/Signal.h"
#include "ui/core/UIView.h"

// A view with children, the base of UIViewContainer and UIViewContainer2D. Within a layer, later children are
// above earlier ones.
class UIContainer : public UIView {
public:
    void addChild(const Ref<UIView>& view);
    void removeChild(const Ref<UIView>& view, bool needDispose = false);
    void removeChildByName(std::string_view name, bool needDispose = false);

    UIViews children() const override { return _children; }
    void dispose() override;
    UIView* hitTest(glm::dvec2 position) override;
    void update(double dt) override;
    void updatePrimitive() override;
    void setNeedUpdatePrimitive(bool need) override;
    void process() override;
    void resized(double width, double height) override;
    void screenAdapt(double ws, double hs) override;

    // Executed when this view has been displayed and added to the window.
    Signal<> displayComplete{"UIViewContainer2D.displayComplete"};

protected:
    // The children that can receive input, topmost first.
    std::vector<UIView*> inputReceivers(bool touchableOnly) const;
    UIView* inputReceiverAt(glm::dvec2 position, bool touchableOnly, UIView* (UIView::*test)(glm::dvec2));
    virtual void placeGroups();
    // Used by screens that add themselves to the window.
    void joinWindow();
    void leaveWindow();

private:
    friend class UIView;
    void enter(const Ref<UIView>& view);  // adds a number to the name if it is taken
    void leave(UIView& view);
    UIViews _children;
};
