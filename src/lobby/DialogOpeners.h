/*
 * Lets code open lobby dialogs without including their classes. Each DialogOpener constant holds a
 * name and a parameter list; calling it asks findOpener() for the function registered under that
 * name and runs it with the arguments. The lookup happens at the call and not when the constant is
 * created, so a constant may exist before the lobby does. The openDialog() template is the direct
 * way for code that does know the view class: it takes the name from the type and builds the view
 * through a callback.
 */
#pragma once
#include <any>
#include <functional>
#include <optional>
#include <vector>

#include "runtime/base/Error.h"
#include "runtime/base/Ref.h"

class UIView;
// The underlying type has to be the same as in the full definition. With it fixed here, the enums
// can be used as parameter types without their list of values.
enum class LAND_WAR_TOPLIST_TYPE : uint32_t;
enum class LEGION_INFO_TYPE : uint32_t;
enum class MARKET_LIBRARY_SHOW_TYPE : uint32_t;
enum class PERSONAL_INFO_TYPE : uint32_t;
enum class QUESTUI_TYPE : uint32_t;
struct AchievementInfo;
struct RankLevelUpInfo;
struct XMO_Market_Box_Static_Info;
struct XMO_Resources_Change;

// Returns the registered function that opens the dialog `name`, or null outside the lobby.
const std::any* findOpener(std::string_view name);

// Opens a dialog that is known only by its name and its constructor's parameter types. Does nothing outside
// the lobby.
template <class... Args>
struct DialogOpener {
    std::string_view name;
    void operator()(std::type_identity_t<Args>... args) const {
        // The any_cast needs exactly std::function<void(Args...)>. A function registered with
        // other parameter types, such as uint32_t in place of an enum, makes it throw
        // std::bad_any_cast.
        if (const std::any* open = findOpener(name))
            std::any_cast<const std::function<void(Args...)>&> (*open)(std::move(args)...);
    }
};

// Dialogs that are opened from several folders of src/screens:
//
//     enterSaleUI(SaleMode::Sale_Mode, {}, {}, {});
//
// A dialog that only its own folder opens needs no DialogOpener:
//
//     openDialog<MailShowUI>(mail);
constexpr DialogOpener<uint32_t> enterLandWarLogUI{"LandWarLogUI"};
constexpr DialogOpener<uint32_t, uint32_t, std::string, uint32_t> enterFightReady{"FightReadyMainUI"};
constexpr DialogOpener<Ref<RankLevelUpInfo>> enterLevelUpUI{"LevelUpUI"};
constexpr DialogOpener<uint32_t> enterVipLevelUpUI{"VipLevelUpUI"};
constexpr DialogOpener<> enterTextureDownloadingUI{"TextureDownloadingUI"};
constexpr DialogOpener<uint32_t> enterPatternDecalCountdownUI{"PatternDecalCountdownUI"};
constexpr DialogOpener<Ref<AchievementInfo>> enterAchievementDialogUI{"AchievementDialogUI"};
constexpr DialogOpener<> enterPersonalIntroduceUI{"PersonalIntroduceUI"};
constexpr DialogOpener<> enterLegionVsLegionIntroduceUI{"LegionVsLegionIntroduceUI"};
// Counting starts at 1, so Active_Mode is 2 and Package_Mode is 3.
enum class SaleMode : uint32_t { Sale_Mode = 1, Active_Mode, Package_Mode };  // sales, events, one package
constexpr DialogOpener<SaleMode, std::optional<uint32_t>, std::optional<uint32_t>, std::optional<uint32_t>>
    enterSaleUI{"SaleUI"};
constexpr DialogOpener<std::optional<uint32_t>> enterPackageSale{"PackageSaleUI"};
constexpr DialogOpener<uint32_t> enterVipInfoUI{"VipInfoUI"};
constexpr DialogOpener<uint32_t> enterRankIntroduceUI{"RankIntroduceUI"};
constexpr DialogOpener<> enterLoginBounsUI{"LoginBounsUI"};
// Only the quoted name is looked up; it may differ from the constant's name, as it does here.
constexpr DialogOpener<uint32_t> enterLandWarFighting{"LandWarBattleFightingUI"};
constexpr DialogOpener<MARKET_LIBRARY_SHOW_TYPE, uint32_t> enterMarketLibraryUI{"MarketLibraryUI"};
constexpr DialogOpener<> enterMarketBuyVoucherUI{"MarketBuyVoucherUI"};
constexpr DialogOpener<Ref<XMO_Market_Box_Static_Info>> enterMarketBoxConvertUI{"MarketBoxConvertUI"};
constexpr DialogOpener<std::vector<Ref<XMO_Resources_Change>>> enterMarketMoreRewardUI{"MarketMoreRewardUI"};
constexpr DialogOpener<uint32_t> enterLandWarMedalLock{"LandWarMedalLockTabUI"};
// Three numbers of one type: the compiler can't notice a wrong order.
constexpr DialogOpener<uint32_t, uint32_t, uint32_t> enterBattleSelectTank{"LandWarSeletTankPopUI"};
constexpr DialogOpener<uint32_t> enterFifthAnniversaryUI{"FifthAnniversaryTabUI"};
constexpr DialogOpener<std::string> enterDialogTipUI{"DialogTipUI"};
constexpr DialogOpener<uint32_t, PERSONAL_INFO_TYPE> enterPersonalInfoUI{"PersonalInfoUI"};
constexpr DialogOpener<uint32_t, LEGION_INFO_TYPE> enterLegionInfoUI{"LegionInfoUI"};
constexpr DialogOpener<uint32_t, LAND_WAR_TOPLIST_TYPE, LEGION_INFO_TYPE> enterLandWarArmyListDetailInfoUI{
    "LandWarRankArmyInfoPopUI"};
constexpr DialogOpener<uint32_t> enterCardActivityUI{"CardGameActivityUI"};
constexpr DialogOpener<QUESTUI_TYPE> enterQuestUI{"QuestUI"};
constexpr DialogOpener<std::optional<uint32_t>, std::optional<uint32_t>> enterSignInUI{"SignUI"};

// Opens a dialog. An open dialog with the same name is closed first.
void openDialog(std::string_view name, const std::function<Ref<UIView>()>& make);
template <class View, class... Args>
void openDialog(Args&&... args) {
    // The lambda refers to `args` and may move out of them, so it must run before this call
    // returns, and at most once.
    openDialog(typeName(typeid(View)), [&] { return make<View>(std::forward<Args>(args)...); });
}
