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

// The base of every screen and widget. Made with make<T>(); it is kept by its parent, and ended by dispose():
// from then on nobody who looks back at it finds it and no callback of its own comes, but the object stays
// until the next frame, so that the function that closed it can finish.
//
// Positions and sizes are in layout units until the view joins a parent on the screen, then in pixels: the
// adapt ratio tells how many pixels a unit is.
class UIView : public UIEventDispatcher, public TweenTarget, public std::enable_shared_from_this<UIView> {
public:
    // To which edges of the parent a view keeps its distance. An axis without one is centred.
    static constexpr uint32_t CENTER_BORDER = 1, SOUTH_BORDER = 2, EAST_BORDER = 4, WEST_BORDER = 8,
                              NORTH_BORDER = 16;
    static constexpr double DEFAULT_TOUCH_HELPER_PARAM = 2;

    UIView();
    ~UIView() override;
    UIView(const UIView&) = delete;
    virtual void dispose();
    bool disposed() const { return _disposed; }
    void afterMaking();  // called by make<T>()

    // Free for the owner or the layout.
    std::any param1, param2, param3, param4;
    std::string info;       // a tag by which widgets find their parts
    std::string soundname;  // played when it is pressed
    bool enableSound = true;
    uint32_t serialNO = 0;                                 // its place in a list
    double maxAlpha = 1;                                   // the brightest that it blinks
    bool useVisibility = true;                             // its quads can fade
    bool isMolecule = false;                               // a whole screen, which the operation log names
    bool haveCallbackFuncs = false;                        // the controls below call their handlers on it
    bool touchHelper = false;                              // touches around it count, too
    double touchHelperParam = DEFAULT_TOUCH_HELPER_PARAM;  // by how much its area grows for them

