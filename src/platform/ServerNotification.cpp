/*
 * Registers the device for push messages and schedules the game's own notifications through the
 * PushNotices extension. init() must succeed first, because attempt() drops every action until
 * _isReady is set. Scheduled notifications get rising ids, and the next free id is saved, so that
 * a later run can cancel what an earlier one has left behind.
 */
#include "platform/ServerNotification.h"

#include "game/requests/Request.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/Player.h"
#include "shell/ServiceKeys.h"

namespace {

std::string senderId() {
    if (!Configuration::isAndroidDevice()) return {};
    if (GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_VIZ)) return ServiceKeys::get("push.viz");
    return ServiceKeys::get(GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_ROW) ? "push.row" : "push.default");
}

// Key under which the id of the next notification is saved. Scheduled notifications outlive the program, so
// its next run cancels those with smaller ids.
constexpr const char* NextNotice = "NEXT_NOTICE";

}  // namespace

bool ServerNotification::isSupported() { return rt().extensions.ask<PushNotices>(&PushNotices::isSupported); }

template <class Action>
void ServerNotification::attempt(const Action& action) const {
    if (_isReady) rt().extensions.ask<PushNotices>(action);
}

void ServerNotification::init() {
    ServerNotification* self = instance();
    if (self->_isReady || !isSupported()) return;
    // Must be set before the calls below, which go through attempt() and would otherwise do
    // nothing.
    self->_isReady = true;
    // For the code "Token" the second text is the token itself. For other codes only the code is
    // logged.
    const Callback<std::string, std::string> told(self, [self](std::string code, std::string level) {
        if (code != "Token") return logLine("[ServerNotification] " + code);
        self->token = std::move(level);
        sendNotificationToken();
    });
    self->attempt([&](PushNotices& notices) {
        notices.onStatus = told;
        notices.registerDevice(senderId());
    });
    // The limits keep a damaged value from causing a huge loop in removeAllNotices(): 5000000
    // becomes 1000. This must come before that call, which cancels the ids below `id`.
    self->id = std::clamp(toU32(toNumber(LocalData::loadString(NextNotice))), 1u, 1000u);
    removeAllNotices();
}

void ServerNotification::sendNotificationToken() {
    XMO_Dot_Log_Token message;
    message.token = instance()->token;
    if (!message.token.empty() && Player::current().roleId()) ops::post(message);
}

void ServerNotification::pushNotice(const std::string& title, const std::string& text, int64_t seconds,
                                    Recurrence recurrence, int badge) {
    instance()->attempt([&](PushNotices& notices) {
        // The extension gets an absolute time in whole seconds: a clock of 10500 ms and a delay of
        // 60 give 10 + 60 = 70.
        notices.schedule(text, static_cast<uint32_t>(rt().clock.wallMs() / 1000 + seconds), title, recurrence,
                         instance()->id);
        if (badge != -1) notices.setBadge(badge);
        // The saved id is one past the last used. After notice 4 it is "5", so the next run
        // cancels 1 to 4.
        LocalData::saveString(NextNotice, std::to_string(++instance()->id));
    });
}

void ServerNotification::removeAllNotices() {
    instance()->attempt([](PushNotices& notices) {
        if (Configuration::isIOSDevice()) return notices.cancelAll();
        for (uint32_t scheduled = 1; scheduled < instance()->id; ++scheduled) notices.cancel(scheduled);
        instance()->id = 1;
    });
}

void ServerNotification::removeBadgeValue() {
    instance()->attempt([](PushNotices& notices) { notices.setBadge(0); });
}

void ServerNotification::setIsAppInForeground(bool inForeground) {
    instance()->attempt([&](PushNotices& notices) { notices.setIsAppInForeground(inForeground); });
}
