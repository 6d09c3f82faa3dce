#pragma once
#include "lobby/Page.h"
#include "lobby/Pages.h"

// How each page is entered and left.
struct PageKind {
    enum Again { Ignore, Rebuild };  // when it is asked for while it is current
    // Keep leaves the tank as it stands, too. With Dress the page's tabs bring the world, and the tank wears
    // also what the player has hidden.
    enum World { Keep, Remove, Show, Dress, Photo };

    std::string_view name;
    Again again;
    World world;
    void (*back)(ExhibitionUI&,
                 const std::any& left);  // enters it again, `left` being what its asLeft() has said
    struct Panels {
        double left = 0, top = 0, right = 0, bottom = 0;
    } panels{};               // which leave the tank the rest of the window, in units
    bool worldFirst = false;  // the page moves the camera, or shows the photo, as it is placed
    // Asked for from the page after it, the lobby steps back, if this finds that `left` shows what is
    // `asked`.
    bool (*backIfBehind)(const std::any& left, const std::any& asked) = nullptr;
    bool hasSteps = false;  // entered over itself, it is a step that Back undoes
    bool withInformation = false;
    bool keepsExclamation = false;
};

// The steps of entering a page or a dialog. It stands apart, so that ExhibitionUI.h,
// which every room includes, stays as it is.
class Lobby {
public:
    explicit Lobby(ExhibitionUI& ui) : _ui(ui) {}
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
        placeWhenLoaded(page, page.again == PageKind::Rebuild ? make(key, std::move(args)...)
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
