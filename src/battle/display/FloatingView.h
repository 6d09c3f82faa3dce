#pragma once
#include "ui/core/UISprite.h"

class GameplayWorld;

// A view of the HUD that follows an object in the 3D world. It is hidden at first, and built when its atlas
// is loaded.
class FloatingView : public UISprite {
public:
    void join(const GameplayWorld& world);
    void showIcon(glm::dvec2 pixel, double scale);  // shows the view centred on `pixel`

protected:
    FloatingView();
    virtual void build() = 0;

private:
    void onloadResourcesCompleted() override;
    Weak<UIView> _hud;
};
