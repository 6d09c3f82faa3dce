#pragma once
#include <optional>
#include <vector>

#include "ui/core/UIViewContainer2D.h"

class ScreenLayout;
class Shape;
class UIImage2D;
class TankNumbers;
class UIText;

// The centre of the screen: the ring that grows with the aiming error, the reload arcs and shells around it,
// the scope, and the mark that points to an attacker. Lengths are in layout units from the screen's centre.
class SightUI : public UIViewContainer2D {
public:
    static constexpr double NORMAL_CIRCLE_DYNAMIC_SIZE = 60, SCOPE_CIRCLE_DYNAMIC_SIZE = 75,
                            HITADDITION_CIRCLE_MIN_SIZE = 30;
    static constexpr uint32_t MAX_SHELLS = 16;  // the most that are shown

    struct Aim {
        glm::dvec2 pixel;
        double errorDegree, hitAddition, hitSide;
        // `isBest`: a shot would do the most damage. A red point shows this in the scope or, if the tank has
        // a laser, always.
        bool isBest, hasLaser;
    };

    SightUI();
    void setFrontSight(const Aim& aim);
    void resetFrontSight(double errorDegree);  // called if there is no target
    void setAimVisible(bool visible);
    void setScope(bool on);
    void showHealth(double share);
    void showAttack(glm::dvec2 pixel, bool isBehind);
    Box attackMark() const;  // the area of the attacker's mark on the screen
    void setAttackStrength(double part) { _hitStrength = part; }  // opacity; lower if the mark covers text

    void setTankAmmoNumber(uint32_t shells);
    void showMagazine(const TankNumbers& numbers);

    void updateFireCursor();                           // called once a frame
    void updateCoolingText(double dt, bool isWanted);  // only shown in the tutorial

    static const ScreenLayout Layout;

private:
    glm::dvec2 fromPixel(glm::dvec2 pixel) const;
    void drawsFrontSight(double errorDegree);
    void drawArcs();
    void setFireCursorGroupXY(glm::dvec2 place);
    void showParts();

    Ref<UIView> _scope, _rim, _drawn, _shells, _scopeShells, _cooling;
    Ref<UIImage2D> _health, _cool;
    Ref<UIText> _healthText, _coolingText;
    Ref<Shape> _frontSight, _arcs, _redPoint, _hitted;
    std::vector<Ref<UIImage2D>> _bullets, _scopeBullets;

    glm::dvec2 _cursor{0}, _aimPoint{0}, _filled{1};  // `_filled`: filled parts of the two arcs
    double _size = 0, _fireCursorGroupR = 0, _hitStrength = 1;
    bool _isScope = false, _isShown = true, _hasAim = false, _needSetXY = false;
    std::optional<uint32_t> _loaded;
    std::optional<int64_t> _hitMs;
    double tempTime = 0;
    int pointNumber = 1;
};
