#pragma once
#include <any>
#include <functional>

#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "runtime/base/Error.h"
#include "shell/Single.h"

struct XMO_Card_Game_Get_Activity_Succeed;

// What the lobby asks of the overlay with the chat and the friends.
struct ExclamationOverlay {
    static constexpr uint32_t CHAT_MODE = 1, FRIEND_MODE = 3;
    virtual ~ExclamationOverlay() = default;
    virtual void replaceMode(uint32_t mode, std::optional<uint32_t> sub_mode) = 0;
};

// The lobby knows a screen by its key alone: a name, and the types of its constructor's arguments.
template <class... Args>
struct ScreenKey {
    std::string_view name;
};

// The pages. Each is a view that is a `Page`, too.
constexpr ScreenKey<> MainPage{ExhibitionUI::MAIN_UI_STR};
constexpr ScreenKey<> BottomPage{ExhibitionUI::BOTTOM_UI_STR};
constexpr ScreenKey<uint32_t> OptionPage{ExhibitionUI::OPTION_UI_STR};
constexpr ScreenKey<> GaragePage{ExhibitionUI::GARAGE_UI_STR};
constexpr ScreenKey<> UpgradePage{ExhibitionUI::UPGRADE_UI_STR};
constexpr ScreenKey<uint32_t> TankExteriorPage{ExhibitionUI::TANK_EXTERIRO_UI_STR};
constexpr ScreenKey<> TechnologyPage{ExhibitionUI::TECHNOLOGY_UI_STR};
constexpr ScreenKey<> BattlePage{ExhibitionUI::BATTLE_UI_STR};
constexpr ScreenKey<> GameResultPage{ExhibitionUI::GAMERESULTFRAME_UI_STR};
constexpr ScreenKey<uint32_t> MyShowRoomPage{ExhibitionUI::MYSHOWROOM_UI_STR};
constexpr ScreenKey<> MailPage{ExhibitionUI::MAIL_UI_STR};
constexpr ScreenKey<uint32_t, std::optional<PrevTankSeasonLBStatus>> TankSeasonLBPage{
    ExhibitionUI::TC_LB_UI_STR};
constexpr ScreenKey<std::optional<PrevLeaderBoardStatus>> LeaderBoardPage{ExhibitionUI::LeaderBoard_UI_STR};
constexpr ScreenKey<uint32_t> LandWarPage{ExhibitionUI::LEGION_COMMAND_STR};
constexpr ScreenKey<> LandWarInfoPage{ExhibitionUI::LAND_INFO_STR};
constexpr ScreenKey<uint32_t, std::optional<uint32_t>> StorePage{ExhibitionUI::STORE_MAIN_UI_STR};
constexpr ScreenKey<uint32_t> UserStatisticsPage{ExhibitionUI::USER_STATISTICS_UI_STR};
constexpr ScreenKey<std::optional<PrevLegionStatus>> MyLegionPage{ExhibitionUI::MY_LEGION_STR};
constexpr ScreenKey<Ref<XMO_GameResult_200>> GameResultTabPage{ExhibitionUI::GAME_RESULT_TAB_STR};

// What stands in, beside or over a page.
constexpr ScreenKey<> TopBarPanel{"TopUIBase"};  // a `TopBar`
constexpr ScreenKey<> InformationPanel{ExhibitionUI::INFORMATION_UI_STR};
constexpr ScreenKey<> PatternTab{ExhibitionUI::PATTERN_UI_STR};  // the four tabs are `Page`s
constexpr ScreenKey<> DecalTab{ExhibitionUI::DECAL_UI_STR};
constexpr ScreenKey<> ComposedPatternTab{ExhibitionUI::COMPOSE_PATTERN_UI_STR};
constexpr ScreenKey<> TankSkinTab{ExhibitionUI::TANK_SKIN_UI_STR};
constexpr ScreenKey<uint32_t, uint32_t> LandWarRankPanel{"LandWarRankUI"};  // filed with `addOpener`
constexpr ScreenKey<uint32_t, std::optional<uint32_t>> ExclamationPanel{"ExclamationUI"};
// In the exclamation overlay, which adds them to itself. Both are `Page`s; the chat gets its channel.
constexpr ScreenKey<uint32_t> ChatPanel{"ChatUI"};
constexpr ScreenKey<> FriendPanel{"FriendUI"};
// At the sides of the garage hub. Both derive from MainSpecialUI, and get that page.
constexpr ScreenKey<UIView*> BottomEntrancePanel{"BottomEntranceUI"};
constexpr ScreenKey<UIView*> BottomExteriorPanel{"BottomExteriorButtonUI"};

