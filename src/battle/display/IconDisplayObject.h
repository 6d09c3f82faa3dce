#pragma once
#include "battle/BattleDisplay.h"

class FloatingView;

// Points from the screen's edge to a drop or a pickup that is out of view; the farther, the smaller.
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
