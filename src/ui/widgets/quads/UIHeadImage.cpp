/*
 * Shows a player's picture as an icon quad with an optional frame quad behind it, both held as
 * child images of this view. The layout supplies two sizes, one for a flag and one for an avatar,
 * and loadHeadIcon() picks between them by the kind of URL the player has. It sizes the view
 * first, derives the frame from that size, and adds the icon last. Layers can be set only once the
 * quads exist.
 */
#include "ui/widgets/quads/UIHeadImage.h"

#include "content/ResourceController.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/quads/UIImage.h"

namespace {
const ViewType<UIHeadImage> headimage{"headimage"};
}

UIHeadImage::UIHeadImage() : _background(make<UIImage>()), _icon(make<UIImage>()) {
    setTouchable(false);
    _background->setName("background");
    _background->rectContribute = false;
    _background->setLayoutBorder(CENTER_BORDER);
    _icon->setName("icon");
}

void UIHeadImage::setFromXml(const XmlElement& element) {
    UISprite::setFromXml(element);
    const auto number = [&](const char* name) { return element.attribute(name).as_double(); };
    _avatar = {number("facebookIconX"), number("facebookIconY"), number("facebookIconWidth"),
               number("facebookIconHeight")};
    // The view's own size is kept as the flag size because place() later overwrites it with
    // pixels.
    _flagSize = {width(), height()};
    _needShowHOF = std::string_view(element.attribute("showhof").value()) != "false";
}

void UIHeadImage::loadHeadIcon(const std::string& nationality, uint32_t role_id, bool isNPC) {
    const std::string url = HeadImages::current().headImageData(nationality, role_id, isNPC).url;
    const bool isAvatar = ByteArrayLoader::isHeadImageUrl(url);
    if (isAvatar) {
        setAlignPointPosition({getAdaptX(_avatar.x), getAdaptY(_avatar.y)});
        place(_avatar.width, _avatar.height);
    } else {
        place(_flagSize.x, _flagSize.y);
    }
    if (_needShowHOF && HallOfFame::current().isHOFPlayer(role_id)) {
        if (isAvatar)
            addFrame("FaceBook_Frame", 64. / 40, 64. / 40);
        else
            addFrame(nationality == "NP" ? "NP_Frame" : "Normal_Frame", 60. / 48, 44. / 32);
    }
    addChild(_icon);
    // The quad has to exist before the next call, which is handed a plain pointer to it.
    _icon->createSprite2D();
    ResourceController::instance()->getCountryFlag(nationality, _icon->sprite2D().get(), role_id, false,
                                                   isNPC);
}

void UIHeadImage::place(double width, double height) {
    for (UIView* view : {static_cast<UIView*>(this), static_cast<UIView*>(_icon.get())}) {
        // The icon has no parent yet, so its ratio may differ from that of this view.
        const glm::dvec2 ratio = view->screenAdaptRatio();
        // A size of 0 means the layout gave none, so that dimension stays as it is.
        if (width) view->setWidth(width * ratio.x);
        if (height) view->setHeight(height * ratio.y);
    }
}

// `width` and `height` are the frame's size as multiples of the picture's.
void UIHeadImage::addFrame(const std::string& key, double width, double height) {
    addChild(_background);
    // The factors turn a 48 by 32 flag into a 60 by 44 frame, and a 40 by 40 avatar into a 64 by
    // 64 one. The view must already have its final size here.
    _background->setWidth(this->width() * width);
    _background->setHeight(this->height() * height);
    _background->setAlignPointPosition({0, 0});
    _background->createSprite2D();
    ResourceController::instance()->getHOFFrame(key, _background->sprite2D().get());
}

void UIHeadImage::setlayer(uint32_t layer) {
    // The frame goes one layer below the icon, for example 9 under 10. It has a quad only if
    // addFrame() ran.
    if (_background->sprite2D()) _background->sprite2D()->setLayer(layer - 1);
    if (_icon->sprite2D()) _icon->sprite2D()->setLayer(layer);
}
