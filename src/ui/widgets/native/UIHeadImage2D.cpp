/*
 * Chooses, loads and shows the picture for a player, and adds a frame for members of the hall of
 * fame. loadHeadIcon() requests the frames, a flag and the picture itself. setIcon() runs when
 * they are loaded, and again through loadNetImageCompleted() when a remote picture arrives. It
 * looks at the current loader to decide between picture and flag, then sizes the view, the icon
 * and the frame to match.
 */
#include "ui/widgets/native/UIHeadImage2D.h"

#include "content/ResourceController.h"
#include "data/PlayerCodes.h"
#include "runtime/base/Xml.h"
#include "shell/Configuration.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/HallOfFame.h"

namespace {

const ViewType<UIHeadImage2D> headimage2d{"headimage2d"};

// The list is built once, at the first call. loadHeadIcon() copies it before it adds its own
// files.
const std::vector<UIViewResource>& frames() {
    static const auto list = pictures("ui2d/hof/", {"Normal_Frame", "FaceBook_Frame", "NP_Frame"});
    return list;
}

}  // namespace

UIHeadImage2D::UIHeadImage2D() {
    setTouchable(false);
    _background->setName("background");
    _background->setLayoutBorder(CENTER_BORDER);
    _background->rectContribute = false;
    _background->setVisible(false);
    _icon->setName("icon");
    addChild(_background);
    addChild(_icon);
}

void UIHeadImage2D::preloadResource() {
    for (const UIViewResource& frame : frames()) ResourceController::instance()->loadByteArray(frame.url);
}

void UIHeadImage2D::loadHeadIcon(std::string nationality, uint32_t role_id, bool isNPC) {
    if (Configuration::PACKAGE_PLATFORM() == num(PLATFORM_SDK_TYPE::PF_TRELLAN)) nationality = "XB";
    const bool isNet = _mode == FACEBOOK_MODE;
    const HeadImage picture = isNet ? HeadImages::current().headImageData(nationality, role_id, isNPC)
                                    : HeadImages().headImageData(nationality, role_id, isNPC);
    _role_id = role_id;
    // This picture was already requested, so at most the frame changes, because the role may be
    // another one. While files are still loading, nothing needs to be done: setIcon() runs later
    // and reads the new _role_id.
    if (picture.key == _iconName && _loaderTable.contains(_iconName)) {
        const bool isFramed = _needShowHOF && HallOfFame::current().isHOFPlayer(role_id);
        if (isLoadResourcesCompleted() && isFramed != _background->visible()) setIcon();
        return;
    }
    stopLoading();
    _iconName = picture.key;
    const size_t name = picture.rurl.rfind('/') + 1;  // 0 if there is no "/"
    // For "flags/US.png" this gives "US". Without a dot, the count is so large that substr() takes
    // the whole rest.
    _flag = picture.rurl.substr(name, picture.rurl.rfind('.') - name);
    // The key is copied into the callback, so that a late arrival for an earlier picture can be
    // recognized and ignored.
    const Callback<Loader&> arrived{
        this, [this, key = _iconName](Loader& loader) { loadNetImageCompleted(key, loader); }};
    std::vector<UIViewResource> files = frames();
    // All views that show a remote picture share its loader. Until the picture arrives, the loader shows the
    // flag that the first view requested. This may be another flag, so this view loads its own separately.
    if (!_flag.empty()) files.push_back({_flag, picture.rurl});
    files.push_back({_iconName, picture.url, picture.rurl, arrived, isNet});
    loadResources(files, {this, &UIHeadImage2D::setIcon});
}

// Replaces the flag by the remote picture.
void UIHeadImage2D::loadNetImageCompleted(const std::string& key, Loader& loader) {
    if (key != _iconName) return;
    _loaderTable[key] = loader.shared_from_this();
    setIcon();
}

void UIHeadImage2D::setIcon() {
    const auto* loader = dynamic_cast<const ByteArrayLoader*>(_loaderTable.at(_iconName).get());
    const bool isAvatar = loader && loader->isFacebookIcon();
    const std::string& shown = isAvatar || _flag.empty() ? _iconName : _flag;
    const auto image = getResourceOwner(shown);
    if (!image) return;
    const Box natural = image->units();
    // For a flag, a side that is 0 in the layout takes the picture's own size, independently of
    // the other side.
    const double width = isAvatar ? facebookIconWidth : _flagSize.x ? _flagSize.x : natural.width;
    const double height = isAvatar ? facebookIconHeight : _flagSize.y ? _flagSize.y : natural.height;
    for (UIView* view : {static_cast<UIView*>(this), static_cast<UIView*>(_icon.get())}) {
        view->setWidth(getAdaptX(width));
        view->setHeight(getAdaptY(height));
    }
    // The size must be set before this call, since setFileName() stretches a named picture to the
    // current size of _icon.
    _icon->setFileName(shown);
    if (isAvatar) setAlignPointPosition({getAdaptX(facebookIconX), getAdaptY(facebookIconY)});
    setFrame(isAvatar);
}

void UIHeadImage2D::setFrame(bool isAvatar) {
    _background->setVisible(_needShowHOF && HallOfFame::current().isHOFPlayer(_role_id));
    if (!_background->visible()) return;
    // The frame grows with the picture: an avatar 40 wide gets a frame of 64, and a flag of 48 by
    // 32 gets one of 60 by 44.
    _background->setWidth(width() * (isAvatar ? 64.0 / 40 : 60.0 / 48));
    _background->setHeight(height() * (isAvatar ? 64.0 / 40 : 44.0 / 32));
    _background->setAlignPointPosition({0, 0});
    _background->setFileName(isAvatar ? "FaceBook_Frame" : _iconName == "NP" ? "NP_Frame" : "Normal_Frame");
}

void UIHeadImage2D::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    facebookIconX = element.attribute("facebookIconX").as_double();
    facebookIconY = element.attribute("facebookIconY").as_double();
    facebookIconWidth = element.attribute("facebookIconWidth").as_double();
    facebookIconHeight = element.attribute("facebookIconHeight").as_double();
    if (const std::string mode = element.attribute("mode").value(); !mode.empty()) _mode = mode;
    _needShowHOF = std::string_view(element.attribute("showhof").value()) != "false";
    // Kept separately, because setIcon() overwrites width() and height() with the size of whatever
    // it shows.
    _flagSize = {width(), height()};
}
