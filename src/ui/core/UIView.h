#pragma once
#include <any>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "runtime/display/Image.h"
#include "runtime/display/Node.h"
#include "ui/animation/TweenTarget.h"
#include "ui/core/UIEventDispatcher.h"
#include "ui/core/UIViewResource.h"
#include "ui/core/UIViews.h"

class BitmapDataLoader;
class Json;
class Loader;
class ScreenLayout;
class Sprite2D;
class Tween;
class UIContainer;
class UIWindow;
namespace pugi {
class xml_document;
class xml_node;
}  // namespace pugi
using XmlDocument = pugi::xml_document;
using XmlElement = pugi::xml_node;

// The base of every screen and widget. Create views with make<T>(). A parent keeps its children alive.
// dispose() ends a view: weak references to it become null, and its callbacks are no longer called. The
// object itself stays until the next frame, so that the function that closed it can finish.
//
// Positions and sizes are in layout units until the view joins a parent on the screen, then in pixels. The
// adapt ratio is the number of pixels per layout unit.
class UIView : public UIEventDispatcher, public TweenTarget, public std::enable_shared_from_this<UIView> {
public:
    // The parent's edges to which a view keeps its distance. On an axis without an edge, the view is centred.
    static constexpr uint32_t CENTER_BORDER = 1, SOUTH_BORDER = 2, EAST_BORDER = 4, WEST_BORDER = 8,
                              NORTH_BORDER = 16;
    static constexpr double DEFAULT_TOUCH_HELPER_PARAM = 2;

    UIView();
    ~UIView() override;
    UIView(const UIView&) = delete;
    virtual void dispose();
    bool disposed() const { return _disposed; }
    void afterMaking();  // called by make<T>()

    // Any data, for use by the owner or the layout.
    std::any param1, param2, param3, param4;
    std::string info;       // a tag by which widgets find their parts
    std::string soundname;  // the sound that is played when this view is pressed
    bool enableSound = true;
    uint32_t serialNO = 0;      // the view's place in a list
    double maxAlpha = 1;        // the highest alpha while this view blinks
    bool useVisibility = true;  // if true, this view's quads can fade
    // True for a whole screen, whose name is written to the operation log.
    bool isMolecule = false;
    bool haveCallbackFuncs = false;  // if true, controls inside this view call its handlers
    bool touchHelper = false;        // if true, touches just outside this view count, too
    double touchHelperParam = DEFAULT_TOUCH_HELPER_PARAM;  // enlarges the touch area by this factor

