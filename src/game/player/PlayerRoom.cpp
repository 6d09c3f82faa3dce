/*
 * Connects the player's part of the game to Rooms: its managers, its regular updates, the steps
 * after signing in and the handlers of pushed messages. addPlayerRoom() is the entry point and
 * registers everything. Each start-up step gets a callback, done, and has to call it or hand it
 * on, either at once when the data is already there or when the reply arrives. The message
 * handlers mostly write to the shared hub() or queue a notification, and don't answer the server
 * themselves.
 */
#include "analytics/FlurryImp.h"
#include "analytics/Log.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/EarlierResults.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/LocalNotificationManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerRequests.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/RoleManager.h"
#include "game/player/Rooms.h"
#include "net/ServerLog.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/SocialMessages.h"
#include "net/messages/TankMessages.h"
#include "platform/IAP.h"
#include "platform/Platform.h"
#include "platform/PlatformDataManager.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/Social.h"
#include "ui/core/UIViewManager.h"

namespace {

// --- After the sign-in ---

void askProfile(Callback<> done) {
    // A profile alone isn't enough to skip the request: until the first battle is complete, it is
    // fetched again each time this step runs.
    if (hub().xAttributeInfo() && GameStepManager::isFirstBattleComplete()) {
        done();
    } else {
        // done goes with the request, so this step ends with the reply. The account check and the
        // bonus check below are started without waiting for it.
        GameDataManager::requestData<ops::ATTRIBUTE_TYPE>({}, std::move(done));
        if (!RoleManager::instance()->localGameCenterID.empty())
            RoleManager::instance()->checkGcAccountCount();
    }
    Social::checkBonus(false);
}

void askOfflineNotices(Callback<> done) {
    // ops::OFFLINE_MESSAGE_TYPE::apply() raises the flag of this name when the notices arrive, so
    // a later run of this step doesn't ask for them again.
    if (hub().hasOfflineMessags) return done();
    GameDataManager::requestData<ops::OFFLINE_MESSAGE_TYPE>({}, std::move(done));
}

void askCalendar(Callback<> done) {
    // A day count other than zero means that the calendar is already loaded.
    if (hub().dayCount) return done();
    // The conditions are tested when the calendar's answer is in, not when it is requested, so
    // they see the current sign-up state. The window is offered only to a player who is past the
    // game steps and hasn't signed up.
    hub().checkSignIn({&hub(), [] {
                           if (GameStepManager::isOutOfGamestep() && !hub().isSignUp) {
                               NotificationManager::instance()->pushNotification(
                                   {Notification::SHOW_SIGN, Notification::PRIORITY_HIGH});
                           }
                       }});
    // done is registered separately from the callback above, so the step ends whether or not a
    // notification was pushed.
    SignCalendar::whenChecked(std::move(done));
}

// --- Pushed messages ---

void onClientConfig(const XMO_Client_Config& config) {
    std::optional<ServerSetting> setting = ServerSetting::parse(config.client_config);
    // A text that can't be parsed leaves the previous settings in force, because serverSetting is
    // replaced only after a successful parse.
    if (!setting) {
        return ServerLog::pushLog(ServerLog::TYPE_WRONG, "Configuration",
                                  "Failed to parse JSON from XMO_Client_Config!");
    }
    Configuration::serverSetting = std::move(*setting);
    // Takes no argument, so it has to come after the new settings are in place.
    IAP::setServerSetting();
}

void onServerNotice(const Ref<XMO_Server_Notice>& notice) {
    ServerNotice::pushMsg(notice);
    // Every notice is passed on above, but a blocked chat isn't counted in the statistics.
    if (notice->type_id != ServerNotice::TYPE_CHAT_BLOCKED) FlurryImp::logServerNotice();
}

void onPersonalInfoGuide(const XMO_Guide_Personal_Info&) {
    if (!hub().xAttributeInfo())
        return logLine("[MessageLisenter] XMO_Guide_Personal_Info before the profile");
    // The flag means that the free name change is already used, so the player isn't led to the
    // window for it.
    if (RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME)) return;
    NotificationManager::instance()->pushNotification(
        {Notification::SHOW_STATISTICS, Notification::PRIORITY_LOW});
}

void onResourcesChanges(XMO_Resources_Changes& message) {
    // Sorts the message's own list by type. The sort has to be stable so that changes of one type
    // keep the order in which the server sent them: types 3, 1, 3 become 1, 3, 3, with the first 3
    // still ahead of the second.
    std::ranges::stable_sort(message.changes, {}, [](const auto& change) { return change->type; });
    hub().applyChanges(message.changes, message.role_message_id);
    for (const auto& package : message.package_ids)
        PackageManager::instance()->addPackage(package->package_id);
    for (const auto& offer : message.package_discount_ids)
        SaleManager::instance()->delPackageSaleByID(offer->id);
}

