#pragma once
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/ButtonModes.h"

// A native push button. Its layout names the handler that a click calls on the screen.
class UIButton2D : public UIViewContainer2D, public ButtonModes {
public:
    UIButton2D();

    std::string callbackFuncName;
    Weak<UIView> plate;             // carries the label, if it is not the button itself
    void onButtonClicked();         // like a player's click, unless it is disabled
    void setEnabled(bool enabled);  // may be called in each frame
    void select();                  // for tabs: focuses this button, and none of its siblings

    UIView* hitTest(glm::dvec2 position) override;
    const UIView* face() const override { return plate ? plate.get() : this; }
    void update(double dt) override;
    void setFromXml(const XmlElement& element) override;
    void process() override;

protected:
    bool isPicture(const UIView& child) const override;
    void touchEnded() override;
    void modeChanged() override;

private:
    std::string _on;  // the list whose selection it acts on
};
