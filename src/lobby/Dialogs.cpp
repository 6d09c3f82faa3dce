// The lobby's dialogs that open at once.
#include "lobby/Lobby.h"

// Like the other functions here, wraps this object in a temporary Lobby for a single call. The
// dialog's constant selects what opens, and the arguments follow in the order the dialog expects.
void ExhibitionUI::enterLandWarLogUI(uint32_t log_type) {
    Lobby(*this).enterDialogUI(LandWarLogDialog, log_type);
}
void ExhibitionUI::enterLegionAuctionUI() { Lobby(*this).enterDialogUI(LegionAuctionDialog); }
void ExhibitionUI::enterLegionVictoryAndTerritoryUI(uint32_t type) {
    Lobby(*this).enterDialogUI(LegionVictoryAndTerritoryDialog, type);
}
// `mode` and `facade_mode` have the same type, so swapping them compiles. The name is taken by
// value and moved on, which saves a second copy.
void ExhibitionUI::enterFightReady(uint32_t mode, uint32_t facade_mode, std::string techName,
                                   uint32_t techIndex) {
    Lobby(*this).enterDialogUI(FightReadyMainDialog, mode, facade_mode, std::move(techName), techIndex);
}
void ExhibitionUI::enterSpeedUpUI(uint32_t type_id) { Lobby(*this).enterDialogUI(SpeedUpDialog, type_id); }
// The model comes before the type here, while enterSpeedUpUI() takes the type alone. Both are
// plain numbers, so check the order when changing a call from one to the other.
void ExhibitionUI::enterSpeedUpUseUI(uint32_t model_id, uint32_t type_id) {
    Lobby(*this).enterDialogUI(SpeedUpUseDialog, model_id, type_id);
}
// The reference is handed on without a null check, so a caller with no level-up info must not rely
// on this function to skip the dialog.
void ExhibitionUI::enterLevelUpUI(Ref<RankLevelUpInfo> levelUpInfo) {
    Lobby(*this).enterDialogUI(LevelUpDialog, std::move(levelUpInfo));
}
void ExhibitionUI::enterVipLevelUpUI(uint32_t level) { Lobby(*this).enterDialogUI(VipLevelUpDialog, level); }
void ExhibitionUI::enterTextureDownloadingUI() { Lobby(*this).enterDialogUI(TextureDownloadingDialog); }
void ExhibitionUI::enterPatternDecalCountdownUI(uint32_t mode) {
    Lobby(*this).enterDialogUI(PatternDecalCountdownDialog, mode);
}
// Daily quests and challenge quests have separate dialogs with different data types, so the caller
// picks the function; nothing is decided here.
void ExhibitionUI::enteActiveDialogUI(Ref<XMO_Daily_Quest_Active> active) {
    Lobby(*this).enterDialogUI(ActiveDialog, std::move(active));
}
void ExhibitionUI::enterActiveChallengeDialogUI(Ref<XMO_Challenge_Quest_Box> active) {
    Lobby(*this).enterDialogUI(ActiveChallengeDialog, std::move(active));
}
void ExhibitionUI::enterPersonalIntroduceUI() { Lobby(*this).enterDialogUI(PersonalIntroduceDialog); }
void ExhibitionUI::enterLegionVsLegionIntroduceUI() {
    Lobby(*this).enterDialogUI(LegionVsLegionIntroduceDialog);
}
// `mode` is a plain number here, but the DialogOpener of the same name takes a SaleMode. A scoped
// enum doesn't convert by itself, so a function that joins the two has to cast it.
void ExhibitionUI::enterSaleUI(uint32_t mode, Id selectType, Id selectSubType, Id selectModelId) {
    Lobby(*this).enterDialogUI(SaleDialog, mode, selectType, selectSubType, selectModelId);
}
void ExhibitionUI::enterVipInfoUI(uint32_t vip_level) {
    Lobby(*this).enterDialogUI(VipInfoDialog, vip_level);
}
void ExhibitionUI::enterRankIntroduceUI(uint32_t rank_level) {
    Lobby(*this).enterDialogUI(RankIntroduceDialog, rank_level);
}
// `message` is a view and not a text. The same holds for enterChatReportUI().
void ExhibitionUI::enterChatInfoUI(Ref<UIView> message) {
    Lobby(*this).enterDialogUI(ChatInfoDialog, std::move(message));
}
void ExhibitionUI::enterChatReportUI(Ref<UIView> message) {
    Lobby(*this).enterDialogUI(ChatReportDialog, std::move(message));
}
void ExhibitionUI::enterChatWarningUI() { Lobby(*this).enterDialogUI(ChatWarningDialog); }
void ExhibitionUI::enterLoginBounsUI() { Lobby(*this).enterDialogUI(LoginBounsDialog); }
void ExhibitionUI::enterMailShowUI(Ref<MailInfo> mail) {
    Lobby(*this).enterDialogUI(MailShowDialog, std::move(mail));
}
// Both lists are taken by value and moved on: a caller that passes temporaries or moves its lists
// pays for no copy of the elements, and one that passes its own variable keeps it unchanged.
void ExhibitionUI::enterLandWarRankDetailPersion(
    uint32_t land_type, std::vector<Ref<XMO_Land_War_Toplist_Season_Reward>> xmo,
    std::vector<Ref<XMO_Land_War_Person_Reward>> persion_rewards) {
    Lobby(*this).enterDialogUI(LandWarRankDetailPersonDialog, land_type, std::move(xmo),
                               std::move(persion_rewards));
}
void ExhibitionUI::enterLandWarFighting(uint32_t land_id) {
    Lobby(*this).enterDialogUI(LandWarBattleFightingDialog, land_id);
}
// The counterpart for legions, with its own reward types. Empty lists aren't filtered out here or
// in the function for persons; the dialog is requested all the same.
void ExhibitionUI::enterLandWarRankDetailLegion(
    uint32_t land_type, std::vector<Ref<XMO_Land_War_Toplist_Legion_Reward>> infos,
    std::vector<Ref<XMO_Land_War_Legion_Toplist_Total_Reward>> total_season_rewards) {
    Lobby(*this).enterDialogUI(LandWarRankDetailLegionDialog, land_type, std::move(infos),
                               std::move(total_season_rewards));
}
void ExhibitionUI::enterMarketLibraryUI(uint32_t show_mode, uint32_t model_id) {
    Lobby(*this).enterDialogUI(MarketLibraryDialog, show_mode, model_id);
}
void ExhibitionUI::enterMarketBoxDetailUI(uint32_t market_box_id) {
    Lobby(*this).enterDialogUI(MarketBoxDetailDialog, market_box_id);
}
// This dialog and the next two get no arguments, so they have to find the group or box they show
// by themselves.
void ExhibitionUI::enterMarketBuyVoucherUI() { Lobby(*this).enterDialogUI(MarketBuyVoucherDialog); }
void ExhibitionUI::enterMarketUnLockUI() { Lobby(*this).enterDialogUI(MarketUnLockDialog); }
void ExhibitionUI::enterMarketSuperBoxUI() { Lobby(*this).enterDialogUI(MarketSuperBoxDialog); }
// Tank pieces and skin pieces use different dialogs but the same kind of parameter. An id passed
// to the wrong one of the two functions still compiles.
void ExhibitionUI::enterMarketSalePieceUI(uint32_t model_id) {
    Lobby(*this).enterDialogUI(MarketSaleTankPieceDialog, model_id);
}
void ExhibitionUI::enterMarketSaleSkinPieceUI(uint32_t model_id) {
    Lobby(*this).enterDialogUI(MarketSaleSkinPieceDialog, model_id);
}
void ExhibitionUI::enterMarketBoxConvertUI(Ref<XMO_Market_Box_Static_Info> box_db) {
    Lobby(*this).enterDialogUI(MarketBoxConvertDialog, std::move(box_db));
}
// An empty list still requests the dialog; callers with no rewards to show have to check first.
void ExhibitionUI::enterMarketMoreRewardUI(std::vector<Ref<XMO_Resources_Change>> list) {
    Lobby(*this).enterDialogUI(MarketMoreRewardDialog, std::move(list));
}
// The one dialog here that is requested through enterDialogUIWhenLoaded(), although
// enterWorldMapConverUI() takes the same arguments. Don't expect it to be open when this function
// returns.
void ExhibitionUI::enterWorldMapAuctionUI(Ref<LandWarLandInfo> select, uint32_t maxCount) {
    Lobby(*this).enterDialogUIWhenLoaded(WorldMapLandSaleDialog, std::move(select), maxCount);
}
void ExhibitionUI::enterWorldMapConverUI(Ref<LandWarLandInfo> select, uint32_t maxCount) {
    Lobby(*this).enterDialogUI(WorldMapLandConverDialog, std::move(select), maxCount);
}
void ExhibitionUI::enterLandWarMedalLock(uint32_t mode) {
    Lobby(*this).enterDialogUI(LandWarMedalLockTabDialog, mode);
}
// The order is battle type, land, team. All three are plain numbers, so a swap goes unnoticed.
void ExhibitionUI::enterBattleSelectTank(uint32_t battle_type, uint32_t land_id, uint32_t team_id) {
    Lobby(*this).enterDialogUI(LandWarSeletTankPopDialog, battle_type, land_id, team_id);
}
// Passes on references to the caller's data, with no copy made here. Whatever has to outlive this
// call must be copied further on.
void ExhibitionUI::enterLandWarMatchMemeber(const std::vector<LandWarBattleDetailInfo>& battles,
                                            const LandWarBattleInfo& battleInfo) {
    Lobby(*this).enterDialogUI(LandWarMatchMemberDialog, battles, battleInfo);
}
void ExhibitionUI::enterFifthAnniversaryUI(uint32_t mode) {
    Lobby(*this).enterDialogUI(FifthAnniversaryTabDialog, mode);
}
void ExhibitionUI::enterFifthTaskHelpUI() { Lobby(*this).enterDialogUI(FifthTaskHelpDialog); }
void ExhibitionUI::enterDialogTipUI(std::string content) {
    Lobby(*this).enterDialogUI(TipDialog, std::move(content));
}
// `info` is moved on unchecked, like the other references in this file; `mode` isn't compared with
// it.
void ExhibitionUI::enterExchangeBuyUI(uint32_t mode, Ref<ExchangeMechandiseInfo> info) {
    Lobby(*this).enterDialogUI(ExchangeBuyDialog, mode, std::move(info));
}
void ExhibitionUI::enterExchangeRuleUI() { Lobby(*this).enterDialogUI(ExchangeRuleDialog); }
