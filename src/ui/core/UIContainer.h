#pragma once
#include "shell/Signal.h"
#include "ui/core/UIView.h"

// A view that holds others: what UIViewContainer and UIViewContainer2D have in common. Among views of one
// layer the later ones lie above.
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

    // Told when a displayed view has joined the window.
    Signal<> displayComplete{"UIViewContainer2D.displayComplete"};

protected:
    // The children that may take an input, the uppermost first.
    std::vector<UIView*> takers(bool touchableOnly) const;
    UIView* taker(glm::dvec2 position, bool touchableOnly, UIView* (UIView::*test)(glm::dvec2));
    virtual void placeGroups();
    // The three steps of showing itself on the window.
    void joinWindow();
    void leaveWindow();

private:
    friend class UIView;
    void enter(const Ref<UIView>& view);  // under its name, or with a number behind it
    void leave(UIView& view);
    UIViews _children;
};
