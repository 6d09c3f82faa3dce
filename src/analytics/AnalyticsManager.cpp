/*
 * Creates the external trackers anew, marks which of them are usable, and posts clicks as messages
 * of their own that bypass the trackers.
 */
#include "analytics/AnalyticsManager.h"

#include "analytics/FlurryImp.h"
#include "analytics/FuseboxxImp.h"
#include "analytics/KochavaImp.h"
#include "data/PlayerCodes.h"
#include "game/requests/Request.h"
#include "net/messages/TelemetryMessages.h"
#include "shell/Configuration.h"

void AnalyticsManager::initAnalytics() {
    // The configured type is a bit mask, so several trackers can be on at once.
    const auto has = [](ANALYTICS_SDK_TYPE tracker) {
        return (Configuration::ANALYTICS_TYPE() & num(tracker)) != 0;
    };
    FlurryImp::create().usable = has(ANALYTICS_SDK_TYPE::FLURRY);
    FuseboxxImp::create().usable = has(ANALYTICS_SDK_TYPE::FUSEBOXX);
    KochavaImp::create().usable = has(ANALYTICS_SDK_TYPE::KOCHAVA);
}

void AnalyticsManager::sendClick(std::string_view category, std::string_view currency) {
    ops::post(XMO_Client_Click({.category = std::string(category), .currency = std::string(currency)}));
}
