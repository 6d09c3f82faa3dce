/*
 * Queues notifications and shows them one at a time when the screen allows it. The queue is sorted
 * from the highest priority to the lowest, and all insertions must keep this order because only
 * the front is examined. `update()` compares the front with the lowest priority accepted at the
 * moment, removes it and passes it to `show()`. That function handles what can appear anywhere and
 * leaves the rest to `enter()`, which needs the lobby. A notification is gone once it is taken
 * out, unless it is put back explicitly.
 */
#include "game/player/NotificationManager.h"

#include "data/GoalCodes.h"
#include "data/LegionCodes.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/offers/Links.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "game/requests/Request.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "lobby/Pages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TankMessages.h"
#include "runtime/base/Strings.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/InputController.h"

namespace {

// For payloads that are server messages. Both mismatches throw: `std::get` if the payload is
// another kind of value, and the check below if the message has another type.
template <class Message>
Ref<Message> messageOf(const Notification& notification) {
    auto message = std::dynamic_pointer_cast<Message>(std::get<Ref<XMO_Interface>>(notification.param1));
    if (!message)
        throw Error("[NotificationManager] the payload is not of type " + std::string(typeName<Message>()));
    return message;
}

void alert(const std::string& key, const std::string& title, const std::string& text,
           uint32_t style = DialogModes::STYLE_GRIL) {
    views().createDialog(key, DialogModes::ALERT_MODE, title, text, {.style = style});
}

// The key serves both as the dialog's name and as the key of its text.
void alertWith(const std::string& key, std::string_view placeholder, const std::string& value) {
    alert(key, "", replaceFirst(LTString(key), placeholder, value));
}

void showBonus(const Ref<XMO_Server_Bonus_200>& bonus) {
    // The bonus is captured by value, so the message lives as long as the dialog. It is claimed
    // when the dialog ends, not when it appears, and the connection is checked at that moment.
    const auto take = [bonus] {
        // If the connection is lost, the game server sends the bonus again after the next sign-in.
        if (ops::online()) serverNews().getServerBonus(*bonus);
    };
    views().createDialog(bonus->description, DialogModes::SERVER_BONUS_MODE, bonus->title, bonus->description,
                         {.style = bonus->style_flag, .ended = {&serverNews(), take}});
}

void pointAtUserButton() {
    // The callback may run when the lobby or its top bar doesn't exist; then nothing is locked.
    auto* lobby = ExhibitionUI::instance();
    if (lobby && lobby->topBar()) lobby->topBar()->lockExceptByUserButton();
}

// Shows notifications that open a page or a dialog of the lobby.
void enter(ExhibitionUI& lobby, const Notification& notification) {
    const auto& payload = notification.param1;
    using enum Notification::Type;
    switch (notification.type) {
        case JOIN_LEAVE_ARMY:
            if (Page* legion = lobby.page(ExhibitionUI::MY_LEGION_STR)) legion->needSaveStatus = false;
            return lobby.enterMyLegionUI(PrevLegionStatus{num(MY_LEGION_MAIN_UI_TYPE::LEGION_MYLEGION_MODE)});
        case RANK_LEVEL_UP:
            return enterLevelUpUI(std::get<Ref<RankLevelUpInfo>>(payload));
        case ACHIEVEMENT:
            return enterAchievementDialogUI(std::get<Ref<AchievementInfo>>(payload));
        case VIP_LEVEL_UP:
            return enterVipLevelUpUI(std::get<uint32_t>(payload));
        case SHOW_TASK:
            return enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
        case SHOW_CHALLENGE_MODE:
            return enterQuestUI(QUESTUI_TYPE::CHALLENGE_MODE);
        case SHOW_ACHIEVEMENT:
            return enterQuestUI(QUESTUI_TYPE::ACHIEVEMENT_MODE);
        case SHOW_IAP_TANK:
            return Links::showIAPTank();
        case SHOW_LOGIN_BOUNS:
            // The condition is checked now and not only when queueing, because the situation may
            // have changed while the notification waited. If it fails, the notification is
            // dropped.
            if (!LoginBounsManager::instance()->activitys().empty()) enterLoginBounsUI();
            return;
        case SHOW_VIP_TIP:
            if (lobby.has(ExhibitionUI::MAIN_UI_STR)) vip().setVipTip();
            return;
        case SHOW_PACKAGE_SALE:
            if (sales().canPopPackageSale()) enterPackageSale({});
            return;
        case SHOW_PICKUP:
            // The day is saved after the page has been opened, so a notification that is still
            // waiting in the queue doesn't count as shown.
            enterFifthAnniversaryUI(0);
            pickUpEvent().saveNotificationShowDay();
            return;
        default:
            return;
    }
}

}  // namespace

// Inserts behind all entries of the same priority, so equals are shown in the order of their
// arrival. With priorities 3, 2, 2, 1 a new 2 goes between the second 2 and the 1.
void NotificationManager::pushNotification(Notification notification) {
    const auto place = std::ranges::upper_bound(_pendingNotifications, notification.priority, std::greater(),
                                                &Notification::priority);
    _pendingNotifications.insert(place, std::move(notification));
}

// Inserts before all entries of the same priority, but still behind higher ones. With 3, 2, 2, 1 a
// new 2 goes right after the 3. `show()` uses this to put back a notification that it can't show
// yet.
void NotificationManager::unshiftNotification(Notification notification) {
    const auto place = std::ranges::lower_bound(_pendingNotifications, notification.priority, std::greater(),
                                                &Notification::priority);
    _pendingNotifications.insert(place, std::move(notification));
}

