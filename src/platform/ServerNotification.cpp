#include "platform/ServerNotification.h"

#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/ServiceKeys.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

namespace {

PushNotices* extension() { return rt().extensions.find<PushNotices>(PushNotices::Name); }

std::string senderId() {
    if (!Configuration::isAndroidDevice()) return {};
    if (GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_VIZ)) return ServiceKeys::get("push.viz");
    return ServiceKeys::get(GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_ROW) ? "push.row" : "push.default");
}

// A reminder that fails is no matter for the player.
template <class Action>
void attempt(PushNotices* notices, Action action) {
    try {
        if (notices) action(*notices);
    } catch (const std::exception& error) {
        logLine(std::string("[ServerNotification] ") + error.what());
    }
}

}  // namespace

bool ServerNotification::isSupported() { return extension() && extension()->isSupported(); }

void ServerNotification::init() {
    ServerNotification* self = instance();
    if (self->_notices || !isSupported()) return;
    self->_notices = extension();
    self->_notices->onStatus =
        Callback<std::string, std::string>(self, [self](std::string code, std::string level) {
            if (code != "Token") return logLine("[ServerNotification] " + code);
            self->token = std::move(level);
            sendNotificationToken();
        });
    self->_notices->registerDevice(senderId());
}

void ServerNotification::sendNotificationToken() {
    XMO_Dot_Log_Token message;
    message.token = instance()->token;
    if (!message.token.empty() && RoleManager::isLogined()) ops::post(message);
}

void ServerNotification::pushNotice(const std::string& title, const std::string& text, int64_t seconds,
                                    Recurrence recurrence, int badge) {
    attempt(instance()->_notices, [&](PushNotices& notices) {
        notices.schedule(text, static_cast<uint32_t>(rt().clock.wallMs() / 1000 + seconds), title, recurrence,
                         instance()->id);
        if (badge != -1) notices.setBadge(badge);
        ++instance()->id;
    });
}

void ServerNotification::removeAllNotices() {
    attempt(instance()->_notices, [](PushNotices& notices) {
        if (Configuration::isIOSDevice()) return notices.cancelAll();
        for (uint32_t scheduled = 1; scheduled < instance()->id; ++scheduled) notices.cancel(scheduled);
        instance()->id = 1;
    });
}

void ServerNotification::removeBadgeValue() {
    attempt(instance()->_notices, [](PushNotices& notices) { notices.setBadge(0); });
}

void ServerNotification::setIsAppInForeground(bool inForeground) {
    attempt(instance()->_notices, [&](PushNotices& notices) { notices.setIsAppInForeground(inForeground); });
}