void onRookieLevelUp(const XMO_216_RookieGuide_LevelUp& rise) {
    // The bonuses are handed over before the new level is set, so they are already in place when
    // the level changes. Both calls carry the same serial number.
    hub().setRankExpLevelUp(rise.level_up_bonus_list, rise.role_msg_id);
    hub().setExp(rise.cur_exp, rise.cur_level, rise.role_msg_id);
}

void onNewName(const XMO_New_PlayerName& message) {
    // Fills a request message only to reuse setUserInfo(); nothing is sent. As an empty text
    // changes nothing there, a message with just a name leaves the nationality alone.
    XMO_UserInfo_Change change;
    change.role_nickname = message.new_name;
    change.nationality = message.new_nationality;
    hub().setUserInfo(change);
}

void routeNotices(Rooms& rooms) {
    rooms.route<XMO_Client_Config>(onClientConfig);
    rooms.route<XMO_Server_Notice>(onServerNotice);
    rooms.route<XMO_Server_Bonus_200>(ServerBonus::pushMsg);
    rooms.routeTo<GameManager>(&GameManager::handlerNotice);
    rooms.routeTo<GameManager>(&GameManager::setUpdateInfos);
    rooms.route<XMO_Guide_Update_Info>([](const auto&) { hub().needShowOptionNewsPrompt = true; });
    rooms.route<XMO_Guide_Personal_Info>(onPersonalInfoGuide);
    rooms.route<XMO_Notify_Gc_Bind>([](const auto&) {
        RoleManager::showNeedBindGC();
        hub().needShowOptionUserInfoPrompt = true;
    });
    rooms.route(&LocalNotificationManager::setNoticesLeftTime);
}

void routeBelongings(Rooms& rooms) {
    rooms.route<XMO_Resources_Changes>(onResourcesChanges);
    rooms.route<XMO_216_RookieGuide_LevelUp>(onRookieLevelUp);
    // total_money is the new total and not the gain: with 100 diamonds and a reward of 20 it has
    // to be 120. The last argument asks for the sound.
    rooms.route<XMO_Burstly_Reward>(
        [](const auto& reward) { hub().setDiamond(reward.total_money, reward.role_message_id, true); });
    rooms.route<XMO_New_PlayerName>(onNewName);
    // Replaces the whole record, including what Purchases::countPurchase() has added to it since
    // the last message.
    rooms.route<XMO_Iap_Buy_info>([](const Ref<XMO_Iap_Buy_info>& counts) { hub().iap_buy_info = counts; });
    rooms.route<XMO_Facebook_Friends_Has_Fund_S2c>(
        [](const auto& friends) { hub().setNoRewardFund(friends.has_fund); });
    rooms.routeTo<GameManager>(&GameManager::handlerChatForbidden);
    rooms.routeTo<GameManager>(&GameManager::updateTankInfo);
    rooms.routeTo<GameManager>(&GameManager::setMainSeasonList);
    rooms.route<XMO_Group_Notice>([](const Ref<XMO_Group_Notice>& notice) {
        hub().needShowSeasonAvatar = true;
        hub().groupNotice = notice;
    });
}

void routeBattles(Rooms& rooms) {
    rooms.routeTo<GameManager>(&GameManager::gameResult);
    rooms.route<XMO_Team_Base_Request_Battle_Server_Info_Result>([](const auto& result) {
        // A code of 0 means success and needs no action here.
        if (result.err_code != 0) hub().onGameloadNetError(result.err_info);
    });
    rooms.route<XMO_Legion_Vs_Legion_Dispatch_Subserver_Failed>([](const auto& failure) {
        UIViewManager::instance()->createTopDialog(failure.err_str, DialogModes::ALERT_MODE, "",
                                                   failure.err_str);
    });
}

void routeStoreFirm(Rooms& rooms) {
    // No message type is named in these three calls, so it comes from the handler's own parameter.
    // Changing that parameter changes which message is routed.
    rooms.route(&PlatformDataManager::onLogin);
    rooms.route(&PlatformDataManager::onCombat);
    rooms.route(&PlatformDataManager::onBornSec);
    rooms.route<XMO_Anti_Addiction>(&Platform::onAntiAddiction);
}

}  // namespace

void addPlayerRoom(Rooms& rooms) {
    rooms.manager<RoleManager>(5);
    rooms.manager<GameStepManager>(6);
    rooms.manager<NotificationManager>(22);
    rooms.manager<LocalNotificationManager>(23);
    rooms.manager<PlatformDataManager>(32, 13);
    rooms.manager<EarlierResults>(33, 33);
    rooms.tick(6, [](double) { Log::update(); });
    rooms.tick(14, [](double) { Platform::update(); });

    rooms.startUp(2, askProfile);
    rooms.startUp(3, askOfflineNotices);
    rooms.startUp(4, askCalendar);
    // Unlike the three steps above, this one has no shortcut for data that is already loaded: it
    // requests the fuel each time.
    rooms.startUp(8,
                  [](Callback<> done) { GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>({}, done); });

    routeNotices(rooms);
    routeBelongings(rooms);
    routeBattles(rooms);
    routeStoreFirm(rooms);
}
