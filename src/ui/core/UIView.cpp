/*
 * Carries out what views have in common: their place in the tree, geometry, input tests,
 * refreshing, layout attributes and file loading. setFromXml() fills a view in layout units;
 * addToParent() then enters it into a container, converts it with screenAdapt() to the parent's
 * ratio and refreshes it if it is visible on the screen. Changes of geometry or appearance mark
 * the view, and update() redraws it in the next frame. loadResources() counts open files in
 * _pending, and resourcesCompleted() runs when that count reaches 0.
 */
#include "ui/core/UIView.h"

#include "engine/resource/ByteArrayLoader.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Xml.h"
#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "ui/animation/Juggler.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIContainer.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace {

std::string boxText(const Box& box) {
    return "(x=" + numberText(box.x) + ", y=" + numberText(box.y) + ", w=" + numberText(box.width) +
           ", h=" + numberText(box.height) + ")";
}

}  // namespace

UIView::UIView() : _id(views().requestID()) {}
UIView::~UIView() = default;

void UIView::dispose() {
    QXUtility::ReleaseAssert(!_disposed, "[UIView][dispose] is already disposed!");
    _disposed = true;
    if (parent()) removeFromParent();
    // The caller may be a method of this very view, so the manager holds a reference until the
    // next frame. lock() gives null if no shared pointer owns the view.
    if (const auto self = weak_from_this().lock()) views().keepUntilNextFrame(self);
    removeEventListeners();
    stopLoading();
    if (_blink) juggler().remove(_blink);
    endLife();
}

// --- The tree ---

UIView* UIView::base() {
    UIView* view = this;
    while (UIView* above = view->parent()) view = above;
    return view;
}

UIWindow* UIView::window() { return dynamic_cast<UIWindow*>(base()); }

bool UIView::isWithin(const UIView& other) const {
    const UIView* view = this;
    while (view && view != &other) view = view->parent();
    return view;
}

Ref<UIView> UIViews::operator[](std::string_view name) const {
    for (const auto& view : list()) {
        if (view->_key == name) return view;
    }
    return nullptr;
}

Ref<UIView> UIView::find(std::string_view path) const {
    const auto slash = path.find('/');
    if (slash != path.npos) {
        // Only the first match for the leading name is followed. "row1/title" gives null if the
        // nearest "row1" has no "title" below, even if another "row1" has one.
        const auto first = find(path.substr(0, slash));
        return first ? first->find(path.substr(slash + 1)) : nullptr;
    }
    std::vector<UIViews> level{children()};
    while (!level.empty()) {
        std::vector<UIViews> below;
        for (const UIViews& views : level) {
            if (auto found = views[path]) return found;
            for (const auto& view : views) {
                if (auto next = view->children(); !next.empty()) below.push_back(std::move(next));
            }
        }
        level = std::move(below);
    }
    return nullptr;
}

void UIView::addToParent(UIView* parent) {
    QXUtility::ReleaseAssert(parent, "[UIView] [addToParent] parent is null");
    QXUtility::ReleaseAssert(!_name.empty(), "[UIView] [addToParent] name is null");
    auto* container = dynamic_cast<UIContainer*>(parent);
    QXUtility::ReleaseAssert(container, "[UIView] [addToParent] parent is no container");
    if (!_key.empty()) removeFromParent();
    container->enter(shared_from_this());
    _parent = parent;
    if (parent->saveRatio()) setSaveRatio(true);
    if (rectContribute) {
        // The parent must grow before screenAdapt(), which changes _ratio and places the view by
        // the parent's size. With an own ratio of 1, a parent's ratio of 2, a width of 100 and an
        // align point of 10, the parent gets at least (100 + 10) * 2 = 220 pixels.
        const glm::dvec2 ratio = parent->_ratio / _ratio;
        parent->appendRect({0, 0, (width() + _alignPoint.x) * ratio.x, (height() + _alignPoint.y) * ratio.y});
    }
    screenAdapt(parent->_ratio.x, parent->_ratio.y);
    if (parent->window() && parent->computedVisible()) refreshTree();
    updatePrimitive();
}

