#include "battle/display/HeadIcon3D.h"

#include <numbers>

#include "shell/Configuration.h"
#include "shell/QXUtility.h"

using enum HEAD_ICON_TYPE;

void HeadIcon3D::createHeadIcon(bool owner, HEAD_ICON_TYPE mode, const Ref<Transform3D>& at, double y) {
    _owner = owner;
    _mode = mode;
    _at = at;
    _y = y;
    setVisible(true);
}

void HeadIcon3D::removeHeadIcon() {
    _mode = NULL_;
    setVisible(false);
}

void HeadIcon3D::setVisible(bool visible) {
    visible &= _mode != NULL_;
    if (std::exchange(_shown, visible) == visible) return;
    if (!visible) {
        _icon.release();
        _glow.release();
        return;
    }
    const double scale = _owner && !Configuration::OWNER_DISPLAY_HEAD_ICON ? 0.65 : 1;
    for (Transform3D* place : {_icon.transform.get(), _glow.transform.get()}) {
        place->setTo(_at->x(), 3 * scale + _y, _at->z());
        place->setScale(scale, scale, scale);
    }
    if (_mode == ARROW) return _icon.apply("target_arrow", 10);
    _icon.apply(_mode == DIAMOND ? "diamond" : _mode == FUND ? "fund" : "gem", 2);
    _glow.apply("iconFx", 2);
}

void HeadIcon3D::updateHeadIcon(double dt) {
    if (!_shown) return;
    for (Transform3D* place : {_icon.transform.get(), _glow.transform.get()})
        place->setTo(_at->x(), place->y(), _at->z());
    const double speed = std::numbers::pi * (_mode == ARROW ? 1. / 6 : 2. / 3);
    _icon.transform->setRotateY(_angle = QXUtility::wrapRadianTo2PI(_angle + speed * dt));
}
