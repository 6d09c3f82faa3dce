#pragma once
#include "ui/core/UISprite.h"

class GameplayWorld;

// A view of the HUD that follows something of the 3D world. It is hidden at first, and built once its atlas
// has come.
class FloatingView : public UISprite {
public:
    void join(const GameplayWorld& world);
    void showIcon(glm::dvec2 pixel, double scale);  // with its centre there

protected:
    FloatingView();
    virtual void build() = 0;

private:
    void onloadResourcesCompleted() override;
    Weak<UIView> _hud;
};
