/*
 * Draws the gun sight and what surrounds it: the ring that widens with the aiming error, the
 * reload arcs, the red point, the mark of an attack, the rim of the scope and the shells. Callers
 * pass in the aim, the magazine and hits; these calls store targets, which updateFireCursor() then
 * approaches step by step. In the scope, the sight stays in the centre and doesn't glide. Shapes
 * are redrawn only when their size or fill changes, and otherwise just moved or turned.
 * Coordinates are layout units from the centre, with y pointing down.
 */
#include "battle/hud/SightUI.h"

#include <numbers>

#include "battle/hud/HudParts.h"
#include "field/TankNumbers.h"
#include "runtime/display/Shape.h"
#include "shell/FrameClock.h"
#include "shell/StateController.h"

namespace {

using std::numbers::pi;

// Where the sight waits when there is no aim, slightly above the centre.
constexpr glm::dvec2 RestingPoint{0, -40};
constexpr double LensRadius = 300, ArcRadius = 62, ArcSpan = 0.56;  // `ArcSpan`: half an arc, in radians
constexpr int64_t HitShownMs = 1200;

const ScreenLayout ShellLayout{LayoutName{"hud"}.row("shell"), {}};

// Draws a piece of a ring with the current fill. Angles are clockwise from the right.
void band(Shape& shape, glm::dvec2 centre, double inner, double outer, double from, double to) {
    constexpr int Steps = 24;
    std::array<glm::dvec2, 2 * (Steps + 1)> points;
    for (int i = 0; i <= Steps; ++i) {
        const double angle = std::lerp(from, to, double(i) / Steps);
        const glm::dvec2 way(std::cos(angle), std::sin(angle));
        points[i] = centre + way * outer;
        // Fills the array from its end, so that the inner edge runs back towards the start. Two
        // edges in the same direction would make the outline cross itself.
        points[points.size() - 1 - i] = centre + way * inner;
    }
    shape.polygon(points);
}

// Draws an arc that is thick in the middle and pointed at both ends.
void sickle(Shape& shape, double radius, double thickness, double middle, double span) {
    constexpr int Steps = 20;
    std::array<glm::dvec2, 4 * Steps> points;
    for (int i = 0; i < 2 * Steps; ++i) {
        // `part` is -1 at the start and 0 in the middle. The thickness follows 1 - part², so it is
        // full in the middle and still three quarters at a part of 0.5.
        const double part = double(i) / Steps - 1, angle = middle - part * span;
        const glm::dvec2 way(std::cos(angle), std::sin(angle));
        points[i] = radius * way;
        points[4 * Steps - 1 - i] = (radius - thickness * (1 - part * part)) * way;
    }
    shape.polygon(points);
}

// Draws fine lines around the lens, and darkens everything outside it.
void drawRim(Shape& rim) {
    constexpr int Corners = 96;
    // Far enough from the centre to cover the screen beyond the lens.
    constexpr double Far = 2000;
    // The hole's corners run in the opposite direction to those of the rectangle, so that it isn't filled.
    std::vector<glm::dvec2> hole;
    for (int i = 0; i < Corners; ++i)
        hole.push_back(LensRadius *
                       glm::dvec2(std::cos(2 * pi * i / Corners), -std::sin(2 * pi * i / Corners)));
    rim.beginFill(0x0B0E10, 0.77);
    rim.rect(-Far, -Far, 2 * Far, 2 * Far);
    rim.polygon(hole);
    rim.endFill();
    const auto ring = [&](double radius, double width, uint32_t colour, double alpha) {
        rim.line(width, colour, alpha);
        rim.circle(0, 0, radius);
    };
    ring(LensRadius + 3, 9, 0x0B0E10, 0.45);
    ring(LensRadius, 1.5, 0xEAE8D6, 0.85);
    rim.noLine();
    // Draws a scale mark every five degrees.
    for (int mark = 0; mark < 72; ++mark) {
        const bool isTen = mark % 2 == 0, isMain = mark % 18 == 0;
        // Dividing by the radius turns a width into an angle: a main mark is about 5 units wide
        // and the others 1.6.
        const double angle = mark * pi / 36, half = (isMain ? 2.5 : 0.8) / LensRadius;
        rim.beginFill(isMain ? 0xF07D1A : 0xEAE8D6, isTen ? 0.9 : 0.5);
        // All marks start 4 units outside the lens. They are 14 units long at the quarters, 9 at
        // every ten degrees and 5 in between.
        band(rim, {0, 0}, LensRadius + 4,
             LensRadius + (isMain  ? 18
                           : isTen ? 13
                                   : 9),
             angle - half, angle + half);
        rim.endFill();
    }
}

// Draws the mark that points to an attacker: an arc with an arrowhead outside it. Without rotation, it points
// down.
void drawAttack(Shape& mark) {
    // Drawn around the origin at its final distance, so turning the shape is enough to move the
    // mark around the sight.
    mark.line(1.5, 0x0B0E10, 0.45);
    mark.beginFill(0xE0301E, 0.92);
    sickle(mark, 152, 10, pi / 2, 0.44);
    mark.polygon(std::array<glm::dvec2, 3>{{{13, 157}, {0, 174}, {-13, 157}}});
    mark.endFill();
}

Ref<Shape> addShape(UIView& holder) {
    const auto shape = make<Shape>();
    holder.group2D()->add(shape);
    return shape;
}

// Sets no picture. showMagazine() does that, depending on whether the shell is loaded.
Ref<UIImage2D> addShell(UIView& row, glm::dvec2 place, double scale) {
    const auto shell = make<UIImage2D>();
    ShellLayout.build(*shell);
    shell->setScaleX(scale), shell->setScaleY(scale);
    shell->setAlignPointPosition(place);
    shell->addToParent(&row);
    return shell;
}

}  // namespace

