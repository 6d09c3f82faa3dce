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

// The base of every screen and widget. Create views with make<T>(). A view is kept by its parent and ended by
// dispose(): weak references to it become null and its callbacks stop at once, but the object stays until the
// next frame, so that the function that closed it can finish.
//
// Positions and sizes are in layout units until the view joins a parent on the screen, then in pixels. The
// adapt ratio is the number of pixels per unit.
class UIView : public UIEventDispatcher, public TweenTarget, public std::enable_shared_from_this<UIView> {
public:
    // The edges of the parent to which a view keeps its distance. An axis without one is centred.
    static constexpr uint32_t CENTER_BORDER = 1, SOUTH_BORDER = 2, EAST_BORDER = 4, WEST_BORDER = 8,
                              NORTH_BORDER = 16;
    static constexpr double DEFAULT_TOUCH_HELPER_PARAM = 2;

    UIView();
    ~UIView() override;
    UIView(const UIView&) = delete;
    virtual void dispose();
    bool disposed() const { return _disposed; }
    void afterMaking();  // called by make<T>()

    // Free for use by the owner or the layout.
    std::any param1, param2, param3, param4;
    std::string info;       // a tag by which widgets find their parts
    std::string soundname;  // played when it is pressed
    bool enableSound = true;
    uint32_t serialNO = 0;                                 // its place in a list
    double maxAlpha = 1;                                   // the highest alpha while it blinks
    bool useVisibility = true;                             // its quads can fade
    bool isMolecule = false;                               // a whole screen, which the operation log names
    bool haveCallbackFuncs = false;                        // the controls below it call its handlers
    bool touchHelper = false;                              // touches around it count, too
    double touchHelperParam = DEFAULT_TOUCH_HELPER_PARAM;  // by how much its area grows for them

    // --- The tree ---
    uint32_t id() const { return _id; }
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }  // the parent still finds it by the old name
    UIView* parent() const { return _parent.get(); }
    UIView* base();      // the topmost parent
    UIWindow* window();  // null while it is not on the screen
    virtual UIViews children() const { return {}; }
    bool isWithin(const UIView& other) const;  // true for `other` itself and anything below it
    bool contains(const UIView* view) const { return view && view->isWithin(*this); }  // true for itself, too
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

    double absX() const;  // on the screen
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

    // The distance from the edges in layoutBorder, which it keeps when the parent's size changes.
    double alignPointX() const { return _alignPoint.x; }
    double alignPointY() const { return _alignPoint.y; }
    glm::dvec2 alignPointPosition() const { return _alignPoint; }
    virtual void setAlignPointX(double offset);
    virtual void setAlignPointY(double offset);
    void setAlignPointPosition(glm::dvec2 p) { setAlignPointX(p.x), setAlignPointY(p.y); }

    uint32_t layoutBorder() const { return _layoutBorder; }
    void setLayoutBorder(uint32_t border) { _layoutBorder = border; }
    void setLayoutBorder(std::string_view name);                        // "eastnorth"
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
    virtual void appendRect(const Box& rect);  // grows to include `rect`
    void reCalcRect();                         // fits its size to its children
    virtual void updateRect() {}               // fits its size to what it has drawn
    bool rectContribute = true;                // the parent grows to include it

    bool saveRatio() const;  // keeps proportions when drawing, because of itself or a parent
    void setSaveRatio(bool save);

    // --- Appearance ---
    bool visible() const { return _visible; }
    void setVisible(bool visible) { change(_visible, visible); }
    bool computedVisible() const;  // false if any parent is hidden
    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { change(_alpha, alpha); }
    double computedAlpha() const;
    bool canSetAlpha(const Sprite2D& quad) const;
    void playAlphaAnimation();  // blinks until it is disposed
    virtual void setDisable(bool /*gray*/) {}
    // If false, the mode of its button doesn't show or hide it.
    bool effective() const { return _effective; }
    virtual void setEffective(bool effective) { change(_effective, effective); }

    // --- Input ---
    uint32_t layer() const { return _layer; }  // a layer of UIViewManager
    void setLayer(uint32_t layer) { _layer = layer; }
    uint32_t effectiveLayer() const;  // not below the layer of any parent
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
    // Shows the current state. Must only read: no requests, dialogs, sounds or writes. Called for views whose
    // parents are visible: when they join the screen, after a message from the hall, a touch or a key, and
    // four times a second.
    virtual void refresh() {}
    void refreshTree();  // refreshes this view and all visible ones below

    // --- Each frame ---
    virtual void update(double dt);                                   // seconds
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
    // The nearest with haveCallbackFuncs, this view or a parent; null if there is none.
    UIView* getCallbackSprite();
    UIView* getMoleculeView();
    // Calls the handler named in a layout, on the nearest such view that has it. Its argument is this view.
    void callHandler(std::string_view handler);
    void operate(const std::string& handler);  // the same, with an entry in the operation log
    // Details for the operation log, beside the screen's name: ",DialogCentent:EXIT".
    virtual std::string logDetail() const { return {}; }
    // Stays visible when a dialog is opened over it.
    virtual bool staysBelowDialogs() const { return false; }

    // --- Files ---
    // Loads files and then calls `callback`, or else onloadResourcesCompleted(): at once if all are loaded
    // already, but never before the constructor has ended. The view keeps itself alive while it waits.
    void loadResources(const std::vector<UIViewResource>& resources, Callback<> callback = {});
    virtual void onloadResourcesCompleted() {}
    // Called by ScreenLayout::load when the children are bound. Sizes are still in layout units.
    virtual void onBuilt() {}
    bool isBuilt() const { return _layout; }
    bool hasLoadFailed() const { return _loadFailed; }
    // Called for a dialog whose files failed to load: it would never be visible, but block all touches.
    virtual void giveUp();
    Callback<> onloadResourcesCompletedCallback;
    bool isLoadResourcesCompleted() const { return _pending == 0; }
    Span getResource(const std::string& key) const;
    Json getJSONResource(const std::string& key) const;
    XmlDocument getXMLResource(const std::string& key) const;
    Image getBitmapDataResource(const std::string& key) const;
    // Adds a picture that layouts below can name, besides those that the view has loaded.
    void addResource(const std::string& key, Image image) { _images[key] = std::move(image); }
    // Searches this view and its parents.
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
    void stopLoading();                               // no longer waits for any files, failed ones included
    std::map<std::string, Ref<Loader>> _loaderTable;  // by the view's own keys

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
    bool _awaitsLayout = false;   // between ScreenLayout::load and its building
    bool _refreshFailed = false;  // so that it is reported only once
    int _pending = 0;             // files still loading
    const ScreenLayout* _layout = nullptr;
    std::map<std::string, Image> _images;
    Ref<Tween> _blink;
    Ref<NodeGroup> _group2D = make<NodeGroup>();
};

// Base of views that exist once at a time: `class MailUI : public UISprite, public SingleView<MailUI>`. While
// a new one waits to replace the one on screen, instance() is the new one.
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
