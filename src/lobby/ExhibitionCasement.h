#pragma once
#include <array>

#include "ui/core/UIView.h"
#include "world/ExhibitionCameraController.h"

class UIMouseWheelEvent;
class UITouchEvent;

// An invisible layer below all pages: dragging on it turns the camera around the tank in the hangar.
class ExhibitionCasement : public UIView {
public:
    static constexpr std::string_view UPGRADE = "UPGRAGE";
    static constexpr double TOP_UI_HEIGHT = 75;

    ExhibitionCasement();

    ExhibitionCameraController* cameraController = nullptr;  // owned by the world; null without one
    bool pressed() const { return _pressed; }
    void setPressed(bool pressed);

    // Tells the camera where the tank's parts are, so that the upgrade page can show each of them.
    void setLookAt(glm::dvec3 track, glm::dvec3 engine, glm::dvec3 turret, glm::dvec3 gunBarrel,
                   glm::dvec3 armor);
    // Moves the camera smoothly to the view of a part and keeps it there. Without a valid view, only stops a
    // running movement.
    void setCameraPosition(std::string_view type = {}, uint32_t index = 0);

    void resized(double width, double height) override;
    void dispose() override;

private:
    void onTouch(UITouchEvent& event);
    void onWheel(UIMouseWheelEvent& event);

    std::array<ExhibitionCameraController::View, 5> _upgradeViews;
    bool _pressed = false;
};
