/*
 * Displays a pickup, or the tutorial's target, from construction to destruction. The constructor
 * turns the type number into a name, which then decides the model, the edge icon and the pickup
 * sound. updateDisplay() runs the animation: a target keeps facing the camera, while other props
 * rotate and shrink when they stand between the local tank and its aim point. Pool slots and icons
 * are members, so they go away with the prop.
 */
#include "battle/Prop.h"

#include <numbers>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "engine/scene/Camera.h"
#include "shell/QXUtility.h"
#include "sound/SoundController.h"

namespace {

constexpr std::string_view TYPE_DIAMOND = "diamond", TYPE_FUND = "fund", TYPE_SCORE = "exploit",
                           TYPE_TARGET = "rookie_target", TYPE_GEM = "gem", TYPE_SUPERPROP = "superprop";

// Names of the types by number, which are also the names of their display pools; empty if there is no model.
// clang-format off
constexpr std::string_view PROP_TYPE[] = {
    "", "armor", "coolDown", "attack", "itemMine", "movement", TYPE_DIAMOND, TYPE_FUND, TYPE_SCORE, "fuel",
    TYPE_TARGET, "", "", TYPE_GEM, TYPE_SUPERPROP, TYPE_SUPERPROP, TYPE_SUPERPROP,
    TYPE_SUPERPROP, "collection"};
// clang-format on

}  // namespace

// Numbers beyond the table give an empty type, as do 0, 11 and 12 within it. Four numbers, 14 to
// 17, share one name, so the number can't be recovered from `type`.
Prop::Prop(GameplayWorld& world, uint32_t id, uint32_t number, glm::dvec2 position)
    : AbstractEntity(world, id, position), type(number < std::size(PROP_TYPE) ? PROP_TYPE[number] : "") {
    if (type == TYPE_TARGET) {
        _model.transform->setTo(position.x, PROP_LIGHTCROSS_HEIGHT, position.y);
        faceCamera();
        _model.apply(type, 10);
    } else {
        // Both slots are placed even if the type is empty, since the glow is shown in any case.
        for (PoolSlot* slot : {&_model, &_glow}) slot->transform->setTo(position.x, PROP_HEIGHT, position.y);
        if (!type.empty()) _model.apply(type, PROP_DISPLAY_RADIUS);
        _glow.apply("itemFx", PROP_DISPLAY_RADIUS);
    }
    if (const char* picture = edgePicture()) _iconObject = BattleDisplay::current().edgeIcon(*this, picture);
}

// Diamonds and funds get an icon where they are the battle's goal, gems in the land war, and super
// props in every battle.
const char* Prop::edgePicture() const {
    const BattleKind::Goal goal = world.kind().goal;
    if (type == TYPE_DIAMOND && goal == BattleKind::DIAMONDS) return "FK_Diamond.png";
    if (type == TYPE_FUND && goal == BattleKind::FUND) return "FK_Fund.png";
    if (type == TYPE_GEM && world.isLandWar()) return "BattleScore.png";
    return type == TYPE_SUPERPROP ? "Super_Prop.png" : nullptr;
}

void Prop::faceCamera() {
    const vec3 eye = world.camera()->position();
    // The ground position's y is the world's z. A camera in the direction of +x gives atan2 = 0,
    // and so a rotation of -pi/2.
    _model.transform->setRotateY(
        -(std::atan2(eye.z - position.y, eye.x - position.x) + std::numbers::pi / 2));
}

void Prop::action() {
    const bool isCurrency = type == TYPE_DIAMOND || type == TYPE_FUND;
    SoundController::play(isCurrency ? std::string(type) : type == TYPE_SCORE ? "score" : "get_item");
}

void Prop::handle3DHeadIconChanged(int32_t value, HEAD_ICON_TYPE mode) {
    // The value serves as a switch: 0 removes the icon, and other values show the same one.
    if (value == 0) return _headIcon3D.reset();
    if (!_headIcon3D) _headIcon3D = BattleDisplay::current().headMark();
    _headIcon3D->createHeadIcon(false, mode, _model.transform, HeadMark::PROP_ARROW_HEIGHT);
}

bool Prop::isInLineOfFire() const {
    constexpr double Near = 2.5;
    const auto& aim = world.aim();
    if (!aim || !world.localPlayer()) return false;
    const glm::dvec2 from = world.localPlayer()->displayPosition(), way = aim->hitPosition - from;
    // The share of the way to the aim point at which the prop is passed. From (0, 0) to (10, 0), a
    // prop at (4, 1) gives 0.4 and lies 1 from the line, so it is in the way. If both ends
    // coincide, 0 / 0 gives NaN, and the comparisons below are false.
    const double along = glm::dot(position - from, way) / glm::dot(way, way);
    return along > 0 && along < 1 && glm::distance(position, from + along * way) < Near &&
           // A shrinking prop must not reveal a tank behind a wall.
           world.detectTargetVisible(aim->hitPosition);
}

// Shrinks a prop that would hide the player's target. The prop disappears completely only if the target isn't
// in a bush; otherwise, it would reveal hidden tanks.
void Prop::shrinkInLineOfFire(double dt) {
    constexpr double Small = .4, EachSecond = 4;
    const double share = !isInLineOfFire() ? 1 : world.aimedPlayer() ? 0 : Small;
    // Limits the change per step, in both directions. With a dt of 0.05 the step is 0.2, so
    // shrinking from 1 to 0.4 takes three steps.
    const double size = _size + std::clamp(share - _size, -EachSecond * dt, EachSecond * dt);
    // Skips the transforms while the size is settled, as it is in most steps.
    if (std::exchange(_size, size) == size) return;
    for (PoolSlot* slot : {&_model, &_glow}) slot->transform->setScale(size, size, size);
}

void Prop::updateDisplay(double dt) {
    if (type == TYPE_TARGET) {
        faceCamera();
    } else {
        Transform3D& model = *_model.transform;
        // The speed is a third of a turn per second. Wrapping keeps the angle small however long
        // the prop lies there.
        model.setRotateY(QXUtility::wrapRadianTo2PI(model.rotateY() + PROP_ROTATE_SPEED * dt));
        shrinkInLineOfFire(dt);
    }
    if (_headIcon3D) _headIcon3D->updateHeadIcon(dt);
    if (_iconObject && world.localPlayer())
        _iconObject->updateIcon(world.isInView(position, PROP_RADIUS), PROP_HEIGHT,
                                world.localPlayer()->displayPosition());
}