// Only the type is compared. If one is waiting, it keeps its place and payload, and the new one is
// discarded.
void NotificationManager::pushUnlessQueued(Notification notification) {
    if (!hasNotificationByType(notification.type)) pushNotification(std::move(notification));
}

// Removes every waiting entry of this type, then queues the new one behind its equals; it doesn't
// inherit the old place.
void NotificationManager::pushInstead(Notification notification) {
    std::erase_if(_pendingNotifications, [&](const auto& each) { return each.type == notification.type; });
    pushNotification(std::move(notification));
}

std::optional<Notification> NotificationManager::popNotification() {
    if (!hasNotification()) return {};
    Notification head = std::move(_pendingNotifications.front());
    _pendingNotifications.pop_front();
    return head;
}

bool NotificationManager::hasNotificationByType(Notification::Type type) const {
    return std::ranges::count(_pendingNotifications, type, &Notification::type) > 0;
}

// Returns the threshold for `update()`: entries below it have to wait. The order of the checks
// matters, since the result page without the bottom page decides before the game steps are
// considered. Outside of all these cases, low priorities are let through only on the bottom page.
Notification::Priority NotificationManager::lowestPriority(bool bottomPage, bool resultPage) {
    if (resultPage && !bottomPage) return Notification::PRIORITY_VERY_HIGH;
    if (!GameStepManager::isOutOfGamestep()) return Notification::PRIORITY_HIGH;
    if (!GameStepManager::isOutTechGameStep()) return Notification::PRIORITY_VERY_HIGH;
    return bottomPage ? Notification::PRIORITY_LOW : Notification::PRIORITY_NORMAL;
}

bool NotificationManager::mayShow(Notification::Priority lowest) const {
    // As the queue is sorted, a front below the threshold means that all other entries are below
    // it too.
    if (!hasNotification() || _pendingNotifications.front().priority < lowest) return false;
    // During a game step only the threshold `PRIORITY_HIGH` opens the queue. The higher threshold
    // of the result page therefore blocks everything in this phase.
    if (!GameStepManager::isOutOfGamestep() && lowest != Notification::PRIORITY_HIGH) return false;
    if (vip().vipTipsActive()) return false;
    // A highlight (the window that presents a gain) may open over other dialogs.
    if (!views().hl_cache.empty()) return !views().hl_cache.front()->isOnScreen();
    const Ref<UIView> top = views().topView();
    // Without a highlight, a view above the front layer holds the queue back until it is closed.
    return !top || top->layer() <= UIViewManager::FRONT_LAYER;
}

void NotificationManager::update(Notification::Priority lowest) {
    if (!mayShow(lowest)) return;
    const auto opened = [] { return views().dialogViews().size() + views().haveWaitingView(); };
    // Counted before showing, because the comparison below detects whether a dialog or waiting
    // view was added. Only then is the touch guard told that something appeared without the
    // player's action.
    const size_t before = opened();
    // The result can be dereferenced because `mayShow()` has made sure that the queue isn't empty.
    show(*popNotification());
    if (opened() > before) InputController::instance()->touches().guard().appearedByItself();
}

void NotificationManager::show(const Notification& notification) {
    using enum Notification::Type;
    switch (notification.type) {
        case SHOW_HIGHTLIGHT: {
            const auto& reward = std::get<Ref<RewardDisplay>>(notification.param1);
            // A highlight that was removed in the meantime would never load, and would block the queue.
            if (std::ranges::count(views().hl_cache, reward) == 0) return;
            // A highlight that is still loading returns to the head of its priority and is tried
            // again at the next update. Until then it holds back the entries behind it.
            return reward->isLoaded() ? reward->showHL() : unshiftNotification(notification);
        }
        case SERVER_NOTICE: {
            const auto notice = messageOf<XMO_Server_Notice>(notification);
            return alert(notice->description, notice->title, notice->description, notice->style_flag);
        }
        case SERVER_BONUS:
            return showBonus(messageOf<XMO_Server_Bonus_200>(notification));
        case GOLD_TANK:
            return views().createHighLight("tank", 0, messageOf<XMO_Got_Super_Tank>(notification)->model_id);
        case BIND_ACCOUNT:
            return roles().showBindGC();
        case REFRESH_ARMY:
        case ACCOUNT:
            // These types carry their action as the payload, so nothing about them has to be known
            // here.
            return std::get<Callback<>>(notification.param1)();
        case CHAT_BLOCKED:
            return alert("CHAT_ABUSE");
        case FACEBOOK_SHARE_SUCCEED:
            return alert("FACEBOOK_SHARE_SUCCEED", "FACEBOOK_SHARE_SUCCEED_TITLE", "FACEBOOK_SHARE_SUCCEED");
        case FACEBOOK_SHARE_FAILED:
            return alertByAdviser("FACEBOOK_SHARE_FAILED");
        case ACHIEVEMENT_LOGIN:
            return alertWith("DIALOG_ACHIEVEMENT_LOGIN", "#{value}",
                             std::to_string(me().xAttributeInfo()->achievement_reward_num));
        case SHOW_NEED_BIND_GC:
            return alertWith("DIALOG_NEED_BIND_GC", "#{platform}", QXUtility::getAccountPlatformName());
        case SHOW_STATISTICS:
            // Dropped while the player still has the free change of nickname.
            if (RoleFlagsManager::hasFlag(RoleFlagsManager::FREE_CHANGE_NICKNAME)) return;
            return GameStepManager::showAvatar("DIALOG_NEED_SHOW_STATISTICS", &pointAtUserButton);
        default:
            // The remaining types need the lobby. Without it they are lost, since they have
            // already left the queue.
            if (auto* lobby = ExhibitionUI::instance()) enter(*lobby, notification);
    }
}
