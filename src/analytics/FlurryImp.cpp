/*
 * Starts the event tracker on mobile devices with a key chosen by platform and bundle, and passes
 * events on to it. It also measures loading: onLoadingStart() stores the time, and
 * onLoadingComplete() turns it into an event.
 */
#include "analytics/FlurryImp.h"

#include "platform/GameCenterIOS.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServiceKeys.h"

namespace {

const char* keyName() {
    if (!GameCenterIOS::isSupport()) return "flurry.default";
    if (Configuration::isAndroidDevice()) return "flurry.android";
    const bool own = GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS_KOREA) ||
                     GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS_MAKER);
    return own ? "flurry.ios" : "flurry.default";
}

}  // namespace

void FlurryImp::init() {
    if (!Configuration::isMobileDevice()) return;
    instance()->_isSupported = rt().extensions.has<EventAnalytics>();
    rt().extensions.ask<EventAnalytics>([](EventAnalytics& tracker) {
        tracker.start(ServiceKeys::get(keyName()), Configuration::clientVersion());
    });
}

void FlurryImp::submitLog(const std::string& name, const Json& parameters) {
    tell([&](EventAnalytics& tracker) { tracker.logEvent(name, parameters); });
}

void FlurryImp::onLoadingStart() { instance()->secLoadingStartTime = rt().clock.ms(); }

void FlurryImp::onLoadingComplete() {
    // Takes the start time and clears it, so a second completion without a new start logs nothing.
    const auto start = std::exchange(instance()->secLoadingStartTime, {});
    if (!start || rt().clock.ms() <= *start) return;
    // Integer division drops the rest: 2999 ms are logged as "2".
    const std::string seconds = std::to_string((rt().clock.ms() - *start) / 1000);
    submitLog("loading_time", Json::Object{{"Event_duration", seconds}});
}
