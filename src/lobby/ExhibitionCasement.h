#pragma once
#include <array>

#include "ui/core/UIView.h"
#include "world/ExhibitionCameraController.h"

class UIMouseWheelEvent;
class UITouchEvent;

// The unseen layer below all pages that turns the camera round the tank on show.
class ExhibitionCasement : public UIView {
public:
    static constexpr std::string_view UPGRADE = "UPGRAGE";
    static constexpr double TOP_UI_HEIGHT = 75;

    ExhibitionCasement();

    ExhibitionCameraController* cameraController = nullptr;  // the world's; null without one
    bool pressed() const { return _pressed; }
    void setPressed(bool pressed);

    // Where the parts of the tank on show lie, for the views of the upgrade page.
    void setLookAt(glm::dvec3 track, glm::dvec3 engine, glm::dvec3 turret, glm::dvec3 gunBarrel,
                   glm::dvec3 armor);
    // Glides to the view of a part, and holds the camera there. Without such a view a glide only stops.
    void setCameraPosition(std::string_view type = {}, uint32_t index = 0);

    void resized(double width, double height) override;
    void dispose() override;

private:
    void onTouch(UITouchEvent& event);
    void onWheel(UIMouseWheelEvent& event);

    std::array<ExhibitionCameraController::View, 5> _upgradeViews;
    bool _pressed = false;
};