const ScreenLayout SightUI::Layout{LayoutName{"hud"}.row("sight"),
                                   {{"scope", &SightUI::_scope},
                                    {"rim", &SightUI::_rim},
                                    {"drawn", &SightUI::_drawn},
                                    {"shells", &SightUI::_shells},
                                    {"scope_shells", &SightUI::_scopeShells},
                                    {"cooling", &SightUI::_cooling},
                                    {"health", &SightUI::_health},
                                    {"cool", &SightUI::_cool},
                                    {"health_text", &SightUI::_healthText},
                                    {"cooling_text", &SightUI::_coolingText}}};

SightUI::SightUI() {
    Layout.build(*this);
    // Puts the origin of these holders at the centre, which all drawing here relies on.
    for (UIView* holder : {_rim.get(), _drawn.get(), _shells.get(), _cooling.get()}) {
        holder->setLayoutBorder(CENTER_BORDER);
        holder->setAlignPointPosition({0, 0});
    }
    drawRim(*addShape(*_rim));
    _hitted = addShape(*_drawn);
    drawAttack(*_hitted);
    _hitted->visible = false;
    _arcs = addShape(*_drawn);
    _frontSight = addShape(*_drawn);
    _redPoint = addShape(*_drawn);
    _redPoint->line(1, 0xFFFFFF, 0.9);
    _redPoint->beginFill(0xFF1A0A);
    _redPoint->circle(0, 0, 4);
    _redPoint->endFill();
    _redPoint->visible = false;
    // Needs `_frontSight` and `_arcs` to exist, because it draws both.
    drawsFrontSight(0);
    setFireCursorGroupXY(RestingPoint);
}

glm::dvec2 SightUI::fromPixel(glm::dvec2 pixel) const {
    // NaN fails this comparison as well, so it also ends up at `RestingPoint`.
    const glm::dvec2 units = (pixel - absCenterPos()) / screenAdaptRatio();
    // A point beside the camera is projected extremely far away. `RestingPoint` replaces it.
    return glm::length(units) < 10'000 ? units : RestingPoint;
}

