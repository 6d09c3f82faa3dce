/*
 * Works through messages from the operators and handles the player's rating of the game. Periodic
 * updates take one message at a time from the notice and bonus queues, then apply it or pass it to
 * the notification manager. Plain notices wait in a separate queue until showServerNotification()
 * is called, which gives the rating prompt priority over them. The rating flow leaves the game for
 * the store, and claims its bonus when the game becomes active again; its progress is kept in
 * RATE_INFO, so that it survives a restart.
 */
#include "game/player/ServerNews.h"

#include <set>

#include "analytics/Trackers.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "game/offers/Vip.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/SocialMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/Native.h"
#include "platform/Platform.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/LocalData.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "shell/StoreAddress.h"
#include "ui/core/UIViewManager.h"

namespace ops {

struct AppraiseIOS : BackgroundOp<XMO_IOS_Appraise, XMO_IOS_Appraise> {
    void apply(const Ref<Reply>& bonus) override {
        // Ends the claim: claimRateBonus() sends a request only while the value is "1". This comes
        // before the profile check, so the claim ends even if there is no profile to update.
        LocalData::saveString(LocalData::RATE_INFO, "0");
        Trackers::logAppRaise(bonus->bonus_money);
        if (!PlayerProfile::instance()) return;
        me().setDiamond(bonus->current_money, bonus->role_message_id);
        me().setEnergy(bonus->current_energy, bonus->role_message_id);
    }
};

}  // namespace ops

namespace {

void notify(Notification::Type type, Notification::Priority priority, const Ref<XMO_Interface>& message) {
    notifications().pushNotification({type, priority, message});
}

void quitGameAll() {
    Platform::quit();
    Native::ExitGame();
}

}  // namespace

// --- Notices and bonuses ---

void ServerNews::updateServerNotice() {
    // Notices wait for the profile, since some bring a reward that is added to it.
    const auto notice = me().xAttributeInfo() ? ServerNotice::findNext() : nullptr;
    if (!notice) return;
    // Only sets a flag, and the prompt appears at the next showServerNotification(). A notice
    // whose type matches none of these tests is dropped, since findNext() has already removed it
    // from the queue.
    if (notice->type_id == ServerNotice::TYPE_APP_GOTO_RATE) showRateStarLater = true;
    if (notice->type_id == ServerNotice::TYPE_SERVER_MAINTAIN)
        notify(Notification::SERVER_NOTICE, Notification::PRIORITY_LOW, notice);
    if (notice->type_id == ServerNotice::TYPE_LUMBRAKE_REWARD) takeLumbrakeReward(notice);
}

void ServerNews::takeLumbrakeReward(const Ref<XMO_Server_Notice>& notice) {
    // The positions of the comma-separated fields in the description. The totals are the new
    // balances, while DIAMONDS and FUND are the amounts gained, used for the text. For
    // "24,500,0,0,0,100,0" the balance becomes 500 diamonds, and the message tells of 24 elite
    // hours and 100 diamonds.
    enum { ELITE_HOURS, DIAMOND_TOTAL, FUND_TOTAL, TANK, SLOTS, DIAMONDS, FUND, FIELDS };
    std::vector<std::string> fields = split(notice->description, ',');
    // A short description gets empty fields, so that each index below is valid.
    fields.resize(FIELDS);
    const auto number = [&](int field) { return Amount::fromDouble(toNumber(fields[field])); };
    std::string text;
    const auto tell = [&](const char* key, const std::string& amount) {
        text += replaceFirst(LTString(key), "#{number}", amount) + ";";
    };

    // Either of the two fields is enough, because the tank and its slots are announced together.
    const bool elite = number(ELITE_HOURS) > 0, tank = number(TANK) > 0 || number(SLOTS) > 0;
    if (elite) {
        Vip::getVipInfo();
        tell("SALE_PACKAGE_MESSAGE_TYPE_14_NEW", Rewards::getVipText(number(ELITE_HOURS).toU32()));
    }
    if (number(DIAMONDS) > 0) {
        me().setDiamond(number(DIAMOND_TOTAL).toU32());
        tell("SALE_PACKAGE_MESSAGE_TYPE_0", number(DIAMONDS).text());
    }
    if (number(FUND) > 0) {
        // Reads the total as decimal text first. The fallback goes through a double, which can't
        // hold every integer above 2^53.
        me().setFund(Amount::decimal(fields[FUND_TOTAL]).value_or(number(FUND_TOTAL)).value());
        tell("SALE_PACKAGE_MESSAGE_TYPE_1", number(FUND).text());
    }
    if (tank) {
        GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>();
        std::string slots = LTString("STORE_EXTRA_SLOTS");
        // The label may contain line breaks, which would split the sentence.
        std::erase_if(slots, [](char c) { return c == '\n' || c == '\r'; });
        text += LTString("TANK_NAME_APUS") + "+" + slots + ";";
    }
    // Each part ends with a semicolon, and the last one becomes the full stop.
    if (!text.empty()) text.back() = '.';
    // Diamonds and fund have been set above from the totals in the message. Elite time and the
    // tank have no such values here, so the profile is fetched again.
    if (elite || tank) Purchases::refetchProfile();

    // The message object is reused for the dialog. Its raw fields are overwritten only now, after
    // they have been split and read.
    notice->title = "LUMBRAKE_REWARD_TITLE";
    notice->description = text;
    notify(Notification::SERVER_NOTICE, Notification::PRIORITY_TOP, notice);
    LocalData::saveString(LocalData::LUMBRAKE_INFO, "1");
}

