#pragma once
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/quads/UIButton.h"

// A button for battles: calls its handler as soon as it is touched, without a sound. Unless its layout says
// "fixed", it moves to any touch in the lower right part of the screen, and fades when released.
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

// A native button that plays its sound and calls its handler as soon as it is touched.
class UIPressButton2D : public UIButton2D {
protected:
    void touchBegan() override { onButtonClicked(); }
    void touchEnded() override {}
};