// The dialogs, by the names of their classes.
constexpr ScreenKey<uint32_t> LandWarLogDialog{"LandWarLogUI"};
constexpr ScreenKey<> LegionAuctionDialog{"LegionAuctionUI"};
constexpr ScreenKey<uint32_t> LegionVictoryAndTerritoryDialog{"LegionVictoryAndTerritory"};
constexpr ScreenKey<uint32_t, uint32_t, std::string, uint32_t> FightReadyMainDialog{"FightReadyMainUI"};
constexpr ScreenKey<uint32_t> SpeedUpDialog{"SpeedUpView"};
constexpr ScreenKey<uint32_t, uint32_t> SpeedUpUseDialog{"SpeedUpUseUI"};
constexpr ScreenKey<Ref<RankLevelUpInfo>> LevelUpDialog{"LevelUpUI"};
constexpr ScreenKey<uint32_t> VipLevelUpDialog{"VipLevelUpUI"};
constexpr ScreenKey<> TextureDownloadingDialog{"TextureDownloadingUI"};
constexpr ScreenKey<uint32_t> PatternDecalCountdownDialog{"PatternDecalCountdownUI"};
constexpr ScreenKey<Ref<AchievementInfo>> AchievementDialog{"AchievementDialogUI"};
constexpr ScreenKey<Ref<XMO_Daily_Quest_Active>> ActiveDialog{"ActiveDialogUI"};
constexpr ScreenKey<Ref<XMO_Challenge_Quest_Box>> ActiveChallengeDialog{"ActiveChallengeDialogUI"};
constexpr ScreenKey<> PersonalIntroduceDialog{"PersonalIntroduceUI"};
constexpr ScreenKey<> LegionVsLegionIntroduceDialog{"LegionVsLegionIntroduceUI"};
constexpr ScreenKey<uint32_t, std::optional<uint32_t>, std::optional<uint32_t>, std::optional<uint32_t>>
    SaleDialog{"SaleUI"};
constexpr ScreenKey<std::optional<uint32_t>> PackageSaleDialog{"PackageSaleUI"};
constexpr ScreenKey<uint32_t> VipInfoDialog{"VipInfoUI"};
constexpr ScreenKey<uint32_t> RankIntroduceDialog{"RankIntroduceUI"};
constexpr ScreenKey<Ref<UIView>> ChatInfoDialog{"ChatInfoUI"};
constexpr ScreenKey<Ref<UIView>> ChatReportDialog{"ChatReportUI"};
constexpr ScreenKey<> ChatWarningDialog{"ChatWarningUI"};
constexpr ScreenKey<> LoginBounsDialog{"LoginBounsUI"};
constexpr ScreenKey<Ref<MailInfo>> MailShowDialog{"MailShowUI"};
constexpr ScreenKey<uint32_t, std::vector<Ref<XMO_Land_War_Toplist_Season_Reward>>,
                    std::vector<Ref<XMO_Land_War_Person_Reward>>>
    LandWarRankDetailPersonDialog{"LandWarRankDetailPersonUI"};
constexpr ScreenKey<uint32_t> LandWarBattleFightingDialog{"LandWarBattleFightingUI"};
constexpr ScreenKey<uint32_t, std::vector<Ref<XMO_Land_War_Toplist_Legion_Reward>>,
                    std::vector<Ref<XMO_Land_War_Legion_Toplist_Total_Reward>>>
    LandWarRankDetailLegionDialog{"LandWarRankDetailLegionUI"};
