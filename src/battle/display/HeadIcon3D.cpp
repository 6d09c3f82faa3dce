/*
 * Shows an icon from the model pools above a transform, with a glow unless it is an arrow.
 * createHeadIcon() sets models, scale and height, and updateHeadIcon() then follows the transform
 * and rotates the icon. _mode tells whether there is anything to update or release.
 */
#include "battle/display/HeadIcon3D.h"

#include <numbers>

#include "shell/Configuration.h"
#include "shell/QXUtility.h"

using enum HEAD_ICON_TYPE;

void HeadIcon3D::createHeadIcon(bool owner, HEAD_ICON_TYPE mode, const Ref<Transform3D>& at, double y) {
    // Repeated calls with the same mode end here, so a new transform, height or owner has no
    // effect until the mode changes.
    if (std::exchange(_mode, mode) == mode) return;
    _at = at;
    const bool isOwn = owner && !Configuration::OWNER_DISPLAY_HEAD_ICON;
    const double scale = isOwn ? 0.65 : 1;
    for (Transform3D* place : {_icon.transform.get(), _glow.transform.get()}) {
        place->setTo(at->x(), 3 * scale + y, at->z());
        place->setScale(scale, scale, scale);
    }
    if (mode == ARROW) {
        _glow.release();
        return _icon.apply("target_arrow", 10);
    }
    // Lifts the model to make up for its depth below the origin: at full scale and y = 0, the slot
    // is at 5.6 and the glow stays at 3.
    _icon.transform->setTo(at->x(), (3 + MODEL_DEPTH) * scale + y, at->z());
    const char* const treasure = mode == DIAMOND ? "diamond" : mode == FUND ? "fund" : "gem";
    // The icon over the player's own tank is fainter, since it hangs in front of the target.
    _icon.apply(treasure, 2, isOwn ? 0.3 : 1);
    _glow.apply("iconFx", 2);
}

void HeadIcon3D::removeHeadIcon() {
    if (std::exchange(_mode, NULL_) == NULL_) return;
    _icon.release();
    _glow.release();
}

void HeadIcon3D::updateHeadIcon(double dt) {
    if (_mode == NULL_) return;
    // Just x and z follow; the height stays as createHeadIcon() set it.
    for (Transform3D* place : {_icon.transform.get(), _glow.transform.get()})
        place->setTo(_at->x(), place->y(), _at->z());
    // In radians per second: an arrow needs 12 seconds for a turn, the other icons 3.
    const double speed = std::numbers::pi * (_mode == ARROW ? 1. / 6 : 2. / 3);
    _icon.transform->setRotateY(_angle = QXUtility::wrapRadianTo2PI(_angle + speed * dt));
}