// --- The aim ---

void SightUI::setFrontSight(const Aim& aim) {
    _redPoint->visible = aim.isBest && (_isScope || aim.hasLaser);
    // The sign of the side: -1, 0 or 1.
    const double side = (aim.hitSide > 0) - (aim.hitSide < 0);
    // The angle in degrees by which the arcs lean when the hit isn't the best one. For a positive
    // side and an addition of 1.0, 0.5 * 15 = 7.5 is cut to 7, which gives -7.
    _fireCursorGroupR = aim.isBest ? 0 : -side * std::trunc((1.5 - aim.hitAddition) * 15);
    _aimPoint = _isScope ? glm::dvec2(0) : fromPixel(aim.pixel);
    _redPoint->x = _aimPoint.x, _redPoint->y = _aimPoint.y;
    // The first aim after leaving the scope is taken over at once. Later ones are only targets for
    // updateFireCursor().
    if (_isScope || std::exchange(_needSetXY, false)) setFireCursorGroupXY(_aimPoint);
    drawsFrontSight(aim.errorDegree);
    _hasAim = true;
}

// Clearing `_hasAim` makes updateFireCursor() bring the sight back to `RestingPoint`.
void SightUI::resetFrontSight(double errorDegree) {
    drawsFrontSight(errorDegree);
    _redPoint->visible = _hasAim = false;
    _fireCursorGroupR = 0;
}

void SightUI::setAimVisible(bool visible) {
    if (std::exchange(_isShown, visible) != visible) showParts();
}

void SightUI::setScope(bool on) {
    _isScope = on;
    if (!on) _redPoint->visible = false;
    // With an aim, the jump waits for the next setFrontSight(), because `_aimPoint` is still the
    // scope's centre.
    _needSetXY = !on && _hasAim;
    if (!_needSetXY) setFireCursorGroupXY(on ? glm::dvec2(0) : RestingPoint);
    showParts();
}

// The one place that combines the scope with the visibility of the aim. The arcs and the shells
// next to them are left out in the scope.
void SightUI::showParts() {
    _scope->setVisible(_isScope);
    _frontSight->visible = _isShown;
    _arcs->visible = _isShown && !_isScope;
    _shells->setVisible(_arcs->visible);
}

void SightUI::drawsFrontSight(double errorDegree) {
    const double error = _isScope ? errorDegree : errorDegree / 2;
    const double base = HITADDITION_CIRCLE_MIN_SIZE * (std::min(getAdaptX(), getAdaptY()) + 1);
    const double size =
        0.75 * (base + error * (_isScope ? SCOPE_CIRCLE_DYNAMIC_SIZE : NORMAL_CIRCLE_DYNAMIC_SIZE));
    // The same error gives exactly the same size, so comparing without a tolerance is enough to
    // skip the drawing.
    if (std::exchange(_size, size) == size) return;
    // `size - 6` is twice the radius at the middle of the ring, so each gap is (8 + 8 * error) *
    // 0.75 units wide: 6 without an error and 12 at an error of 1. The quotient must not exceed 1,
    // or asin() gives NaN.
    const double halfGap = std::asin((8 + 8 * error) * 0.75 / (size - 6));
    _frontSight->clear();
    _frontSight->line(1, 0x000000, 0.5);
    _frontSight->beginFill(0x08CB03);
    for (int quarter = 0; quarter < 4; ++quarter)
        band(*_frontSight, {0, 0}, size / 2 - 5.5, size / 2 - 0.5, quarter * pi / 2 + halfGap,
             (quarter + 1) * pi / 2 - halfGap);
    _frontSight->endFill();
    drawArcs();
}

