/*
 * Connects the player's side of the lobby to the server. addPlayerFeature() registers the steps to
 * run after the sign-in and the handlers for messages that the server pushes. A step receives
 * `done` and has to see that it gets called, either at once because the data is already there or
 * through the request that it starts. The handlers hold no state of their own: they pass the data
 * on to shared objects such as me(), rewards(), lobbyMemory() and notifications().
 */
#include "analytics/Trackers.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/ChatLimits.h"
#include "game/player/FeatureRegistry.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/LocalNotificationManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlatformDataManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "game/player/SignCalendar.h"
#include "game/player/SignIn.h"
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
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"
#include "ui/core/UIViewManager.h"

namespace {

// --- After the sign-in ---

void askProfile(Callback<> done) {
    // A profile that is already there is reused only after the first battle is complete. Before
    // that, it is requested again each time.
    if (me().xAttributeInfo() && GameStepManager::isFirstBattleComplete()) {
        done();
    } else {
        GameDataManager::requestData<ops::ATTRIBUTE_TYPE>({}, std::move(done));
        if (!roles().localGameCenterID.empty()) roles().checkGcAccountCount();
    }
    // Runs in both cases and doesn't wait for the requested profile.
    Social::checkBonus(false);
}

void askOfflineNotices(Callback<> done) {
    // Calling `done` here is essential: without it, this step would never report its end when the
    // notices are already loaded.
    if (signIn().hasOfflineMessags) return done();
    GameDataManager::requestData<ops::OFFLINE_MESSAGE_TYPE>({}, std::move(done));
}

void askCalendar(Callback<> done) {
    // A day count other than 0 means that the calendar has been loaded before. The reminder isn't
    // repeated then.
    if (signCalendar().dayCount) return done();
    const auto remind = [] {
        // Players who are still in the guided steps or have already signed in for the day get no
        // reminder.
        if (GameStepManager::isOutOfGamestep() && !signCalendar().isSignUp)
            notifications().pushNotification({Notification::SHOW_SIGN, Notification::PRIORITY_HIGH});
    };
    SignCalendar::checkSignIn({&me(), remind});
    // `done` is registered separately from the reminder, so the step ends whether or not there is
    // something to remind of.
    SignCalendar::whenChecked(std::move(done));
}

// --- Pushed messages ---

void onClientConfig(const XMO_Client_Config& config) {
    std::optional<ServerSetting> setting = ServerSetting::parse(config.client_config);
    // After a failed parse, the previous settings stay in force and IAP isn't told anything.
    if (!setting) {
        return ServerLog::pushLog(ServerLog::TYPE_WRONG, "Configuration",
                                  "Failed to parse JSON from XMO_Client_Config!");
    }
    Configuration::serverSetting = std::move(*setting);
    // Has to follow the assignment, so that the new settings are in place when IAP is notified.
    IAP::setServerSetting();
}

void onServerNotice(const Ref<XMO_Server_Notice>& notice) {
    ServerNotice::pushMsg(notice);
    // Notices about a blocked chat are passed on like the others but left out of the tracking.
    if (notice->type_id != ServerNotice::TYPE_CHAT_BLOCKED) Trackers::logServerNotice();
}

void onPersonalInfoGuide(const XMO_Guide_Personal_Info&) {
    // The message is dropped, not postponed, so the statistics page isn't announced later on its
    // own.
    if (!me().xAttributeInfo())
        return logLine("[MessageLisenter] ignored XMO_Guide_Personal_Info: the profile has not arrived yet");
    // Low priority lies below the default limit of NotificationManager::update(). It is shown only
    // when the lobby passes PRIORITY_LOW.
    notifications().pushNotification({Notification::SHOW_STATISTICS, Notification::PRIORITY_LOW});
}

void onResourcesChanges(XMO_Resources_Changes& message) {
    // Changes of one type must keep the server's order, hence the stable sort: types 3, 1, 3
    // become 1, 3, 3 with the two 3s in their old order. The message is sorted in place, so the
    // parameter isn't const.
    std::ranges::stable_sort(message.changes, {}, [](const auto& change) { return change->type; });
    rewards().applyChanges(message.changes, message.role_message_id);
    for (const auto& package : message.package_ids) packages().addPackage(package->package_id);
    for (const auto& offer : message.package_discount_ids) sales().delPackageSaleByID(offer->id);
}

void onRookieLevelUp(const XMO_216_RookieGuide_LevelUp& rise) {
    // The bonuses are handed over first, because setExp() signals the change of experience and its
    // listeners may run right away.
    rewards().setRankExpLevelUp(rise.level_up_bonus_list, rise.role_msg_id);
    me().setExp(rise.cur_exp, rise.cur_level, rise.role_msg_id);
}

void onNewName(const XMO_New_PlayerName& message) {
    // An empty name or nationality leaves that value of the profile as it is.
    me().setUserInfo({{.role_nickname = message.new_name, .nationality = message.new_nationality}});
}

// Member functions are routed without naming the message, as their parameter already tells its
// type. Handlers that store the message take it as a Ref and share it instead of copying it.
void routeNotices(FeatureRegistry& registry) {
    registry.route<XMO_Client_Config>(onClientConfig);
    registry.route<XMO_Server_Notice>(onServerNotice);
    registry.route<XMO_Server_Bonus_200>(ServerBonus::pushMsg);
    registry.route(&ServerNews::handlerNotice);
    registry.route(&ServerNews::setUpdateInfos);
    registry.route<XMO_Guide_Update_Info>([](const auto&) { lobbyMemory().needShowOptionNewsPrompt = true; });
    registry.route<XMO_Guide_Personal_Info>(onPersonalInfoGuide);
    registry.route<XMO_Notify_Gc_Bind>([](const auto&) {
        RoleManager::showNeedBindGC();
        lobbyMemory().needShowOptionUserInfoPrompt = true;
    });
    registry.route(&LocalNotificationManager::setNoticesLeftTime);
}

void routeBelongings(FeatureRegistry& registry) {
    registry.route<XMO_Resources_Changes>(onResourcesChanges);
    registry.route<XMO_216_RookieGuide_LevelUp>(onRookieLevelUp);
    // `total_money` is the new balance and replaces the old one; it isn't added. The last argument
    // plays the sound.
    registry.route<XMO_Burstly_Reward>(
        [](const auto& reward) { me().setDiamond(reward.total_money, reward.role_message_id, true); });
    registry.route<XMO_New_PlayerName>(onNewName);
    registry.route<XMO_Iap_Buy_info>(
        [](const Ref<XMO_Iap_Buy_info>& counts) { purchases().iap_buy_info = counts; });
    registry.route<XMO_Facebook_Friends_Has_Fund_S2c>(
        [](const auto& friends) { socialBonuses().setNoRewardFund(friends.has_fund); });
    registry.route(&ChatLimits::handlerChatForbidden);
    registry.route(&OwnedTanks::updateTankInfo);
    registry.route<XMO_Thumbnail_List>(
        [](const Ref<XMO_Thumbnail_List>& list) { lobbyMemory().mainSeasonList = list; });
    registry.route<XMO_Group_Notice>([](const Ref<XMO_Group_Notice>& notice) {
        lobbyMemory().needShowSeasonAvatar = true;
        lobbyMemory().groupNotice = notice;
    });
}

void routeBattles(FeatureRegistry& registry) {
    registry.route(&BattleResults::gameResult);
    registry.route<XMO_Team_Base_Request_Battle_Server_Info_Result>([](const auto& result) {
        // A result without an error needs no action here.
        if (result.err_code != 0) GameManager::instance()->onGameloadNetError(result.err_info);
    });
    registry.route<XMO_Legion_Vs_Legion_Dispatch_Subserver_Failed>(
        [](const auto& failure) { alertOnTop(failure.err_str); });
}

// The second and third routes bring the replies to the requests that
// PlatformDataManager::onLogin() posts.
void routeStoreFirm(FeatureRegistry& registry) {
    registry.route(&PlatformDataManager::onLogin);
    registry.route(&PlatformDataManager::onCombat);
    registry.route(&PlatformDataManager::onBornSec);
    registry.route<XMO_Anti_Addiction>(&Platform::onAntiAddiction);
}

}  // namespace

// Only registers: the requests start when the registry runs the steps.
void addPlayerFeature(FeatureRegistry& registry) {
    registry.startUp(StartUp::Profile, askProfile);
    registry.startUp(StartUp::OfflineNotices, askOfflineNotices);
    registry.startUp(StartUp::Calendar, askCalendar);
    // Unlike the other steps, this one has no shortcut and asks for the fuel every time.
    registry.startUp(StartUp::Fuel, [](Callback<> done) {
        GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>({}, done);
    });

    routeNotices(registry);
    routeBelongings(registry);
    routeBattles(registry);
    routeStoreFirm(registry);
}
