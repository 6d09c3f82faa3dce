#pragma once
#include <any>
#include <functional>

#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "shell/Single.h"

// The lobby knows a screen by its key alone: a name, and the types of its constructor's arguments.
template <class... Args>
struct Key {
    std::string_view name;
};

// The pages. Each is a view that is a `Page`, too.
constexpr Key<> MainPage{ExhibitionUI::MAIN_UI_STR};
constexpr Key<> BottomPage{ExhibitionUI::BOTTOM_UI_STR};
constexpr Key<uint32_t> OptionPage{ExhibitionUI::OPTION_UI_STR};
constexpr Key<> GaragePage{ExhibitionUI::GARAGE_UI_STR};
constexpr Key<> UpgradePage{ExhibitionUI::UPGRADE_UI_STR};
constexpr Key<uint32_t> TankExteriorPage{ExhibitionUI::TANK_EXTERIRO_UI_STR};
constexpr Key<> TechnologyPage{ExhibitionUI::TECHNOLOGY_UI_STR};
constexpr Key<> BattlePage{ExhibitionUI::BATTLE_UI_STR};
constexpr Key<> GameResultPage{ExhibitionUI::GAMERESULTFRAME_UI_STR};
constexpr Key<uint32_t> MyShowRoomPage{ExhibitionUI::MYSHOWROOM_UI_STR};
constexpr Key<> MailPage{ExhibitionUI::MAIL_UI_STR};
constexpr Key<uint32_t, std::optional<PrevTankSeasonLBStatus>> TankSeasonLBPage{ExhibitionUI::TC_LB_UI_STR};
constexpr Key<std::optional<PrevLeaderBoardStatus>> LeaderBoardPage{ExhibitionUI::LeaderBoard_UI_STR};
constexpr Key<uint32_t> LandWarPage{ExhibitionUI::LEGION_COMMAND_STR};
constexpr Key<> LandWarInfoPage{ExhibitionUI::LAND_INFO_STR};
constexpr Key<uint32_t, std::optional<uint32_t>> StorePage{ExhibitionUI::STORE_MAIN_UI_STR};
constexpr Key<uint32_t> UserStatisticsPage{ExhibitionUI::USER_STATISTICS_UI_STR};
constexpr Key<std::optional<PrevLegionStatus>> MyLegionPage{ExhibitionUI::MY_LEGION_STR};
constexpr Key<Ref<XMO_GameResult_200>> GameResultTabPage{ExhibitionUI::GAME_RESULT_TAB_STR};

// What stands in, beside or over a page.
constexpr Key<> TopBarPanel{"TopUIBase"};  // a `TopBar`
constexpr Key<> InformationPanel{ExhibitionUI::INFORMATION_UI_STR};
constexpr Key<> PatternTab{ExhibitionUI::PATTERN_UI_STR};  // the four tabs are `Page`s
constexpr Key<> DecalTab{ExhibitionUI::DECAL_UI_STR};
constexpr Key<> ComposedPatternTab{ExhibitionUI::COMPOSE_PATTERN_UI_STR};
constexpr Key<> TankSkinTab{ExhibitionUI::TANK_SKIN_UI_STR};
constexpr Key<uint32_t, uint32_t> LandWarRankPanel{"LandWarRankUI"};  // filed with `addOpener`
constexpr Key<uint32_t, std::optional<uint32_t>> ExclamationPanel{"ExclamationUI"};

// The dialogs, by the names of their classes.
constexpr Key<uint32_t> LandWarLogDialog{"LandWarLogUI"};
constexpr Key<> LegionAuctionDialog{"LegionAuctionUI"};
constexpr Key<uint32_t> LegionVictoryAndTerritoryDialog{"LegionVictoryAndTerritory"};
constexpr Key<uint32_t, uint32_t, std::string, uint32_t> FightReadyMainDialog{"FightReadyMainUI"};
constexpr Key<uint32_t> SpeedUpDialog{"SpeedUpView"};
constexpr Key<uint32_t, uint32_t> SpeedUpUseDialog{"SpeedUpUseUI"};
constexpr Key<Ref<RankLevelUpInfo>> LevelUpDialog{"LevelUpUI"};
constexpr Key<uint32_t> VipLevelUpDialog{"VipLevelUpUI"};
constexpr Key<> TextureDownloadingDialog{"TextureDownloadingUI"};
constexpr Key<uint32_t> PatternDecalCountdownDialog{"PatternDecalCountdownUI"};
constexpr Key<Ref<AchievementInfo>> AchievementDialog{"AchievementDialogUI"};
constexpr Key<Ref<XMO_Daily_Quest_Active>> ActiveDialog{"ActiveDialogUI"};
constexpr Key<Ref<XMO_Challenge_Quest_Box>> ActiveChallengeDialog{"ActiveChallengeDialogUI"};
constexpr Key<> PersonalIntroduceDialog{"PersonalIntroduceUI"};
constexpr Key<> LegionVsLegionIntroduceDialog{"LegionVsLegionIntroduceUI"};
constexpr Key<uint32_t, std::optional<uint32_t>, std::optional<uint32_t>, std::optional<uint32_t>> SaleDialog{
    "SaleUI"};