// Draws the two arcs that show the progress of reloading. Both fill up from the bottom.
void SightUI::drawArcs() {
    // Chosen so that the arcs always end 20 units outside the ring. For a size of 100, the centre
    // is at 8, and 8 + 62 = 70.
    const glm::dvec2 right(_size / 2 + 20 - ArcRadius, 0);
    const auto both = [&](double margin, glm::dvec2 filled) {
        // `margin` enlarges the band on all sides, including both ends, to form the dark border.
        const double inner = ArcRadius - 3 - margin, outer = ArcRadius + margin,
                     foot = ArcSpan + margin / ArcRadius;
        // `x` belongs to the left arc and `y` to the right. Angles run clockwise, so the left arc
        // grows from pi - foot upwards, while the right one has to grow backwards from foot.
        if (filled.x > 0) band(*_arcs, -right, inner, outer, pi - foot, pi - foot + 2 * foot * filled.x);
        if (filled.y > 0) band(*_arcs, right, inner, outer, foot - 2 * foot * filled.y, foot);
        // Ends the fill, so each call of `both` needs its own beginFill().
        _arcs->endFill();
    };
    _arcs->clear();
    _arcs->beginFill(0x0B0E10, 0.6);
    both(1.5, {1, 1});
    _arcs->beginFill(_filled == glm::dvec2(1) ? 0xEAE8D6 : 0xF07D1A);  // ready, or reloading
    both(0, _filled);
}

void SightUI::setFireCursorGroupXY(glm::dvec2 place) {
    _cursor = place;
    _frontSight->x = _arcs->x = place.x;
    _frontSight->y = _arcs->y = place.y;
    // Align points are in screen units, unlike the shapes' positions, hence the factor.
    if (_bullets.size()) _shells->setAlignPointPosition(place * screenAdaptRatio());
}

void SightUI::updateFireCursor() {
    if (_hitMs) {
        // Runs from 1 to 0. Doubling it keeps the mark at full strength for 600 ms; after 900 ms,
        // `left` is 0.25 and the strength is half.
        const double left = 1 - double(frameClock() - *_hitMs) / HitShownMs;
        _hitted->alpha = _hitStrength * std::clamp(2 * left, 0.0, 1.0);
        _hitted->visible = left > 0 && _hitStrength > 0;
    }
    // Comes after the attack mark, which fades in the scope too.
    if (_isScope) return;
    // Turns by at most 1.3 degrees per call, so a lean of 7 degrees takes six calls.
    _arcs->rotation += std::clamp(_fireCursorGroupR - _arcs->rotation, -1.3, 1.3);
    // Covers a fixed part of the remaining distance: from 10 units away, the first step is 3 and
    // the next 2.1. The way back to rest is slower.
    const glm::dvec2 move = _hasAim ? 0.3 * (_aimPoint - _cursor) : 0.1 * (RestingPoint - _cursor);
    if (glm::length(move) > 0.01) setFireCursorGroupXY(_cursor + move);
}

void SightUI::showHealth(double share) {
    hud::setShare(*_health, share);
    // Shares below one hundredth, even 0, are shown as 1%. Other values are cut, so 0.999 gives
    // 99%.
    _healthText->show(std::to_string(share >= 0.01 ? int(std::min(share, 1.0) * 100) : 1) + "%");
}

void SightUI::showAttack(glm::dvec2 pixel, bool isBehind) {
    glm::dvec2 way(pixel.x - absCenterX(),
                   absY() + height() - pixel.y);  // measured upwards from the bottom of the screen
    // The projection of a point behind the camera is mirrored, so the direction is reversed.
    if (isBehind) way = -way;
    // The mark points down by itself. For an attacker straight ahead the angle is pi, which turns
    // the mark to point up.
    const double angle = std::atan2(way.y, way.x) + pi / 2;
    _hitted->rotation = std::isfinite(angle) ? -glm::degrees(angle) : 0;
    // Starts the fading. The mark becomes visible in the next updateFireCursor().
    _hitMs = frameClock();
}

