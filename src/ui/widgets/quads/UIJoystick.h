#pragma once
#include "ui/core/UIViewContainer.h"

class UIImage;
class UITouchEvent;

// The joystick of the battle. Its value depends on how far the finger has moved since it went down.
class UIJoystick : public UIViewContainer {
public:
    UIJoystick();

    // -30 to 30; positive to the left and up, 0 while not pressed.
    double joystickX() const { return value(_joystickPos.x); }
    double joystickY() const { return value(_joystickPos.y); }
    void setDefault();  // releases the stick

    // All distances are in layout units, from the point where the finger went down. The value stops growing
    // at `validRange - uiRange`. joystickY() is 0 if the vertical distance is below `invalidRange`.
    // joystickX() is 0 if the horizontal distance is below it and the finger is more than `errorRange` away.
    void initExt(double validRange, double invalidRange, double errorRange, double uiRange);

    UIView* hitTest(glm::dvec2 position) override;
    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;
    void setFromXml(const XmlElement& element) override;
    void process() override;

private:
    void onTouch(UITouchEvent& event);
    void steer(glm::dvec2 way);
    void placeStick(glm::dvec2 offset);
    double value(double way) const;

    Ref<UIImage> _stick;
    double _validRange = 0, _invalidRange = 0, _errorRange = 0;  // pixels
    double _uirange = 0;
    bool _pressed = false;
    glm::dvec2 _joystickPos{0}, _beginPos{0};
};