// The view keeps its sizes and _ratio, from which a later addToParent() converts. _parent is
// cleared before dispose(), which would otherwise remove the view again.
void UIView::removeFromParent(bool needDispose) {
    if (auto* container = dynamic_cast<UIContainer*>(parent())) container->leave(*this);
    _parent = nullptr;
    if (needDispose) dispose();
}

void UIView::removeAllChildren(bool needDispose, const UIView* except) {
    for (const auto& child : children()) {
        if (child.get() != except && !child->disposed()) child->removeFromParent(needDispose);
    }
}

// --- Position and size ---

namespace {

// placed() returns the position in the parent for a distance from the border; offsetAt() does the reverse.
double placed(double offset, double size, double parent, bool near, bool far) {
    // In a parent of 400, a view of 100 with offset 20 gets the position 20 at the near edge, 400
    // - 100 - 20 = 280 at the far edge, and 200 - 50 + 20 = 170 if centred.
    return far ? parent - size - offset : near ? offset : parent / 2 - size / 2 + offset;
}
double offsetAt(double position, double size, double parent, bool near, bool far) {
    return near ? position : far ? parent - size - position : position - parent / 2 + size / 2;
}

}  // namespace

// The offset is kept and the position is derived from it. Without a parent there is nothing to
// measure from, so the position equals the offset until addToParent().
void UIView::setAlignPointX(double offset) {
    _alignPoint.x = offset;
    const UIView* in = parent();
    _rect.x =
        in ? placed(offset, width(), in->width(), isBorder(WEST_BORDER), isBorder(EAST_BORDER)) : offset;
    moved();
}

void UIView::setAlignPointY(double offset) {
    _alignPoint.y = offset;
    const UIView* in = parent();
    _rect.y =
        in ? placed(offset, height(), in->height(), isBorder(NORTH_BORDER), isBorder(SOUTH_BORDER)) : offset;
    moved();
}

// The reverse of setAlignPointX(): the position is given, and the offset that later changes of
// size preserve is derived from it.
void UIView::setX(double x) {
    _rect.x = x;
    const UIView* in = parent();
    _alignPoint.x = in ? offsetAt(x, width(), in->width(), isBorder(WEST_BORDER), isBorder(EAST_BORDER)) : x;
    moved();
}

void UIView::setY(double y) {
    _rect.y = y;
    const UIView* in = parent();
    _alignPoint.y =
        in ? offsetAt(y, height(), in->height(), isBorder(NORTH_BORDER), isBorder(SOUTH_BORDER)) : y;
    moved();
}

void UIView::setWidth(double width) {
    if (width == _rect.width) return;
    _rect.width = width;
    // With an east border or a centred view, the position depends on the width. Centred at offset
    // 0 in a parent of 400, a change from 100 to 200 moves x from 150 to 100.
    setAlignPointX(_alignPoint.x);
}

void UIView::setHeight(double height) {
    if (height == _rect.height) return;
    _rect.height = height;
    setAlignPointY(_alignPoint.y);
}

double UIView::absX() const { return x() + (parent() ? parent()->absX() : 0); }
double UIView::absY() const { return y() + (parent() ? parent()->absY() : 0); }
void UIView::setAbsX(double x) { setX(x - (parent() ? parent()->absX() : 0)); }
void UIView::setAbsY(double y) { setY(y - (parent() ? parent()->absY() : 0)); }

std::optional<uint32_t> UIView::borderNamed(std::string_view name) {
    // An axis without an edge is centred, so "east" measures x from the right edge and centres y.
    // The placement code above tests the four edges only; CENTER_BORDER doesn't change its result.
    static constexpr std::pair<std::string_view, uint32_t> Borders[]{
        {"center", CENTER_BORDER},
        {"east", CENTER_BORDER | EAST_BORDER},
        {"west", CENTER_BORDER | WEST_BORDER},
        {"north", CENTER_BORDER | NORTH_BORDER},
        {"south", CENTER_BORDER | SOUTH_BORDER},
        {"eastnorth", EAST_BORDER | NORTH_BORDER},
        {"eastsouth", EAST_BORDER | SOUTH_BORDER},
        {"westnorth", WEST_BORDER | NORTH_BORDER},
        {"westsouth", WEST_BORDER | SOUTH_BORDER},
    };
    for (const auto& [known, border] : Borders) {
        if (known == name) return border;
    }
    return {};
}