// The square around the attack mark in screen coordinates. The sine and cosine repeat the mark's
// rotation: 0 degrees is below the centre, and -90 is to the right.
Box SightUI::attackMark() const {
    constexpr double Radius = 159, HalfWidth = 24;
    const double angle = glm::radians(_hitted->rotation);
    const glm::dvec2 half = HalfWidth * screenAdaptRatio(),
                     middle = absCenterPos() +
                              Radius * screenAdaptRatio() * glm::dvec2(-std::sin(angle), std::cos(angle));
    return {middle.x - half.x, middle.y - half.y, 2 * half.x, 2 * half.y};
}

// --- The magazine ---

// Places the shells in rows of four, each from right to left. The last shell is fired first, so a row empties
// from the left.
void SightUI::setTankAmmoNumber(uint32_t shells) {
    const int count = std::min(shells, MAX_SHELLS);
    // More than four shells need a second row, so all of them are drawn smaller.
    const double scale = count > 4 ? 0.72 : 1, pitch = 14 * scale + 2, rowHeight = 28 * scale + 2;
    for (int i = 0; i < count; ++i) {
        const int row = i / 4, inRow = std::min(4, count - 4 * row);
        // A row of four is placed at 17, 1, -15 and -31. A shorter last row is centred by its own
        // number of shells.
        const glm::dvec2 place((inRow / 2.0 - 1 - i % 4) * pitch + 1, row * rowHeight);
        _scopeBullets.push_back(addShell(*_scopeShells, place, scale));
        // A single shell is shown only in the scope's row; beside the sight, the arcs say enough.
        if (count > 1) _bullets.push_back(addShell(*_shells, place + glm::dvec2(0, 55), scale));
    }
    // The row beside the sight isn't moved while it is empty, so it needs its position now.
    setFireCursorGroupXY(_cursor);
}

void SightUI::showMagazine(const TankNumbers& numbers) {
    // Pictures are set only when the number changes, so the shells have to be added before the
    // first call.
    if (const uint32_t loaded = numbers.shells(); hud::updateIfChanged(_loaded, loaded)) {
        for (const auto* row : {&_bullets, &_scopeBullets}) {
            for (size_t i = 0; i < row->size(); ++i)
                (*row)[i]->setFileName(i < loaded ? "hud/Bullet_Big" : "hud/Bullet_Big_Black");
        }
    }
    // coolingRing() returns positions on a full circle. The visible arc reaches from `Foot` to `Top`.
    constexpr double Foot = 0.677, Top = 0.826;
    const auto [left, right] = numbers.coolingRing();
    // A position of 0.7515 is halfway between the two limits and gives 0.5. The clamp makes a full
    // arc exactly 1, which drawArcs() and updateCoolingText() compare with.
    const glm::dvec2 filled = glm::clamp((glm::dvec2(left, right) - Foot) / (Top - Foot), 0.0, 1.0);
    if (std::exchange(_filled, filled) != filled) drawArcs();
    // Interpolates between two ticks, since the scope's bar is so long that single steps would be visible.
    const double heat = numbers.fireOverheatingFrames() - StateController::instance()->interpolation();
    // The bar is full when the gun is cool and shrinks with the heat.
    hud::setShare(*_cool, 1 - hud::shareOf(heat, numbers.fireCoolDownFrames));
}

void SightUI::updateCoolingText(double dt, bool isWanted) {
    // Relies on showMagazine() for the state of the right arc. The reset makes the next text wait
    // again and start with one dot.
    if (!isWanted || _filled.y == 1) {
        _cooling->setVisible(false);
        tempTime = 0, pointNumber = 1;
        return;
    }
    _cooling->setAlignPointPosition(glm::dvec2(0, _cursor.y + (_bullets.empty() ? 81 : 108)) *
                                    screenAdaptRatio());
    // The first text also waits for this time, so a very short reload shows none.
    if (tempTime <= 0.5) {
        tempTime += dt;
        return;
    }
    _cooling->setVisible(true);
    _coolingText->show(LTString("HUD_COOLING") + std::string(pointNumber, '.'));
    // Goes through one, two and three dots, and then back to one.
    tempTime = 0, pointNumber = pointNumber % 3 + 1;
}
