#pragma once
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/quads/UIButton.h"

// The buttons of the battle: they call their handler as soon as a finger touches them, and make no sound. One
// that its layout does not call "fixed" comes under the finger, wherever that touches the lower right part of
// the screen, and fades once it is let go.
class UIPressButton : public UIButton {
public:
    void callback() override;
    void setDefault() override;

    UIView* hitTest(glm::dvec2 position) override;
    void setFromXml(const XmlElement& element) override;

protected:
    void onTouch(UITouchEvent& event) override;
    void touchBegan() override { callback(); }
    void touchEnded() override {}
    Box heldArea() const override { return absRect(); }

private:
    void comeTo(glm::dvec2 place);
    bool _fixed = false, _displayed = false;
};

// The same of the native layer, with its sound.
class UIPressButton2D : public UIButton2D {
protected:
    void touchBegan() override { onButtonClicked(); }
    void touchEnded() override {}
};