void UIView::setLayoutBorder(std::string_view name) {
    const auto border = borderNamed(name);
    // This stores the bits, and the position follows with the next setter that uses them. An
    // unknown name leaves the border as it was; an empty one does so without a report.
    if (border) return setLayoutBorder(*border);
    QXUtility::Assert(name.empty(), "[UIView] [setLayoutBorder] unknown layout type:" + std::string(name));
}

void UIView::setScaleX(double scale) {
    if (scale == _scale.x) return;
    // The factor is relative to the current scale, so repeated calls don't add up: from scale 2 to
    // 3 it is 1.5, and a width of 200 becomes 300.
    const double factor = scale / _scale.x;
    setWidth(width() * factor);
    setAlignPointX(_alignPoint.x * factor);
    _scale.x = scale;
}

void UIView::setScaleY(double scale) {
    if (scale == _scale.y) return;
    const double factor = scale / _scale.y;
    setHeight(height() * factor);
    setAlignPointY(_alignPoint.y * factor);
    _scale.y = scale;
}

// Converts from the current ratio to the new one, so a second call with the same values changes no
// size. From 1.5 to 3, a width of 150 becomes 300. The size comes first, since the position is
// computed from it.
void UIView::screenAdapt(double ws, double hs) {
    const double fx = ws / _ratio.x, fy = hs / _ratio.y;
    setWidth(width() * fx);
    setHeight(height() * fy);
    setAlignPointX(_alignPoint.x * fx);
    setAlignPointY(_alignPoint.y * fy);
    if (_touchRect)
        _touchRect = {_touchRect->x * fx, _touchRect->y * fy, _touchRect->width * fx,
                      _touchRect->height * fy};
    _ratio = {ws, hs};
    setNeedUpdatePrimitive(true);
}

void UIView::initRect(const Box& rect, bool considerParent) {
    if (considerParent) {
        // The size must be set before the position, because setX() and setY() derive the offset
        // from it.
        setWidth(rect.width);
        setHeight(rect.height);
        setX(rect.x);
        setY(rect.y);
    } else {
        _rect = rect;
        setNeedUpdatePrimitive(true);
    }
}

void UIView::initRectFullScreen(bool horizontal, bool vertical) {
    const glm::dvec2 size = uiWindow().windowSize();
    _ratio = {1, 1};
    if (horizontal && vertical) {
        setLayoutBorder(CENTER_BORDER);
        initRect({0, 0, size.x, size.y});
    } else if (horizontal) {
        setWidth(size.x);
        setX(0);
    } else if (vertical) {
        setHeight(size.y);
        setY(0);
    }
}

// Grows to the right and downwards only and never shrinks. A width of 100 and a rectangle at 80
// with width 50 give 130; one at 20 with width 50 changes nothing.
void UIView::appendRect(const Box& rect) {
    setWidth(std::max(rect.x + rect.width, width()));
    setHeight(std::max(rect.y + rect.height, height()));
}

void UIView::reCalcRect() {
    if (!dynamic_cast<UIContainer*>(this)) return;
    _rect.width = _rect.height = 0;
    for (const auto& child : children()) {
        if (child->rectContribute) appendRect(child->rect());
    }
}

bool UIView::saveRatio() const { return _saveRatio || (parent() && parent()->saveRatio()); }

void UIView::setSaveRatio(bool save) {
    _saveRatio = save;
    setNeedUpdatePrimitive(true);
}

// --- Appearance ---

