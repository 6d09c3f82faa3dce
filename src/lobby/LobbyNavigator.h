#pragma once
#include "lobby/Page.h"
#include "lobby/Pages.h"

// How a page is entered and left.
struct PageKind {
    enum IfCurrent { Ignore, Rebuild };  // what to do if the page is already current
    // What happens to the 3D world when the page opens: nothing (Keep), or it is hidden (Remove), or shown as
    // the hangar (Show) or in photo mode (Photo). Dress is for the exterior page. Its tabs show the hangar
    // themselves, and the tank wears all its patterns, decals and skins, even if the player has hidden them.
    enum World { Keep, Remove, Show, Dress, Photo };

    std::string_view name;
    IfCurrent ifCurrent;
    World world;
    // Enters the page again; `saved` is the result of its saveState().
    void (*back)(ExhibitionUI&, const std::any& saved);
    // How much panels cover at each edge of the window, in layout units. The camera shows the tank in the
    // area that remains.
    struct Panels {
        double left = 0, top = 0, right = 0, bottom = 0;
    } panels{};
    bool worldFirst = false;  // show the 3D world before calling the page's functions, which use it
    // Called if the requested page is the previous one in the history. Returns true if its state `saved`
    // shows what is `asked`. Then the lobby steps back instead of entering the page again.
    bool (*canStepBack)(const std::any& saved, const std::any& asked) = nullptr;
    bool hasSteps = false;  // entering the page while it is current adds a step to the history
    bool withInformation = false;
    bool keepsExclamation = false;
};

// Implements entering pages and dialogs. Separate from ExhibitionUI.h, which many screens include, so that
// changes here don't recompile them.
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
