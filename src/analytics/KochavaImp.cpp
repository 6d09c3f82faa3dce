/*
 * Picks the service key for the running bundle, configures the Attribution extension with it, and
 * forwards events through `tell`, which drops them while `_isSupported` is false.
 */
#include "analytics/KochavaImp.h"

#include "platform/GameCenterIOS.h"
#include "runtime/system/Runtime.h"
#include "shell/ServiceKeys.h"

void KochavaImp::init() {
    const char* key = GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS)   ? "kochava.ios"
                      : GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_VIZ) ? "kochava.viz"
                      : GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_ROW) ? "kochava.row"
                                                                           : nullptr;
    // Leaving here keeps `_isSupported` at false, its default, so a bundle without a key or a
    // device without the extension sends no events.
    if (!key || !rt().extensions.has<Attribution>()) return;
    instance()->_isSupported = rt().extensions.ask<Attribution>([&](Attribution& tracker) {
        tracker.configure(ServiceKeys::get(key));
        return tracker.isAvailable();
    });
    logLine(instance()->_isSupported ? "[Kochava] The tracker is configured."
                                     : "[Kochava] The tracker is not available.");
}

void KochavaImp::logEvent(const std::string& name, const Json& value) {
    tell([&](Attribution& tracker) { tracker.logEvent(name, value); });
}