    // --- The tree ---
    uint32_t id() const { return _id; }
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }  // its parent keeps knowing it by the old one
    UIView* parent() const { return _parent.get(); }
    UIView* base();      // the topmost
    UIWindow* window();  // null while it is not on the screen
    virtual UIViews children() const { return {}; }
    bool isWithin(const UIView& other) const;  // the other itself, or anywhere below it
    bool contains(const UIView* view) const { return view && view->isWithin(*this); }  // or is it
    // The nearest below with that name. "row1/title" looks below "row1".
    Ref<UIView> find(std::string_view path) const;
    template <class T>
    Ref<T> find(std::string_view path) const {
        return std::dynamic_pointer_cast<T>(find(path));
    }

    virtual void addToParent(UIView* parent);
    virtual void removeFromParent(bool needDispose = false);
    void removeAllChildren(bool needDispose = false, const UIView* except = nullptr);

    // --- Its place ---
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

    // The distance from where its border ties it to, which it keeps when the parent's size changes.
    double alignPointX() const { return _alignPoint.x; }
    double alignPointY() const { return _alignPoint.y; }
    glm::dvec2 alignPointPosition() const { return _alignPoint; }
    virtual void setAlignPointX(double offset);
    virtual void setAlignPointY(double offset);
    void setAlignPointPosition(glm::dvec2 p) { setAlignPointX(p.x), setAlignPointY(p.y); }

    uint32_t layoutBorder() const { return _layoutBorder; }
    void setLayoutBorder(uint32_t border) { _layoutBorder = border; }
    void setLayoutBorder(std::string_view name);                        // "eastnorth"
    static std::optional<uint32_t> borderNamed(std::string_view name);  // nothing for an unknown one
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
    virtual void resized(double /*width*/, double /*height*/) {}  // the window

    void initRect(const Box& rect, bool considerParent = false);
    void initRectFullScreen(bool horizontal = true, bool vertical = true);
    virtual void appendRect(const Box& rect);  // grows to hold it
    void reCalcRect();                         // as large as its children
    virtual void updateRect() {}               // as large as what it has drawn
    bool rectContribute = true;                // the parent grows to hold it

    bool saveRatio() const;  // what it draws keeps its proportions, because of itself or one above
    void setSaveRatio(bool save);

    // --- How it looks ---
    bool visible() const { return _visible; }
    void setVisible(bool visible) { change(_visible, visible); }
    bool computedVisible() const;  // with all above
    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { change(_alpha, alpha); }
    double computedAlpha() const;
    bool canSetAlpha(const Sprite2D& quad) const;
    void playAlphaAnimation();  // blinks until its end
    virtual void setDisable(bool /*gray*/) {}
    bool effective() const { return _effective; }  // its owner shows and hides it
    virtual void setEffective(bool effective) { change(_effective, effective); }

    // --- Who takes the input ---
    uint32_t layer() const { return _layer; }  // of UIViewManager
    void setLayer(uint32_t layer) { _layer = layer; }
    uint32_t effectiveLayer() const;  // not below those above it in the tree
    virtual bool isEffectiveLayer() const;
    bool touchable() const { return _touchable; }
    virtual void setTouchable(bool touchable) { change(_touchable, touchable); }
    Box touchRect() const { return _touchRect ? *_touchRect : zoomOutToGetTouchRect(_rect); }
    void setTouchRect(std::optional<Box> rect) { _touchRect = rect; }
    Box zoomOutToGetTouchRect(Box rect) const;
    // Positions are in the parent's pixels. Null: not here.
    virtual UIView* hitTest(glm::dvec2 position);
    virtual UIView* wheelTest(glm::dvec2 position);
    virtual UIView* keyBoardTest();
    // Of a control, which acts when it is tapped: the view that its words stand on, mostly itself. See
    // PressGuard.
    virtual const UIView* face() const { return nullptr; }

    // --- What it shows ---
    // Shows what is so: reads, and never asks, opens, plays or writes. Called for whatever lies in a view
    // that is in sight: when it joins the screen, after a message of the hall, a touch or a key, and four
    // times a second.
    virtual void refresh() {}
    void refreshTree();  // it and all in sight below it

    // --- Each frame ---
    virtual void update(double dt);                                   // seconds
    virtual void updatePrimitive() { _needUpdatePrimitive = false; }  // brings what is drawn up to date
    bool needUpdatePrimitive() const { return _needUpdatePrimitive; }
    virtual void setNeedUpdatePrimitive(bool need) { _needUpdatePrimitive = need; }

    // --- From its layout ---
    virtual void setFromXml(const XmlElement& element);
    virtual void process();  // its whole layout stands: widgets find their parts

    // --- As a screen ---
    virtual void display();
    virtual void dismiss();
    bool isDisplayed() const { return _isDisplayed; }
    UIView* getCallbackSprite();  // the nearest from here upwards; null when there is none
    UIView* getMoleculeView();
    // Calls the handler that a layout names, with this view, on the nearest callback root that has it.
    void callHandler(std::string_view handler);
    void operate(const std::string& handler);  // the same, and the operation log tells of it
    // What the operation log tells about a screen beside its name: ",DialogCentent:EXIT".
    virtual std::string logDetail() const { return {}; }
    // It stays in sight below the dialogs that are opened over it.
    virtual bool staysBelowDialogs() const { return false; }

    // --- Its files ---
    // Then `callback` is called, else onloadResourcesCompleted(): at once when all are there already, but
    // never before the constructor has ended. While it waits, the view holds itself.
    void loadResources(const std::vector<UIViewResource>& resources, Callback<> callback = {});
    virtual void onloadResourcesCompleted() {}
    // After ScreenLayout::load: its children are bound, and it is not on the screen yet.
    virtual void onBuilt() {}
    bool isBuilt() const { return _layout; }
    bool hasLoadFailed() const { return _loadFailed; }
    // As a dialog whose pictures have failed it would never come in sight, but hold all touches back.
    virtual void giveUp();
    Callback<> onloadResourcesCompletedCallback;
    bool isLoadResourcesCompleted() const { return _pending == 0; }
    Span getResource(const std::string& key) const;
    Json getJSONResource(const std::string& key) const;
    XmlDocument getXMLResource(const std::string& key) const;
    Image getBitmapDataResource(const std::string& key) const;
    // Pictures that the layouts below can name, beside those that it has loaded.
    void addResource(const std::string& key, Image image) { _images[key] = std::move(image); }
    std::optional<Image> getResourceOwner(const std::string& fileName) const;  // from here upwards

    const Ref<NodeGroup>& group2D() const { return _group2D; }

    // It and all below, a line each: name, kind, place, layer, hidden.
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
    void stopLoading();  // waits for no file any longer, nor for one that has failed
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
    void holdItself();

    Weak<UIView> _parent;
    const uint32_t _id;
    std::string _name;
    std::string _key;  // by which its parent knows it
    uint32_t _layer = 2, _layoutBorder = WEST_BORDER | NORTH_BORDER;
    Box _rect;
    glm::dvec2 _alignPoint{0}, _scale{1}, _ratio{1};
    std::optional<Box> _touchRect;
    double _alpha = 1;
    bool _visible = true, _touchable = true, _effective = true, _saveRatio = false;
    bool _needUpdatePrimitive = false, _disposed = false, _isDisplayed = false, _blinkUp = false;
    bool _completionOwed = false, _hasCompleted = false, _loadFailed = false, _holdsItself = false;
    bool _awaitsLayout = false;   // between ScreenLayout::load and its building
    bool _refreshFailed = false;  // it is left as it stands
    int _pending = 0;             // files
    const ScreenLayout* _layout = nullptr;
    std::map<std::string, Image> _images;
    Ref<Tween> _blink;
    Ref<NodeGroup> _group2D = make<NodeGroup>();
};

// A view of which there is one at a time: `class MailUI : public UISprite, public SingleView<MailUI>`. While
// a new one waits to replace the one on screen, the new one is the instance.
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

// What a layout has written into a free slot; empty when there is nothing or something else.
std::string paramText(const std::any& param);