bool UIView::computedVisible() const { return _visible && (!parent() || parent()->computedVisible()); }
double UIView::computedAlpha() const { return _alpha * (parent() ? parent()->computedAlpha() : 1); }
bool UIView::canSetAlpha(const Sprite2D& quad) const {
    return Configuration::ENABLE_ASSISTIVE_TOUCH || (useVisibility && quad.numControllers() == 0);
}

void UIView::playAlphaAnimation() {
    if (_blink) juggler().remove(_blink);
    _blink = juggler().tween(this, 0.7, {{"alpha", _blinkUp ? maxAlpha : 0.2}});
    // _blinkUp begins as false, so the first tween goes down to 0.2, and the next one up to
    // maxAlpha. Each one starts the next on completion until dispose() removes it.
    _blinkUp = !_blinkUp;
    _blink->onComplete = {this, &UIView::playAlphaAnimation};
}

// --- Input ---

uint32_t UIView::effectiveLayer() const {
    return parent() ? std::max(_layer, parent()->effectiveLayer()) : _layer;
}
bool UIView::isEffectiveLayer() const { return views().isEffectiveLayer(effectiveLayer()); }

Box UIView::zoomOutToGetTouchRect(Box rect) const {
    if (!touchHelper) return rect;
    const double width = rect.width * touchHelperParam, height = rect.height * touchHelperParam;
    // The area grows around its centre. With factor 2, x = 100 and width = 40 become x = 100 + (40
    // - 80) / 2 = 80 and width = 80, so the centre stays at 120.
    return {rect.x + (rect.width - width) / 2, rect.y + (rect.height - height) / 2, width, height};
}

UIView* UIView::hitTest(glm::dvec2 position) {
    return _visible && _touchable && touchRect().contains(position) ? this : nullptr;
}
UIView* UIView::wheelTest(glm::dvec2 position) {
    return _visible && touchRect().contains(position) ? this : nullptr;
}
UIView* UIView::keyBoardTest() { return _visible ? this : nullptr; }

// --- Content ---

void UIView::refreshTree() {
    if (_disposed || _awaitsLayout) return;
    try {
        refresh();
        _refreshFailed = false;
    } catch (const std::exception& error) {  // the other views are still shown, and this one may recover
        // Only the first failure in a row is reported; a refresh that succeeds rearms the report.
        if (!std::exchange(_refreshFailed, true))
            QXUtility::Assert(false, "[UIView] [refresh] " + _name + ": " + error.what());
    }
    // Tested after refresh(), which may have shown or hidden the view. A hidden view is thus still
    // refreshed itself, but not what lies below it.
    if (!_visible) return;
    for (const auto& child : children()) {
        // The refresh of one child may have removed or moved another, which then no longer belongs
        // here.
        if (child->parent() == this) child->refreshTree();
    }
}

// --- Each frame ---

void UIView::update(double) {
    if (_needUpdatePrimitive) updatePrimitive();
}
void UIView::process() { setNeedUpdatePrimitive(true); }

// --- Layout document ---

namespace {

// Returns an attribute's number, or 0 if it is missing or invalid.
double numeral(const XmlElement& element, const char* name) {
    const double value = toNumber(element.attribute(name).value());
    return std::isfinite(value) ? value : 0;
}

bool says(const XmlElement& element, const char* name, std::string_view value) {
    return value == element.attribute(name).value();
}

}  // namespace

