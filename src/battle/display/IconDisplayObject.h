#pragma once
#include "battle/BattleDisplay.h"

class FloatingView;

// An icon at the screen's edge that points to a drop or pickup out of view. The farther away, the smaller it
// is.
class IconDisplayObject : public EdgeIcon {
public:
    static constexpr double MAX_DISTANCE = 100;

    IconDisplayObject(const AbstractEntity& entity, const std::string& image);
    ~IconDisplayObject() override;

    void updateIcon(bool inFrustum, double itemHeight, glm::dvec2 playerPosition) override;

private:
    const AbstractEntity& _entity;
    const Ref<FloatingView> _view;
};