constexpr ScreenKey<uint32_t, uint32_t> MarketLibraryDialog{"MarketLibraryUI"};
constexpr ScreenKey<uint32_t> MarketBoxDetailDialog{"MarketBoxDetailUI"};
constexpr ScreenKey<> MarketBuyVoucherDialog{"MarketBuyVoucherUI"};
constexpr ScreenKey<> MarketUnLockDialog{"MarketUnLockUI"};
constexpr ScreenKey<> MarketSuperBoxDialog{"MarketSuperBoxUI"};
constexpr ScreenKey<uint32_t> MarketSaleTankPieceDialog{"MarketSaleTankPieceUI"};
constexpr ScreenKey<uint32_t> MarketSaleSkinPieceDialog{"MarketSaleSkinPieceUI"};
constexpr ScreenKey<Ref<XMO_Market_Box_Static_Info>> MarketBoxConvertDialog{"MarketBoxConvertUI"};
constexpr ScreenKey<std::vector<Ref<XMO_Resources_Change>>> MarketMoreRewardDialog{"MarketMoreRewardUI"};
constexpr ScreenKey<Ref<LandWarLandInfo>, uint32_t> WorldMapLandSaleDialog{"WorldMapLandSaleUI"};
constexpr ScreenKey<Ref<LandWarLandInfo>, uint32_t> WorldMapLandConverDialog{"WorldMapLandConverUI"};
constexpr ScreenKey<uint32_t> LandWarMedalLockTabDialog{"LandWarMedalLockTabUI"};
constexpr ScreenKey<uint32_t, uint32_t, uint32_t> LandWarSeletTankPopDialog{"LandWarSeletTankPopUI"};
constexpr ScreenKey<const std::vector<LandWarBattleDetailInfo>&, const LandWarBattleInfo&>
    LandWarMatchMemberDialog{"LandWarMatchMemberUI"};
constexpr ScreenKey<uint32_t> FifthAnniversaryTabDialog{"FifthAnniversaryTabUI"};
constexpr ScreenKey<> FifthTaskHelpDialog{"FifthTaskHelpUI"};
constexpr ScreenKey<std::string> TipDialog{"DialogTipUI"};
constexpr ScreenKey<uint32_t, Ref<ExchangeMechandiseInfo>> ExchangeBuyDialog{"ExchangeBuyUI"};
constexpr ScreenKey<> ExchangeRuleDialog{"ExchangeRuleUI"};
constexpr ScreenKey<> PersonalInfoDialog{"PersonalInfoUI"};
constexpr ScreenKey<uint32_t> LegionInfoDialog{"LegionInfoUI"};
constexpr ScreenKey<uint32_t, uint32_t> LandWarRankArmyInfoPopDialog{"LandWarRankArmyInfoPopUI"};
constexpr ScreenKey<Ref<XMO_Card_Game_Get_Activity_Succeed>> CardGameActivityDialog{"CardGameActivityUI"};
constexpr ScreenKey<uint32_t> QuestDialog{"QuestUI"};
constexpr ScreenKey<std::optional<uint32_t>, std::optional<uint32_t>> SignDialog{"SignUI"};

// Who stands behind each key. A room files its screens in its own function, which app/Lists.cpp calls:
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
    // For what places itself: the function does all of the opening.
    template <class... Args>
    void addOpener(ScreenKey<Args...> key, void (*open)(Args...)) {
        _makers[key.name] =
            Maker<Args...>([open](Args... args) { return open(std::move(args)...), nullptr; });
    }

    template <class... Args>
    Ref<UIView> make(ScreenKey<Args...> key, std::type_identity_t<Args>... args) const {
        const auto found = _makers.find(key.name);
        if (found == _makers.end()) throw Error("[Pages] no room has filed " + std::string(key.name));
        return std::any_cast<const Maker<Args...>&>(found->second)(std::move(args)...);
    }

private:
    std::map<std::string_view, std::any> _makers;
};