void ServerNews::updateServerBonus() {
    // This check must come before findNext(), which removes the message. In other states the
    // bonuses stay in the queue.
    if (StateController::instance()->currentType() != StateType::ExhibitionState) return;
    const auto bonus = ServerBonus::findNext();
    if (!bonus) return;
    // A bonus without any text has nothing to show, so it is applied at once. One with text goes
    // to the notifications instead and is not applied here.
    if (bonus->title.empty() && bonus->description.empty()) return getServerBonus(*bonus);
    notify(Notification::SERVER_BONUS, Notification::PRIORITY_VERY_HIGH, bonus);
}

void ServerNews::getServerBonus(XMO_Server_Bonus_200& bonus) {
    // Changes the message's own list, and must come first so that the repeated pictures don't
    // reach the rewards.
    delRepeatLegionIconReward(bonus.resources_change_list);
    rewards().setbonuses(bonus.resources_change_list, bonus.role_message_id);
    rewards().setRankExpLevelUp(bonus.level_up_bonus_list, bonus.role_message_id);
}

void ServerNews::delRepeatLegionIconReward(std::vector<Ref<XMO_Resources_Change>>& changes) {
    const auto parts = table<DB_NEW_ARMY_ICON>();
    std::set<std::string> shown;
    std::erase_if(changes, [&](const auto& change) {
        const auto part = change->type == REWARD_TYPE::LEGION_ICON
                              ? parts->find(&DB_NEW_ARMY_ICON::id, change->id)
                              : nullptr;
        // emplace() reports false for a picture that is already in the set, so the first part with
        // it stays and later ones go. Other reward types, and parts without a table row, give null
        // and are kept.
        return part && !shown.emplace(part->reward_icon).second;
    });
}

void ServerNews::handlerNotice(const Ref<XMO_Notice>& notice) { _notices.push_back(notice); }

bool ServerNews::showServerNotification() {
    // The flag is cleared only on mobile devices, as the exchange is not reached elsewhere. One
    // call shows one dialog at most, so waiting notices are left for later calls.
    if (Configuration::isMobileDevice() && std::exchange(showRateStarLater, false)) {
        showStarRateDialog();
        return true;
    }
    if (_notices.empty()) return false;
    const Ref<XMO_Notice> notice = _notices.front();
    _notices.pop_front();
    views().createDialog(notice->description, DialogModes::ALERT_MODE, notice->title, notice->description,
                         {.style = DialogModes::STYLE_NONE});
    return true;
}

// --- The platform's store ---

void ServerNews::showStarRateDialog() {
    if (Configuration::isIOSDevice() && GameCenterIOS::getCanShowRate()) return GameCenterIOS::showRate();
    views().createDialog("POP_UP_TIPS_CONTENT", DialogModes::RATESTAR_MODE, "BACK_UP_NOTICE",
                         "POP_UP_TIPS_CONTENT",
                         {.style = DialogModes::STYLE_NONE,
                          .callback1 = {this, &ServerNews::rateTheGame},
                          .yesText = "AVATAR_RATE_BUTTON2",
                          .noText = "AVATAR_RATE_BUTTON1"});
}

void ServerNews::rateTheGame() {
    // Listens before the store page opens, since the game's return from that page is what starts
    // the claim. RATE_INFO is saved first as well, in case the game is ended while the page is
    // open.
    rt().app.activate.add(this, &ServerNews::checkPageRateLiked);
    LocalData::saveString(LocalData::RATE_INFO, "1");
    rt().app.openUrl(StoreAddress::rate_address());
}

void ServerNews::checkPageRateLiked() {
    // Stops listening, so that later returns to the game don't run this again.
    rt().app.activate.remove(this, &ServerNews::checkPageRateLiked);
    claimRateBonus();
}

// Requests the bonus for rating the game. RATE_INFO stays set until the reply, so that the request is
// repeated if the connection was lost.
void ServerNews::claimRateBonus() {
    if (LocalData::loadString(LocalData::RATE_INFO) != "1" || !ops::online()) return;
    GameDataManager::requestData<ops::AppraiseIOS>({.client_version = Configuration::clientVersion()});
}

void ServerNews::setUpdateInfos(const XMO_Update_Info& xmo) { updateInfos = xmo.infos; }
void ServerNews::updateGameInAppStore() { GameDataManager::updateTheGame(); }

void ServerNews::OutGame() {
    if (!Configuration::isAndroidDevice()) return;
    // Where the platform has its own quit dialog, a second question from the game would be
    // redundant.
    if (Platform::haveQuitUI()) return Platform::quit();
    confirm("EXIT_GAME", &quitGameAll);
}