// A position or size that code has already set takes precedence over the layout's.
void UIView::setFromXml(const XmlElement& element) {
    _ratio = {1, 1};
    if (_name.empty()) _name = element.attribute("name").value();
    // Some attributes overwrite the field even if they are missing, such as info, rect, visible
    // and saveratio. Others then keep the earlier value: enablesound, serialno, layer, dialog and
    // touchable.
    info = element.attribute("info").value();
    soundname = element.attribute("soundname").value();
    if (says(element, "enablesound", "false")) enableSound = false;
    rectContribute = !says(element, "rect", "false");
    setVisible(!says(element, "visible", "false"));
    if (*element.attribute("serialno").value()) serialNO = toU32(numeral(element, "serialno"));
    setLayoutBorder(std::string_view(element.attribute("layout").value()));
    if (says(element, "centerpos", "true")) setLayoutBorder(CENTER_BORDER);
    setSaveRatio(says(element, "saveratio", "true"));
    useVisibility = says(element, "useVisibility", "true");
    const char* alpha = element.attribute("alpha").value();
    // Missing and 0 have to be told apart here, which numeral() can't do: alpha="0" makes the view
    // transparent, and a missing one gives 1.
    const bool hasAlpha = *alpha && std::isfinite(toNumber(alpha));
    setAlpha(hasAlpha ? toNumber(alpha) : 1);
    // Comes after the useVisibility attribute, because a given alpha overrides even "false".
    if (hasAlpha) useVisibility = true;
    if (says(element, "layer", "front")) _layer = UIViewManager::FRONT_LAYER;
    if (says(element, "layer", "back")) _layer = UIViewManager::BACK_LAYER;
    if (says(element, "dialog", "true")) _layer = UIViewManager::DIALOG_LAYER;

    // 0 counts as not set by code, so the layout's value replaces it. The position equals the
    // offset until addToParent() places the view.
    if (_alignPoint.x == 0) _alignPoint.x = numeral(element, "x");
    if (_alignPoint.y == 0) _alignPoint.y = numeral(element, "y");
    _rect.x = _alignPoint.x;
    _rect.y = _alignPoint.y;
    if (_rect.width == 0) _rect.width = numeral(element, "width");
    if (_rect.height == 0) _rect.height = numeral(element, "height");
    if (says(element, "fullscreen", "true")) initRectFullScreen();
    if (says(element, "hfullscreen", "true")) initRectFullScreen(true, false);
    if (says(element, "vfullscreen", "true")) initRectFullScreen(false, true);

    if (element.attribute("touchable")) _touchable = !says(element, "touchable", "false");
    touchHelper = says(element, "touchhelper", "true");
    touchHelperParam = toNumber(element.attribute("touchhelperparam").value());
    if (!std::isfinite(touchHelperParam) || !element.attribute("touchhelperparam"))
        touchHelperParam = DEFAULT_TOUCH_HELPER_PARAM;
    setNeedUpdatePrimitive(true);
}

// --- As a screen ---

void UIView::display() {
    QXUtility::ReleaseAssert(!_isDisplayed, "[UIView][display] name:" + _name + " is already displayed.");
    _isDisplayed = true;
}

void UIView::dismiss() {
    QXUtility::ReleaseAssert(_isDisplayed, "[UIView][dismiss] name:" + _name + " is already dismissed.");
    _isDisplayed = false;
}

UIView* UIView::getCallbackSprite() {
    UIView* view = this;
    while (view && !view->haveCallbackFuncs) view = view->parent();
    return view;
}

UIView* UIView::getMoleculeView() {
    UIView* view = this;
    while (view && !view->isMolecule) view = view->parent();
    return view;
}

void UIView::callHandler(std::string_view handler) {
    for (UIView* root = this; root; root = root->parent()) {
        // If call() returns false, the search goes on further up. The handler gets the view that
        // owns the layout and this view, on which it was triggered.
        if (root->haveCallbackFuncs && root->_layout && root->_layout->call(handler, *root, *this)) return;
    }
    QXUtility::Assert(false, "[UIView] [callHandler] no handler " + std::string(handler));
}

void UIView::operate(const std::string& handler) {
    // Logged before the call, since the handler may close the screen and so detach this view from
    // the parents whose name is needed.
    if (const UIView* screen = getMoleculeView())
        ApplicationManager::saveOperating(" ParentName:" + screen->name() + screen->logDetail() +
                                          ",ButtonName:" + name() + ",Callback:" + handler);
    callHandler(handler);
}

// --- Files ---

std::vector<UIViewResource> pictures(const std::string& folder, std::initializer_list<const char*> names) {
    std::vector<UIViewResource> list;
    for (const char* name : names) list.push_back({name, "assets/" + folder + name + ".png"});
    return list;
}