    // --- The tree ---
    uint32_t id() const { return _id; }
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }  // the parent still finds it by the old name
    UIView* parent() const { return _parent.get(); }
    UIView* base();      // the root of the tree that contains this view
    UIWindow* window();  // null while it is not on the screen
    virtual UIViews children() const { return {}; }
    bool isWithin(const UIView& other) const;  // true for `other` itself and anything below it
    // Also true for the view itself.
    bool contains(const UIView* view) const { return view && view->isWithin(*this); }
    // Returns the nearest view below with that name, or null. "row1/title" searches below "row1".
    Ref<UIView> find(std::string_view path) const;
    template <class T>
    Ref<T> find(std::string_view path) const {
        return std::dynamic_pointer_cast<T>(find(path));
    }

    virtual void addToParent(UIView* parent);
    virtual void removeFromParent(bool needDispose = false);
    void removeAllChildren(bool needDispose = false, const UIView* except = nullptr);

    // --- Position and size ---
    const Box& rect() const { return _rect; }
    double x() const { return _rect.x; }
    double y() const { return _rect.y; }
    double width() const { return _rect.width; }
    double height() const { return _rect.height; }
    virtual void setX(double x);
    virtual void setY(double y);
    void setWidth(double width);
    void setHeight(double height);
    glm::dvec2 position() const { return {x(), y()}; }
    void setPosition(glm::dvec2 p) { setX(p.x), setY(p.y); }

    double absX() const;  // the position relative to the screen
    double absY() const;
    Box absRect() const { return {absX(), absY(), width(), height()}; }
    glm::dvec2 absPosition() const { return {absX(), absY()}; }
    void setAbsX(double x);
    void setAbsY(double y);
    void setAbsPosition(glm::dvec2 p) { setAbsX(p.x), setAbsY(p.y); }

    double centerX() const { return x() + width() / 2; }
    double centerY() const { return y() + height() / 2; }
    glm::dvec2 centerPos() const { return {centerX(), centerY()}; }
    void setCenterX(double v) { setX(x() + v - centerX()); }
    void setCenterY(double v) { setY(y() + v - centerY()); }
    void setCenterPos(glm::dvec2 p) { setCenterX(p.x), setCenterY(p.y); }
    double absCenterX() const { return absX() + width() / 2; }
    double absCenterY() const { return absY() + height() / 2; }
    glm::dvec2 absCenterPos() const { return {absCenterX(), absCenterY()}; }
    void setAbsCenterX(double v) { setX(x() + v - absCenterX()); }
    void setAbsCenterY(double v) { setY(y() + v - absCenterY()); }
    void setAbsCenterPos(glm::dvec2 p) { setAbsCenterX(p.x), setAbsCenterY(p.y); }

    // The distance from the edges in layoutBorder. The view keeps this distance when its parent's size
    // changes.
    double alignPointX() const { return _alignPoint.x; }
    double alignPointY() const { return _alignPoint.y; }
    glm::dvec2 alignPointPosition() const { return _alignPoint; }
    virtual void setAlignPointX(double offset);
    virtual void setAlignPointY(double offset);
    void setAlignPointPosition(glm::dvec2 p) { setAlignPointX(p.x), setAlignPointY(p.y); }

    uint32_t layoutBorder() const { return _layoutBorder; }
    void setLayoutBorder(uint32_t border) { _layoutBorder = border; }
    void setLayoutBorder(std::string_view name);  // `name` is a border or a corner, for example "eastnorth"
    static std::optional<uint32_t> borderNamed(std::string_view name);  // nullopt if unknown
    bool isBorder(uint32_t bits) const { return _layoutBorder & bits; }

    double scaleX() const { return _scale.x; }
    double scaleY() const { return _scale.y; }
    virtual void setScaleX(double scale);
    virtual void setScaleY(double scale);

    glm::dvec2 screenAdaptRatio() const { return _ratio; }
    double getAdaptX(double units = 1) const { return units * _ratio.x; }
    double getAdaptY(double units = 1) const { return units * _ratio.y; }
    double getAntiAdaptX(double pixels = 1) const { return pixels / _ratio.x; }
    double getAntiAdaptY(double pixels = 1) const { return pixels / _ratio.y; }
    virtual void screenAdapt(double ws, double hs);
    virtual void resized(double /*width*/, double /*height*/) {}  // called when the window's size changes

    void initRect(const Box& rect, bool considerParent = false);
    void initRectFullScreen(bool horizontal = true, bool vertical = true);
    virtual void appendRect(const Box& rect);  // enlarges this view to include `rect`
    void reCalcRect();                         // makes this view as large as its children need
    virtual void updateRect() {}               // fits this view's size to what it has drawn
    bool rectContribute = true;                // if true, the parent grows to include this view

    bool saveRatio() const;  // if true, pictures are not distorted; also true if it is set for a parent
    void setSaveRatio(bool save);

    // --- Appearance ---
    bool visible() const { return _visible; }
    void setVisible(bool visible) { change(_visible, visible); }
    bool computedVisible() const;  // false if any parent is hidden
    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { change(_alpha, alpha); }
    double computedAlpha() const;
    bool canSetAlpha(const Sprite2D& quad) const;
    void playAlphaAnimation();  // lets this view blink until it is disposed
    virtual void setDisable(bool /*gray*/) {}
    // For a picture in a button: if false, ButtonModes doesn't change whether the picture is visible.
    bool effective() const { return _effective; }
    virtual void setEffective(bool effective) { change(_effective, effective); }

    // --- Input ---
    uint32_t layer() const { return _layer; }  // one of the layers in UIViewManager
    void setLayer(uint32_t layer) { _layer = layer; }
    uint32_t effectiveLayer() const;  // at least as high as the layer of each parent
    virtual bool isEffectiveLayer() const;
    bool touchable() const { return _touchable; }
    virtual void setTouchable(bool touchable) { change(_touchable, touchable); }
    Box touchRect() const { return _touchRect ? *_touchRect : zoomOutToGetTouchRect(_rect); }
    void setTouchRect(std::optional<Box> rect) { _touchRect = rect; }
    Box zoomOutToGetTouchRect(Box rect) const;
    // Returns the view at `position` (in the parent's pixels), or null.
    virtual UIView* hitTest(glm::dvec2 position);
    virtual UIView* wheelTest(glm::dvec2 position);
    virtual UIView* keyBoardTest();
    // The view that carries the label of a tappable control, usually the control itself; null for other
    // views. See PressGuard.
    virtual const UIView* face() const { return nullptr; }

    // --- Content ---
    // Shows the current state. Must only read: no requests, dialogs, sounds or writes. It is called for views
    // whose parents are visible: when they join the screen, after a message from the game hall, a touch or a
    // key, and four times a second.
    virtual void refresh() {}
    void refreshTree();  // refreshes this view and all visible ones below

    // --- Each frame ---
    virtual void update(double dt);  // called in each frame; `dt` is in seconds
    virtual void updatePrimitive() { _needUpdatePrimitive = false; }  // updates what is drawn
    bool needUpdatePrimitive() const { return _needUpdatePrimitive; }
    virtual void setNeedUpdatePrimitive(bool need) { _needUpdatePrimitive = need; }

    // --- Layout document ---
    virtual void setFromXml(const XmlElement& element);
    virtual void process();  // called when its layout is complete, so that widgets can find their parts

    // --- As a screen ---
    virtual void display();
    virtual void dismiss();
    bool isDisplayed() const { return _isDisplayed; }
    // Returns this view or its nearest parent with haveCallbackFuncs, or null.
    UIView* getCallbackSprite();
    UIView* getMoleculeView();
    // Calls the handler that a layout names for this view. It belongs to the nearest parent with
    // haveCallbackFuncs that has a handler of this name, and gets this view as its argument.
    void callHandler(std::string_view handler);
    void operate(const std::string& handler);  // callHandler(), with an entry in the operation log
    // Written after the screen's name in the operation log, for example ",DialogCentent:EXIT".
    virtual std::string logDetail() const { return {}; }
    // If true, this dialog stays visible when another one is opened over it.
    virtual bool staysBelowDialogs() const { return false; }

    // --- Files ---
    // Loads files. Then calls `callback` or, if there is none, onloadResourcesCompleted(). If all files are
    // loaded already, calls it at once, but never before the constructor has ended. The view keeps itself
    // alive while it waits.
    void loadResources(const std::vector<UIViewResource>& resources, Callback<> callback = {});
    virtual void onloadResourcesCompleted() {}
    // Called by ScreenLayout::load when the children are bound. Sizes are still in layout units.
    virtual void onBuilt() {}
    bool isBuilt() const { return _layout; }
    bool hasLoadFailed() const { return _loadFailed; }
    // Called for a dialog whose files failed to load. Closes it, since it would never be visible, but block
    // all touches.
    virtual void giveUp();
    Callback<> onloadResourcesCompletedCallback;
    bool isLoadResourcesCompleted() const { return _pending == 0; }
    Span getResource(const std::string& key) const;
    Json getJSONResource(const std::string& key) const;
    XmlDocument getXMLResource(const std::string& key) const;
    Image getBitmapDataResource(const std::string& key) const;
    // Adds a picture that this view and its children can show by name, like those that the view has loaded.
    void addResource(const std::string& key, Image image) { _images[key] = std::move(image); }
    // Returns the picture that this view or its nearest parent has under this name.
    std::optional<Image> getResourceOwner(const std::string& fileName) const;

    const Ref<NodeGroup>& group2D() const { return _group2D; }

    // Describes this view and all below, one line each: name, class, rectangle, layer, hidden.
    std::string tree(size_t depth = 0) const;
    Number number(std::string_view name) override;

