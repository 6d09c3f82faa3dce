#pragma once
#include "ui/core/UIViewContainer.h"
#include "ui/widgets/ButtonModes.h"

// A push button drawn as quads. Its layout names the screen's handler for clicks.
class UIButton : public UIViewContainer, public ButtonModes {
public:
    UIButton();

    std::string callbackFuncName;
    virtual void callback();  // does the same as a player's click, unless the button is disabled

    // Plays the animation of a tap, and blocks all touches until its end. Doesn't call the button's handler.
    void palyTouchAnimation(Callback<> ended = {});

    void dispose() override;
    void setEffective(bool effective) override;
    UIView* hitTest(glm::dvec2 position) override;
    void update(double dt) override;
    void setFromXml(const XmlElement& element) override;
    void process() override;

protected:
    bool isPicture(const UIView& child) const override;
    Box heldArea() const override { return {absX(), absY(), touchRect().width, touchRect().height}; }
    void touchEnded() override { callback(); }

private:
    void endTap();
    double _tapTime = 0;  // seconds left
    Callback<> _tapEnded;
};