std::string pictureUrl(std::string_view path) {
    // "/hall/a" becomes "assets/hall/a.png", and "hall/a.png" becomes "assets/ui2d/hall/a.png".
    return (path.starts_with('/') ? "assets" : "assets/ui2d/") + std::string(path) +
           (path.ends_with(".png") ? "" : ".png");
}

void UIView::loadResources(const std::vector<UIViewResource>& resources, Callback<> callback) {
    // A further call while files are pending replaces the callback, which then waits for the files
    // of both calls.
    onloadResourcesCompletedCallback = std::move(callback);
    ++_pending;  // keeps `_pending` above 0 until all files are requested
    for (const UIViewResource& file : resources) {
        const auto loader = ByteArrayLoader::load(file.url, file.replace_url, file.callback, file.isNet);
        _loaderTable[file.key] = loader;
        if (loader->state() == Loader::State::Failed) {
            // No callback is registered for this loader, so the failure handler is called
            // directly. The count goes up first, because the handler takes it down again for a
            // picture.
            ++_pending;
            onLoadFailed(*loader, 0, file.url);
        } else if (loader->state() == Loader::State::Loading &&
                   !loader->complete.hasCallback(this, &UIView::onLoaded)) {
            // A loader that already has this view's callback, say one listed under two keys, must
            // be counted once, as onLoaded() takes one off and unregisters.
            ++_pending;
            loader->complete.add(this, &UIView::onLoaded);
            loader->error.add(this, &UIView::onLoadFailed);
        }
    }
    _completionPending = --_pending == 0;
    // Inside a constructor no shared pointer owns the view yet, so completion waits until make()
    // calls afterMaking().
    if (!weak_from_this().expired()) afterMaking();
}

void UIView::afterMaking() {
    if (_completionPending) return resourcesCompleted();
    keepAliveWhileLoading();
}

// Keeps the view alive while it waits for files that may still arrive.
void UIView::keepAliveWhileLoading() {
    const bool waits = _pending > 0 && !_loadFailed && !weak_from_this().expired();
    if (std::exchange(_isKeptAlive, waits) == waits) return;
    UIViewManager& manager = views();
    // When the waiting ends, the held reference may be the last one while this function still runs
    // in the view. So it is passed on until the next frame and not dropped.
    if (waits)
        manager._waitingForFiles[this] = shared_from_this();
    else if (auto held = manager._waitingForFiles.extract(this))
        manager.keepUntilNextFrame(std::move(held.mapped()));
}

void UIView::resourcesCompleted() {
    _completionPending = false;
    _hasCompleted = true;
    keepAliveWhileLoading();
    const UIViewManager::Building building;
    // The callback is taken out before it runs, so that it can call loadResources() with a new
    // one.
    if (const auto callback = std::exchange(onloadResourcesCompletedCallback, {}))
        callback();
    else
        onloadResourcesCompleted();
}

void UIView::forget(Loader& loader) {
    loader.complete.remove(this, &UIView::onLoaded);
    loader.error.remove(this, &UIView::onLoadFailed);
}

void UIView::onLoaded(Loader& loader) {
    forget(loader);
    if (--_pending == 0) resourcesCompleted();
}

void UIView::onLoadFailed(Loader& loader, int task, const std::string& url) {
    forget(loader);
    const auto* file = dynamic_cast<ByteArrayLoader*>(&loader);
    QXUtility::Assert(file && file->isFacebookIcon(),
                      "[loaderErrorHandler] taskID:" + std::to_string(task) + ", fileURI:" + url);
    const bool isOwnPicture =
        dynamic_cast<BitmapDataLoader*>(&loader) && loader.name.find("://") == loader.name.npos;
    if (isOwnPicture) {  // the picture stays empty, but the page opens
        if (--_pending == 0) resourcesCompleted();
        return;
    }
    // This file stays in _pending, so the load can't complete. The first failure closes a dialog,
    // unless an earlier load has completed and given it its content.
    const bool first = !std::exchange(_loadFailed, true);
    keepAliveWhileLoading();
    if (first && !_hasCompleted && views().haveThisDialog(this)) giveUp();
}

