#pragma once
#include "lobby/Page.h"
#include "lobby/Pages.h"

// How a page is entered and left.
struct PageKind {
    enum IfCurrent { Ignore, Rebuild };  // what to do if the page is already current
    // What happens to the 3D world. Keep also leaves the tank unchanged. With Dress, the page's tabs show the
    // world, and the tank also wears looks that the player has hidden.
    enum World { Keep, Remove, Show, Dress, Photo };

    std::string_view name;
    IfCurrent ifCurrent;
    World world;
    // Enters the page again; `saved` is the result of its saveState().
    void (*back)(ExhibitionUI&, const std::any& saved);
    // The window's edges covered by panels, in units. The camera keeps the tank in the rest.
    struct Panels {
        double left = 0, top = 0, right = 0, bottom = 0;
    } panels{};
    bool worldFirst = false;  // show the world before the page, which moves the camera or shows the photo
    // If this page is the previous one in the history when it is requested, and this function finds that its
    // state `saved` shows what is `asked`, the lobby steps back instead of entering it again.
    bool (*canStepBack)(const std::any& saved, const std::any& asked) = nullptr;
    bool hasSteps = false;  // entering it over itself adds a step to the history
    bool withInformation = false;
    bool keepsExclamation = false;
};

// Implements entering pages and dialogs. Separate from ExhibitionUI.h, which every room includes, so that
// changes here don't affect them.
class LobbyNavigator {
public:
    explicit LobbyNavigator(ExhibitionUI& ui) : _ui(ui) {}
    static const PageKind& kind(std::string_view name);

    template <class... Args>
    Ref<UIView> make(ScreenKey<Args...> key, std::type_identity_t<Args>... args) {
        return keep(key.name, Pages::instance()->make(key, std::move(args)...));
    }
    template <class... Args>
    Ref<UIView> makeIfAbsent(ScreenKey<Args...> key, std::type_identity_t<Args>... args) {
        if (UIView* made = _ui.view(key.name)) return made->shared_from_this();
        return make(key, std::move(args)...);
    }

    template <class... Args>
    void load(ScreenKey<Args...> key, std::type_identity_t<Args>... args) {
        makeIfAbsent(TopBarPanel);
        makeIfAbsent(key, std::move(args)...);
    }
    template <class... Args>
    void enterPage(ScreenKey<Args...> key, std::type_identity_t<Args>... args) {
        const PageKind& page = kind(key.name);
        std::any asked;
        if constexpr (sizeof...(Args) == 1) asked.emplace<Args...>(args...);
        if (!mustEnter(page, asked)) return;
        makeIfAbsent(TopBarPanel);
        placeWhenLoaded(page, page.ifCurrent == PageKind::Rebuild ? make(key, std::move(args)...)
                                                                  : makeIfAbsent(key, std::move(args)...));
    }
    void enterTab(ScreenKey<> key);

    void openDialog(std::string_view name, const std::function<Ref<UIView>()>& make);
    void close(std::string_view name);

private:
    Ref<UIView> keep(std::string_view name, Ref<UIView> view);
    void forgetDisposed();
    bool mustEnter(const PageKind& kind, const std::any& asked);
    void placeWhenLoaded(const PageKind& kind, const Ref<UIView>& view);
    void place(const PageKind& kind, UIView& view);
    void placeTab(UIView& tab);
    void placeInformation();
    void raiseBar();
    void switchWorld(PageKind::World world);

    ExhibitionUI& _ui;
};
