#pragma once
#include "shell/Single.h"
#include "ui/core/UIResolutionAtlas.h"
#include "ui/core/UISprite.h"

class Juggler;
class Viewport;

// The root of all views. It determines the size of a layout unit on this screen.
class UIWindow : public UISprite, public OnDemand<UIWindow> {
public:
    static constexpr std::string_view AUTO{},
        BIG20 = "B20", BIG15 = "B15", MIDDEL = "M", SMALL = "S", IPHONE6 = "IPHONE6", IPHONE6P = "IPHONE6P",
        IPHONE6P_BIG = "IPHONE6P_BIG", RETINA = "RETINA", IPADPRO = "IPADPRO", IPADPRO11 = "IPADPRO11",
        IPADPRO10 = "IPADPRO10", IPHONEX = "IPHONEX", IPHONEXR = "IPHONEXR", IPHONEXSMAX = "IPHONEXSMAX",
        P20 = "P20", S10 = "S10";
    static constexpr uint32_t SMALL_SCREEN = 0, MIDDLE_SCREEN = 1, BIG_SCREEN = 2;
    static inline uint32_t IPHONEX_SAFE_AREA = 50;  // layout units that a notch takes on the left

    UIWindow();
    ~UIWindow() override;
    void dispose() override;

    // Call once, at the start. `forced` replaces the screen's size in pixels. Without it, phones use their
    // real size, and on computers the window always shows 1024 x 640 layout units.
    void setResolution(Viewport& viewport, std::optional<glm::dvec2> forced = {});

    Juggler& juggler() { return *_juggler; }  // runs the animations of views
    std::optional<glm::dvec2> fixedZoomFactor() const { return _fixedZoomFactor; }  // pixels per layout unit
    glm::dvec2 windowSize() const { return _windowSize; }                           // in layout units
    // The screen's size in layout units, including the notch.
    glm::dvec2 screenResolution() const { return _screenResolution; }
    std::string_view size() const { return _size; }
    bool isWideScreen() const { return _isWideScreen; }
    bool isHighScreen() const { return _isHighScreen; }
    bool isIPADPRO() const { return _size == IPADPRO; }
    bool isIPHONEX() const { return _size == IPHONEX || _size == IPHONEXR || _size == IPHONEXSMAX; }
    bool isNotch() const { return _isNotch; }
    bool isWideScreenLayout() const { return _windowSize.x >= 1136; }
    uint32_t getScreenSize() const;
    glm::dvec2 getFixedZoomFactor(std::string_view size) const;

    std::string_view resourceSize() const { return MIDDEL; }     // the picture size to load
    std::string getResourcePath(const std::string& path) const;  // "bar@.png" gives "bar@M.png"
    Ref<AtlasTextureResource> getPublicAtlasTextureResource(const std::string& frame) const;
    void clearPublicAtlasTextureResource() { atlasTextureResourceVector.clear(); }

    // Call after dialogs have changed: updates which views receive touches.
    void updateState();
    void refreshSoon() { _refreshDue = true; }  // refreshes all views in the next frame
    void update(double dt) override;
    void screenAdapt(double zoomX, double zoomY) override;
    void resized(double width, double height) override;
    void appendRect(const Box&) override {}  // does nothing: the window never grows to include its children
    bool isEffectiveLayer() const override { return true; }

protected:
    void placeGroups() override;

private:
    bool setupResolution(glm::dvec2 screen);
    void fitUIResolutionAtlas(const UIResolutionAtlas& atlas, glm::dvec2 screen);
    void resizedHandler(Viewport& viewport, int width, int height);

    std::unique_ptr<Juggler> _juggler;
    std::optional<glm::dvec2> _fixedZoomFactor;
    std::string_view _size = MIDDEL;
    glm::dvec2 _windowSize{0}, _screenResolution{0};
    bool _isWideScreen = false, _isHighScreen = false, _isNotch = false;
    bool _refreshDue = false;
    double _sinceRefresh = 0;  // seconds
};

inline UIWindow& uiWindow() { return *UIWindow::instance(); }
