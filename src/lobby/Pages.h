#pragma once
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "shell/Single.h"

// The lobby's interface to the overlay with the chat and the friends.
struct ExclamationOverlay {
    static constexpr uint32_t CHAT_MODE = 1, FRIEND_MODE = 3;
    virtual ~ExclamationOverlay() = default;
    virtual void replaceMode(uint32_t mode, std::optional<uint32_t> sub_mode) = 0;
};

// Identifies a screen by its name and its constructor's parameter types, so that the lobby needn't include
// it.
template <class... Args>
struct ScreenKey {
    std::string_view name;
};

// Pages. Each is a view that also derives from `Page`.
constexpr ScreenKey<> MainPage{ExhibitionUI::MAIN_UI_STR};
constexpr ScreenKey<> BottomPage{ExhibitionUI::BOTTOM_UI_STR};
constexpr ScreenKey<uint32_t> OptionPage{ExhibitionUI::OPTION_UI_STR};
constexpr ScreenKey<> GaragePage{ExhibitionUI::GARAGE_UI_STR};
constexpr ScreenKey<> UpgradePage{ExhibitionUI::UPGRADE_UI_STR};
constexpr ScreenKey<TANK_EXTERIOR_TYPE, std::optional<uint32_t>, std::optional<uint32_t>> TankExteriorPage{
    ExhibitionUI::TANK_EXTERIRO_UI_STR};
constexpr ScreenKey<> TechnologyPage{ExhibitionUI::TECHNOLOGY_UI_STR};
constexpr ScreenKey<std::optional<BATTLE_PLAY_MODE>, std::optional<uint32_t>> BattlePage{
    ExhibitionUI::BATTLE_UI_STR};
constexpr ScreenKey<> GameResultPage{ExhibitionUI::GAMERESULTFRAME_UI_STR};
constexpr ScreenKey<uint32_t> MyShowRoomPage{ExhibitionUI::MYSHOWROOM_UI_STR};
constexpr ScreenKey<> MailPage{ExhibitionUI::MAIL_UI_STR};
constexpr ScreenKey<PrevTankSeasonLBStatus::Mode, std::optional<PrevTankSeasonLBStatus>> TankSeasonLBPage{
    ExhibitionUI::TC_LB_UI_STR};
constexpr ScreenKey<std::optional<PrevLeaderBoardStatus>> LeaderBoardPage{ExhibitionUI::LeaderBoard_UI_STR};
constexpr ScreenKey<uint32_t> LandWarPage{ExhibitionUI::LEGION_COMMAND_STR};
constexpr ScreenKey<> LandWarInfoPage{ExhibitionUI::LAND_INFO_STR};
constexpr ScreenKey<STORE_UI_TYPE, std::optional<uint32_t>> StorePage{ExhibitionUI::STORE_MAIN_UI_STR};
// Opens `StorePage`, but its special tab only after that tab's offer has arrived.
constexpr DialogOpener<STORE_UI_TYPE, std::optional<uint32_t>> StoreEntrance{"enterStoreUI"};
constexpr ScreenKey<USERSTATISTICS_UI_TYPE> UserStatisticsPage{ExhibitionUI::USER_STATISTICS_UI_STR};
constexpr ScreenKey<std::optional<PrevLegionStatus>> MyLegionPage{ExhibitionUI::MY_LEGION_STR};
constexpr ScreenKey<Ref<XMO_GameResult_200>> GameResultTabPage{ExhibitionUI::GAME_RESULT_TAB_STR};

// Panels in, beside or over a page.
constexpr ScreenKey<> TopBarPanel{"TopUIBase"};  // a `TopBar`
constexpr ScreenKey<> InformationPanel{ExhibitionUI::INFORMATION_UI_STR};
constexpr ScreenKey<> PatternTab{ExhibitionUI::PATTERN_UI_STR};  // the four tabs derive from `Page`
constexpr ScreenKey<> DecalTab{ExhibitionUI::DECAL_UI_STR};
constexpr ScreenKey<> ComposedPatternTab{ExhibitionUI::COMPOSE_PATTERN_UI_STR};
constexpr ScreenKey<> TankSkinTab{ExhibitionUI::TANK_SKIN_UI_STR};
constexpr ScreenKey<uint32_t, uint32_t> LandWarRankPanel{"LandWarRankUI"};  // registered with `addOpener`
constexpr ScreenKey<uint32_t, std::optional<uint32_t>> ExclamationPanel{"ExclamationUI"};
// These two panels are inside the exclamation overlay, which adds them itself. They derive from `Page`. The
// argument of the chat is its channel.
constexpr ScreenKey<uint32_t> ChatPanel{"ChatUI"};
constexpr ScreenKey<> FriendPanel{"FriendUI"};
// These two panels are at the sides of the garage hub. They derive from MainSpecialUI, and their argument is
// the hub's page.
constexpr ScreenKey<UIView*> BottomEntrancePanel{"BottomEntranceUI"};
constexpr ScreenKey<UIView*> BottomExteriorPanel{"BottomExteriorButtonUI"};

// The registry of screens and dialogs by key. Each folder of src/screens registers its own in a function
// called by app/Lists.cpp:
//
//     pages.add<StoreUI>(StorePage);
class Pages : public OnDemand<Pages> {
public:
    template <class... Args>
    using Maker = std::function<Ref<UIView>(Args...)>;

    template <class View, class... Args>
    void add(ScreenKey<Args...> key) {
        _makers[key.name] = Maker<Args...>([](Args... args) { return ::make<View>(std::move(args)...); });
    }
    template <class View, class... Args>
    void add(DialogOpener<Args...> opener) {
        addOpener(opener, [name = opener.name](Args... args) {
            openDialog(name, [&] { return ::make<View>(std::move(args)...); });
        });
    }
    // For dialogs whose data must be fetched first.
    template <class... Args>
    void addOpener(DialogOpener<Args...> opener, std::type_identity_t<std::function<void(Args...)>> open) {
        _makers[opener.name] = std::move(open);
    }
    // For panels that add themselves to a page: `open` does everything.
    template <class... Args>
    void addOpener(ScreenKey<Args...> key, void (*open)(Args...)) {
        _makers[key.name] =
            Maker<Args...>([open](Args... args) { return open(std::move(args)...), nullptr; });
    }

    template <class... Args>
    Ref<UIView> make(ScreenKey<Args...> key, std::type_identity_t<Args>... args) const {
        return std::any_cast<const Maker<Args...>&>(registered(key.name))(std::move(args)...);
    }
    const std::any& registered(std::string_view name) const {
        const auto found = _makers.find(name);
        if (found == _makers.end())
            throw Error("[Pages] no screen or dialog is registered as " + std::string(name));
        return found->second;
    }

private:
    std::map<std::string_view, std::any> _makers;
};
