#pragma once
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/ButtonModes.h"

// A native push button. Its layout names the screen's handler for clicks.
class UIButton2D : public UIViewContainer2D, public ButtonModes {
public:
    UIButton2D();

    std::string callbackFuncName;
    Weak<UIView> plate;      // the view that carries the label; null: the button itself
    void onButtonClicked();  // does the same as a player's click, unless the button is disabled
    void setEnabled(bool enabled);
    void select();  // used for tabs: focuses this button, and none of its siblings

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
    std::string _on;  // the name of the list whose selected row this button acts on
};