void UIView::giveUp() { views().destoryThisDialog(this); }

void UIView::stopLoading() {
    for (const auto& [key, loader] : _loaderTable) forget(*loader);
    _pending = 0;
    _completionPending = _loadFailed = false;
    onloadResourcesCompletedCallback = {};
    keepAliveWhileLoading();
}

Span UIView::getResource(const std::string& key) const {
    return dynamic_cast<ByteArrayLoader&>(*_loaderTable.at(key)).byteArray();
}
Json UIView::getJSONResource(const std::string& key) const {
    auto json = Json::parse(view(getResource(key)));
    QXUtility::ReleaseAssert(json.has_value(), "[UIView] [getJSONResource] damaged: " + key);
    return *std::move(json);
}
XmlDocument UIView::getXMLResource(const std::string& key) const { return parseXml(view(getResource(key))); }
Image UIView::getBitmapDataResource(const std::string& key) const {
    return dynamic_cast<BitmapDataLoader&>(*_loaderTable.at(key)).bitmapData();
}

std::optional<Image> UIView::getResourceOwner(const std::string& fileName) const {
    for (const UIView* view = this; view; view = view->parent()) {
        // Pictures from addResource() come before loaded ones, and a nearer view before its
        // parents. A loaded picture that is still empty is passed over, so a parent's can take its
        // place.
        if (const auto image = view->_images.find(fileName); image != view->_images.end())
            return image->second;
        const auto file = view->_loaderTable.find(fileName);
        if (file == view->_loaderTable.end()) continue;
        const auto* picture = dynamic_cast<BitmapDataLoader*>(file->second.get());
        if (picture && !picture->bitmapData().empty()) return picture->bitmapData();
    }
    return std::nullopt;
}

// --- Debugging and tweens ---

std::string UIView::tree(size_t depth) const {
    std::string text = std::string(2 * depth, ' ') + _name + " " + typeName(typeid(*this)) + " " +
                       boxText(_rect) + " layer " + std::to_string(_layer) + (_visible ? "" : " hidden") +
                       "\n";
    for (const auto& child : children()) text += child->tree(depth + 1);
    return text;
}

TweenTarget::Number UIView::number(std::string_view name) {
    struct Entry {
        std::string_view name;
        double (UIView::*get)() const;
        void (UIView::*set)(double);
    };
    // Static, because the returned functions keep a reference to an entry. The member pointers
    // reach overridden setters, so a tween uses a subclass's setX() as well.
    static constexpr Entry Numbers[]{
        {"alpha", &UIView::alpha, &UIView::setAlpha},
        {"x", &UIView::x, &UIView::setX},
        {"y", &UIView::y, &UIView::setY},
        {"width", &UIView::width, &UIView::setWidth},
        {"height", &UIView::height, &UIView::setHeight},
        {"scaleX", &UIView::scaleX, &UIView::setScaleX},
        {"scaleY", &UIView::scaleY, &UIView::setScaleY},
        {"alignPointX", &UIView::alignPointX, &UIView::setAlignPointX},
        {"alignPointY", &UIView::alignPointY, &UIView::setAlignPointY},
        {"absCenterX", &UIView::absCenterX, &UIView::setAbsCenterX},
        {"absCenterY", &UIView::absCenterY, &UIView::setAbsCenterY},
    };
    for (const Entry& entry : Numbers) {
        if (entry.name == name)
            return {[this, &entry] { return (this->*entry.get)(); },
                    [this, &entry](double value) { (this->*entry.set)(value); }};
    }
    return {};
}

std::string paramText(const std::any& param) {
    // The pointer form of any_cast gives null for another type, such as const char*, instead of
    // throwing.
    const auto* text = std::any_cast<std::string>(&param);
    return text ? *text : "";
}
