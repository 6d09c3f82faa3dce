#pragma once
#include "ui/core/UIViewContainer.h"

class UIImage;
class UITouchEvent;

// The thumb stick of the battle. It counts from where the finger went down; its picture follows it.
class UIJoystick : public UIViewContainer {
public:
    UIJoystick();

    // -30 to 30; 0 while nobody steers. To the left and up are positive.
    double joystickX() const { return value(_joystickPos.x); }
    double joystickY() const { return value(_joystickPos.y); }
    void setDefault();  // lets go

    // Units: how far it goes, how little counts as nothing, from which length on this holds sideways, and by
    // how much a full value comes before the end of the way.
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