protected:
    UIEventDispatcher* above() const override { return parent(); }
    template <class T>
    void change(T& member, T value) {
        if (member == value) return;
        member = value;
        setNeedUpdatePrimitive(true);
    }
    virtual void moved() { setNeedUpdatePrimitive(true); }
    void stopLoading();                               // stops waiting for files, and resets hasLoadFailed()
    std::map<std::string, Ref<Loader>> _loaderTable;  // the keys are those of UIViewResource

private:
    friend class UIContainer;
    friend class UIViewFactory;
    friend class UIViews;
    friend class UIViewManager;
    friend class ScreenLayout;
    void onLoaded(Loader& loader);
    void onLoadFailed(Loader& loader, int task, const std::string& url);
    void forget(Loader& loader);
    void resourcesCompleted();
    void keepAliveWhileLoading();

    Weak<UIView> _parent;
    const uint32_t _id;
    std::string _name;
    std::string _key;  // the name under which its parent finds it
    uint32_t _layer = 2, _layoutBorder = WEST_BORDER | NORTH_BORDER;
    Box _rect;
    glm::dvec2 _alignPoint{0}, _scale{1}, _ratio{1};
    std::optional<Box> _touchRect;
    double _alpha = 1;
    bool _visible = true, _touchable = true, _effective = true, _saveRatio = false;
    bool _needUpdatePrimitive = false, _disposed = false, _isDisplayed = false, _blinkUp = false;
    bool _completionPending = false, _hasCompleted = false, _loadFailed = false, _isKeptAlive = false;
    bool _awaitsLayout = false;   // true between ScreenLayout::load() and build()
    bool _refreshFailed = false;  // prevents repeated reports of the same failure
    int _pending = 0;             // the number of files that are still loading
    const ScreenLayout* _layout = nullptr;
    std::map<std::string, Image> _images;
    Ref<Tween> _blink;
    Ref<NodeGroup> _group2D = make<NodeGroup>();
};

// Base of views of which only one is shown at a time. While a new view waits to replace the one on the
// screen, instance() returns the new one.
//
//     class MailUI : public UISprite, public SingleView<MailUI> { ... };
template <class View>
class SingleView {
public:
    static View* instance() {
        while (!_made.empty() && !_made.back()) _made.pop_back();
        return _made.empty() ? nullptr : _made.back().get();
    }
    void becomeInstance() {  // called by make<T>()
        std::erase_if(_made, [](const Weak<View>& view) { return !view; });
        _made.emplace_back(static_cast<View*>(this));
    }

private:
    static inline std::vector<Weak<View>> _made;
};

// Returns the text that a layout wrote into a `param`, or an empty string if it holds something else.
std::string paramText(const std::any& param);