constexpr Key<std::optional<uint32_t>> PackageSaleDialog{"PackageSaleUI"};
constexpr Key<uint32_t> VipInfoDialog{"VipInfoUI"};
constexpr Key<uint32_t> RankIntroduceDialog{"RankIntroduceUI"};
constexpr Key<Ref<UIView>> ChatInfoDialog{"ChatInfoUI"};
constexpr Key<Ref<UIView>> ChatReportDialog{"ChatReportUI"};
constexpr Key<> ChatWarningDialog{"ChatWarningUI"};
constexpr Key<> LoginBounsDialog{"LoginBounsUI"};
constexpr Key<Ref<MailInfo>> MailShowDialog{"MailShowUI"};
constexpr Key<uint32_t, std::vector<Ref<XMO_Land_War_Toplist_Season_Reward>>,
              std::vector<Ref<XMO_Land_War_Person_Reward>>>
    LandWarRankDetailPersonDialog{"LandWarRankDetailPersonUI"};
constexpr Key<uint32_t> LandWarBattleFightingDialog{"LandWarBattleFightingUI"};
constexpr Key<uint32_t, std::vector<Ref<XMO_Land_War_Toplist_Legion_Reward>>,
              std::vector<Ref<XMO_Land_War_Legion_Toplist_Total_Reward>>>
    LandWarRankDetailLegionDialog{"LandWarRankDetailLegionUI"};
constexpr Key<uint32_t, uint32_t> MarketLibraryDialog{"MarketLibraryUI"};
constexpr Key<uint32_t> MarketBoxDetailDialog{"MarketBoxDetailUI"};
constexpr Key<> MarketBuyVoucherDialog{"MarketBuyVoucherUI"};
constexpr Key<> MarketUnLockDialog{"MarketUnLockUI"};
constexpr Key<> MarketSuperBoxDialog{"MarketSuperBoxUI"};
constexpr Key<uint32_t> MarketSaleTankPieceDialog{"MarketSaleTankPieceUI"};
constexpr Key<uint32_t> MarketSaleSkinPieceDialog{"MarketSaleSkinPieceUI"};
constexpr Key<Ref<XMO_Market_Box_Static_Info>> MarketBoxConvertDialog{"MarketBoxConvertUI"};
constexpr Key<std::vector<Ref<XMO_Resources_Change>>> MarketMoreRewardDialog{"MarketMoreRewardUI"};
constexpr Key<Ref<LandWarLandInfo>, uint32_t> WorldMapLandSaleDialog{"WorldMapLandSaleUI"};
constexpr Key<Ref<LandWarLandInfo>, uint32_t> WorldMapLandConverDialog{"WorldMapLandConverUI"};
constexpr Key<uint32_t> LandWarMedalLockTabDialog{"LandWarMedalLockTabUI"};
constexpr Key<uint32_t, uint32_t, uint32_t> LandWarSeletTankPopDialog{"LandWarSeletTankPopUI"};
constexpr Key<const std::vector<LandWarBattleDetailInfo>&, const LandWarBattleInfo&> LandWarMatchMemberDialog{
    "LandWarMatchMemberUI"};
constexpr Key<uint32_t> FifthAnniversaryTabDialog{"FifthAnniversaryTabUI"};
constexpr Key<> FifthTaskHelpDialog{"FifthTaskHelpUI"};
constexpr Key<std::string> TipDialog{"DialogTipUI"};
constexpr Key<uint32_t, Ref<ExchangeMechandiseInfo>> ExchangeBuyDialog{"ExchangeBuyUI"};
constexpr Key<> ExchangeRuleDialog{"ExchangeRuleUI"};
constexpr Key<> PersonalInfoDialog{"PersonalInfoUI"};
constexpr Key<uint32_t> LegionInfoDialog{"LegionInfoUI"};
constexpr Key<uint32_t, uint32_t> LandWarRankArmyInfoPopDialog{"LandWarRankArmyInfoPopUI"};
constexpr Key<uint32_t> CardGameActivityDialog{"CardGameActivityUI"};
constexpr Key<uint32_t> QuestDialog{"QuestUI"};
constexpr Key<std::optional<uint32_t>, std::optional<uint32_t>> SignDialog{"SignUI"};

// Who stands behind each key. A room files its screens in its own function, which app/Lists.cpp calls:
//
//     pages.add<StoreUI>(StorePage);
//
// A key without an entry says `unbuilt` when it is entered, and nothing changes.
class Pages : public OnDemand<Pages> {
public:
    template <class... Args>
    using Maker = std::function<Ref<UIView>(Args...)>;

    template <class View, class... Args>
    void add(Key<Args...> key) {
        _makers[key.name] = Maker<Args...>([](Args... args) { return ::make<View>(std::move(args)...); });
    }
    // For what places itself: the function does all of the opening.
    template <class... Args>
    void addOpener(Key<Args...> key, void (*open)(Args...)) {
        _makers[key.name] =
            Maker<Args...>([open](Args... args) { return open(std::move(args)...), nullptr; });
    }

    bool knows(std::string_view name) const { return _makers.contains(name); }
    template <class... Args>
    Ref<UIView> make(Key<Args...> key, std::type_identity_t<Args>... args) const {
        return std::any_cast<const Maker<Args...>&>(_makers.at(key.name))(std::move(args)...);
    }

private:
    std::map<std::string_view, std::any> _makers;
};
